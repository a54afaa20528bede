/*
 * Opens the list of kings on the force map for one purpose and checks who is offered, and what
 * choosing does. Open builds the view anew and sets the purpose, then the tests tap rows and
 * buttons by name. The handlers put into Doors note which king was passed on.
 */
#include "ui/toolkit/SelectKingListView.h"

#include "engine/view/Views.h"
#include "tests/rules/ui/Player.h"
#include "tests/rules/world/Realm.h"
#include "ui/Doors.h"
#include "world/GamePublic.h"

namespace {

// The first era, played by its first king; the second one is at war.
class KingList : public Player {
protected:
    KingList() {
        BeginRealEra(1);
        kings = DataManager::Instance().GetKingList();
        GamePublic::Instance().CurrentKing = kings[0];
        DataManager::Instance().GetKingInfo(kings[1])->Enemy = {kings[2]};
    }

    void Open(SelectKingListView::Purpose purpose) {
        // Without this a choice made in the last view could carry over.
        UIManager::Instance().DestroyAllView();
        UIManager::Instance().ShowView("Prefabs/UI/ForceMap");
        TakeErrors(); // of the screen around the list
        // Set before a frame is played, so that the list is checked for this purpose.
        Views::Find("ForceMap/m_kingListControl")->Get<SelectKingListView>()->m_type = purpose;
        Play();
    }

    static bool Lists(const std::string& king) { return Views::Find("ForceMap/" + king); }

    Names kings;
};

} // namespace

TEST_F(KingList, AKingAtWarTakesGiftsButIsNoAlly) {
    Doors::Instance().SetAlliance = NoteWith("ally");
    Doors::Instance().SetGiftTarget = NoteWith("gift");

    Open(SelectKingListView::Purpose::AlliancePartner);
    // The player's own king and the one at war are both left out.
    EXPECT_FALSE(Lists(kings[0]) || Lists(kings[1]));
    Tap("ForceMap/" + kings[3]);
    // Takes the choice back, and the button to confirm goes with it until a row is tapped again.
    Tap("重选");
    EXPECT_FALSE(Sees("选定"));
    Tap("ForceMap/" + kings[3]);
    Tap("选定");
    EXPECT_EQ(Heard(), "ally:" + kings[3]);

    Open(SelectKingListView::Purpose::GiftReceiver);
    EXPECT_FALSE(Lists(kings[0]));
    // No row is tapped before this, and the king at war heads the list, as only the player is left
    // out ahead of him.
    Tap("选定");
    EXPECT_EQ(Heard(), "gift:" + kings[1]) << "the first row is chosen beforehand";
    EXPECT_FALSE(Sees("选定"));
}
