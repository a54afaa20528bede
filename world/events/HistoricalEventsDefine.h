#pragma once
#include "config/Naming.h"
#include "engine/Describe.h"
#include "engine/Shared.h"

#include <memory>
#include <string>
#include <variant>
#include <vector>

// A historical event as plain data: a list of entries, each a condition, a result or a line of dialogue made of cells.
// Files hold the enumerations as numbers and the cells under their names, odd spellings included.
namespace HistoricalEventsDefine {

enum class ConditionType {
    None,
    King,
    City,
    General,
    HistoryTime,
    GameFinish,
    GameOver,
    Random,
    AwardStart,
    KingUp,
    CityNature,
    CityMorale,
    GeneralStatus,
    GeneralMarry,
    ThingAward,
    KingStatus,
    Dialogue,
    Alliance,
    GeneralDead,
    Solo,
    CityShow,
    HappenEvent,
    GeneralMove,
    Choice,
    League
};
enum class DataNameType { None, Particular, MyKing, Enemy, Random };
enum class DataNumType { None, Equal, Greater, Lesser }; // Greater and Lesser include the value itself
enum class DataBoolType { None, True, False };

// A cell of the type None asks for nothing.
struct NameData {
    DataNameType Type = DataNameType::None;
    std::string Value;
    bool HasValue = true; // false when its file gave none: it then does not match the empty name

    // Empty unless it is Particular.
    std::string Particular() const { return Type == DataNameType::Particular ? Value : ""; }
    std::string ToString() const;
};
DESCRIBE(NameData, Type, Value)

template<const NameTarget& Named> struct NameCell : NameData {
    static constexpr const NameTarget& Names = Named;

    NameCell(NameData cell = {}) : NameData(std::move(cell)) {}
};
using TextCell = NameCell<Targets::Nobody>;
using GeneralCell = NameCell<Targets::General>;
using KingCell = NameCell<Targets::Ruler>;
using CityCell = NameCell<Targets::City>;
using ItemCell = NameCell<Targets::Item>;
using FlagCell = NameCell<Targets::Flag>;
using EventCell = NameCell<Targets::Event>;

struct NumData {
    DataNumType Type = DataNumType::None;
    int Value = 0;

    std::string ToString() const;
};
DESCRIBE(NumData, Type, Value)

struct BoolData {
    DataBoolType Type = DataBoolType::None;

