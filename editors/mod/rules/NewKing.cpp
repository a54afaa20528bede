/*
 * Turns one filled form into a king by changing the King, City and General tables of the edited
 * era together. Form proposes values, WithOwnFigures swaps in those of an existing general,
 * DoubtsAbout words warnings, and Create checks the form and stages the three tables. The
 * functions share no state: each loads the tables it needs, so an answer holds for the tables as
 * they were at that call.
 */
#include "editors/mod/rules/NewKing.h"

#include "editors/mod/rules/EditedTables.h"
#include "editors/mod/rules/References.h"
#include "records/RecordXml.h"
#include "world/GamePublic.h"

#include <fmt/format.h>

namespace {

std::optional<TableMap> Load(const char* table) {
    return EditedTable::Named(table).Load();
}

// The fixed values win over the form, and a listed field that neither of them has is set to empty.
// So a general who becomes king keeps nothing of his former row in these columns, while columns
// outside the list stay as they were.
void FillGeneral(TableRecord& general, const TableRecord& form) {
    const TableRecord fixed{{"Loyal", "100"}, {"POS", "未 未 未 未 未"}, {"Status", "登"}, {"FLAGS", "0"}};
    for (const char* field : {"NAME",     "FACE",      "STR",        "INT",         "BaseHP",         "BaseMP",
                              "Loyal",    "Spirit",    "POS",        "BaseEXP",     "CITY",           "Status",
                              "Weapon",   "Horse",     "Thing",      "BattleArray", "UseBattleArray", "Force",
                              "UseForce", "LoyalKing", "BLOOD",      "CONSTANCY",   "TYPE",           "FLAGS",
                              "SKILL",    "WISESKILL", "Description"})
        general.Set(field, fixed.ValueOr(field, form.ValueOr(field)));
}

// Runs before anything is changed. DoubtsAbout uses it as well, to stay silent on a form that
// Create would refuse.
Outcome Check(const TableRecord& form, const TableMap& kings, const TableMap& cities) {
    const std::string name = form.ValueOr("NAME");
    if (name.empty() || kings.Contains(name) || name == KingInfo::Bandits()) return Outcome::Refused("已存在该君主!");
    if (IsGuard(name)) return Outcome::Refused("名字不能以禁卫军开头：这样的武将不会写入存档。");
    if (!cities.Contains(form.ValueOr("CITY"))) return Outcome::Refused("城市不能为空!");
    return {};
}

std::string DoubtAboutCity(const TableRecord& form, const TableMap& cities, const TableMap& generals) {
    constexpr size_t MostNamed = 3;
    const std::string city = form.ValueOr("CITY"), king = cities.ValueOr(city).ValueOr("KING");
    if (king.empty()) return "";
    // Losing a king altogether outweighs what happens to his servants, so this answer comes first
    // and ends the search.
    if (!NewKing::WhoNeeds(city).empty()) return fmt::format("「{}」归了新君主，「{}」就不会出现。", city, king);
    Names servants;
    // The general whom the form names is skipped, for he becomes the king himself.
    for (const auto& [name, general] : generals)
        if (name != form.ValueOr("NAME") && general.ValueOr("CITY") == city &&
            general.ValueOr("Status") == GeneralStatus::Serving)
            servants.push_back(name);
    if (servants.empty()) return "";
    // Five servants give three names and "等 5 人": the count is the total, so it has to be taken
    // before the list is cut. The minimum below keeps a shorter list from being filled up with
    // empty names.
    const std::string others = servants.size() > MostNamed ? fmt::format("等 {} 人", servants.size()) : "";
    servants.resize(std::min(servants.size(), MostNamed));
    return fmt::format("「{}」是「{}」的城市。归了新君主，城中的「{}」{}也改为他效力。", city, king,
                       Join(servants, "」「"), others);
}

// The game fills an empty post from the generals who are there.
void LeavePosts(TableMap& cities, const std::string& general) {
    for (auto& [name, city] : cities)
        for (const char* post : {"MAJOR", "WISE"})
            if (city.ValueOr(post) == general) city.Set(post, "");
}

// The gods' lair and the gate of a challenge are none.
std::string LastSeat(const TableMap& cities) {
    const GamePublic& game = GamePublic::Instance();
    // Stays empty when no city qualifies; the form then begins without a city, and Check refuses
    // it until one is chosen.
    std::string last;
    for (const auto& [name, city] : cities)
        if (!game.IsGod(city.ValueOr("KING")) && !game.CheckIsFuben(name)) last = name;
    return last;
}

} // namespace

