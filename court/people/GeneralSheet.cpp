/*
 * Fills the sheet about one general: portrait or figure, gauges, equipment, skills and a text on
 * his life. The description field is shared: it holds the life by default, and an icon's own text
 * while that icon is pointed at. Show may be called again for another general, so each part
 * overwrites what the last one left, hover handlers included.
 */
#include "court/people/GeneralSheet.h"

#include "battle/men/Looks.h"
#include "config/Labels.h"
#include "config/LuaDataManager.h"
#include "core/TimerManager.h"
#include "court/Display.h"
#include "court/items/ItemInfoViewControl.h"
#include "court/rules/ItemTexts.h"
#include "court/rules/Titles.h"
#include "engine/figure/Body.h"
#include "engine/view/Control.h"
#include "ui/toolkit/Portraits.h"
#include "world/DataManager.h"
#include "world/World.h"

#include <fmt/format.h>

COMPONENT(GeneralSheet)

namespace {

// What is missing for the next level, of how much.
std::string ExperienceText(const GeneralInfo& general) {
    // The highest level has no next one to count towards.
    if (general.Level >= GeneralInfo::m_maxLevel) return "--/--";
    const int next = GeneralInfo::GetLevelExperience(general.Level + 1);
    // If this level began at 100 and the next begins at 250, a general with 180 lacks 70 of 150.
    return Fraction(next - general.Experience, next - GeneralInfo::GetLevelExperience(general.Level));
}

} // namespace

// The icons get their hover handlers before m_life is built. That works because a handler reads
// m_life only when it runs.
void GeneralSheet::Show(const GeneralInfo& general) {
    ShowHimself(general);
    Utility::SetLanguageText(m_textName, general.Name);
    ShowFigures(general);
    ShowGear(m_iconWeapon, m_textWeapon, general.Weapon);
    ShowGear(m_iconHorse, m_textHorse, general.Horse);
    ShowGear(m_iconThing, m_textThing, general.Thing);
    ShowLoadout(general);
    // A plain assignment starts the text anew, so nothing of the general shown before remains; the
    // later parts are appended.
    m_life = general.Prisoner() == World::Current().CurrentKing ? "我军所俘：岁首可往「牢狱」处置。\n" : "";
    m_life += DataManager::Instance().GetGeneralDescript(general.Name);
    // A title without an entry in the table adds no line. The king's own is introduced as skill at
    // arms, anyone else's as a rank.
    if (const auto title = LuaDataManager::GeneralPromotion.Get(general.Title))
        m_life +=
            (general.Name == World::Current().CurrentKing ? "\n武艺所及：" : "\n爵位：") + Titles::Explain(*title);
    m_life += ExplainHiddenSkills(general.RowIn(LuaDataManager::GeneralHiddenAttributes)) +
              ExplainSpecials(general.RowIn(LuaDataManager::GeneralMagicExtend));
    if (m_textDescription) ShowScrolledText(m_textDescription, m_life);
}

void GeneralSheet::ShowHimself(const GeneralInfo& general) {
    if (m_face) Utility::SetGeneralFace(m_face, general.Name);
    if (!m_figure) return;
    // He comes a frame after the page, which has enough to draw.
    const Dress dress = LookOfGeneral(general, Side::None, LiveryOf(general)).dress;
    // The dress is captured by value, since the local is gone when this runs. The figure is shown
    // first, and only then is its body asked to play the idle motion.
    TimerManager::Instance().Yield(2, {this, [this, dress] {
                                           m_figure->Show(dress.figure, dress.wear + ",fine");
                                           m_figure->GetBody()->PlayAs(dress.idle, false);
                                       }});
}

void GeneralSheet::ShowGear(Ref<Object> icon, Ref<Text> label, const std::string& itemName) {
    ItemInfoViewControl::ShowBehind(icon, itemName);
    Utility::SetLanguageText(label, itemName);
    const auto item = LuaDataManager::Item.Get(itemName);
    // A name that is not in the item table yields an empty text, which takes away the hover
    // handler of the item shown before.
    ExplainWhilePointedAt(icon, item ? itemName + "：" + item->Description + "\n" + EffectsOf(*item) : "");
}

void GeneralSheet::ShowSkill(Ref<Object> icon, Ref<Text> label, const Loadout::Entry& skill) {
    ShowIcon(icon, skill.icon);
    label->SetText(skill.name);
    ExplainWhilePointedAt(icon, skill.description.empty() ? "" : skill.name + "：" + skill.description);
}

// Needs both a control on the icon and a description field to write into; without either the icon
// explains nothing.
void GeneralSheet::ExplainWhilePointedAt(Ref<Object> button, std::string text) {
    Control* control = button->Get<Control>();
    if (!control || !m_textDescription) return;
    // Clearing matters because the icons are reused: an empty slot would otherwise still explain
    // the previous general's item.
    if (text.empty())
        control->OnHover = nullptr;
    else
        control->OnHover = {this, [this, text = std::move(text)](bool isPointedAt) {
                                // The icon's text is fixed when the handler is set, but m_life is
                                // read when the pointer leaves, so the life shown is the current
                                // one.
                                ShowScrolledText(m_textDescription, isPointedAt ? text : m_life);
                            }};
}

void GeneralSheet::ShowFigures(const GeneralInfo& general) {
    ShowGauge(m_sliderHP, m_textHP, general.CurHP(), general.BaseHP);
    ShowGauge(m_sliderMP, m_textMP, general.CurMP(), general.BaseMP);
    // Soldiers and knights share one gauge, so its full length is the sum of both limits.
    ShowGauge(m_sliderSoldier, m_textSoldier, general.Men(), general.SoldierMax + general.KnightMax);
    ShowGauge(m_sliderMorale, m_textMorale, general.Morale(), 100);

    m_textKing->SetText(RulerOrDashes(general));
    m_textCity->SetText(NameOrDashes(general.City()));
    m_textRecord->SetText(fmt::format("<color=yellow>{}</color>/<color=red>{}</color>", general.DPWin, general.DPLose));
    m_textStrength->SetText(std::to_string(general.Strength));
    m_textIntellect->SetText(std::to_string(general.Intellect));
    m_textLevel->SetText(std::to_string(general.Level));
    m_textExp->SetText(ExperienceText(general));
    m_textLoyal->SetText(std::to_string(general.Loyal()));
    m_textTired->SetText(std::to_string(general.Tired()));
}

void GeneralSheet::ShowLoadout(const GeneralInfo& general) {
    using enum Loadout::Kind;
    m_textForce->SetText(Loadout::LookUp(Force, general.UseForce).name);
    m_textFormation->SetText(Loadout::LookUp(Battle, general.UseBattleArray).name);
    // This skill is held as a number while LookUp takes text as its key, hence the conversion.
    ShowSkill(m_iconWise, m_textWise, Loadout::LookUp(Buff, std::to_string(general.UseWiseSkill)));

    const Names magics = Loadout::InUse(general, Magic);
    // Goes by the slots of the template, not by the magics. With three slots and two magics the
    // third is emptied and hidden; magics beyond the last slot are not shown. Each icon needs a
    // label at the same index, or at() throws.
    for (size_t slot = 0; slot < m_iconMagic.size(); ++slot) {
        const bool isFilled = slot < magics.size();
        // An empty entry also wipes the slot's name and hover text, so nothing old is left under a
        // hidden icon.
        ShowSkill(m_iconMagic[slot], m_textMagic.at(slot),
                  isFilled ? Loadout::LookUp(Magic, magics[slot]) : Loadout::Entry());
        m_iconMagic[slot]->SetActive(isFilled);
    }
}
