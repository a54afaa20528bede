#include "world/events/EraEvents.h"

#include "config/GlobalConfig.h"
#include "config/LuaDataManager.h"
#include "config/XmlFile.h"
#include "world/Pointers.h"
#include "world/events/EventXml.h"

#include <algorithm>
#include <fmt/format.h>

using namespace HistoricalEventsDefine;

namespace {

class KnownNames {
public:
    KnownNames(int era, const EraTables& tables, Names events)
        : m_generals(fmt::format("Times{}_General", era), tables.General),
          m_cities(fmt::format("Times{}_City", era), tables.City),
          m_events(fmt::format("HistoryEvents{}", era), std::move(events)) {}

    // Empty when the cell is sound.
    std::string Objection(std::string_view table, std::string_view cell, const std::string& name) const {
        const KeySet* keys = KeysFor(table);
        const bool isNoGeneral = name == GlobalConfig::PlayerName || name == GlobalConfig::Data.Thief;
        if (!keys || keys->Allows(name) || (keys == &m_generals && isNoGeneral)) return "";
        return keys->Objection(cell, name);
    }

private:
    const KeySet* KeysFor(std::string_view table) const {
        if (table == "General") return &m_generals;
        if (table == "City") return &m_cities;
        if (table == "Item") return &m_items;
        if (table == "Things_Flags") return &m_flags;
        return table == "HistoryEvents" ? &m_events : nullptr;
    }

    KeySet m_generals, m_cities, m_events;
    KeySet m_items{"Item", LuaDataManager::Item}, m_flags{"Things_Flags", LuaDataManager::ThingsFlags};
};

template<class Record>
void CheckRecord(const Record& record, pugi::xml_node element, const KnownNames& known, const XmlComplaint& complain) {
    Names cells;
    ForEachDataMember<Record>([&]<class Cell>(const char* name, Cell Record::*member) {
        cells.push_back(name);
        if constexpr (std::is_base_of_v<NameData, Cell>) {
            const std::string objection = known.Objection(Cell::Names.table, name, (record.*member).Particular());
            if (!objection.empty()) complain(element.child(name), objection);
        }
    });
    for (pugi::xml_node child : element.children())
        if (child.type() == pugi::node_element && !std::ranges::count(cells, child.name()))
            complain(child, NothingReads(child.name(), cells));
}

void CheckEvent(const Data& event, pugi::xml_node element, const KnownNames& known, const XmlComplaint& complain) {
    auto entry = event.ListCondition.begin();
    for (pugi::xml_node child : element.children("ListCondition"))
        VisitRecord(*entry++, [&]<class Record>(const Record& record) {
            CheckRecord(record, child.child(Record::Kind.element), known, complain);
        });
}

} // namespace

std::string_view TableOfCell(ConditionType type, std::string_view cell) {
    std::string_view table;
    ForEachKind([&]<class Record>() {
        ForEachDataMember<Record>([&]<class Cell>(const char* name, Cell Record::*) {
            if constexpr (std::is_base_of_v<NameData, Cell>)
                if (Record::Kind.type == type && cell == name) table = Cell::Names.table;
        });
    });
    return table;
}

std::vector<Data> ReadEraEvents(int era, const EraTables& tables, ContentErrors& errors) {
    ContentReport report(errors);
    XmlFile file("Config/Extend/HistoryEvents" + std::to_string(era), report, XmlFile::MayBeMissing);
    std::vector<pugi::xml_node> elements;
    Names names;
    for (pugi::xml_node element : file.Root().children()) {
        if (element.type() != pugi::node_element) continue;
        elements.push_back(element);
        names.push_back(element.attribute("Name").value());
    }

    const KnownNames known(era, tables, names);
    std::vector<Data> events;
    for (pugi::xml_node element : elements) {
        const XmlComplaint complain = [&](pugi::xml_node where, const std::string& what) {
            report.Say(file.PlaceOf(where), "event", element.attribute("Name").value(), what);
        };
        Data& event = events.emplace_back(ReadEvent(element, complain));
        event.IsSystem = true;
        event.IsHappen = false;
        if (!report.IsFull(file.PlaceOf(element).file)) CheckEvent(event, element, known, complain);
    }
    return events;
}
