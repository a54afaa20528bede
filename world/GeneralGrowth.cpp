// Experience, levels and what comes with them.
#include "config/LuaDataManager.h"
#include "world/GeneralInfo.h"
#include "world/Options.h"

#include <climits>

namespace {

constexpr int MostLevelUps = GeneralInfo::m_maxLevel - 2;
constexpr int HighestGauge = 9999;
constexpr int MenPerLevel = 5;
constexpr int MostUses = 100;

// Tenths of a point a level, for a general without a row of his own.
int DefaultGrowth(int gift) {
    if (gift < 71) return 10;
    if (gift < 90) return 15;
    if (gift < 100) return 20;
    return gift < 110 ? 25 : 30;
}

} // namespace

int GeneralInfo::GetLevelExperience(int lv) {
    if (lv > m_maxLevel) return 9999999;
    if (lv == 2) return 200;
    if (lv == 3) return 377;
    if (lv == 4) return 771;
    lv = std::max(lv, 0);
    return 531 * lv + (lv - 5) * (137 * lv - 548) / 2 - 1353;
}

int GeneralInfo::GetLevel(int exp) {
    int level = 2;
    while (level < m_maxLevel && GetLevelExperience(level + 1) < exp) ++level;
    return level;
}

void GeneralInfo::AddExperience() {
    const int gain = Level < 5 ? 50 : (GetLevelExperience(Level + 1) - GetLevelExperience(Level)) / 4;
    Experience = static_cast<int>(std::min<std::int64_t>(std::int64_t{Experience} + gain, INT_MAX));
    CheckIsLevelUp();
}

void GeneralInfo::CheckIsLevelUp() {
    if (!Options::Current().IsLevelUp) return;
    Level = std::max(Level, 0); // a script may have set any number, and the climb goes level by level
    while (Level < m_maxLevel && Experience >= GetLevelExperience(Level + 1)) {
        AddLevelUp(1);
        if (Level == m_maxLevel) Experience = 999999; // what the screens have room for
    }
}

void GeneralInfo::SetLevel(int lv) {
    lv = Within(lv, m_maxLevel);
    if (Level >= lv) return;
    AddLevelUp(lv - Level);
    Experience = GetLevelExperience(Level);
}

void GeneralInfo::AddLevelUp(int level) {
    level = std::min(level, m_maxLevel); // more would change nothing
    Level = std::min(Level + level, m_maxLevel);
    const auto row = RowIn(LuaDataManager::GeneralLevelUp);
    const XMLDataGeneralLevelUp growth =
        row ? *row : XMLDataGeneralLevelUp{.HP = DefaultGrowth(Strength), .MP = DefaultGrowth(Intellect)};
    for (int i = 0; i < level; ++i) {
        std::tie(BaseMP, LevelUpMP) = OnDataLevelUp(growth.MP, BaseMP, LevelUpMP);
        std::tie(BaseHP, LevelUpHP) = OnDataLevelUp(growth.HP, BaseHP, LevelUpHP);
        std::tie(Strength, LevelUpStr) = OnDataLevelUp(growth.Strength, Strength, LevelUpStr);
        std::tie(Intellect, LevelUpInt) = OnDataLevelUp(growth.Intellect, Intellect, LevelUpInt);
    }
    BaseMP = Within(BaseMP, HighestGauge);
    BaseHP = Within(BaseHP, HighestGauge);
    GetLevelUpSoldierNum();
}

std::pair<int, int> GeneralInfo::OnDataLevelUp(int add, int baseInfo, int levelUpInfo) {
    add = std::min(add, HighestGauge * 10); // a MOD may hold any number
    if (add <= 0 || levelUpInfo >= add * MostLevelUps) return {baseInfo, levelUpInfo};
    const int gathered = levelUpInfo + add;
    return {baseInfo + gathered / 10 - levelUpInfo / 10, gathered};
}

// Each level adds five men up to the full troop; from then on it mounts five of them.
void GeneralInfo::GetLevelUpSoldierNum() {
    const int fullTroop = Options::Current().IsSoldierDouble ? 200 : 100;
    const int earned = MenPerLevel * Level;
    const int soldiers = SoldierCur();
    KnightMax = Within(earned - fullTroop, fullTroop);
    SoldierMax = std::min(earned, fullTroop) - KnightMax;
    SetSoldierCur(soldiers);
    SetKnightCur(m_knightCur + soldiers - m_soldierCur);
}

bool GeneralInfo::AddUseTime(const std::string& itemName, int type) {
    if (itemName.empty() || GetUseTime(itemName) >= MostUses) return false;
    if (++UseTime[itemName] % m_itemUseTimeFactor != 0) return false;
    if (type == 1) ++Strength;
    if (type == 2) ++BaseHP, ++BaseMP;
    if (type == 3) ++Intellect;
    return true;
}
