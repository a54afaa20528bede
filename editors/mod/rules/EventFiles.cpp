/*
 * Carries events between an era's XML file and the current world's HistoricalEventsManager. Saving
 * first compares the file with the world and puts events that have gone into a second file under
 * Deleted/, then writes the world's events over the first. FormerEvents reads that second file
 * together with the built-in events. Renaming goes past the manager and edits the XML itself.
 * Events are told apart by title.
 */
#include "editors/mod/rules/EventFiles.h"

#include "core/Folders.h"
#include "core/pack/Dm02ToModHandler.h"
#include "editors/mod/rules/TableFiles.h"
#include "editors/mod/rules/XmlText.h"
#include "engine/Resources.h"
#include "engine/Strings.h"
#include "world/events/EraEvents.h"
#include "world/events/HistoricalEventsManager.h"

#include <pugixml.hpp>

using namespace HistoricalEventsDefine;

namespace {

// Loads into a manager of its own, so the current world's list is not touched. The flags are set
// whatever the file says: each event comes back as one of the system's that has not happened yet.
std::vector<EventPtr> ReadEvents(const std::string& path, const std::optional<std::string>& text) {
    pugi::xml_document document;
    XmlText::Parse(path, text, document);
    HistoricalEventsManager events; // which calls everybody as the current world does
    for (pugi::xml_node element : document.document_element().children())
        if (element.type() == pugi::node_element) events.LoadEvents(element);
    for (const EventPtr& event : events.m_listEvent) {
        event->IsSystem = true;
        event->IsHappen = false;
    }
    return events.m_listEvent;
}

void Stage(const std::string& path, const pugi::xml_document& document) {
    ModEditorHelper::StageText(path, XmlText::Of(document, pugi::format_no_declaration));
}

void Stage(const std::string& path, const HistoricalEventsManager& events) {
    pugi::xml_document document;
    events.SaveEvents(document.append_child("GameRecord"));
    Stage(path, document);
}

bool IsAmong(const std::vector<EventPtr>& events, const std::string& title) {
    return std::ranges::any_of(events, [&](const EventPtr& event) { return event->Name == title; });
}

// In the place of the one with that title.
void Put(std::vector<EventPtr>& events, const EventPtr& event) {
    // Keeps titles unique: the later event wins and goes to the end.
    std::erase_if(events, [&](const EventPtr& other) { return other->Name == event->Name; });
    events.push_back(event);
}

// Looks in the pack alone; without an entry there the list is empty.
std::vector<EventPtr> LoadDeletedEvents(const std::string& path) {
    const auto pack = Dm02ToModHandler::OpenPack();
    const std::string deleted = ModEditorHelper::DeletedPath(path);
    return pack && pack->Has(deleted) ? ReadEvents(deleted, pack->ReadText(deleted)) : std::vector<EventPtr>();
}

// Needs the file as it was before the save, for that is what it compares with the world.
void KeepDeletedEvents(const std::string& path) {
    const std::vector<EventPtr>& now = HistoricalEventsManager::Instance().m_listEvent;
    HistoricalEventsManager deleted;
    deleted.m_listEvent = LoadDeletedEvents(path);
    bool isChanged = false;
    for (const EventPtr& former : ReadEvents(path, ModEditorHelper::LoadText(path))) {
        // Either match is enough: an event that has a new title but its old description is not
        // taken for deleted. One with both changed is, and its former state is kept.
        const bool isThere = std::ranges::any_of(now, [&](const EventPtr& event) {
            return event->Name == former->Name || event->Descript == former->Descript; // one with another title
        });
        if (isThere) continue;
        Put(deleted.m_listEvent, former);
        isChanged = true;
    }
    if (isChanged) Stage(ModEditorHelper::DeletedPath(path), deleted);
}

// The author took it from his own files. A copy in the MOD's folder goes along with the MOD.
void KeepOwnPicture(const std::string& picture) {
    if (!picture.starts_with("~/")) return;
    // "~/a" stands for a.png in both folders. A copy that exists is not replaced, and a file that
    // cannot be read is passed over.
    const std::string name = picture.substr(2) + ".png", copy = Folders::Mod() + name, own = Folders::Data() + name;
    if (!Folders::MayShow(own) || Files::Exists(copy)) return;
    if (const auto file = Files::Read(own)) Files::Replace(copy, *file);
}

} // namespace

std::string ModEditorHelper::EventsFile(int era) {
    return "Config/Extend/HistoryEvents" + std::to_string(era);
}

bool ModEditorHelper::AreEventsDamaged(int era) {
    const std::string path = EventsFile(era);
    const auto pack = Dm02ToModHandler::OpenPack();
    const auto text = LoadText(path);
    const bool isEmpty = text && Trim(*text).empty();
    pugi::xml_document document;
    // Events that are not in the pack cannot be damaged here, and a blank file counts as having
    // none.
    return pack && pack->Has(path) && !isEmpty && !XmlText::Parse(path, text, document);
}

void ModEditorHelper::StageSystemHistoryEvents(int era) {
    const std::string path = EventsFile(era);
    // Must come before Stage, which replaces the events that it reads.
    KeepDeletedEvents(path);
    for (const EventPtr& event : HistoricalEventsManager::Instance().m_listEvent) KeepOwnPicture(event->Picture);
    Stage(path, HistoricalEventsManager::Instance());
}

std::vector<EventPtr> ModEditorHelper::FormerEvents(int builtInEra, int era) {
    const std::string builtIn = EventsFile(builtInEra);
    // Read from the built-in resources directly, since the MOD may have a file of the same name.
    std::vector<EventPtr> events = ReadEvents(builtIn, Resources::BuiltIn()->ReadText(builtIn));
    // A deleted event is left out while the world has one of its title; otherwise it takes the
    // place of a built-in one with that title.
    for (const EventPtr& event : LoadDeletedEvents(EventsFile(era)))
        if (!IsAmong(HistoricalEventsManager::Instance().m_listEvent, event->Name)) Put(events, event);
    return events;
}

// In the file itself, which may be written by hand.
void ModEditorHelper::RenameInEvents(int era, const std::string& table,
                                     const OrderedMap<std::string, std::string>& names) {
    const std::string path = EventsFile(era);
    pugi::xml_document document;
    // A file that cannot be parsed is left as it is.
    if (!XmlText::Parse(path, LoadText(path), document)) return;
    bool isChanged = false;
    for (pugi::xml_node event : document.document_element().children())
        for (pugi::xml_node entry : event.children("ListCondition"))
            for (pugi::xml_node cell : entry.first_child().children()) {
                // The same value may be a city in one condition and something else in another; the
                // condition's type and the cell's name together tell which table it belongs to.
                const auto type = ConditionType(entry.attribute("Type").as_int());
                pugi::xml_attribute value = cell.attribute("Value");
                // Empty for a name that is not in the list as well as for a deleted record; both
                // leave the cell alone.
                const std::string renamed = names.ValueOr(value.value());
                if (!renamed.empty() && TableOfCell(type, cell.name()) == table)
                    isChanged = value.set_value(renamed.c_str());
            }
    // Without a change nothing is written, so the layout of a file written by hand survives.
    if (isChanged) Stage(path, document);
}
