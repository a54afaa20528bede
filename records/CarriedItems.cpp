// The figures of the items that generals carry. Where the MOD has deleted one since the game was saved, its bearer
// loses what it gave him, and gains by what he got in its place.
#include "records/CarriedItems.h"

#include "config/LuaDataManager.h"
#include "records/RecordSection.h"
#include "records/RecordXml.h"
#include "world/DataManager.h"

namespace {

constexpr const char* ElementName = "CarriedItem";

using Slot = std::pair<const char*, std::string GeneralInfo::*>; // by its attribute in "GeneralsInfo"
constexpr Slot Slots[] = {
    {"Weapon", &GeneralInfo::Weapon}, {"Horse", &GeneralInfo::Horse}, {"Thing", &GeneralInfo::Thing}};

// An item's attributes are listed once, for writing and for reading.
void Attributes(auto attribute, auto& item) {
    attribute("Name", item.Name);
    attribute("TYPE", item.TYPE);
    attribute("STR", item.STR);
    attribute("INT", item.INT);
    attribute("MaxHP", item.MaxHP);
    attribute("MaxMP", item.MaxMP);
}

void Write(pugi::xml_node body) {
    OrderedMap<std::string, std::shared_ptr<DataItem>> carried;
    for (const auto& [name, general] : DataManager::Instance().Generals)
        for (const auto& [attribute, slot] : Slots)
            if (const auto item = LuaDataManager::Item.Get((*general).*slot)) carried.Add(item->Name, item);
    for (const auto& [name, item] : carried) {
        const pugi::xml_node element = body.append_child(ElementName);
        Attributes([&](const char* key, const std::string& value) { SetXMLData(element, key, value); }, *item);
    }
}

void Replace(GeneralInfo& general, const Slot& slot, const std::string& lost, pugi::xml_node figures) {
    const std::string& now = general.*slot.second;
    DataItem item;
    Attributes([&](const char* key, std::string& value) { value = figures.attribute(key).value(); }, item);
    if (figures) general.OnItemReplaced(item, now);
    LostItems::Instance().Told.push_back(general.Name + "的「" + lost + "」" +
                                         (now.empty() ? "没有了" : "换成了「" + now + "」"));
}

void Read(pugi::xml_node body) {
    for (pugi::xml_node element : body.children("GeneralsInfo")) {
        const GeneralPtr general = DataManager::Instance().GetGeneralInfo(element.attribute("Name").value());
        if (!general) continue;
        for (const Slot& slot : Slots)
            if (const std::string saved = element.attribute(slot.first).value();
                !saved.empty() && !LuaDataManager::Item.Contains(saved))
                Replace(*general, slot, saved, body.find_child_by_attribute(ElementName, "Name", saved.c_str()));
    }
}

// After the enchantments, which count for an item's worth.
const RecordSection::Registration Section({.order = 1070, .write = Write, .read = Read});

} // namespace
