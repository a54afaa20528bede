/*
 * Reads and changes eras by number, where era n is entry n - 1 of GamePublic's TimesList. Change,
 * Add and Delete refuse bad input first; then they stage the era's tables, change the title list
 * and rewrite Dunmar_System from it, so the list must be up to date before SaveTimesName runs. The
 * rows of TimesInfo follow through ChangeOffers, which takes the change as a callback. Adopt goes
 * the other way: it reads the titles back from Dunmar_System and builds the rows from them.
 */
#include "editors/mod/rules/Eras.h"

#include "config/Language.h"
#include "config/LuaDataManager.h"
#include "core/pack/Dm02ToModHandler.h"
#include "editors/mod/rules/EventFiles.h"
#include "editors/mod/rules/TableFiles.h"
#include "engine/Strings.h"
#include "world/GamePublic.h"

#include <fmt/format.h>

namespace {

using namespace ModEditorHelper;

constexpr const char* Tables[] = {"System", "King", "City", "Path", "General", "Losses"}; // the last only in Deleted/
constexpr const char* TitlesPath = "Config/dm02/Dunmar_System";
constexpr const char* OffersPath = "Config/Extend/TimesInfo";
constexpr const char* NoEvents = "<GameRecord/>";
constexpr const char* OwnTitle = "0"; // as an offer's Name: no language text, but the title in Dunmar_System

// The live list, not a copy: a push or an erase through this reference holds at once.
Names& Titles() {
    return GamePublic::Instance().TimesList;
}

// 0 for none.
int NumberOf(const std::string& title) {
    const auto found = std::ranges::find(Titles(), title);
    return found == Titles().end() ? 0 : found - Titles().begin() + 1;
}

// Callers run it before they stage anything. The comma is refused because Dunmar_System parts file
// name and title with one. An unchanged title skips the last test, so an era that shares its title
// with another can still get a new year.
Outcome Check(const std::string& title, const std::string& year, bool isNewTitle) {
    if (title.empty()) return Outcome::Refused("剧本名称不能为空!");
    if (Trim(year).empty()) return Outcome::Refused("时间不能为空!");
    if (!ParseNumber<short>(year)) return Outcome::Refused("时间须是年份，如 -260。");
    if (title.find(',') != title.npos) return Outcome::Refused("剧本名称不能含有半角逗号，请改用全角的“，”。");
    if (isNewTitle && NumberOf(title)) return Outcome::Refused("已有剧本叫作 " + title + "，请换一个名称。");
    return {};
}

TextMap HeaderOf(int era) {
    return LoadConfigInnerText(LuaDataManager::EraFile(era, "System")).value_or(TextMap());
}

// The header is built anew from these five fields; anything else in `former` is dropped. Add
// passes an empty `former`, so the copy does not take over the counts of its source.
void SaveYear(int era, const std::string& year, const TextMap& former) {
    TextMap header;
    for (const char* name : {"TIME", "YEAR", "TotalKing", "TotalGeneral", "TotalCity"})
        header.Add(name, former.ValueOr(name));
    header.Set("YEAR", std::string(Trim(year)));
    StageConfigInnerText(LuaDataManager::EraFile(era, "System"), header);
}

void SaveTimesName() {
    const TextMap former = LoadConfigInnerText(TitlesPath).value_or(TextMap());
    TextMap lines;
    for (const char* name :
         {"TotalTimes", "TotalGeneralType", "TotalThings", "FontDirectory", "DefaultFont", "TotalForce"})
        lines.Add(name, former.ValueOr(name));
    // Era 3 called X becomes the key Times03 with the value "Times3.INI, X". The map starts empty,
    // so after a deletion no line of a former last era stays behind.
    for (size_t era = 1; era <= Titles().size(); ++era)
        lines.Add(fmt::format("Times{:02}", era), fmt::format("Times{}.INI, {}", era, Titles()[era - 1]));
    StageConfigInnerText(TitlesPath, lines);
}

// Entries of the pack are copied as raw bytes; a table that the pack lacks is taken from LoadText.
// Where neither has it, the target stays as it was, so Delete clears the target first. The records
// kept in Deleted/ go along.
void CopyTimes(int from, int to) {
    for (const char* table : Tables) {
        const std::string source = LuaDataManager::EraFile(from, table), target = LuaDataManager::EraFile(to, table);
        if (auto stored = Dm02ToModHandler::GetResourcesBuffer(source))
            Dm02ToModHandler::AddOrChangeFile(target, std::move(*stored));
        else if (const auto builtIn = LoadText(source))
            StageText(target, *builtIn);
        if (auto deleted = Dm02ToModHandler::GetResourcesBuffer(DeletedPath(source)))
            Dm02ToModHandler::AddOrChangeFile(DeletedPath(target), std::move(*deleted));
    }
}

void RemoveTimes(int era) {
    for (const char* table : Tables) {
        const std::string path = LuaDataManager::EraFile(era, table);
        for (const std::string& entry : {path, DeletedPath(path)}) Dm02ToModHandler::DeleteAssets(entry);
    }
}

// For an era that is not the built-in one of its number: those events tell of other people.
void KeepBuiltInEventsOut(int era) {
    // Events that the pack already has for this number are left alone.
    const auto pack = Dm02ToModHandler::OpenPack();
    if (!pack || !pack->Has(EventsFile(era))) StageText(EventsFile(era), NoEvents);
}

// Left with the number, the events of one era would be played in another, among people whom they do not know.
void MoveEventsAndMapDown(int era, bool isLast) {
    const std::string map = "Shape/MAP/CHINAMAP_TIMES";
    const std::string own = std::to_string(era), next = std::to_string(era + 1);
    // All three are read before the writes below. LoadText also finds built-in events, so those of
    // the next era are written into the pack under the lower number.
    const auto nextEvents = isLast ? std::nullopt : LoadText(EventsFile(era + 1));
    const auto nextMap = isLast ? std::nullopt : Dm02ToModHandler::GetResourcesBuffer(map + next);
    const auto nextDeleted =
        isLast ? std::nullopt : Dm02ToModHandler::GetResourcesBuffer(DeletedPath(EventsFile(era + 1)));
    StageText(EventsFile(era), nextEvents.value_or(NoEvents)); // without an entry the built-in ones would serve
    // Cleared first, so that an era without a map or deleted events of its own does not inherit
    // those of the one whose number it takes.
    for (const std::string& entry : {map + own, DeletedPath(EventsFile(era))}) Dm02ToModHandler::DeleteAssets(entry);
    if (nextDeleted) Dm02ToModHandler::AddOrChangeFile(DeletedPath(EventsFile(era)), *nextDeleted);
    if (nextMap) Dm02ToModHandler::AddOrChangeFile(map + own, *nextMap);
}

// A table that cannot be read is left as it is, to be mended.
void ChangeOffers(const std::function<void(TableMap&)>& change) {
    auto offers = LoadConfig(OffersPath, "Index");
    if (!offers) return;
    // A `return` inside the callback ends only the callback; what it has done until then is still
    // staged.
    change(*offers);
    StageConfig(OffersPath, *offers);
}

// Which tells of another era.
void ForgetStory(TableRecord& offer) {
    // Both fields must go: CardOf falls back on Description when Words is empty.
    offer.Set("Description", "0");
    offer.Set("Words", "");
}

// One for each title that has an era. An imported one takes the scene of the one that it replaces, but not its story.
void OfferTitles(const std::function<bool(int era)>& isImported) {
    const TextMap titles = LoadConfigInnerText(TitlesPath).value_or(TextMap());
    ChangeOffers([&](TableMap& offers) {
        // The rows are built anew from 1. A title without a row starts from a copy of the first
        // one, and rows behind the last era are dropped.
        const TableMap former = std::exchange(offers, {});
        const TableRecord first = former.empty() ? TableRecord() : former.begin()->second;
        for (int era = 1; titles.Contains(fmt::format("Times{:02}", era)); ++era) {
            // Ends the whole callback at the first title without a System table; the rows built so
            // far are kept.
            if (!LoadText(LuaDataManager::EraFile(era, "System"))) return;
            const std::string index = std::to_string(era);
            TableRecord& offer = offers[index] = former.ValueOr(index, first);
            offer.Set("Index", index);
            offer.Set("Name", OwnTitle);
            if (isImported(era) || !former.Contains(index)) ForgetStory(offer);
        }
    });
}

} // namespace

