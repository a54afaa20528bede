/*
 * Settles the strategists' and hidden skills before a battle, tells of them, and undoes them
 * afterwards. Initialize saves both generals' values, lets each side try to neutralise the other,
 * then applies what is left and queues a line for each hidden skill that worked.
 * ShowHiddenAttributesWord takes one line at a time from that queue and enters the war scene when
 * it is empty. Update drives the applied skills, and UnInitialize ends them and puts the saved
 * values back. ConnectStrategists ties these steps to the battle's ports.
 */
#include "magic/wise/WiseControl.h"

#include "battle/BattlePorts.h"
#include "battle/WarControl.h"
#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "core/script/LuaFunctionHelper.h"
#include "ui/toolkit/DialoguePanel.h"
#include "world/DataManager.h"

namespace {

constexpr int TitleChance = 50;
constexpr size_t MostLines = 3;

WarControl& War() {
    return WarControl::Instance();
}

// Can be null where the side has no strategist; callers test for it.
GeneralPtr StrategistOf(Side side) {
    return DataManager::Instance().Generals.ValueOr(War().GetWiseName(side));
}

auto HiddenSkillsOfItems(const GeneralInfo& general) {
    std::vector<Shared<XMLDataObjectHiddenAttributes>> rows;
    for (const std::string& item : {general.Weapon, general.Horse, general.Thing})
        if (const auto row = LuaDataManager::ObjectHiddenAttributes.Get(item); row && !item.empty())
            rows.push_back(row);
    return rows;
}

bool HasHiddenSkill(const GeneralInfo& general, int id) {
    auto rows = HiddenSkillsOfItems(general);
    // May be null for a general without a row of his own, hence the test of row in the search.
    rows.push_back(general.RowIn(LuaDataManager::GeneralHiddenAttributes));
    return std::ranges::any_of(rows, [id](const auto& row) { return row && Holds(row->Wise, std::to_string(id)); });
}

} // namespace

void WiseControl::Initialize() {
    // Puts back what an earlier battle may have left changed. Otherwise the raised values would be
    // saved below as the generals' own.
    UnInitialize();
    m_HiddenAttributesGeneralName.clear();
    m_HiddenAttributesWords.clear();
    IsHouXuanChuZhen = false;
    for (Side side : BothSides) {
        const GeneralInfo& general = General(War().GeneralName(side));
        m_before.push_back({DataManager::Instance().GetGeneralInfo(War().GeneralName(side)), general.Strength,
                            general.Intellect, general.BaseHP, general.BaseMP});
    }

    PerSide<WiseFlags>& flags = War().Wise = {};
    flags.left.IsHuajieSuccess = CheckHuajie(Side::Left);
    // The right side tries only if the left has failed, so at most one side is neutralised.
    flags.right.IsHuajieSuccess = !flags.left.IsHuajieSuccess && CheckHuajie(Side::Right);
    for (Side side : BothSides) {
        // Whoever has been neutralised gets neither his strategist's skill nor a hidden one.
        if (flags[Other(side)].IsHuajieSuccess) continue;
        const int skill = GetWiseSkill(side);
        // Neutralising was already tried above, so its result is reused instead of trying again.
        flags[side].IsWiseSkillSuccess =
            skill == WiseSkill::Neutralise ? flags[side].IsHuajieSuccess : UseSkill(side, skill);
        GetHiddenAttributes(side);
    }
}

// The strategist tries, and then the general.
bool WiseControl::CheckHuajie(Side side) const {
    const auto succeeds = [side] { return WiseItemBase::Apply(WiseSkill::Neutralise, side, 0)->IsSuccess; };
    if (GetWiseSkill(side) == WiseSkill::Neutralise && succeeds()) return true;
    return HasHiddenSkill(General(War().GeneralName(side)), WiseSkill::Neutralise) && succeeds();
}

bool WiseControl::UseSkill(Side side, int id) {
    const auto row = LuaDataManager::Wise.Get(std::to_string(id));
    // An id without a row counts as a success, with nothing applied. Walk checks for the row
    // beforehand, so this concerns the strategist's skill alone.
    if (!row) return true;
    // Kept even when it fails, so Update and UnInitialize reach it as well.
    return m_wiseItems[side]
        .emplace_back(WiseItemBase::Apply(id, side, Utility::GetDataInt(row->WiseLevel)))
        ->IsSuccess;
}

void WiseControl::GetHiddenAttributes(Side side) {
    const GeneralInfo& general = General(War().GeneralName(side));
    // Each source is walked separately: a skill that works from his own row does not stop those of
    // his items or his title.
    if (const auto own = general.RowIn(LuaDataManager::GeneralHiddenAttributes)) Walk(side, own->Wise, own->Chance);
    for (const auto& item : HiddenSkillsOfItems(general)) Walk(side, item->Wise, item->Chance, item->Name);
    if (const auto title = LuaDataManager::GeneralPromotion.Get(general.Title); title && !general.Title.empty())
        Walk(side, title->Wise, std::vector(title->Wise.size(), TitleChance));
}

