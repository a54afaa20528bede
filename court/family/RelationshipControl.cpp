/*
 * Runs the screen of the king's relations, from courtship to wedding and the naming of a grown
 * child. Courtship is a chain of callbacks: a target is chosen, the poem quiz is passed, and then
 * an opponent is either paid or fought. The duel closes this screen, so the courted name waits in
 * GamePublic and the result returns through the static OnDuelOver. Steps that change a relation
 * while the screen is open finish with InitView, which reads the list afresh.
 */
#include "court/family/RelationshipControl.h"

#include "config/Labels.h"
#include "config/Language.h"
#include "config/Spoken.h"
#include "core/Random.h"
#include "court/Display.h"
#include "court/family/PoemQuiz.h"
#include "court/people/GeneralPanel_New.h"
#include "court/people/InternalAffairsPanel_New.h"
#include "court/rules/Children.h"
#include "court/rules/Player.h"
#include "engine/view/Field.h"
#include "engine/view/Image.h"
#include "engine/view/Text.h"
#include "records/RecordController.h"
#include "ui/toolkit/DialoguePanel.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/Portraits.h"
#include "ui/toolkit/ScrollViewPanel.h"
#include "world/GamePublic.h"
#include "world/Options.h"
#include "world/UserInfoControl.h"
#include "world/WorldScreens.h"

#include <fmt/format.h>

COMPONENT(RelationshipControl)

namespace {

constexpr int RowStep = 50, BoyPercent = 50;

// The name goes into GamePublic because the screen, with its callbacks, is gone by the time the
// duel ends; OnDuelOver reads it there.
void StartDuel(const std::string& name, const std::string& opponent) {
    RelationshipControl::DestroyView();
    // The duel itself can't be saved.
    if (Options::Current().IsAutoSave) RecordController::Instance().SaveRecord(RecordController::AUTO_SAVE_INDEX);
    GamePublic::Instance().m_currentMarryName = name;
    WorldScreens::Instance().startDuel(Interlude::CourtshipDuel, opponent, PlayerKing());
}

// What has become of the closeness, which was `before`.
std::string ChangeOfCloseness(const std::string& name, int before) {
    const int now = Courtship::ClosenessTo(name);
    // An unchanged closeness gives the empty text, which TellResult uses to leave out the second
    // line.
    if (now == before) return "";
    // From 40 to 55 this gives "亲密度上升：40% → 55%".
    return fmt::format("亲密度{}：{}% → {}%", now > before ? "上升" : "下降", before, now);
}

void TellResult(const std::string& name, bool hasPassed, Callback then) {
    // Must be read before the result is recorded, or there would be no difference to report.
    const int before = Courtship::ClosenessTo(name);
    hasPassed ? Courtship::PassTest(name) : Courtship::FailTest(name);
    const std::string change = ChangeOfCloseness(name, before);
    Inform(name, (hasPassed ? "恭喜你通关了!" : "很遗憾, 你失败了!") + (change.empty() ? "" : "\n" + change),
           hasPassed ? "SuitorWon" : "SuitorLost", std::move(then));
}

std::string StrengthsOf(const GeneralInfo& general) {
    return fmt::format("{}：{}级，武力{}，智力{}，体力{}。\n", general.Name, general.Level, general.Strength,
                       general.Intellect, general.BaseHP);
}

// What he risks by the duel, and against whom. Its wounds go with him into the year's wars.
std::string RiskAgainst(const std::string& opponent, const std::string& name) {
    const GeneralInfo& champion = General(opponent);
    const std::string& life = champion.Description;
    std::string risk =
        "对手" + StrengthsOf(champion) + StrengthsOf(General(PlayerKing())) + "比武受伤，开春后才能渐愈。";
    // Only the first sentence of the opponent's description is used. The cut falls before its full
    // stop, which is added again; a description without one is left out.
    if (const size_t end = life.find("。"); end != life.npos)
        risk = opponent + "，" + life.substr(0, end) + "。\n" + risk;
    // The loss is mentioned only where there is some closeness to lose.
    if (Courtship::ClosenessTo(name) > 0)
        risk += fmt::format("\n若败，亲密度下降{}至{}。", Courtship::LeastLoss, Courtship::MostLoss);
    return risk;
}

// Someone married to another king still shows the percentage, as only a marriage to the player's
// king counts here.
std::string StandingOf(const RelationshipInfo& relation) {
    if (relation.m_marryKing != PlayerKing()) return fmt::format("亲密度: {}%", relation.m_relation);
    return relation.m_child.empty() ? "已婚" : "已婚/生子";
}

} // namespace

