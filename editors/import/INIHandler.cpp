/*
 * Converts one INI file into the XML tables that it feeds. HandleINI finds the conversions for the
 * file's name and decodes the text once; each conversion then reads its section, selects from it,
 * drops unusable keys and writes records or texts. Several conversions may read the same section,
 * and each works on its own copy, so one selection does not affect another. Faults gather in one
 * list while the rest of the file is still converted, but an unknown name throws.
 */
#include "editors/import/INIHandler.h"

#include "editors/import/INIFileReader.h"
#include "editors/mod/rules/TableFiles.h"
#include "engine/Strings.h"

#include <algorithm>
#include <fmt/core.h>

namespace {

using INIFileReader::Section;
using Sections = std::vector<Section>;
using Faults = std::vector<std::string>;

void KeepNumbered(Sections& sections) {
    std::erase_if(sections, [](const Section& section) { return section.ValueOr("Sequence").empty(); });
}

// The first section is no general of the era.
void KeepGenerals(Sections& sections) {
    if (!sections.empty()) sections.erase(sections.begin());
    // Only a default: Add refuses a key that is already there, which ReadSection relies on as
    // well.
    for (Section& general : sections) general.Add("WISESKILL", "1, 11");
}

// Those whose Sequence lies in one of these ranges, the bounds included.
auto KeepThings(std::vector<std::pair<int, int>> ranges) {
    // The ranges are captured by value, since the returned function lives on in the static list of
    // conversions.
    return [ranges](Sections& sections) {
        std::erase_if(sections, [&](const Section& thing) {
            // A missing or unreadable number becomes 0, which lies in none of the ranges listed
            // below, so such a section is dropped.
            const int number = ParseNumber<int>(thing.ValueOr("Sequence")).value_or(0);
            return std::ranges::none_of(ranges,
                                        [&](auto range) { return range.first <= number && number <= range.second; });
        });
    };
}

enum class Shape {
    Records,      // one for each section
    RecordsIfAny, // the same, but without any the table that the MOD has stays
    Texts,        // an element for each key of the first section
};

struct Conversion {
    std::string file, section;
    std::string table; // {0}: the file's name
    Shape shape;
    // Keeps every section unless a conversion names something else.
    std::function<void(Sections&)> select = [](Sections&) {};
};

const std::vector<Conversion>& Conversions() {
    using enum Shape;
    // Initialised once even when several workers arrive together, as the language guarantees for a
    // local static. The ranges for OBJECT split one section name over many tables: a Sequence of
    // 650 goes to Things_General and 750 to Things_Weapon, while 51 lies in no range and goes
    // nowhere.
    static const std::vector<Conversion> conversions{
        {"MAGIC", "MAGIC", "Magic", Records, KeepNumbered},
        {"MAGIC", "WISE", "Wise", Records, KeepNumbered},
        {"MESSAGE", "MESSAGE", "Message", Texts},
        {"DUNMAR", "SYSTEM", "Dunmar_System", Texts},
        {"DUNMAR", "TERRAIN", "Terrain", Records, KeepNumbered},
        {"DUNMAR", "ITEM", "Item", Records, KeepNumbered},
        {"TIMES", "SYSTEM", "{0}_System", Texts},
        {"TIMES", "KINGXX", "{0}_King", Records},
        {"TIMES", "CITYXX", "{0}_City", Records},
        {"TIMES", "PATHXX", "{0}_Path", Records},
        {"TIMES", "GENERAL", "{0}_General", Records, KeepGenerals},
        {"THINGS", "OBJECT", "Things_Troop", RecordsIfAny, KeepThings({{52, 54}})},
        {"THINGS", "OBJECT", "Things_Flags", RecordsIfAny, KeepThings({{1, 50}})},
        {"THINGS", "OBJECT", "Things_Soldier", RecordsIfAny, KeepThings({{100, 172}})},
        {"THINGS", "OBJECT", "Things_DeadHorse", RecordsIfAny, KeepThings({{180, 199}})},
        {"THINGS", "OBJECT", "Things_ThrownWeapon", RecordsIfAny, KeepThings({{500, 503}})},
        {"THINGS", "OBJECT", "Things_General", RecordsIfAny, KeepThings({{600, 699}, {800, 899}})},
        {"THINGS", "OBJECT", "Things_Weapon", RecordsIfAny, KeepThings({{700, 799}})},
        {"THINGS", "OBJECT", "Things_Horse", RecordsIfAny, KeepThings({{900, 999}})},
        {"THINGS", "OBJECT", "Things_Scene", RecordsIfAny, KeepThings({{400, 404}})},
        {"THINGS", "OBJECT", "Things_Magic", RecordsIfAny, KeepThings({{10000, 51001}})},
    };
    return conversions;
}

// Old files are full of them, so they hold up nothing.
void ReportBrokenText(const std::string& content, Faults& faults) {
    constexpr size_t MostNamed = 20;
    std::vector<std::string> broken;
    int number = 0;
    // Trim cuts comments off first, so a broken character inside a comment is not reported.
    for (const std::string& line : Split(content, '\n'))
        if (++number; INIFileReader::Trim(line).find(Dm02ToModHandler::BrokenCharacter) != line.npos)
            broken.push_back(std::to_string(number));
    if (broken.empty()) return;
    // Takes the full count before the list is cut: with 35 such lines, the message names 20 and
    // says 35.
    const std::string more = broken.size() > MostNamed ? fmt::format(" 等 {} 行", broken.size()) : " 行";
    broken.resize(std::min(broken.size(), MostNamed));
    faults.push_back(fmt::format("第 {}{}有 Big5 编码以外的字，已换成“{}”", Join(broken, "、"), more,
                                 Dm02ToModHandler::BrokenCharacter));
}

bool IsXmlName(const std::string& key) {
    // Bytes from 0x80 up belong to multi-byte UTF-8 characters, so Chinese key names pass. The
    // parameter is unsigned because std::isalpha must not be given a negative char.
    const auto isLetter = [](unsigned char c) { return c >= 0x80 || c == '_' || std::isalpha(c); };
    const auto mayFollow = [&](unsigned char c) { return isLetter(c) || std::isdigit(c) || c == '-' || c == '.'; };
    return !key.empty() && isLetter(key[0]) && std::ranges::all_of(key, mayFollow);
}

void DropUnusableKeys(Section& section, Faults& faults) {
    for (const std::string& key : section.Keys()) {
        if (IsXmlName(key)) continue;
        section.Remove(key);
        const std::string fault = fmt::format("字段名“{}”不能以数字开头，也不能含有空格或符号", key);
        // The same key tends to recur in section after section, so its fault is told once. An
        // empty key goes without a word.
        if (!key.empty() && !std::ranges::count(faults, fault)) faults.push_back(fault);
    }
}

std::string AsRecords(const Sections& sections) {
    TableMap table;
    for (const Section& section : sections) {
        // The size is read before the new row exists, so rows are numbered "0", "1", "2" in the
        // order of the sections.
        TableRecord& record = table[std::to_string(table.size())];
        for (const auto& [key, value] : section) record.Add(key, value);
    }
    return ModEditorHelper::ToXml(table);
}

std::string AsTexts(const Section& section) {
    // Unlike records, texts leave out keys with an empty value.
    TextMap texts;
    for (const auto& [key, value] : section)
        if (!value.empty()) texts.Add(key, value);
    return ModEditorHelper::ToXml(texts);
}

std::optional<std::string> Convert(const Conversion& conversion, const std::string& content, Faults& faults) {
    Sections sections = INIFileReader::ReadSection(conversion.section, content);
    conversion.select(sections);
    // Comes after the selection, so sections that are not taken over raise no faults.
    for (Section& section : sections) DropUnusableKeys(section, faults);
    if (conversion.shape == Shape::Texts) {
        if (!sections.empty()) return AsTexts(sections.front());
        faults.push_back(fmt::format("缺少 [{}] 一节", conversion.section));
        return std::nullopt;
    }
    // No result means that no table is staged. With Shape::Records an empty table is written
    // instead, and Importer.cpp then lists it as emptied.
    if (sections.empty() && conversion.shape == Shape::RecordsIfAny) return std::nullopt;
    return AsRecords(sections);
}

} // namespace

OrderedMap<std::string, std::string> INIHandler::HandleINI(const std::string& name, std::string_view big5,
                                                           Faults& faults) {
    // Only the lookup uses the upper-case form. The paths below take the name as it was given:
    // "times2" yields "Config/dm02/times2_King".
    const std::string file = ToUpper(name).starts_with("TIMES") ? "TIMES" : ToUpper(name);
    if (!std::ranges::count(Conversions(), file, &Conversion::file)) throw std::runtime_error("文件类型未定义");
    const std::string content = Dm02ToModHandler::Big5ToUtf8(big5);
    ReportBrokenText(content, faults);

    OrderedMap<std::string, std::string> tables;
    for (const Conversion& conversion : Conversions())
        if (auto xml = conversion.file == file ? Convert(conversion, content, faults) : std::nullopt)
            tables.Add("Config/dm02/" + ReplaceAll(conversion.table, "{0}", name), std::move(*xml));
    return tables;
}
