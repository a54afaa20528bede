// What a general carries and knows: items, skills and titles.
#include "config/Language.h"
#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "world/DataManager.h"
#include "world/ItemValue.h"
#include "world/WorldScreens.h"

using Utility::GetDataInt;

namespace {

constexpr int LevelNeededText = 73, LearntText = 94;
constexpr size_t SkillsInBattle = 3;

void Apply(GeneralInfo& general, const Bonus& bonus) {
    general.Strength += bonus.strength;
    general.Intellect += bonus.intellect;
    general.BaseHP += bonus.maxHP;
    general.BaseMP += bonus.maxMP;
}

// Undoes the lasting part of an item. HP, MP, morale, loyalty and tiredness that it once gave are
// not asked back.
void TakeBack(GeneralInfo& general, const ItemValue& value) {
    Apply(general, -(value.own + value.enchantment));
    for (int* figure : {&general.Strength, &general.Intellect, &general.BaseHP, &general.BaseMP})
        *figure = std::max(*figure, 0);
    Apply(general, -value.practice);
    // Both gauges go through their setters again because the maximum behind them has just changed.
    general.SetCurHP(general.CurHP());
    general.SetCurMP(general.CurMP());
}

// Points into the general himself, so writing through it changes what he wears. Null means a kind
// that is not worn.
std::string* SlotFor(GeneralInfo& general, const DataItem& item) {
    if (item.TYPE == ItemKind::Weapon) return &general.Weapon;
    if (item.TYPE == ItemKind::Horse) return &general.Horse;
    return item.TYPE == ItemKind::Thing ? &general.Thing : nullptr;
}

Outcome Equip(GeneralInfo& general, KingInfo& king, std::string& slot, const std::string& itemName) {
    // Refused without a text, so UseItem stays silent and the item stays in the king's store.
    if (slot == itemName) return Outcome::Refused("");
    // The old item's gifts are taken back while the slot still names it. It then returns to the
    // king's store, and TryUseItem takes the new one out.
    general.RemoveGeneralThingProperty(slot);
    if (!slot.empty()) king.ObjectsAdd(slot);
    slot = itemName;
    general.AddGeneralThingProperty(itemName);
    return {};
}

Outcome Learnt(const std::string& what) {
    return {true, Utility::GetLanguageText(LearntText) + " " + Utility::GetLanguageText(what)};
}

Outcome KnownAlready() {
    return Outcome::Refused("不可重复学习!");
}

Outcome NothingToLearn() {
    return Outcome::Refused("此物品所传授的内容不存在！");
}

template<class Row> Outcome LearnArt(Names& known, const std::shared_ptr<Row>& art) {
    if (!art) return NothingToLearn();
    // What he knows is kept under the short name, while the message shows the full one.
    if (Holds(known, art->ShortName)) return KnownAlready();
    known.push_back(art->ShortName);
    return Learnt(art->Name);
}

template<class Row>
Outcome LearnSkill(std::vector<int>& skills, std::vector<int>& levels, const Table<Row>& table, int id) {
    const auto skill = table.Get(std::to_string(id));
    if (!skill) return NothingToLearn();
    if (Holds(skills, id)) return KnownAlready();
    // Both lists grow at the same end, since a skill and its level are matched by position. Level
    // 1 makes it usable at once, but the front is the last place GetSkills looks: with three
    // usable already, a new skill waits in reserve.
    skills.insert(skills.begin(), id);
    levels.insert(levels.begin(), 1);
    return Learnt(skill->NAME);
}

// An item teaches one thing at most: the first positive number counts, in the order force, battle
// array, skill.
Outcome UseUp(GeneralInfo& general, const DataItem& item) {
    const int force = GetDataInt(item.Force), battle = GetDataInt(item.Battle), skill = GetDataInt(item.Skill);
    if (force > 0) return LearnArt(general.Force, LuaDataManager::Force.Get(DataManager::FindForceName(force)));
    if (battle > 0)
        return LearnArt(general.BattleArray, LuaDataManager::Battle.Get(DataManager::FindBattleName(battle)));
    // One column serves two tables: FirstMagic + 3 means magic 3, and a smaller positive number is
    // a row in Wise.
    if (skill >= DataItem::FirstMagic)
        return LearnSkill(general.Skill, general.SkillLevel, LuaDataManager::Magic, skill - DataItem::FirstMagic);
    if (skill > 0) return LearnSkill(general.WiseSkill, general.WiseSkillLevel, LuaDataManager::Wise, skill);
    // An item that teaches nothing gives its figures instead, and these stay with him, for no slot
    // remembers it.
    general.AddGeneralThingProperty(item.Name);
    return {};
}

std::vector<int> UsableAt(int level, const std::vector<int>& skills, const std::vector<int>& levels) {
    std::vector<int> usable;
    // Stops at the shorter list, so a skill without a level is passed over.
    for (size_t i = 0; i < std::min(skills.size(), levels.size()); ++i)
        if (levels[i] <= level) usable.push_back(skills[i]);
    return usable;
}

} // namespace

