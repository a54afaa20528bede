/*
 * Reads an era's events from XML and reports what in them cannot work, while still returning each
 * event. ReadEraEvents goes over the file twice: first for the names of the events, then to read
 * each one and check its cells against the era's tables and those names. Last, it looks for
 * generals whom neither the tables nor the results of the events can bring into the game. Faults
 * go through a Complaint, which adds the place in the file and the event's name.
 */
#include "world/events/EraEvents.h"

#include "config/LuaDataManager.h"
#include "config/TableChecks.h"
#include "config/TableTitles.h"
#include "config/XmlFile.h"
#include "engine/Strings.h"
#include "world/GeneralInfo.h"
#include "world/Pointers.h"
#include "world/events/EventXml.h"

#include <algorithm>
#include <fmt/format.h>

using namespace HistoricalEventsDefine;

namespace {

using Complaint = std::function<void(pugi::xml_node where, const Fault& fault)>;

// Walks the record's data members, whose names are also the names of the XML elements. Cells
// derived from NameData are looked up in the table that their type names; where no keys are known
// for that table, the name passes unchecked.
template<class Record>
void CheckRecord(const Record& record, pugi::xml_node element, const KnownKeys& known, const Complaint& complain) {
    Names cells;
    ForEachDataMember<Record>([&]<class Cell>(const char* name, Cell Record::*member) {
        cells.push_back(name);
        if constexpr (std::is_base_of_v<NameData, Cell>) {
            const KeySet* keys = known.For(Cell::Names);
            const std::string named = (record.*member).Particular();
            if (keys && !keys->Allows(named))
                complain(element.child(name), {name, keys->Objection(named), TableTitle(Cell::Names.table)});
        }
    });
    // The cell names gathered above serve here to find child elements that no member would read,
    // such as a misspelt one.
    for (pugi::xml_node child : element.children())
        if (child.type() == pugi::node_element && !std::ranges::count(cells, child.name()))
            complain(child, NothingReads(child.name(), cells));
}

void CheckEvent(const Data& event, pugi::xml_node element, const KnownKeys& known, const Complaint& complain) {
    // ReadEvent appends one entry for each ListCondition element, in file order, so both lists can
    // be walked in step. Skipping an element there would pair the later entries with the wrong XML
    // here.
    auto entry = event.ListCondition.begin();
    for (pugi::xml_node child : element.children("ListCondition"))
        VisitRecord(*entry++, [&]<class Record>(const Record& record) {
            CheckRecord(record, child.child(Record::Kind.element), known, complain);
        });
}

// Whom the results of the events name: they may bring him in.
Names NamedInResults(const std::vector<Data>& events) {
    Names names;
    for (const Data& event : events)
        for (const ConditionData& entry : event.ListCondition)
            VisitRecord(entry, [&]<class Record>(const Record& record) {
                // Leaves this record only; the loop goes on with the next entry.
                if (Record::Kind.role != Role::Result) return;
                ForEachDataMember<Record>([&]<class Cell>(const char*, Cell Record::*member) {
                    if constexpr (std::is_base_of_v<NameData, Cell>) names.push_back((record.*member).Particular());
                });
            });
    return names;
}

// A general serves if his status says so and his home city has a king, or if any city with a king
// names him as its MAJOR or WISE, whatever his status.
bool Serves(const DataGeneral& general, const EraTables& tables) {
    const auto isRuled = [](const DataCity& city) { return !city.KING.empty(); };
    const auto home = tables.City.Get(general.CITY);
    return (general.Status == GeneralStatus::Serving && home && isRuled(*home)) ||
           std::ranges::any_of(tables.City, [&](const auto& city) {
               return isRuled(*city.second) &&
                      (city.second->MAJOR == general.NAME || city.second->WISE == general.NAME);
           });
}

// In a period that is not over when the era begins.
bool CanBeFound(const DataGeneral& general, const EraTables& tables) {
    // The words of POS match the periods of TimesYear by position: the second word is his place in
    // the second period. A word that is no city of this era means that he is not to be found in
    // that period. If the era begins in -260, a period up to -270 is passed over and one up to
    // -250 counts.
    const Names places = Split(general.POS, ' ');
    const int year = ParseNumber<int>(tables.TimesSystem.YEAR).value_or(0);
    auto place = places.begin();
    for (const auto& [id, period] : LuaDataManager::TimesYear) {
        if (place == places.end()) return false;
        if (tables.City.Contains(*place++) && period->To >= year) return true;
    }
    return LuaDataManager::TimesYear.empty(); // which has had its line
}

// A general is reported when four things come together: he is not executed, does not serve, has no
// place in a period still to come, and no result names him.
void CheckAppearances(int era, const EraTables& tables, const std::vector<Data>& events, ContentReport& report) {
    const Names named = NamedInResults(events);
    const std::string file = fmt::format("Times{}_General.xml", era);
    for (const auto& [name, general] : tables.General)
        if (general->Status != GeneralStatus::Executed && !Serves(*general, tables) && !CanBeFound(*general, tables) &&
            !Holds(named, name))
            report.Say({file}, *general, {"", "不在任，也没有出现地点，永远不会出现"});
}

} // namespace

// The kinds are known only at compile time, so all of them are visited and the one that fits the
// type and the cell's name sets the answer.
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

    KnownKeys known(tables);
    // All the names must be known before any event is checked, because an event may refer to one
    // further down the file.
    known.Add(Targets::Event, {"本时代的事件", names});
    std::vector<Data> events;
    for (pugi::xml_node element : elements) {
        const Complaint complain = [&](pugi::xml_node where, const Fault& fault) {
            report.Say(file.PlaceOf(where), std::string(element.attribute("Name").value()), fault);
        };
        Data& event = events.emplace_back(ReadEvent(element, [&](pugi::xml_node where, const std::string& what) {
            complain(where, {"", "的 " + what});
        }));
        // These two are set whatever the file says: an event of the era starts as not yet
        // happened.
        event.IsSystem = true;
        event.IsHappen = false;
        // Once the report is full for this file, only the checks are skipped; the event itself is
        // still read and returned.
        if (!report.IsFull(file.PlaceOf(element).file)) CheckEvent(event, element, known, complain);
    }
    CheckAppearances(era, tables, events, report);
    return events;
}
