// What the MOD has deleted since the game was saved. Its bearer loses what an item gave him, and gains by what he got
// in its place.
#include "records/LostContent.h"

#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "records/RecordSection.h"
#include "records/RecordXml.h"
#include "world/DataManager.h"

namespace {

using Kind = LostContent::Kind;
using Piece = LostContent::Piece;

// Element names shared by Write and Read; changing one leaves what older saves hold under it
// unread.
constexpr const char *FiguresElement = "CarriedItem", *MagicElement = "KnownMagic", *PieceElement = "LostPiece";

// Ties a kind to its attribute in the save and its field in GeneralInfo, so that writing,
// replacing and returning work for all three items without a branch for each.
struct Slot {
    Kind kind;
    const char* attribute; // in "GeneralsInfo"
    std::string GeneralInfo::*item;
};
constexpr Slot Slots[] = {{Kind::Weapon, "Weapon", &GeneralInfo::Weapon},
                          {Kind::Horse, "Horse", &GeneralInfo::Horse},
                          {Kind::Thing, "Thing", &GeneralInfo::Thing}};

// An item's attributes are listed once, for writing and for reading.
void Attributes(auto attribute, auto& item) {
    // Writing passes a const item and copies out of it, reading passes a blank one and fills it,
    // so a new attribute needs just one more line here.
    attribute("Name", item.Name);
    attribute("TYPE", item.TYPE);
    attribute("STR", item.STR);
    attribute("INT", item.INT);
    attribute("MaxHP", item.MaxHP);
    attribute("MaxMP", item.MaxMP);
}

// Only these can tell, when it is gone, what an item gave and how a magic was called.
void Write(pugi::xml_node body) {
    // Keyed by item name and by magic number, since many generals may share one. What the MOD
    // lacks at the time of saving is skipped, as its figures can no longer be looked up.
    OrderedMap<std::string, Shared<DataItem>> carried;
    OrderedMap<int, std::string> magics;
    for (const auto& [name, general] : DataManager::Instance().Generals) {
        for (const Slot& slot : Slots)
            if (const auto item = LuaDataManager::Item.Get((*general).*slot.item)) carried.Add(item->Name, item);
        for (int id : general->Skill)
            if (!magics.Contains(id))
                if (const auto magic = LuaDataManager::Magic.Get(std::to_string(id))) magics.Add(id, magic->NAME);
    }
    for (const auto& [name, item] : carried) {
        const pugi::xml_node element = body.append_child(FiguresElement);
        Attributes([&](const char* key, const std::string& value) { SetXMLData(element, key, value); }, *item);
    }
    for (const auto& [id, name] : magics) {
        const pugi::xml_node element = body.append_child(MagicElement);
        SetXMLData(element, "ID", id);
        SetXMLData(element, "Name", name);
    }
    // Pieces still waiting are written again with every save, so they outlast any number of saves
    // under a MOD that lacks them.
    for (const Piece& piece : LostContent::Instance().Pieces) WriteAttributes(body.append_child(PieceElement), piece);
}

// By now the general's slot holds what he got in place of the lost item, perhaps nothing. Without
// saved figures there is nothing to reckon with, so his values stay as they are, but the loss is
// still recorded and told.
void Replace(GeneralInfo& general, const Slot& slot, const std::string& lost, pugi::xml_node figures) {
    const std::string& now = general.*slot.item;
    DataItem item;
    Attributes([&](const char* key, std::string& value) { value = figures.attribute(key).value(); }, item);
    if (figures) general.OnItemReplaced(item, now);
    LostContent& content = LostContent::Instance();
    // The substitute is kept as Instead, by which ReturnItem can later tell whether he still
    // carries it. Number stays 0 here; ReturnToStock takes that for one.
    content.Pieces.push_back({slot.kind, general.Name, lost, now});
    content.Lost.push_back(general.Name + "的「" + lost + "」" + (now.empty() ? "没有了" : "换成了「" + now + "」"));
}

// Compares the names in the save, not those in the registry, with the MOD's items. After the next
// save the attribute names the substitute, so the same loss isn't recorded twice.
void ReplaceLostItems(pugi::xml_node body) {
    for (pugi::xml_node element : body.children("GeneralsInfo")) {
        const GeneralPtr general = DataManager::Instance().GetGeneralInfo(element.attribute("Name").value());
        if (!general) continue;
        for (const Slot& slot : Slots)
            if (const std::string saved = element.attribute(slot.attribute).value();
                !saved.empty() && !LuaDataManager::Item.Contains(saved))
                Replace(*general, slot, saved, body.find_child_by_attribute(FiguresElement, "Name", saved.c_str()));
    }
}

// The id must be in Skill, for its place is used as an index into both lists.
void ForgetMagic(GeneralInfo& general, int id, const std::string& name) {
    const auto place = std::ranges::find(general.Skill, id) - general.Skill.begin();
    // Skill and SkillLevel run in parallel. Missing levels count as 1 and surplus ones are cut
    // off, so that the index fits both.
    general.SkillLevel.resize(general.Skill.size(), 1);
    LostContent& content = LostContent::Instance();
    // The level goes into Number, from which ReturnMagic finds the place again.
    content.Pieces.push_back({Kind::Magic, general.Name, std::to_string(id), "", general.SkillLevel[place]});
    content.Lost.push_back(general.Name + "的武将技「" + name + "」没有了");
    general.Skill.erase(general.Skill.begin() + place);
    general.SkillLevel.erase(general.SkillLevel.begin() + place);
    std::erase(general.UseSkill, id);
}

void ForgetLostMagics(pugi::xml_node body) {
    // Goes over a copy of Skill, because ForgetMagic erases from the original, which would
    // invalidate the loop's iterators.
    for (const auto& [name, general] : DataManager::Instance().Generals)
        for (int id : std::vector(general->Skill)) {
            const std::string key = std::to_string(id);
            if (LuaDataManager::Magic.Contains(key)) continue;
            const pugi::xml_node known = body.find_child_by_attribute(MagicElement, "ID", key.c_str());
            // Where the save holds no name for the magic, its number is told instead.
            ForgetMagic(*general, id, known ? known.attribute("Name").value() : key);
        }
}

bool ReturnToStock(const Piece& piece, const KingPtr& king) {
    // A piece from a general's slot has Number 0 and comes back as one; a greater number is kept.
    // Without a king nothing is added, and false keeps the piece waiting.
    if (king) king->ObjectsAdd(piece.Name, std::max(piece.Number, 1));
    return bool(king);
}

// Who has got himself another item since keeps that; his force has the old one in stock.
bool ReturnItem(const Piece& piece, GeneralInfo& general) {
    // Stock and Magic have no entry in Slots and are refused here.
    const auto slot = std::ranges::find(Slots, piece.Kind, &Slot::kind);
    if (slot == std::end(Slots)) return false;
    std::string& carried = general.*slot->item;
    // Example: the sword A was lost and B given for it. If he still carries B, A takes its place;
    // if he has since taken C, he keeps C and A goes into his king's stock. If he got nothing and
    // still has nothing, both names are empty and he gets A back.
    if (carried != piece.Instead) return ReturnToStock(piece, DataManager::Instance().GetKingInfo(general.King()));
    // The slot is changed before OnItemReplaced is called, as in Replace, where it also holds the
    // new name already. If the substitute is gone from the MOD too, a blank item stands for it.
    const auto instead = LuaDataManager::Item.Get(std::exchange(carried, piece.Name));
    general.OnItemReplaced(instead ? *instead : DataItem(), carried);
    return true;
}

// Magics stand in the order of their levels.
bool ReturnMagic(const Piece& piece, GeneralInfo& general) {
    const int id = Utility::GetDataInt(piece.Name);
    // He may have learned it again meanwhile. That counts as returned, so the piece is dropped and
    // his present level stays.
    if (Holds(general.Skill, id)) return true;
    general.SkillLevel.resize(general.Skill.size(), 1);
    // The magic goes behind those of equal level: with levels 1, 2, 2, 3 and Number 2 the place is
    // 3, which gives 1, 2, 2, 2, 3. Both lists take the entry at the same place, or the levels
    // would shift to other magics.
    const auto place = std::ranges::upper_bound(general.SkillLevel, piece.Number) - general.SkillLevel.begin();
    general.Skill.insert(general.Skill.begin() + place, id);
    general.SkillLevel.insert(general.SkillLevel.begin() + place, piece.Number);
    return true;
}

// False while the MOD lacks it, or nobody is there to have it.
bool Return(const Piece& piece) {
    const bool isMagic = piece.Kind == Kind::Magic;
    const auto magic = isMagic ? LuaDataManager::Magic.Get(piece.Name) : nullptr;
    // Checked before anything is changed, so a piece refused here leaves generals and stock
    // untouched.
    if (isMagic ? !magic : !LuaDataManager::Item.Contains(piece.Name)) return false;
    const std::string name = "「" + (magic ? magic->NAME : piece.Name) + "」";
    LostContent& content = LostContent::Instance();
    if (piece.Kind == Kind::Stock) {
        if (!ReturnToStock(piece, DataManager::Instance().GetKingInfo(World::Current().CurrentKing))) return false;
        content.Returned.push_back("仓中又有了" + name);
        return true;
    }
    const GeneralPtr general = DataManager::Instance().GetGeneralInfo(piece.Owner);
    if (!general || !(isMagic ? ReturnMagic(piece, *general) : ReturnItem(piece, *general))) return false;
    content.Returned.push_back(general->Name + "又有了" + name);
    return true;
}

// Losses of this load are recorded first, then the saved pieces are tried. One that can't be
// returned joins the list again; one that was returned is left out, so it isn't given a second
// time.
void Read(pugi::xml_node body) {
    ReplaceLostItems(body);
    ForgetLostMagics(body);
    for (pugi::xml_node element : body.children(PieceElement)) {
        Piece piece;
        ReadAttributes(element, piece, RefuseElement);
        if (!Return(piece)) LostContent::Instance().Pieces.push_back(piece);
    }
}

// After the enchantments, which count for an item's worth.
const RecordSection::Registration Section({.order = 1070, .write = Write, .read = Read});

} // namespace
