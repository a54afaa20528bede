#pragma once
#include "engine/Job.h"
#include "engine/Object.h"
#include "engine/draw/TextLayout.h"
#include "ui/map/LandPainter.h"

class Canvas;

// The realms on a map: all land has the colour of whoever holds the nearest place. It looks itself for what has
// changed: new owners' colours spread from their places, and after a place has moved the land is surveyed anew, in a
// worker.
class RealmLand : public Component {
public:
    struct Place {
        Vec2 position;
        Color owner = Palette::Clear;
        std::string realm; // the word on its flag
        bool isHidden = false;
    };

    PicturePtr Map; // may be none; tells where there is water
    Vec2 MapSize;
    std::vector<Place> Places;
    std::vector<std::pair<Color, Color>> Wars; // of owners; the border between them is red
    Color Own = Palette::Clear;                // of the player's land, which is the clearest
    Color Season = Palette::Clear;             // lies on all land, beneath the realms; the next one fades in

    // Its origin is the map's upper left corner.
    void Draw(Canvas& canvas);
    // How much of the ground the season hides, from 0 to 1.
    float SeasonCover() const { return m_season ? m_season->a : 0; }

private:
    struct Title {
        TextLayout text;
        Vec2 corner;
    };
    // A place that has just changed hands, while his colour spreads.
    struct NewOwner {
        size_t place;
        PixelBox land;
        float radius; // of the land, in the painter's pixels
    };

    struct Land : PaintedLand {
        std::string map; // in which the painter found the water
        int generation;  // of the Resources
        Sheet ground;    // on which the season lies
    };
    // Kept, since the map opens every year; packed while it is closed.
    struct Latest;

    void LateStep() override;
    void Destroyed() override;
    void Forget();
    bool Fits(const Land& land) const;
    Job Survey();
    Job Unpack();
    void FollowOwners();
    void Spread(float share);
    void FollowWars();
    void WriteTitles();

    std::shared_ptr<Land> m_land;  // none at first
    float m_strength = 0;          // from 0 to 1, while it appears
    std::optional<Color> m_season; // as it is shown; none before the first frame
    RunningJob m_survey;
    std::vector<NewOwner> m_changes;
    std::vector<Title> m_titles;
};
