/*
 * Builds the rows of the rules list and keeps the difficulty toggles in step; both read and write
 * the shared Options::Current(). A Row is two text functions and a step to the next value, so the
 * difficulty, the player's options and the script's own entries all pass through the same ShowRow.
 * A click runs the row's step and then refreshes the list. DifficultyChoice also looks the other
 * way: its Step compares the present difficulty and King with what it showed last, so a change
 * made elsewhere reaches its toggles and text.
 */
#include "ui/front/RulesPanel.h"

#include "config/Labels.h"
#include "core/Numbers.h"
#include "core/script/LuaFunctionHelper.h"
#include "engine/Strings.h"
#include "engine/Untrusted.h"
#include "ui/toolkit/Lists.h"
#include "world/DataManager.h"
#include "world/Options.h"

#include <fmt/core.h>

COMPONENT(RulesPanel)
COMPONENT(DifficultyChoice)

namespace {

constexpr int FirstRowY = -40, RowStep = 75;

struct Row {
    std::function<std::string()> text, note;
    Callback next;
};

std::string DifficultyText() {
    constexpr const char* Names[] = {"易", "中", "难"};
    return std::string("难度：") + Names[Options::Current().Difficulty()];
}

// Lua lists count from 1 and Difficulty() from 0, hence the + 1: level 2 reads the third entry of
// the named list.
std::string PeaceFigure(const char* name) {
    return LuaFunctionHelper::GetLuaTable("Rules", "Player")[name][Options::Current().Difficulty() + 1].Text();
}

std::string WhatDifficultyMeans() {
    return fmt::format("头{}年，城不满{}座时，\n未结怨者只来小股敌军", PeaceFigure("PeaceYears"),
                       PeaceFigure("PeaceBelowPlaces"));
}

// Where no force is found, places stays 0. With a PeaceBelowPlaces of 5, a king with 4 places gets
// the peace text, without its line break, and one with 5 gets the warning.
std::string WhatItMeansFor(const std::string& king) {
    const KingPtr force = DataManager::Instance().Kings.ValueOr(king);
    const int places = force ? std::ssize(force->Citys) : 0;
    if (places < Utility::GetDataInt(PeaceFigure("PeaceBelowPlaces")))
        return ReplaceAll(WhatDifficultyMeans(), "\n", "");
    return fmt::format("国大招忌：有城{}，头一年起便有大军来犯", places);
}

// Goes round from 0 to Options::Hard: at Hard the remainder is 0, so the next click starts again
// at the first level.
void NextDifficulty() {
    Options& options = Options::Current();
    options.SetDifficulty((options.Difficulty() + 1) % (Options::Hard + 1));
}

// The functions keep a copy of the Option but ask Options::Current() through its member pointers
// at each call, so the text follows the present value and not the one from when the row was built.
Row RowOf(const Option& its) {
    return {[its] { return std::string(its.label) + (Options::Current().*its.isOn ? "：开" : "：关"); },
            [its] { return its.note; }, [its] { (Options::Current().*its.set)(!(Options::Current().*its.isOn)); }};
}

Row RowOfMod(const Value& its) {
    const auto call = [its](const char* function) {
        Values results;
        Guarded("Doors.Options", [&] { results = its[function].CallBack(); });
        // A script function that returns nothing gives an empty text here; results[0] would
        // otherwise read past the end.
        return results.empty() ? std::string() : results[0].Text();
    };
    return {[call] { return call("Text"); }, [] { return ""; }, [call] { call("Next"); }};
}

std::vector<Row> Rows() {
    std::vector<Row> rows{{DifficultyText, WhatDifficultyMeans, NextDifficulty}};
    for (const Option& its : AllOptions) rows.push_back(RowOf(its));
    for (const Value& its : LuaFunctionHelper::GetLuaTable("Doors", "Options").Items()) rows.push_back(RowOfMod(its));
    return rows;
}

} // namespace

void RulesPanel::Created() {
    Untrusted::KeepOut(Owner());
    SlideIn(m_panel, {-1280, 0}, Vec3{1280, 0});
    CloseOn(m_buttonClose);
    Utility::ShowScrowView(m_rows, m_row, FirstRowY, RowStep, Rows().size(), {this, &RulesPanel::ShowRow});
}

void RulesPanel::ShowRow(Ref<Object> row, int index) {
    const std::vector<Row> rows = Rows();
    if (index >= std::ssize(rows)) return; // the MOD has taken one away
    Utility::SetText(row, rows[index].text());
    Utility::SetText(row->Child("Note"), rows[index].note());
    // The step is copied into the handler, because rows ends with this call and the click comes
    // later.
    BindClick(row, [this, next = rows[index].next] {
        next();
        Utility::RefreshRows(m_rows);
    });
}

void DifficultyChoice::Created() {
    Untrusted::KeepOut(Owner());
    for (size_t level = 0; level < m_levels.size(); ++level)
        m_levels[level]->OnChanged = {this, [level](bool isOn) {
                                          // A toggle that goes off says nothing about the new
                                          // level, so it is passed over.
                                          if (isOn) Options::Current().SetDifficulty(int(level));
                                      }};
}

void DifficultyChoice::Step() {
    const std::pair now(Options::Current().Difficulty(), King);
    // The exchange stores the new pair whether or not it differs, so an unchanged state costs one
    // comparison. The -1 in m_shown's first value is no level, which lets the first call through.
    if (std::exchange(m_shown, now) == now || now.first >= std::ssize(m_levels)) return; // a MOD's view may have fewer
    m_levels[now.first]->SetOnSilently(true);
    m_meaning->SetText(WhatItMeansFor(King) + "。");
}