std::string Eras::YearOf(int era) {
    return HeaderOf(era).ValueOr("YEAR");
}

// The era's own words win over the language text whose number is in Description. Without a row or
// a readable table it works on an empty record.
Eras::Card Eras::CardOf(int era) {
    const TableRecord offer = LoadConfig(OffersPath, "Index").value_or(TableMap()).ValueOr(std::to_string(era));
    const std::string own = offer.ValueOr("Words");
    return {offer.ValueOr("Scene"), own.empty() ? Utility::GetLanguageText(NumberIn(offer, "Description")) : own};
}

// Nothing is staged for an equal card. When only the scene differs, the words are left alone, so a
// description that comes from the language texts stays a reference to them instead of becoming a
// fixed copy.
void Eras::SetCard(int era, const Card& card) {
    const Card former = CardOf(era);
    if (card == former) return;
    ChangeOffers([&](TableMap& offers) {
        TableRecord* offer = offers.Find(std::to_string(era));
        if (!offer) return;
        offer->Set("Scene", card.scene);
        if (card.words == former.words) return;
        offer->Set("Description", "0");
        offer->Set("Words", card.words);
    });
}

Outcome Eras::Change(int era, const std::string& name, const std::string& year) {
    const std::string title(Trim(name));
    const bool isRenamed = title != Titles().at(era - 1);
    if (Outcome checked = Check(title, year, isRenamed); !checked) return checked;

    // The year is staged even when the title stays; the title list and the offer are touched only
    // by a new name.
    SaveYear(era, year, HeaderOf(era));
    if (!isRenamed) return {};
    Titles()[era - 1] = title;
    SaveTimesName();
    ChangeOffers([&](TableMap& offers) {
        if (TableRecord* offer = offers.Find(std::to_string(era))) offer->Set("Name", OwnTitle);
    });
    return {};
}

