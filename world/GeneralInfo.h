#pragma once
#include "core/OrderedMap.h"
#include "core/Outcome.h"
#include "engine/Describe.h"
#include "world/Pointers.h"

namespace GeneralStatus {
inline constexpr char Serving[] = "登"; // in a city, in an army, or a prisoner
inline constexpr char Absent[] = "未";  // not in play yet
inline constexpr char Free[] = "野";
inline constexpr char Executed[] = "斩";
} // namespace GeneralStatus

struct DataItem;

// One general of the campaign. His rules act on the current world.
class GeneralInfo {
public:
    static constexpr int m_itemUseTimeFactor = 10; // uses of an item for one point
    static constexpr int m_maxLevel = 150;

    GeneralInfo() = default;
    // From the era's table. He takes his place at once, so kings and cities must be in the registry.
    explicit GeneralInfo(const std::string& name);

    std::string Status, Name, Face, Title, Description;
    // What a prince will be called once he reigns, or a king once he has abdicated, and what he was called before: he
    // is found under these too.
    std::string ThroneName, FormerName;
    std::string LoyalKing; // whom he joins by himself
    std::string Blood;     // his parent
    Names Pos;             // for each period of years, the city where he may appear, or "未"
    int Strength = 0, Intellect = 0, Spirit = 0, Constancy = 0, Type = 0;
    int Experience = 0, Level = 0;
    int BaseHP = 0, BaseMP = 0, SoldierMax = 0, KnightMax = 0;
    int LevelUpMP = 0, LevelUpHP = 0, LevelUpStr = 0, LevelUpInt = 0; // growth so far, in tenths of a point
    std::string Weapon, Horse, Thing;
    OrderedMap<std::string, int> UseTime; // battles fought with each item
    Names Force, BattleArray;             // troop kinds and formations learnt
    std::string UseForce, UseBattleArray;
    std::vector<int> Skill, SkillLevel; // magics, and the level from which each is usable
    std::vector<int> UseSkill;          // counts only when it holds three
    std::vector<int> WiseSkill, WiseSkillLevel;
    int UseWiseSkill = 0;
    int Escape = 0, DPWin = 0, DPLose = 0; // battles fled from, won and lost
    int BattlePosition = 0;
    bool IsActive = false; // may still fight in this war
    bool IsMarried = false;

    int Loyal() const { return m_loyal; }
    int Morale() const { return m_morale; }
    int Tired() const { return m_tired; }
    int CurHP() const { return m_curHP; }
    int CurMP() const { return m_curMP; }
    // Men above a lowered maximum are lost for good when they are next counted.
    int SoldierCur() const { return m_soldierCur = std::min(m_soldierCur, SoldierMax); }
    int KnightCur() const { return m_knightCur = std::min(m_knightCur, KnightMax); }
    int Men() const { return SoldierCur() + KnightCur(); }
    int MissingMen() const { return SoldierMax + KnightMax - Men(); }
    void SetLoyal(int value) { m_loyal = Within(value, 100); }
    void SetMorale(int value) { m_morale = Within(value, 100); }
    void SetTired(int value) { m_tired = Within(value, 100); }
    void SetCurHP(int value) { m_curHP = Within(value, BaseHP); }
    void SetCurMP(int value) { m_curMP = Within(value, BaseMP); }
    void SetSoldierCur(int value) { m_soldierCur = Within(value, SoldierMax); }
    void SetKnightCur(int value) { m_knightCur = Within(value, KnightMax); }

    // Takes another general's figures, skills and arms, but not his name, place or history.
    void Clone(const std::string& srcGeneralName);
    // Each replaces what the MOD's tables do not know by something that they do.
    void CheckBattleData();
    void CheckForceData();
    void CheckEquipment();
    // Where he may be found this year.
    Names GetListPos() const;
    // His row of a table about generals, which may know him by any of his names; none when it has none.
    template<class Table> auto RowIn(const Table& table) const {
        auto row = table.Get(Name);
        if (!row && !ThroneName.empty()) row = table.Get(ThroneName);
        if (!row && !FormerName.empty()) row = table.Get(FormerName);
        return row;
    }

