/*
 * Checks that the court panel follows the state of the world: the ruler's face after an event has
 * changed the king, and the capital's scene after cities have changed hands.
 */
#include "court/people/InternalAffairsPanel_New.h"
#include "engine/view/Image.h"
#include "events/rules/EventResults.h"
#include "tests/rules/ui/Player.h"
#include "tests/rules/world/Realm.h"

using namespace HistoricalEventsDefine;

class Court : public Player {};

namespace {

KingCell Named(const char* king) {
    return {{DataNameType::Particular, king}};
}

} // namespace

TEST_F(Court, ShowsTheHeirOnceAnEventHasBroughtHimToTheThrone) {
    BeginRealEra(1);
    World::Current().CurrentKing = "赵武灵王";
    const Ref<InternalAffairsPanel_New> panel = InternalAffairsPanel_New::Show();
    // Looked up anew at each call, so that the picture before the event can be compared with the
    // one after it.
    const auto face = [&] { return panel->m_realm->m_face->Get<Image>()->GetPicture(); };
    Play(2);
    const PicturePtr former = face();
    CarryOutResults(std::make_shared<Data>(Data{.ListCondition = {KingUpData{Named("赵武灵王"), Named("赵惠文王")}}}));
    Play(2);
    EXPECT_NE(face(), former);
}

TEST_F(Court, MeetsInACapitalOfItsOwnLand) {
    BeginRealEra(1);
    const Ref<InternalAffairsPanel_New> panel = InternalAffairsPanel_New::Show();
    const auto shownTo = [&](const char* king) {
        panel->m_capital->Show(king);
        return panel->m_capital->m_scene->GetPicture()->Name();
    };
    EXPECT_EQ(shownTo("赵武灵王"), "capital");
    EXPECT_EQ(shownTo("楚怀王"), "capital-South");
    // The first king now holds 郢 and has lost 邯郸, yet must still get the plain scene and not the
    // southern one.
    City("郢").SetKing("赵武灵王");
    City("邯郸").SetKing("楚怀王");
    EXPECT_EQ(shownTo("赵武灵王"), "capital") << "another's capital is not his";
}