    std::string ToString() const;
};
DESCRIBE(BoolData, Type)

// Conditions are tested, results carried out, and dialogues spoken.
enum class Role { Condition, Result, Dialogue };

struct EntryKind {
    ConditionType type;
    Role role;
    const char* element; // in files
    const char* text;    // in the editor's list, after the role; {Name} stands for that cell
};

// Active: it has just been wiped out. IsSelect: it is the player's. Persion: prisoners.
struct KingData {
    static constexpr EntryKind Kind{
        ConditionType::King, Role::Condition, "KingNode",
        "名字: {Name}, 城市数: {CityNum}, 武将数: {GeneralNum}, 俘虏数: {PersionNum}, 是否覆灭: {Active}, "
        "是否是玩家: {IsSelect}, 物品数量: {ObjectsNum}, 拥有特定物品: {HasObject}"};
    KingCell Name;
    NumData CityNum, GeneralNum, PersionNum;
    BoolData Active, IsSelect;
    NumData ObjectsNum;
    ItemCell HasObject;
};
DESCRIBE(KingData, Name, CityNum, GeneralNum, PersionNum, Active, IsSelect, ObjectsNum, HasObject)

struct CityData {
    static constexpr EntryKind Kind{
        ConditionType::City, Role::Condition, "CityNode",
        " 名字: {Name}, 君主: {KingName}, 太守: {MajorName}, 军师: {WiseName}, 武将数: {GeneralNum}, 士兵数: "
        "{SoldierNum}, 人口: {PopulartionNum}, 防御: {DefenseNum}, 金钱: {MoneyNum}, 俘虏数: {PersionNum}"};
    CityCell Name;
    KingCell KingName;
    NumData GeneralNum, SoldierNum;
    GeneralCell MajorName, WiseName;
    NumData PopulartionNum, DefenseNum, MoneyNum, PersionNum;
};
DESCRIBE(CityData, Name, KingName, GeneralNum, SoldierNum, MajorName, WiseName, PopulartionNum, DefenseNum, MoneyNum,
         PersionNum)

// IsStatus: he is in play.
struct GeneralData {
    static constexpr EntryKind Kind{ConditionType::General, Role::Condition, "GeneralNode",
                                    " 名字: {Name}, 君主: {KingName}, 城市: {CityName}, 是否登庸: {IsStatus}, "
                                    "是否俘虏: {IsPrision}, 忠诚度: {LoyalNum}, 等级: {LevelNum}, 武力: {StrengthNum}, "
                                    "智力: {IntellectNum}, 士兵: {SoldierNum}, 物品: {ThingsName}, 婚否: {IsMarried}"};
    GeneralCell Name;
    KingCell KingName;
    CityCell CityName;
    BoolData IsStatus, IsPrision;
    NumData LoyalNum, LevelNum, StrengthNum, IntellectNum, SoldierNum;
    ItemCell ThingsName;
    BoolData IsMarried;
};
DESCRIBE(GeneralData, Name, KingName, CityName, IsStatus, IsPrision, LoyalNum, LevelNum, StrengthNum, IntellectNum,
         SoldierNum, ThingsName, IsMarried)

struct HistoryTimeData {
    static constexpr EntryKind Kind{ConditionType::HistoryTime, Role::Condition, "HistoryTime",
                                    "年份: {YearNum}, 月份: {MonthNum}"};
    NumData YearNum, MonthNum;
};
DESCRIBE(HistoryTimeData, YearNum, MonthNum)

struct GameFinishData {
    static constexpr EntryKind Kind{ConditionType::GameFinish, Role::Condition, "GameFinish", " 游戏成功: {IsFinish}"};
    BoolData IsFinish;
};
DESCRIBE(GameFinishData, IsFinish)

struct GameOverData {
    static constexpr EntryKind Kind{ConditionType::GameOver, Role::Condition, "GameFinish", "游戏失败: {IsOver}"};
    BoolData IsOver;
};
DESCRIBE(GameOverData, IsOver)

// A chance in percent, as a text.
struct RandomData {
    static constexpr EntryKind Kind{ConditionType::Random, Role::Condition, "Random", "随机概率百分比: {RandomNum}"};
    TextCell RandomNum;
};
DESCRIBE(RandomData, RandomNum)

// A succession.
struct KingUpData {
    static constexpr EntryKind Kind{ConditionType::KingUp, Role::Result, "KingUp",
                                    "旧君主: {OldKingName}, 新君主: {NewKingName}"};
    KingCell OldKingName;
    GeneralCell NewKingName;
};
DESCRIBE(KingUpData, OldKingName, NewKingName)

// A natural disaster.
struct CityNatureData {
    static constexpr EntryKind Kind{ConditionType::CityNature, Role::Result, "CityNature", "发生自然灾害城市: {Name}"};
    CityCell Name;
};
DESCRIBE(CityNatureData, Name)

struct CityMoraleData {
    static constexpr EntryKind Kind{ConditionType::CityMorale, Role::Result, "CityMorale", "士气高涨的城市: {Name}"};
    CityCell Name;
};
DESCRIBE(CityMoraleData, Name)

// A general joins a force.
struct GeneralStatusData {
    static constexpr EntryKind Kind{ConditionType::GeneralStatus, Role::Result, "GeneralStatus",
                                    "武将加入势力: , 所属君主: {KingName}, 武将: {Name}"};
    KingCell KingName;
    GeneralCell Name;
};
DESCRIBE(GeneralStatusData, KingName, Name)

struct GeneralMarryData {
    static constexpr EntryKind Kind{ConditionType::GeneralMarry, Role::Result, "GeneralMarry",
                                    "结婚: {Name1} 和 {Name2} 结为夫妻"};
    GeneralCell Name1, Name2;
};
DESCRIBE(GeneralMarryData, Name1, Name2)

struct ThingAwardData {
    static constexpr EntryKind Kind{ConditionType::ThingAward, Role::Result, "ThingAward", "获得物品奖励: {Name}"};
    ItemCell Name;
};
DESCRIBE(ThingAwardData, Name)

// A new force.
struct KingStatusData {
    static constexpr EntryKind Kind{ConditionType::KingStatus, Role::Result, "KingStatus",
                                    " 新势力: {Name}, 所属城市: {CityName}, 旗帜: {Flag}"};
    GeneralCell Name;
    CityCell CityName;
    FlagCell Flag;
};
DESCRIBE(KingStatusData, Name, CityName, Flag)

struct DialogueData {
    static constexpr EntryKind Kind{ConditionType::Dialogue, Role::Dialogue, "Dialogue",
                                    "人物对话: {GeneralName}, 内容:{Message}"};
    GeneralCell GeneralName;
    TextCell Message;
};
DESCRIBE(DialogueData, GeneralName, Message)

// A king is set against an enemy.
struct AllianceData {
    static constexpr EntryKind Kind{ConditionType::Alliance, Role::Result, "Alliance",
                                    "势力: {King}敌方势力:{EnemyKing}, 进攻城市:{EnemyCity}"};
    KingCell King, EnemyKing;
    CityCell EnemyCity;
};
DESCRIBE(AllianceData, King, EnemyKing, EnemyCity)

struct GeneralDeadData {
    static constexpr EntryKind Kind{ConditionType::GeneralDead, Role::Result, "GeneralDead", "武将死亡: {Name}"};
    GeneralCell Name;
};
DESCRIBE(GeneralDeadData, Name)

// A duel, and the events that follow a win or a loss.
struct SoloData {
    static constexpr EntryKind Kind{ConditionType::Solo, Role::Result, "Solo",
                                    "武将: {Name1}, 单挑{Name2}, 胜利事件:{Success}, 失败事件: {Fail}"};
    GeneralCell Name1, Name2;
    EventCell Success, Fail;
};
DESCRIBE(SoloData, Name1, Name2, Success, Fail)

struct CityShowData {
    static constexpr EntryKind Kind{ConditionType::CityShow, Role::Result, "CityShow",
                                    "城市显示隐藏: {Name}, 是否显示:{IsShow}"};
    CityCell Name;
    BoolData IsShow;
};
DESCRIBE(CityShowData, Name, IsShow)

// An event that must have happened.
struct HappenEventData {
    static constexpr EntryKind Kind{ConditionType::HappenEvent, Role::Condition, "HappenEvent", "前置事件触发: {Name}"};
    EventCell Name;
};
DESCRIBE(HappenEventData, Name)

struct GeneralMoveData {
    static constexpr EntryKind Kind{ConditionType::GeneralMove, Role::Result, "GeneralMove",
                                    "武将: {Name}, 移动到城市: {CityName}"};
    GeneralCell Name;
    CityCell CityName;
};
DESCRIBE(GeneralMoveData, Name, CityName)

// The player decides once the event has been told: a question, and for each answer its button and the event that
// follows.
struct ChoiceData {
    static constexpr EntryKind Kind{ConditionType::Choice, Role::Result, "Choice",
                                    "请玩家定夺: {Message}, {Yes}: {YesEvent}, {No}: {NoEvent}"};
    TextCell Message, Yes, No;
    EventCell YesEvent, NoEvent;
};
DESCRIBE(ChoiceData, Message, Yes, No, YesEvent, NoEvent)

// Two kings swear to spare each other for so many years.
struct LeagueData {
    static constexpr EntryKind Kind{ConditionType::League, Role::Result, "League",
                                    "结盟: {King} 与 {Ally}, 年数: {Years}"};
    KingCell King, Ally;
    NumData Years;
};
DESCRIBE(LeagueData, King, Ally, Years)

// One entry of an event.
struct ConditionData {
    using Records =
        std::variant<std::monostate, KingData, CityData, GeneralData, HistoryTimeData, GameFinishData, GameOverData,
                     RandomData, KingUpData, CityNatureData, CityMoraleData, GeneralStatusData, GeneralMarryData,
                     ThingAwardData, KingStatusData, DialogueData, AllianceData, GeneralDeadData, SoloData,
                     CityShowData, HappenEventData, GeneralMoveData, ChoiceData, LeagueData>;

