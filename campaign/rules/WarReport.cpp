#include "campaign/rules/WarReport.h"

#include "config/Language.h"
#include "engine/Strings.h"
#include "world/GamePublic.h"

#include <fmt/format.h>

namespace {

enum LanguageText { WarWon = 221, WarLost = 222 };

int MenOf(const std::vector<GeneralPtr>& generals) {
    int men = 0;
    for (const GeneralPtr& general : generals) men += general->Men();
    return men;
}

std::string TakenOf(const std::vector<GeneralPtr>& generals) {
    Names taken;
    for (const GeneralPtr& general : generals)
        if (!general->Prisoner().empty() && DataManager::Instance().Generals.Contains(general->Name)) // no guard
            taken.push_back(Utility::GetLanguageText(general->Name));
    return Join(taken, "、");
}

} // namespace

std::string FateOfCity(const WarHandover& war, bool hasWon) {
    const bool isOurs = war.WarType == WarHandover::CityBeAttacked;
    if (!isOurs && war.WarType != WarHandover::AttackCity) return "";
    const std::string& name = isOurs ? war.RightCity : war.LeftCity;
    const std::string title = City(name).IsCapital() ? "国都" : "";
    const bool isGods = GamePublic::Instance().IsGod(City(name).King()); // who keep it when they are beaten
    return title + Utility::GetLanguageText(name) +
           (isOurs    ? hasWon ? "守住了" : "失守"
            : !hasWon ? "未能攻下"
            : isGods  ? "乃神灵所居，不可久留"
                      : "已归我有");
}

std::string FateAndCost(const WarHandover& war, bool hasWon, PerSide<int> fallen) {
    Names facts;
    if (const std::string fate = FateOfCity(war, hasWon); !fate.empty()) facts.push_back(fate);
    if (fallen.left > 0) facts.push_back(fmt::format("歼敌{}人", fallen.left));
    if (fallen.right > 0)
        facts.push_back(fmt::format("折兵{}人", fallen.right));
    else if (hasWon)
        facts.push_back("未折一兵");
    return Join(facts, "，");
}

int MenOf(const WarHandover& war, Side side) {
    return MenOf(GeneralsOf(war, side));
}

WarReport::WarReport(const WarHandover& war)
    : m_war(war), m_own(GeneralsOf(war, Side::Right)), m_enemies(GeneralsOf(war, Side::Left)),
      m_menBefore{MenOf(m_enemies) + war.MenFallen.left, MenOf(m_own) + war.MenFallen.right} {}

bool WarReport::HasWon() const {
    const std::string& player = World::Current().CurrentKing;
    if (m_war.WarType == WarHandover::ArmyEncounters) return m_war.RightArmy->State == ArmyInfo::Victorious;
    return m_war.CityOf(m_war.WarType == WarHandover::AttackCity ? Side::Left : Side::Right)->King() == player;
}

std::string WarReport::Tell() const {
    const PerSide<int> fallen{m_menBefore.left - MenOf(m_enemies), m_menBefore.right - MenOf(m_own)};
    std::string details = FateAndCost(m_war, HasWon(), fallen);
    if (!details.empty()) details += "。";
    if (const std::string taken = TakenOf(m_enemies); !taken.empty())
        details += "生擒" + taken + "。";
    else if (HasWon())
        details += "敌将都走脱了。";
    if (const std::string lost = TakenOf(m_own); !lost.empty()) details += lost + "被擒。";
    return Utility::GetLanguageText(HasWon() ? WarWon : WarLost) + (details.empty() ? "" : "\n") + details;
}
