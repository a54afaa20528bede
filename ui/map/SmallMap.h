#pragma once
#include "engine/Handler.h"
#include "engine/Job.h"
#include "engine/Object.h"
#include "engine/view/Elements.h"
#include "engine/view/Image.h"
#include "engine/view/Text.h"
#include "world/Pointers.h"

class LandPainter;
struct PaintedLand;

// The picture under a small map. The one of its template shows the built-in world; any other map takes its place.
class SmallMapGround : public Component {
public:
    // Until this is called it follows the current world.
    void ShowEra(int era);
    // What it shows, or will show once that is decoded; may be none.
    const PicturePtr& Map() const { return m_map; }

private:
    void Started() override;
    Job ShowOnceDecoded(PicturePtr picture, int era);

    static constexpr int NoEra = -1;
    int m_era = NoEra;
    PicturePtr m_builtIn, m_map; // the former is the template's
};

// All places of an era as marks on a small map, those of one force standing out. Beside it lie its "Ground", and on
// that the "Land" in its owners' colours.
class SmallMap : public Component {
public:
    struct Place {
        std::string name;
        Vec2 position;       // on the world map
        bool isCity = false; // has the larger mark
        Color owner = Palette::Clear;
        bool isHidden = false; // holds no land
    };
    // Of the current world.
    static std::vector<Place> Places();

    Ref<Image> m_cityExample, m_pointExample;
    Ref<Text> m_nameExample;
    Handler<const std::string&> OnPicked; // a place, by a tap on its mark. Set it before the places

    void SetPlaces(const std::vector<Place>& places, int era);
    // Their marks and names, and their land among that of all others. With none all land is alike.
    void Highlight(const Names& owned);
    // The same places after some have changed hands; those that have an owner stand out.
    void HandOver(const std::vector<Place>& places);

private:
    struct Mark {
        std::string name;
        bool isCity;
        Ref<Image> image;
    };

    template<class T> Ref<T> Element(const char* name) const {
        return Ref(Ref(Owner().Parent())->Child(name))->Get<T>();
    }
    void PaintLandOf(const Names& owned);
    void WriteNames(const Names& owned);
    void LetStandOut(LandPainter& painter, const Names& owned) const;
    Job ShowLand(std::shared_ptr<PaintedLand> land);

    std::vector<Place> m_places;
    int m_era = 0;
    std::vector<Mark> m_marks;
    std::vector<Ref<Object>> m_names;
    RunningJob m_land;
};
ELEMENTS(SmallMap, m_cityExample, m_pointExample)
MAYBE(SmallMap, m_nameExample)
