/*
 * Edits a general's skills as a fixed set of slots, each with an id and a level, for either of two
 * kinds. SetData fills m_slots from the caller's lists and binds each row to its slot; the
 * choosers then change the slot and redraw its row. OK gathers the filled slots into new lists for
 * the callback. NameOf decides throughout whether an id stands for a skill at all.
 */
#include "editors/mod/dialogs/SetGeneralSkillPanel.h"

#include "config/Labels.h"
#include "config/LuaDataManager.h"
#include "core/GameStatesManager.h"
#include "editors/mod/tables/Legend.h"
#include "engine/view/Text.h"
#include "ui/toolkit/Lists.h"
#include "ui/toolkit/ScrollViewPanel.h"
#include "world/DataManager.h"
#include "world/GeneralNames.h"

COMPONENT(SetGeneralSkillPanel)

namespace {

using Kind = SetGeneralSkillPanel::Kind;

constexpr float FirstRowY = 120, RowStep = 37;
// Limits only what the chooser offers; a higher level given to Show is kept.
constexpr int HighestLevel = 50;
constexpr const char* NoSkill = "无";

// None for an id that the table lacks.
std::optional<std::string> NameOf(Kind kind, const std::string& id) {
    if (kind == Kind::Magic) {
        const auto magic = LuaDataManager::Magic.Get(id);
        return magic ? std::optional(magic->NAME) : std::nullopt;
    }
    const auto skill = LuaDataManager::Wise.Get(id);
    if (!skill) return std::nullopt;
    // The grade becomes part of the name, and IdsByName uses that whole name as its key.
    const std::string grade = Utility::GetWiseGrade(*skill);
    return grade.empty() ? skill->NAME : skill->NAME + " " + grade;
}

// Only a MOD's maker gives these away.
bool IsReserved(Kind kind, int id) {
    // For Magic, 40, 45 and 100 are free, while 41 and 101 are reserved; for Wise, 50 is free and
    // 51 is not.
    return kind == Kind::Magic ? (id >= 41 && id <= 44) || id > 100 : id > 50;
}

OrderedMap<std::string, int> IdsByName(Kind kind) {
    const bool editsSavedGame = GameStatesManager::Instance().CurrentName() == "CheatMakerState";
    OrderedMap<std::string, int> ids{{NoSkill, 0}};
    // The keys come from the same table that NameOf reads, which is why its result is used without
    // a check. Reserved ids are left out only while a saved game is edited.
    for (const std::string& key : kind == Kind::Magic ? LuaDataManager::Magic.Keys() : LuaDataManager::Wise.Keys())
        if (const int id = Utility::GetDataInt(key); !editsSavedGame || !IsReserved(kind, id))
            ids.Add(*NameOf(kind, key), id);
    return ids;
}

} // namespace

void SetGeneralSkillPanel::Show(Kind kind, const Skills& skills, Handler<Skills> onOK) {
    // A fresh panel is needed, since SetData leaves the slots beyond the given ids untouched.
    DestroyView();
    const Ref<SetGeneralSkillPanel> panel = View::Show();
    if (!panel) return;
    panel->m_callback = std::move(onOK);
    panel->SetData(kind, skills);
}

void SetGeneralSkillPanel::Created() {
    BindClick(m_buttonOK, &SetGeneralSkillPanel::OnButtonOK);
    BindClose(m_buttonCancel, &DestroyView);
}

void SetGeneralSkillPanel::SetData(Kind kind, const Skills& skills) {
    // Set before the rows are built, because UpdateItemInfo picks the table by it.
    m_uiType = kind;
    m_textTitle->SetText(kind == Kind::Magic ? "武将技设置" : "军师技设置");
    Utility::ShowRows(m_itemRoot, m_itemExample, FirstRowY, RowStep, m_slots.size(), [&](Ref<Object> row, int index) {
        // The handlers keep this reference, so m_slots must not be resized or moved while the
        // panel is open.
        Slot& slot = m_slots[index];
        slot.row = row;
        // Ids beyond the number of slots are not taken over, and a missing level counts as 0.
        if (index < std::ssize(skills.ids)) {
            slot.id = skills.ids[index];
            slot.level = index < std::ssize(skills.levels) ? skills.levels[index] : 0;
        }
        BindClick(row->Child("ButtonName"), [this, &slot] { OnButtonItemName(slot); });
        BindClick(row->Child("ButtonLevel"), [this, &slot] { OnButtonItemLevel(slot); });
        UpdateItemInfo(slot);
    });
}

void SetGeneralSkillPanel::UpdateItemInfo(const Slot& slot) {
    // An id that the table lacks looks the same as an empty slot.
    Utility::SetText(slot.row->Child("LabelName"), NameOf(m_uiType, std::to_string(slot.id)).value_or(NoSkill));
    Utility::SetText(slot.row->Child("LabelLevel"), std::to_string(slot.level));
}

void SetGeneralSkillPanel::OnButtonItemName(Slot& slot) {
    const auto ids = IdsByName(m_uiType);
    // Holds its own copy of the ids, as it runs after this function has returned.
    const auto take = [this, &slot, ids](std::string name) {
        slot.id = ids.ValueOr(name);
        UpdateItemInfo(slot);
    };
    const auto use = [ids, kind = m_uiType](const std::string& name) {
        const int id = ids.ValueOr(name);
        return kind == Kind::Wise ? DataManager::GetWiseDescription(id) : UseOfMagic(id);
    };
    ScrollViewPanel::Show(m_uiType == Kind::Magic ? "选择武将技" : "选择军师技", ids.Keys(), {this, take}, {}, use);
    ScrollViewPanel::TypeToSearch();
}

void SetGeneralSkillPanel::OnButtonItemLevel(Slot& slot) {
    Names levels;
    // Starts at 1, so a level of 0 can come from the data but not from a choice.
    for (int level = 1; level <= HighestLevel; ++level) levels.push_back(std::to_string(level));
    const auto take = [this, &slot](std::string level) {
        slot.level = Utility::GetDataInt(level);
        UpdateItemInfo(slot);
    };
    ScrollViewPanel::Show("选择等级", levels, {this, take});
}

void SetGeneralSkillPanel::OnButtonOK() {
    Skills skills;
    for (const Slot& slot : m_slots) {
        // Slots without a known skill drop out and the rest close up: 5, none, 7 gives the ids 5
        // and 7. Ids and levels are added in pairs, so they stay in step.
        if (!NameOf(m_uiType, std::to_string(slot.id))) continue;
        skills.ids.push_back(slot.id);
        // A skill chosen without a level gets level 1.
        skills.levels.push_back(slot.level == 0 ? 1 : slot.level);
    }
    // Copied before the view is destroyed, and called once it is gone.
    const Handler<Skills> callback = m_callback;
    DestroyView();
    callback(skills);
}