    // With empty cells. None, AwardStart and numbers that mean nothing have no record, and are only carried.
    explicit ConditionData(ConditionType type = ConditionType::None);
    template<Described T> ConditionData(T record) : Type(T::Kind.type), Record(std::move(record)) {}

    ConditionType Type;
    Records Record;

    // None when it is of another kind.
    template<class T> const T* Get() const { return std::get_if<T>(&Record); }
    // The value of each cell that is not None stands between the two marks.
    std::string ToString(const std::string& before = {}, const std::string& after = {}) const;
};

// Calls f<Record>() for each kind of record.
template<class F> void ForEachKind(F&& f) {
    [&]<class... Kinds>(const std::variant<std::monostate, Kinds...>*) {
        (f.template operator()<Kinds>(), ...);
    }(static_cast<const ConditionData::Records*>(nullptr));
}

// Calls f(record) if the entry has one.
template<class Entry, class F> void VisitRecord(Entry& entry, F&& f) {
    std::visit(
        [&]<class T>(T& record) {
            if constexpr (Described<T>) f(record);
        },
        entry.Record);
}

// One event.
struct Data {
    bool IsSystem = false; // it came with the era
    bool IsRepeat = false, IsHappen = false;
    std::string Name; // other events refer to it by this
    std::string Descript, Picture;
    std::vector<ConditionData> ListCondition; // tested, applied and spoken in this order

    // None when it has no entry of that kind; the last one counts.
    template<class T> const T* Find() const {
        const T* found = nullptr;
        for (const ConditionData& entry : ListCondition)
            if (const T* record = entry.Get<T>()) found = record;
        return found;
    }
};
DESCRIBE(Data, IsSystem, IsRepeat, IsHappen, Name, Descript, Picture)

} // namespace HistoricalEventsDefine

using EventPtr = Shared<HistoricalEventsDefine::Data>;
