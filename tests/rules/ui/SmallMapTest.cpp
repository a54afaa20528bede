#include "ui/front/SmallMap.h"

#include "engine/view/Template.h"
#include "engine/view/Views.h"
#include "tests/rules/ui/Player.h"
#include "world/WorldMapPicture.h"

using SmallMaps = Player;

TEST_F(SmallMaps, TheLandOfTheChosenStandsOut) {
    const Vec2 size = WorldMapPicture::SizeFor(0), west = size * 0.4f, east{size.x * 0.5f, west.y};
    const Ref<Object> view = Template::Build("parts/SmallMap", Views::Root());
    const Ref<SmallMap> map = view->Child("m_mapRoot")->Get<SmallMap>();
    map->SetPlaces({{"咸阳", west, true, Palette::Cinnabar}, {"大梁", east, true, Palette::Ink0}}, 0);
    const auto strengthAt = [&](Vec2 place) {
        const PicturePtr land = view->Child("Land")->Get<Image>()->GetPicture();
        return land->ColorAt({place.x / size.x * land->Size().x, place.y / size.y * land->Size().y}).a;
    };
    PlaySeconds(1);
    const float usual = strengthAt(west);
    EXPECT_GT(usual, 0.1f);
    EXPECT_NEAR(strengthAt(east), usual, 0.02f);

    map->Highlight({"大梁"});
    PlaySeconds(1);
    EXPECT_NEAR(strengthAt(east), usual, 0.02f);
    EXPECT_LT(strengthAt(west), usual * 0.6f);
}