Outcome Eras::Add(const std::string& name, const std::string& year, const std::string& source) {
    const std::string title(Trim(name));
    if (Outcome checked = Check(title, year, true); !checked) return checked;
    // Both numbers are taken before the title is added: with five eras the new one is 6. `from` is
    // the first match, or 0 when no era has that title.
    const int from = NumberOf(source), era = Titles().size() + 1;
    if (!from) return Outcome::Refused("请选择一个旧剧本数据!");
    if (era > DataDunmereSystem::MostTimes) return Outcome::Refused("剧本已满，请先删除一个。");

    Titles().push_back(title);
    CopyTimes(from, era);
    KeepBuiltInEventsOut(era);
    // Must follow CopyTimes, which has just put the source's System table, with its year, in this
    // place.
    SaveYear(era, year, {});
    SaveTimesName();
    ChangeOffers([&](TableMap& offers) {
        const std::string index = std::to_string(era);
        TableRecord offer = offers.ValueOr(std::to_string(from));
        offer.Set("Index", index);
        offer.Set("Name", OwnTitle);
        ForgetStory(offer);
        offers.Set(index, std::move(offer));
    });
    EditedEra::Instance().Choose(era); // its kings and cities come next
    return {};
}

Outcome Eras::Delete(int era) {
    const int last = Titles().size();
    if (last <= 1) return Outcome::Refused("不能全部删除数据!");

    // Goes upwards, so each era is copied before its own place is cleared. Deleting 2 of 4 moves 3
    // to 2, then 4 to 3, and leaves 4 without tables.
    for (int place = era; place <= last; ++place) {
        RemoveTimes(place);
        if (place < last) CopyTimes(place + 1, place);
        MoveEventsAndMapDown(place, place == last);
    }
    Titles().erase(Titles().begin() + era - 1);
    // The editor stays with the era it had open, under its new number; if that is the deleted one,
    // it lets go of it.
    if (EditedEra& edited = EditedEra::Instance(); edited.TimesIndex == era)
        edited.Forget();
    else if (edited.TimesIndex > era)
        --edited.TimesIndex;
    SaveTimesName();
    // The keys keep the old numbers here; the Index field gets the new ones. Deleting 2 of 4 turns
    // 3 and 4 into 2 and 3. Rows above `last`, and those whose key is no number, stay as they are.
    ChangeOffers([&](TableMap& offers) {
        offers.Remove(std::to_string(era));
        for (auto& [key, offer] : offers)
            if (const int index = ParseNumber<int>(key).value_or(0); era < index && index <= last)
                offer.Set("Index", std::to_string(index - 1));
    });
    return {};
}

void Eras::Adopt(const Names& tables, bool isTimesInfoImported) {
    // Both sides go through Pack::Key, so two spellings of a path with the same key match.
    const auto has = [&](const std::string& path) { return std::ranges::count(tables, Pack::Key(path), Pack::Key); };
    const auto isImported = [&](int era) { return has(LuaDataManager::EraFile(era, "General")); };
    for (int era = 1; era <= DataDunmereSystem::MostTimes; ++era)
        if (isImported(era)) KeepBuiltInEventsOut(era);
    // An imported TimesInfo brings its own rows, which must not be overwritten.
    if (has(TitlesPath) && !isTimesInfoImported) OfferTitles(isImported);
}