// Until one takes effect. Neutralising has been settled before, and is only told.
void WiseControl::Walk(Side side, const Names& skills, const std::vector<int>& chances, const std::string& item) {
    for (size_t i = 0; i < skills.size(); ++i) {
        const std::string& skill = skills[i];
        if (skill.empty() || !LuaDataManager::Wise.Contains(skill)) continue;
        // A skill without a chance of its own gets 0, and no draw from 0 up lies below that.
        const int id = Utility::GetDataInt(skill), chance = i < chances.size() ? chances[i] : 0;
        if (id == WiseSkill::Neutralise) {
            // The draw comes before UseSkill, so a skill that loses it is not applied at all. One
            // that is applied but fails lets the walk go on to the next.
            if (War().Wise[side].IsHuajieSuccess) Announce(side, skill, "");
        } else if (Utility::RandomInt(0, 100) < chance && UseSkill(side, id)) {
            return Announce(side, skill, item);
        }
    }
}

void WiseControl::Announce(Side side, const std::string& skill, const std::string& item) {
    const std::string& general = War().GeneralName(side);
    const std::string source = item.empty() ? "武将 " + general : "物品 " + item;
    // The two lists grow together: a speaker and his line share an index.
    m_HiddenAttributesGeneralName.push_back(general);
    m_HiddenAttributesWords.push_back((side == Side::Left ? "敌方" : "我方") + source + " 触发隐藏技能 " +
                                      LuaDataManager::Wise.At(skill).NAME + ", " +
                                      DataManager::Instance().GetWiseDescription(Utility::GetDataInt(skill)));
}

void WiseControl::KeepThreeLines() {
    Names &speakers = m_HiddenAttributesGeneralName, &lines = m_HiddenAttributesWords;
    speakers.resize(lines.size()); // a script may have changed only one of the two
    if (lines.size() <= MostLines) return;
    for (size_t i = 0; i < MostLines; ++i) {
        // Each draw takes from the places not yet filled: with five lines from 0 to 4, then 1 to
        // 4, then 2 to 4. So no line is picked twice, and both lists make the same swap.
        const int picked = Utility::RandomInt(i, lines.size());
        std::swap(lines[i], lines[picked]);
        std::swap(speakers[i], speakers[picked]);
    }
    lines.resize(MostLines);
    speakers.resize(MostLines);
}

void WiseControl::ShowHiddenAttributesWord() {
    if (m_before.empty() || War().m_warScene) return; // no battle is waiting
    if (m_HiddenAttributesWords.empty()) return War().EnterWarScene();
    // Called for each line shown, but once the queue is down to three it changes nothing unless
    // lines have been added.
    KeepThreeLines();
    // Out of the queue first: the hook may ask for the next one at once.
    const std::string speaker = m_HiddenAttributesGeneralName.front(), line = m_HiddenAttributesWords.front();
    for (Names* queue : {&m_HiddenAttributesGeneralName, &m_HiddenAttributesWords}) queue->erase(queue->begin());

    const std::string hook = "DialogueControl.ShowHiddenAttributes";
    // Without the hook, or if it fails, the panel shows the line and its callback asks for the
    // next. If the hook succeeds, nothing here goes on to the next line; the script has to ask for
    // it.
    if (!LuaFunctionHelper::HasFunction(hook) || !LuaFunctionHelper::CallFunction(hook, {speaker, line}))
        Say(speaker, line, [] { Instance().ShowHiddenAttributesWord(); });
}

void WiseControl::Update() {
    for (Side side : BothSides)
        for (const WiseItemPtr& item : m_wiseItems[side]) item->Update();
}

void WiseControl::UnInitialize() {
    // The list is emptied before its items are ended, so a second call finds nothing to undo.
    for (Side side : BothSides)
        for (const WiseItemPtr& item : std::exchange(m_wiseItems[side], {})) item->UnInitialize();
    // After the items, so the saved values have the last word whatever the skills did on their way
    // out.
    for (const auto& [general, strength, intellect, hp, mp] : std::exchange(m_before, {})) {
        general->Strength = strength;
        general->Intellect = intellect;
        general->BaseHP = hp;
        general->BaseMP = mp;
        general->SetCurHP(general->CurHP()); // what stood above his own maximum is lost
        general->SetCurMP(general->CurMP());
    }
}

int WiseControl::GetWiseSkill(Side side) const {
    const GeneralPtr strategist = StrategistOf(side);
    // 0 stands for no strategist.
    return strategist ? strategist->UseWiseSkill : 0;
}

void WiseControl::CheckHouXuanChuZhen() {
    const GeneralPtr strategist = StrategistOf(Side::Left);
    IsHouXuanChuZhen = strategist && (strategist->UseWiseSkill == WiseSkill::SecondMove ||
                                      HasHiddenSkill(*strategist, WiseSkill::SecondMove));
}

Shared<XMLDataObjectHiddenAttributes> WiseControl::GetObjectHiddenAttributes(const std::string& item) const {
    return LuaDataManager::ObjectHiddenAttributes.Get(item);
}

void ConnectStrategists() {
    BattlePorts& ports = BattlePorts::Instance();
    // The ports hold calls and not the object: Instance() is fetched each time one is used.
    ports.beginSkills = [] { WiseControl::Instance().Initialize(); };
    ports.announceSkills = [] { WiseControl::Instance().ShowHiddenAttributesWord(); };
    ports.updateSkills = [] { WiseControl::Instance().Update(); };
    ports.endSkills = [] { WiseControl::Instance().UnInitialize(); };
}
