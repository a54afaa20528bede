/*
 * Turns a general into the texts of a list row, and gives the lists their shared table figures and
 * the check of a head's sort key. A row builds its texts first and then writes the ones whose cell
 * exists, so a single row class serves templates with different columns. Nothing is kept between
 * calls: figures are read from the general each time.
 */
#include "court/people/GeneralList.h"

#include "config/Language.h"
#include "config/LuaDataManager.h"
#include "court/Display.h"
#include "ui/toolkit/Portraits.h"
#include "world/DataManager.h"
#include "world/GeneralInfo.h"
#include "world/GeneralNames.h"

#include <fmt/format.h>

COMPONENT(GeneralRow)
COMPONENT(ColumnHead)

using Utility::GetLanguageText;

namespace {

// Who is badly hurt stands out.
std::string Health(const GeneralInfo& general) {
    // Doubling the current value avoids halving an odd maximum. Of 101, 50 gives 100 and turns
    // red, while 51 gives 102 and stays plain; exactly half is plain too.
    const std::string health = Fraction(general.CurHP(), general.BaseHP);
    return general.CurHP() * 2 < general.BaseHP ? "<color=#AD3628>" + health + "</color>" : health;
}

} // namespace

// Each column looks the general up by name when it is asked, so the figures are those of that
// moment.
std::vector<ScrollViewPanel::Column> FiguresOfGenerals() {
    return {{"等级", [](const std::string& name) { return General(name).Level; }},
            {"武力", [](const std::string& name) { return General(name).Strength; }},
            {"兵力", [](const std::string& name) { return General(name).Men(); }}};
}

void GeneralRow::Show(const GeneralInfo& general) {
    const auto force = LuaDataManager::Force.Get(general.UseForce);
    // Who serves but stands in no city is on the march; for anyone else without a city the cell
    // falls back on NameOrDashes.
    const bool isMarching = general.IsServing() && general.City().empty();
    const std::pair<Ref<Text>, std::string> cells[] = {
        {m_textName, GetLanguageText(general.Name)},
        {m_textStanding, Utility::GetStanding(general.Name) + (general.Prisoner().empty() ? "" : "（被俘）")},
        {m_textKing, RulerOrDashes(general)},
        {m_textCity, isMarching ? "行军中" : NameOrDashes(general.City())},
        {m_textLevel, std::to_string(general.Level)},
        {m_textStrength, std::to_string(general.Strength)},
        {m_textIntellect, std::to_string(general.Intellect)},
        {m_textHP, Health(general)},
        {m_textMP, Fraction(general.CurMP(), general.BaseMP)},
        {m_textMorale, std::to_string(general.Morale())},
        {m_textTired, std::to_string(general.Tired())},
        {m_textLoyal, std::to_string(general.Loyal())},
        {m_textSoldierNum, Fraction(general.Men(), general.SoldierMax + general.KnightMax)},
        {m_textForce, force ? GetLanguageText(force->Name) : ""},
        {m_textWeapon, GetLanguageText(general.Weapon)},
        {m_textHorse, GetLanguageText(general.Horse)},
        {m_textThing, GetLanguageText(general.Thing)},
    };
    // A cell that the template lacks is null and is passed over, though its text was built.
    for (const auto& [cell, text] : cells)
        if (cell) cell->SetText(text);
    if (m_face) Utility::SetGeneralFace(m_face, general.Name);
}

// An empty answer means that the key is known. Otherwise the message names the head by its label,
// or by nothing if it has no text, and adds what Suggestion makes of the key.
std::string ColumnHead::Fault() const {
    const Names keys = Utility::SortKeys();
    if (Holds(keys, m_key)) return "";
    const Text* label = Text::Of(Owner());
    return fmt::format("the head \"{}\" has no sort key \"{}\"{}", label ? label->GetText() : "", m_key,
                       Suggestion(m_key, keys));
}
