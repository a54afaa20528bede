#pragma once
#include "engine/Job.h"
#include "engine/Object.h"
#include "engine/view/Elements.h"
#include "engine/view/Image.h"
#include "world/Pointers.h"

// The picture under a small map. The one of its template shows the built-in world; any other map takes its place.
class SmallMapGround : public Component {
public:
    // Until this is called it follows the current world.
    void ShowEra(int era);

private:
    void Started() override;
    Job ShowOnceDecoded(PicturePtr picture, int era);

    static constexpr int NoEra = -1;
    int m_era = NoEra;
    PicturePtr m_builtIn; // the template's
};

// All places of an era as marks on a small map, those of one force standing out. Beside it lies its "Ground".
class SmallMap : public Component {
public:
    struct Place {
        std::string name;
        Vec2 position;               // on the world map
        bool isCity = false;         // has the larger mark
        Color color = Palette::Ink3; // its owner's
    };
    // Of the current world.
    static std::vector<Place> Places();

    Ref<Image> m_cityExample, m_pointExample;

    void SetPlaces(const std::vector<Place>& places, int era);
    void Highlight(const Names& owned);

private:
    struct Mark {
        std::string name;
        Ref<Image> image;
        Color color;
    };
    std::vector<Mark> m_marks;
};
ELEMENTS(SmallMap, m_cityExample, m_pointExample)
