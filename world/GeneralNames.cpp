/*
 * Turns names, skills and troop kinds into the text that is shown, and puts lists of names in
 * order. The sorts go through SortByKey, which makes a key for a name, sorts pairs of key and
 * name, and writes the names back. SortGenerals finds its key in two tables of columns. Pinyin
 * order comes from where a character's GB2312 code falls among the bounds of the initials.
 */
#include "world/GeneralNames.h"

#include "config/LuaDataManager.h"
#include "engine/Strings.h"
#include "world/DataManager.h"
#include "world/ExchangeSort.h"

#include <iconv.h>
#include <map>

namespace {

// The common characters stand in GB2312 in the order of their pinyin. Where each initial from A to Z begins, then the
// end; no word begins with I, U or V.
constexpr int InitialBounds[] = {45217, 45253, 45761, 46318, 46826, 47010, 47297, 47614, 48119,
                                 48119, 49062, 49324, 49896, 50371, 50614, 50622, 50906, 51387,
                                 51446, 52218, 52698, 52698, 52698, 52980, 53689, 54481, 55290};
// Above the ASCII codes, so ASCII sorts before Chinese characters, and a character with code 0
// before both.
constexpr int CodeOfInitialA = 200;

// 0 for a character that it lacks.
int CodeInGb2312(char32_t character) {
    static const iconv_t converter = iconv_open("GB2312", "UTF-32LE");
    unsigned char code[2] = {};
    char *in = reinterpret_cast<char*>(&character), *out = reinterpret_cast<char*>(code);
    size_t inLeft = sizeof character, outLeft = sizeof code;
    if (converter != reinterpret_cast<iconv_t>(-1)) iconv(converter, &in, &inLeft, &out, &outLeft);
    // The high byte comes first: B0 A1 is 176 * 256 + 161 = 45217, the first of the bounds.
    return code[0] * 256 + code[1];
}

std::vector<int> Spelling(const std::string& text) {
    std::vector<int> codes;
    for (char32_t character : ToCharacters(text)) codes.push_back(Utility::GetSpellByOneChar(character));
    return codes;
}

using G = GeneralInfo;
const std::pair<const char*, std::string G::*> TextColumns[] = {
    {"force", &G::UseForce}, {"weapon", &G::Weapon}, {"horse", &G::Horse}, {"thing", &G::Thing}};
// Fields and getters can mix here, as std::function calls a pointer to either.
const std::pair<const char*, std::function<int(const G&)>> NumberColumns[] = {
    {"level", &G::Level}, {"strength", &G::Strength}, {"intellect", &G::Intellect},
    {"hp", &G::CurHP},    {"mp", &G::CurMP},          {"morale", &G::Morale},
    {"tired", &G::Tired}, {"loyal", &G::Loyal},       {"soldier", &G::Men}};

// Each name's key is worked out once.
template<class MakeKey, class Sort> void SortByKey(Names& names, MakeKey makeKey, Sort sort) {
    std::vector<std::pair<decltype(makeKey(names[0])), std::string>> keyed;
    for (const std::string& name : names) keyed.emplace_back(makeKey(name), name);
    sort(keyed);
    for (size_t i = 0; i < names.size(); ++i) names[i] = std::move(keyed[i].second);
}

// mustSwap gets the keys of an earlier and a later entry, and true means that they change places.
// A name without a general is sorted by the figures of a default GeneralInfo, that is by 0 or an
// empty text.
template<class Read, class MustSwap> void SortRecords(Names& names, Read read, MustSwap mustSwap) {
    const auto makeKey = [&](const std::string& name) {
        const GeneralPtr general = DataManager::Instance().GetGeneralInfo(name);
        return general ? read(*general) : read(GeneralInfo());
    };
    SortByKey(names, makeKey, [&](auto& keyed) {
        ExchangeSort(keyed, [&](const auto& first, const auto& later) { return mustSwap(first.first, later.first); });
    });
}

void SortByText(Names& names, std::string GeneralInfo::*field) {
    // The text follows its spelling in the key, to settle the order of different words with the
    // same initials.
    const auto read = [&](const GeneralInfo& general) { return std::pair(Spelling(general.*field), general.*field); };
    SortRecords(names, read, [](const auto& first, const auto& later) {
        // An empty text gives way to whatever follows it, so generals without one go to the end.
        // Two empty ones answer true both ways round, which is not the strict order that std::sort
        // demands.
        return first.second.empty() || (!later.second.empty() && later < first);
    });
}

} // namespace