    // Allegiance. The three writers keep the lists of kings and cities in step, for a serving general only.
    const std::string& King() const { return m_king; }
    const std::string& City() const { return m_city; }         // empty on the march
    const std::string& Prisoner() const { return m_prisoner; } // his captor
    bool IsServing() const { return Status == GeneralStatus::Serving; }
    bool IsRuler() const { return IsServing() && m_king == Name; }
    void SetKing(std::string kingName);
    // In another king's city he becomes that king's prisoner.
    void SetCity(std::string cityName);
    void SetPrisoner(std::string kingName);
    // He takes service gladly; with no such king, or with the bandits, he goes free. A force that he ruled awaits its
    // succession.
    void JoinToTheKing(std::string kingName);
    // He goes over, and a force that he ruled passes on; an empty name or the bandits' executes him.
    void ChangeTheKing(std::string kingName);
    // Takes him out of his city or army, which picks new commanders. When he was the last there, the city loses its
    // owner, the army is gone, and their prisoners go free. The caller gives him his next place.
    void LeavePost();
    // He serves nobody any more, and may be found in the city where he was.
    void GoFree();

    // Growth.
    static int GetLevelExperience(int lv);
    static int GetLevel(int exp);
    // For one battle won.
    void AddExperience();
    void CheckIsLevelUp();
    // Never lowers it.
    void SetLevel(int lv);
    void AddLevelUp(int level);
    // One level's growth, in tenths of a point. Answers the value, which always carries the whole points of what has
    // been gathered, and what has been.
    static std::pair<int, int> OnDataLevelUp(int add, int baseInfo, int levelUpInfo);
    // Fits his troops to his level.
    void GetLevelUpSoldierNum();
    // Type 1: weapon, 2: horse, 3: treasure. True when this use earned a point.
    bool AddUseTime(const std::string& itemName, int type);
    int GetUseTime(const std::string& itemName) const { return UseTime.ValueOr(itemName); }

    // Items, skills, titles.
    void AddGeneralThingProperty(const std::string& itemName);
    void RemoveGeneralThingProperty(const std::string& itemName);
    // The MOD has deleted what he carried, and he has this instead, or nothing.
    void OnItemReplaced(const DataItem& lost, const std::string& itemName);
    // Equips, learns or consumes an item of his king's stock. The text tells why not, or is his line on learning.
    Outcome TryUseItem(std::string itemName);
    // The same, with the text shown through WorldScreens.
    bool UseItem(std::string itemName);
    std::vector<int> GetSkills() const;
    std::vector<int> GetWiseSkill() const;
    // Gives him the first title that he qualifies for.
    void GetTitle();

private:
    static int Within(int value, int most) { return std::max(0, std::min(value, most)); }

    enum class Posting { FirstCity, AnyCity }; // where he goes while his new king is not at home
    void TakeService(const std::string& kingName, Posting posting);
    void TakeStartingPlace(const std::string& cityName);

    std::string m_king, m_city, m_prisoner;
    int m_loyal = 0, m_morale = 0, m_tired = 0, m_curHP = 0, m_curMP = 0;
    mutable int m_soldierCur = 0, m_knightCur = 0;
};
DESCRIBE(GeneralInfo, Status, Name, Face, King, City, Prisoner, Loyal, Spirit, Pos, UseWiseSkill, Title, Strength,
         Intellect, Experience, Level, BaseHP, CurHP, BaseMP, CurMP, SoldierMax, SoldierCur, KnightMax, KnightCur,
         Weapon, Horse, Thing, Force, UseForce, BattleArray, UseBattleArray, LoyalKing, Blood, Constancy, Type, Escape,
         DPWin, DPLose, Morale, Tired, IsActive, BattlePosition, IsMarried, SkillLevel, Skill, UseSkill, WiseSkillLevel,
         WiseSkill, LevelUpMP, LevelUpHP, LevelUpStr, LevelUpInt, Description, ThroneName, FormerName, UseTime,
         m_itemUseTimeFactor, m_maxLevel, Clone, CheckBattleData, CheckForceData, GetListPos, SetKing, SetCity,
         SetPrisoner, JoinToTheKing, ChangeTheKing, GetLevelExperience, GetLevel, AddExperience, CheckIsLevelUp,
         SetLevel, AddLevelUp, OnDataLevelUp, GetLevelUpSoldierNum, AddUseTime, GetUseTime, AddGeneralThingProperty,
         RemoveGeneralThingProperty, UseItem, GetSkills, GetWiseSkill, GetTitle)