void GeneralInfo::AddGeneralThingProperty(const std::string& itemName) {
    const auto item = LuaDataManager::Item.Get(itemName);
    if (!item) return;
    // The maximums rise before the gauges below are filled, so an item that gives both can fill
    // what it has just added.
    Apply(*this, ItemValue::Of(itemName, *this).Total());
    // These are never taken back.
    SetCurHP(CurHP() + GetDataInt(item->HP));
    SetCurMP(CurMP() + GetDataInt(item->MP));
    SetMorale(Morale() + GetDataInt(item->Spirit));
    SetLoyal(Loyal() + GetDataInt(item->Loyal));
    // The only one subtracted: a positive Tire rests him.
    SetTired(Tired() - GetDataInt(item->Tire));
}

void GeneralInfo::RemoveGeneralThingProperty(const std::string& itemName) {
    if (!LuaDataManager::Item.Contains(itemName)) return;
    TakeBack(*this, ItemValue::Of(itemName, *this));
}

// Swaps the lasting gifts of one item for another's without refilling HP or MP or touching morale,
// loyalty and tiredness, as putting it on afresh would.
void GeneralInfo::OnItemReplaced(const DataItem& lost, const std::string& itemName) {
    TakeBack(*this, ItemValue::Of(lost, *this));
    Apply(*this, ItemValue::Of(itemName, *this).Total());
}

// Wears or uses up an item from the king's store. It leaves the store only when the outcome is
// good, so a refusal costs nothing.
Outcome GeneralInfo::TryUseItem(std::string itemName) {
    const auto item = LuaDataManager::Item.GetInfoByName(itemName);
    const KingPtr king = DataManager::Instance().GetKingInfo(m_king);
    if (!item || !king) return Outcome::Refused("");
    if (Level < GetDataInt(item->Level))
        return Outcome::Refused(Utility::GetLanguageText(LevelNeededText) + " " + item->Level);

    std::string* slot = SlotFor(*this, *item);
    // Other kinds count as done, yet change nothing and stay in the store.
    if (!slot && item->TYPE != ItemKind::Misc) return {};
    Outcome outcome = slot ? Equip(*this, *king, *slot, itemName) : UseUp(*this, *item);
    if (outcome) king->ObjectsRemove(itemName);
    return outcome;
}

bool GeneralInfo::UseItem(std::string itemName) {
    // Taken before the item is used. If the battle skills are the same afterwards, what he learnt
    // went into reserve, and the message is worded for that.
    const std::vector<int> magics = GetSkills();
    const Outcome outcome = TryUseItem(std::move(itemName));
    const WorldScreens& screens = WorldScreens::Instance();
    const char* const situation = GetSkills() == magics ? "LearntInReserve" : "Learnt";
    if (!outcome.text.empty())
        outcome ? screens.inform(Name, outcome.text, situation) : screens.showMessage(outcome.text);
    return outcome.done;
}

// The skills he takes into battle, three at most. His own choice counts only when he has more than
// three usable and has picked exactly three. Otherwise the last three serve: of 20, 11, 5, 8 these
// are 11, 5, 8.
std::vector<int> GeneralInfo::GetSkills() const {
    const std::vector<int> usable = UsableAt(Level, Skill, SkillLevel);
    if (usable.size() <= SkillsInBattle) return usable;
    if (UseSkill.size() == SkillsInBattle) return UseSkill;
    return {usable.end() - SkillsInBattle, usable.end()};
}

std::vector<int> GeneralInfo::GetWiseSkill() const {
    std::vector<int> usable = UsableAt(Level, WiseSkill, WiseSkillLevel);
    // The skill in use is offered even if his level is too low for it, so the list is never empty.
    if (!Holds(usable, UseWiseSkill)) usable.push_back(UseWiseSkill);
    return usable;
}

void GeneralInfo::GetTitle() {
    // The first row whose three minimums he meets wins, so the table's order decides between
    // titles. If none fits, he keeps the title he has.
    for (const auto& [title, least] : LuaDataManager::GeneralPromotion) {
        if (Level < least->Level || Strength < least->Strength || Intellect < least->Intellect) continue;
        Title = title;
        return;
    }
}