std::string Utility::GetGeneralShortName(const std::string& name) {
    const auto row = LuaDataManager::GeneralShortName.Get(name);
    return row && !row->ShortName.empty() ? row->ShortName : name;
}

std::string Utility::GetStanding(const std::string& name) {
    const GeneralPtr general = DataManager::Instance().Generals.ValueOr(name);
    if (!general) return "";
    // A ruler is serving too, so this must be asked first.
    if (general->IsRuler()) return "君主";
    if (general->IsServing()) return general->King() + "麾下";
    if (general->Status == GeneralStatus::Executed) return "已故";
    return general->Status == GeneralStatus::Free ? "在野" : "未登场";
}

std::string Utility::GetGeneralNameFromShortName(const std::string& shortName) {
    for (const auto& [name, row] : LuaDataManager::GeneralShortName)
        if (row->ShortName == shortName && !name.empty()) return name;
    return shortName;
}

std::string Utility::NameOfTroops(const std::string& kind) {
    const auto force = LuaDataManager::Force.Get(kind);
    return force ? force->Name : kind;
}

std::string Utility::GetWiseSkillName(int id) {
    static const std::map<std::string, std::string> grades = {{"1", "初"}, {"2", "中"}, {"3", "高"}};
    const auto skill = LuaDataManager::Wise.GetInfoByName(std::to_string(id));
    if (!skill) return "";
    const auto grade = grades.find(skill->WiseLevel);
    if (grade == grades.end()) return skill->NAME;
    // Counts characters, not bytes: a name of three Chinese characters takes nine bytes in UTF-8,
    // but still gets the padding.
    const char* padding = ToCharacters(skill->NAME).size() > 3 ? "" : "    ";
    return skill->NAME + padding + "<color=green>(" + grade->second + ")</color>";
}

std::string Utility::GetWiseGrade(const DataWise& skill) {
    return skill.WiseLevel == "1" ? "(低)" : skill.WiseLevel == "2" ? "(中)" : skill.WiseLevel == "3" ? "(高)" : "";
}

// For numbers std::less is the test for swapping: with 50 before 80 it answers true, they change
// places, and the highest ends up first.
void Utility::SortGenerals(Names& names, std::string_view key) {
    const auto isMeant = [key](const auto& column) { return SameIgnoringCase(column.first, key); };
    const auto text = std::ranges::find_if(TextColumns, isMeant);
    const auto number = std::ranges::find_if(NumberColumns, isMeant);
    if (SameIgnoringCase(key, "name"))
        names = SortByChines(std::move(names));
    else if (text != std::end(TextColumns))
        SortByText(names, text->second);
    else if (number != std::end(NumberColumns))
        SortRecords(names, number->second, std::less());
    else
        std::ranges::reverse(names);
}

Names Utility::SortKeys() {
    Names keys{"name"};
    for (const auto& [key, read] : TextColumns) keys.push_back(key);
    for (const auto& [key, read] : NumberColumns) keys.push_back(key);
    return keys;
}

Names Utility::SortByChines(Names texts) {
    // Unlike in SortByText, names with equal spelling keep the order in which they came.
    SortByKey(texts, Spelling, [](auto& keyed) {
        std::ranges::stable_sort(keyed, [](const auto& a, const auto& b) { return a.first < b.first; });
    });
    return texts;
}

int Utility::GetSpellByOneChar(char32_t character) {
    // Small letters take their capitals' codes, 'b' 98 becoming 66.
    if (character < 128) return static_cast<int>(character >= '_' && character <= 'z' ? character - 32 : character);
    const int* beyond = std::ranges::upper_bound(InitialBounds, CodeInGb2312(character));
    if (beyond == std::begin(InitialBounds) || beyond == std::end(InitialBounds)) return 0;
    return CodeOfInitialA + static_cast<int>(beyond - InitialBounds) - 1;
}

bool Utility::IsNamedAsGuard(std::string_view name) {
    return name.find(GuardName) != name.npos;
}

bool Utility::IsFreeOfSeparators(std::string_view name) {
    // Read as unsigned, the bytes of a Chinese character in UTF-8 are 128 or more; as signed ones
    // they would count as below the space.
    return std::ranges::none_of(name, [](unsigned char byte) { return byte == ',' || byte == '|' || byte < ' '; });
}

int SortByChinesHelper::CompareTo(const SortByChinesHelper& other) const {
    return (Spelling(Name) < Spelling(other.Name)) == IncreasingSort ? -1 : 1;
}
