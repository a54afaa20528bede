/*
 * Lists the titles with their terms and holders, and confers them singly or as a proposed set. The
 * panel itself keeps only the title names; holders, candidates and the city requirement are asked
 * of Titles each time a row is filled. Both ways of conferring end in Titles::Confer followed by a
 * refresh of the list, which runs FillRow again.
 */
#include "court/people/PromotionPanel.h"

#include "config/Labels.h"
#include "config/LuaDataManager.h"
#include "config/Spoken.h"
#include "court/Display.h"
#include "court/rules/Titles.h"
#include "engine/view/Image.h"
#include "ui/toolkit/DialoguePanel.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/ScrollViewPanel.h"
#include "world/DataManager.h"

#include <fmt/format.h>

COMPONENT(PromotionPanel)

namespace {

constexpr int RowStep = 44;

// One that is held can only change hands. Else those count who have no title yet.
std::string Offer(const XMLDataGeneralPromotion& title) {
    const Names candidates = Titles::CandidatesFor(title);
    // Counts only men without a title. With five candidates, two of them untitled, a vacant title
    // reads "可封2人"; the same title already held reads "可改封", as does a vacant one when all five
    // have titles.
    const auto untitled = std::ranges::count_if(candidates, Titles::IsUntitled);
    if (candidates.empty()) return "无人可封";
    return untitled && Titles::HolderOf(title.Title).empty() ? fmt::format("可封{}人", untitled) : "可改封";
}

// One title a man: who holds a higher one would lose by it.
std::string DescribeCandidate(const std::string& general, const std::string& title) {
    const bool isDemoted = Titles::IsHigher(General(general).Title, title);
    return FiguresOf(general) + (isDemoted ? "　<color=#AD3628>改封则降</color>" : "");
}

} // namespace

void PromotionPanel::Created() {
    CloseOn(m_buttonClose);
    // Bound only if the view has the button, which is listed under MAYBE.
    if (m_buttonProposal) BindClick(m_buttonProposal, &PromotionPanel::OnButtonProposal);
    SlideIn(m_scrollViewRoot, {-600, 0}, Vec3{600, 0});
    // Must come before the rows are filled, because they show the holder of each title.
    Titles::SettleDoubles();
    // The order of these names is the order of the rows, so an index into them also serves as a
    // scroll position.
    m_titles = LuaDataManager::GeneralPromotion.Keys();
    m_list.Show(m_scrollViewContentRoot, m_example, RowStep, m_titles.size(), [this](ListRow& row, int index) {
        FillRow(row.Owner(), LuaDataManager::GeneralPromotion.At(m_titles.at(index)));
    });
    // The high titles come first, and are out of reach for years.
    const auto first = std::ranges::find_if(m_titles, [](const std::string& name) {
        const XMLDataGeneralPromotion& title = LuaDataManager::GeneralPromotion.At(name);
        // Within reach means both enough cities and at least one candidate.
        return Titles::HasCitiesFor(title) && !Titles::CandidatesFor(title).empty();
    });
    Utility::ScrollToBottom(m_scrollViewContentRoot);
    // If no title is within reach, first is end() and the index equals the number of titles, one
    // past the last row.
    Utility::SetScrollToItem(m_scrollViewContentRoot, first - m_titles.begin(), RowStep);
}

void PromotionPanel::FillRow(Object& row, const XMLDataGeneralPromotion& title) {
    const bool isOpen = Titles::HasCitiesFor(title);
    Utility::SetText(row.Child("Title"), title.Title);
    Utility::SetText(row.Child("Description"), Titles::Describe(title));
    Utility::SetText(row.Child("General"), NameOrDashes(Titles::HolderOf(title.Title)));
    // The requirement shows only while it is unmet, in place of the button hidden below: a title
    // that asks for 5 cities reads "城市≥5".
    Utility::SetText(row.Child("City"), isOpen ? "" : "城市≥" + std::to_string(title.City));
    Ref(row.Child("Button"))->SetActive(isOpen);
    const bool isForNobody = Titles::CandidatesFor(title).empty(); // a tap still tells so
    Utility::SetText(row.Child("Button/ButtonSet"), Offer(title));
    // Faded but still bound to its click, which leads to the message in OnButtonSet.
    Ref(Ref(row.Child("Button/ButtonSet"))->Get<Image>())->Tint = Palette::White.WithAlpha(isForNobody ? 0.4f : 1);
    if (const Ref<Object> explain = row.Child("Explain"))
        BindClick(explain, [name = title.Title] {
            MessageBox::Show(Titles::Explain(LuaDataManager::GeneralPromotion.At(name)));
        });
    // The click keeps its own copy of the name and looks the title up again when tapped.
    BindClick(row.Child("Button/ButtonSet"), [this, name = title.Title] { OnButtonSet(name); });
}

void PromotionPanel::OnButtonSet(const std::string& title) {
    const Names candidates = Titles::CandidatesFor(LuaDataManager::GeneralPromotion.At(title));
    if (candidates.empty()) return MessageBox::Show("没有满足条件的武将!");
    const auto confer = [this, title](std::string general) {
        Titles::Confer(title, general);
        // Refreshes the whole list, since a man who changes titles alters the row of his former
        // one as well.
        m_list.Refresh();
        Say(general, Utility::OwnWords(general, "Titled"));
    };
    ScrollViewPanel::Show("册封" + title, candidates, {this, confer}, {},
                          [title](const std::string& general) { return DescribeCandidate(general, title); });
}

void PromotionPanel::OnButtonProposal() {
    const auto proposal = Titles::Proposal();
    if (proposal.empty()) return MessageBox::Show("爵位各得其人，眼下无可加封。");
    Names lines;
    for (const auto& [title, general] : proposal) lines.push_back(title + "：" + general);
    // Captures the proposal by value, so that exactly the pairs the player has read are conferred,
    // not a set worked out anew on his consent.
    const auto confer = [this, proposal] {
        for (const auto& [title, general] : proposal) Titles::Confer(title, general);
        m_list.Refresh();
    };
    // Declining has an empty callback and changes nothing.
    MessageBox::Show("谨拟加封：\n" + Join(lines, "\n"), {this, confer}, {}, {.ok = "照准", .cancel = "再议"});
}