void RelationshipControl::OnDuelOver(bool hasWon) {
    const auto goBack = [] {
        if (InternalAffairsPanel_New::Instance()) Show(); // the campaign may go on elsewhere
    };
    // Reopening is left to the callback, so that the message about the result comes first.
    TellResult(GamePublic::Instance().m_currentMarryName, hasWon, goBack);
}

void RelationshipControl::Created() {
    SlideIn(m_title, {0, 247});
    SlideIn(m_frame, {0, -375});
    CloseOn(m_buttonClose);
    BindClick(m_buttonRelation, &RelationshipControl::OnButtonRelation);
    InputManager::Instance().PushOnEscapeEvent({this, [] {}}, m_childNameRoot); // the child must have its name
    m_list.FitPanel(m_panel, 2);
    // Rows are filled by their index in m_relations, so the list and the vector have to keep the
    // same length.
    m_list.Show(m_itemRoot, m_itemExample, RowStep, 0,
                [this](ListRow& row, int index) { FillRow(row.Owner(), m_relations.at(index)); });
    InitView();
}

void RelationshipControl::InitView() {
    // The vector is replaced before the count is set; the other way round, a row could ask for an
    // index that the old vector lacks, and at() would throw.
    m_relations = Courtship::List();
    m_list.SetCount(m_relations.size());
    m_empty->SetActive(m_relations.empty());
    if (m_kingsHead) Utility::SetGeneralHead(m_kingsHead, PlayerKing());
    // The first relation stands beside the king at the start. With an empty list the other head
    // stays as it was.
    if (!m_relations.empty()) PaintBesideKing(m_relations.front().m_name);
}

void RelationshipControl::PaintBesideKing(const std::string& name) {
    if (m_othersHead) Utility::SetGeneralHead(m_othersHead, name);
}

void RelationshipControl::FillRow(Object& row, const RelationshipInfo& relation) {
    const std::string& name = relation.m_name;
    const bool isSpouse = relation.m_marryKing == PlayerKing(), hasChild = isSpouse && Children::HasGrownOne(relation);
    Utility::SetGeneralFace(row.Child("Face"), name);
    // The capture copies the name. A reference into m_relations would dangle as soon as InitView
    // replaces the vector.
    BindClick(row.Child("Face"), [name] { GeneralPanel_New::Show({name}, false); });
    Utility::SetText(row.Child("Name"), name);
    Utility::SetText(row.Child("Relation"), StandingOf(relation));
    // Exactly one of the three parts shows: Marry for those not wed to the player's king, Child
    // for a spouse with a grown child, and Manager for any other spouse.
    Ref(row.Child("Marry"))->SetActive(!isSpouse);
    Ref(row.Child("Manager"))->SetActive(isSpouse && !hasChild);
    Ref(row.Child("Child"))->SetActive(hasChild);
    BindClick(row.Child("Marry/ButtonMarry"), [this, name] { OnButtonMarry(name); });
    BindClick(row.Child("Child/ButtonChild"), [this, name] { OnButtonChild(name); });
}

void RelationshipControl::OnButtonRelation() {
    const Names candidates = Courtship::Candidates();
    if (candidates.empty()) return KingSays("没有找到合适的对象...");
    // A single candidate needs no list and goes straight on to the test.
    if (candidates.size() == 1) return OnSelectTarget(candidates.front());
    ScrollViewPanel::Show("请选择对象", candidates, {this, &RelationshipControl::OnSelectTarget}, {}, &FiguresOf);
}

void RelationshipControl::OnSelectTarget(std::string name) {
    PaintBesideKing(name);
    Say(name, "我的意中人必须是文武双全, 你准备好接受测试了吗?", {this, [this, name] { BeginQuiz(name); }});
}

void RelationshipControl::BeginQuiz(const std::string& name) {
    m_poemRoot->Begin(name, {this, [this, name](bool hasPassed) { OnQuizOver(name, hasPassed); }});
}

void RelationshipControl::OnQuizOver(const std::string& name, bool hasPassed) {
    // The quiz may report while the screen is already sliding away; then nothing is recorded and
    // no duel is announced.
    if (IsLeaving()) return;
    // Passing the poems records nothing yet, since PassTest waits until the duel is won or paid
    // for. Failing them counts at once.
    if (hasPassed)
        return Inform(name, "恭喜你通过第一关, 现在进入第二关比武!", "PoemsKnown",
                      {this, [this, name] { AnnounceDuel(name); }});
    Courtship::FailTest(name);
    InitView();
}