std::optional<TableRecord> NewKing::Form() {
    const auto generals = Load("General"), cities = Load("City");
    if (!generals || generals->empty()) return std::nullopt;
    // Copies a field from the first general of the table, who exists because an empty table was
    // turned away above.
    const auto lent = [&](const char* field) {
        return std::pair<std::string, std::string>(field, generals->begin()->second.ValueOr(field));
    };
    const std::string city = cities ? LastSeat(*cities) : "";
    return TableRecord{
        {"NAME", ""},        {"FLAGNUM", "1"},       {"SELECT", "1"}, {"CITY", city},    lent("FACE"),
        {"TYPE", "1"},       {"STR", "100"},         {"INT", "100"},  {"BaseHP", "100"}, {"BaseMP", "100"},
        {"Spirit", "100"},   {"BaseEXP", "200"},     lent("Weapon"),  lent("Horse"),     {"Thing", ""},
        lent("BattleArray"), lent("UseBattleArray"), lent("Force"),   lent("UseForce"),  {"LoyalKing", ""},
        {"BLOOD", ""},       {"CONSTANCY", "8"},     lent("SKILL"),   lent("WISESKILL"), {"Description", ""}};
}

TableRecord NewKing::WithOwnFigures(TableRecord form) {
    const std::string name = form.ValueOr("NAME");
    const TableMap kings = Load("King").value_or(TableMap()), generals = Load("General").value_or(TableMap());
    const TableRecord* general = kings.Contains(name) ? nullptr : generals.Find(name);
    if (!general) return form;
    // The city stays as chosen on the form, since it is the seat of the new king and not the
    // general's present place. A field that the general's row lacks keeps the form's value.
    for (auto& [field, value] : form)
        if (field != "CITY") value = general->ValueOr(field, value);
    return form;
}

std::string NewKing::WhoNeeds(const std::string& city) {
    const TableMap cities = Load("City").value_or(TableMap()), generals = Load("General").value_or(TableMap());
    const std::string king = cities.ValueOr(city).ValueOr("KING");
    const auto isHis = [&](const auto& other) { return other.second.ValueOr("KING") == king; };
    // The condition joins both tests before the choice: this is his one city, or he stands in it
    // himself. For a city without a king both branches give an empty text.
    return std::ranges::count_if(cities, isHis) == 1 || generals.ValueOr(king).ValueOr("CITY") == city ? king : "";
}

std::string NewKing::DoubtsAbout(const TableRecord& form) {
    constexpr int DecisiveLead = 5;
    const auto kings = Load("King"), cities = Load("City"), generals = Load("General");
    if (!kings || !cities || !generals || generals->empty() || !Check(form, *kings, *cities)) return "";
    const std::string name = form.ValueOr("NAME");
    Names doubts{DoubtAboutCity(form, *cities, *generals)};
    int strongest = 0;
    for (const auto& [other, general] : *generals) strongest = std::max(strongest, NumberIn(general, "STR"));
    // With 100 as the strongest, 105 passes without a word and 106 is mentioned.
    if (const int strength = NumberIn(form, "STR"); strength > strongest + DecisiveLead)
        doubts.push_back(fmt::format("「{}」的武力是 {}，本时期最高者只有 {}。", name, strength, strongest));
    const auto& [first, lender] = *generals->begin();
    // The first general is the one from whom Form borrows the face. If the form names that
    // general, the face is his own.
    if (first != name && lender.ValueOr("FACE") == form.ValueOr("FACE"))
        doubts.push_back("「" + name + "」的头像还是照抄「" + first + "」的。");
    // DoubtAboutCity answers with an empty text when it has none, which would otherwise leave a
    // blank line.
    std::erase(doubts, "");
    return Join(doubts, "\n");
}

std::string NewKing::BearerOf(const std::string& flag) {
    const TableMap kings = Load("King").value_or(TableMap());
    const auto bearer =
        std::ranges::find_if(kings, [&](const auto& king) { return king.second.ValueOr("FLAGNUM") == flag; });
    return bearer == kings.end() ? "" : bearer->first;
}

Outcome NewKing::Create(const TableRecord& form, Names& deserted) {
    auto kings = Load("King"), cities = Load("City"), generals = Load("General");
    if (!kings || !cities || !generals) return Outcome::Refused("这个时期的君主、城市或武将表无法读取，详见错误日志。");
    if (Outcome sound = Check(form, *kings, *cities); !sound) return sound;

    const std::string name = form.ValueOr("NAME");
    kings->Set(
        name,
        {{"NAME", name}, {"FLAGNUM", form.ValueOr("FLAGNUM")}, {"SELECT", form.ValueOr("SELECT")}, {"Type", "4"}});
    // Has to come before the seat is filled: afterwards it would find the new king in his own city
    // and clear both posts again.
    LeavePosts(*cities, name);
    TableRecord& seat = (*cities)[form.ValueOr("CITY")];
    for (const char* field : {"KING", "MAJOR", "WISE"}) seat.Set(field, name);
    // Kept from before the change, because the deserted cities follow from comparing where
    // generals served then and now.
    const TableMap formerGenerals = *generals;
    // A general of this name is overwritten in his row; otherwise a row is added for him.
    FillGeneral((*generals)[name], form);

    EditedTable::Named("King").Store(*kings);
    EditedTable::Named("City").Store(*cities);
    EditedTable::Named("General").Store(*generals);
    deserted = DesertedCities(formerGenerals, *generals);
    return {};
}
