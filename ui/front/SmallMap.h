#pragma once
#include "engine/Object.h"
#include "engine/view/Elements.h"
#include "engine/view/Image.h"
#include "world/Pointers.h"

// All places of an era as marks on a small map, those of one force standing out.
class SmallMap : public Component {
public:
    struct Place {
        std::string name;
        Vec2 position;       // on the world map
        bool isCity = false; // has the larger mark
    };
    // Of the current world.
    static std::vector<Place> Places();

    Ref<Image> m_cityExample, m_pointExample;

    void SetPlaces(const std::vector<Place>& places, Vec2 mapSize);
    void Highlight(const Names& owned);

private:
    std::vector<std::pair<std::string, Ref<Image>>> m_marks;
};
ELEMENTS(SmallMap, m_cityExample, m_pointExample)