// The opponent is seen before the field is.
void RelationshipControl::AnnounceDuel(const std::string& name) {
    m_opponent = GamePublic::Instance().GetGodSoloGeneral(PlayerKing());
    // With nobody to fight there is no one to pay either, so the offer is skipped and the duel
    // starts with the empty name.
    if (m_opponent.empty()) return StartDuel(name, m_opponent);
    Say(m_opponent, Utility::FillIn(Utility::OwnWords("", "SuitorTested"), {name}),
        {this, [this, name] { OfferPass(name); }});
}

void RelationshipControl::OfferPass(const std::string& name) {
    const auto pay = [this, name] {
        SpendGold(Courtship::SkipGold);
        // Payment counts as a won duel. TellResult records the pass before it returns, so the
        // InitView below already reads the new closeness.
        TellResult(name, true, {});
        InitView();
    };
    const std::int64_t gold = UserInfoControl::Instance().Money();
    // The opponent is copied into the callback because StartDuel closes the screen that owns
    // m_opponent before it uses the name.
    const Callback fight{this, [name, opponent = m_opponent] { StartDuel(name, opponent); }};
    const std::string offer =
        fmt::format("{}低声说：留下{}金币，便算我输。\n现有{}金币。\n", m_opponent, Courtship::SkipGold, gold) +
        RiskAgainst(m_opponent, name);
    // Too little gold leaves the fight as the only way on, though the text still names the price.
    if (gold < Courtship::SkipGold) return MessageBox::Show(offer, fight);
    MessageBox::Offer(offer, {this, pay}, fight, {.ok = "付金", .cancel = "应战"}, true);
}

void RelationshipControl::OnButtonMarry(const std::string& name) {
    PaintBesideKing(name);
    // Kept from before the proposal, so that a refusal can show what it did to the closeness.
    const int before = Courtship::ClosenessTo(name);
    // A yes leads only to the question about the gift; Marry is called once the player confirms
    // it.
    if (Courtship::Propose(name))
        return MessageBox::Show(fmt::format("需要收取{}金币作为礼金, 是否确定?\n现有{}金币。", Courtship::GiftGold,
                                            UserInfoControl::Instance().Money()),
                                {this, [this, name] { OnButtonMarryOK(name); }}, {});
    DialoguePanel::ShowNotice(ChangeOfCloseness(name, before), name, "对不起, 你是个好人!");
    InitView();
}

void RelationshipControl::OnButtonMarryOK(const std::string& name) {
    const Outcome wedding = Courtship::Marry(name);
    // The wedding can still fail after the confirmation. Then the courted one speaks instead of
    // the king, with the reason from the outcome.
    Inform(wedding ? PlayerKing() : name, wedding.text, wedding ? "Wedded" : "GiftMissing");
    InitView();
}

void RelationshipControl::OnButtonChild(const std::string& spouse) {
    // Drawn once, here, and handed on to the naming, so that the message and the recorded child
    // agree. A draw of 49 means a boy, 50 a girl.
    const bool isBoy = DrawPercent() < BoyPercent;
    m_childNameRoot->SetActive(true);
    m_textChildNameMessage->SetText(
        fmt::format("您的{}已经长大,希望能跟您一起征战天下,请赐名:", isBoy ? "儿子" : "女儿"));
    const auto accept = [this, spouse, isBoy] { OnButtonChildNameOK(spouse, isBoy); };
    // Bound anew at each opening, because the handler carries this spouse and this child. The
    // button and the field's submit share it.
    BindClick(m_buttonChildNameOK, accept);
    m_inputChildName->OnSubmit = {this, accept};
    // Removes the name left from an earlier child.
    m_inputChildName->SetText("");
    m_inputChildName->Focus();
}

void RelationshipControl::OnButtonChildNameOK(const std::string& spouse, bool isBoy) {
    const Outcome named = Children::Name(spouse, m_inputChildName->GetText(), isBoy);
    // A refused name leaves the box open with its text, so the player can try another.
    if (!named) return MessageBox::Show(named.text);
    m_childNameRoot->SetActive(false);
    KingSays(named.text);
    InitView();
}
