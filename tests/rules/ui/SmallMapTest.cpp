/*
 * Checks how lands are coloured on the small map. The first test reads the opacity of the painted
 * land at two places before and after one of them is highlighted. The second gives three kings the
 * same flag and compares the colours that their lands get.
 */
#include "ui/map/SmallMap.h"

#include "engine/Resources.h"
#include "engine/draw/Bitmap.h"
#include "engine/view/Template.h"
#include "engine/view/Views.h"
#include "tests/rules/engine/Frames.h"
#include "tests/rules/ui/Player.h"
#include "tests/rules/world/Realm.h"
#include "ui/toolkit/RealmFlag.h"
#include "world/WorldMapPicture.h"

using SmallMaps = Player;

TEST_F(SmallMaps, TheLandOfTheChosenStandsOutAndHasNames) {
    const Vec2 size = WorldMapPicture::SizeFor(0), west = size * 0.4f, east{size.x * 0.5f, west.y};
    const Ref<Object> view = Template::Build("parts/SmallMap", Views::Root());
    const Ref<SmallMap> map = view->Child("m_mapRoot")->Get<SmallMap>();
    map->SetPlaces({{"咸阳", west, true, Palette::Cinnabar}, {"大梁", east, true, Palette::CinnabarL}}, 0);
    // Fetches the picture anew each time, as a highlight may have replaced it, and turns a place
    // on the map into a pixel of that picture, whose size may differ.
    const auto strengthAt = [&](Vec2 place) {
        const PicturePtr land = view->Child("Land")->Get<Image>()->GetPicture();
        return land->ColorAt({place.x / size.x * land->Size().x, place.y / size.y * land->Size().y}).a;
    };
    PlaySeconds(1);
    const float usual = strengthAt(west);
    EXPECT_GT(usual, 0.1f);
    // The two colours differ, but without a choice both lands are equally strong.
    EXPECT_NEAR(strengthAt(east), usual, 0.02f);

    map->Highlight({"大梁"});
    // Gives the change time to finish before it is measured.
    PlaySeconds(1);
    EXPECT_GT(strengthAt(east), usual * 1.5f);
    // With a usual strength of 0.4, the chosen land must exceed 0.6, and the other stay below six
    // tenths of that.
    EXPECT_LT(strengthAt(west), strengthAt(east) * 0.6f);
    EXPECT_TRUE(Sees("大梁"));
    EXPECT_FALSE(Sees("咸阳"));

    map->Highlight({});
    // No frame is played before this: the names must go at once.
    EXPECT_FALSE(Sees("大梁"));
}

TEST_F(SmallMaps, ForcesUnderOneFlagHaveShadesOfItsColour) {
    BeginRealEra(1);
    const auto resources = std::make_shared<MemoryResources>();
    // A cloth of a single colour, so the colour that is drawn from it is known.
    resources->AddPicture("Shape/Map/Flags/qin", {8, 8}, Bitmap(8, 8, Palette::Cinnabar).EncodePng());
    Resources::SetOverlay(resources);
    const Names kings = DataManager::Instance().GetKingList();
    for (int i = 0; i < 3; ++i) King(kings[i]).FlagNum = 1;
    const auto lands = RealmColors::OfLands();
    const Color first = *lands.Find(kings[0]), second = *lands.Find(kings[1]), third = *lands.Find(kings[2]);
    EXPECT_THAT(first, IsColor(0xAD3628)) << "the cloth itself";
    // The first king has the cloth's colour; the next two must each differ clearly in green from
    // the one before.
    EXPECT_GT(std::abs(second.g - first.g), 0.2f);
    EXPECT_GT(std::abs(third.g - second.g), 0.1f);
}
