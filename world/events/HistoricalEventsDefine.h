#pragma once
#include "engine/Describe.h"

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
    GeneralMove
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

struct EntryKind {
    ConditionType type;
    const char* element; // in files
    const char* text;    // in the editor's list; {Name} stands for that cell
};

// Active: it has just been wiped out. IsSelect: it is the player's. Persion: prisoners.
struct KingData {
    static constexpr EntryKind Kind{
        ConditionType::King, "KingNode",
        "【条件】名字: {Name}, 城市数: {CityNum}, 武将数: {GeneralNum}, 俘虏数: {PersionNum}, 是否覆灭: {Active}, "
        "是否是玩家: {IsSelect}, 物品数量: {ObjectsNum}, 拥有特定物品: {HasObject}"};
    NameData Name;
    NumData CityNum, GeneralNum, PersionNum;
    BoolData Active, IsSelect;
    NumData ObjectsNum;
    NameData HasObject;
};
DESCRIBE(KingData, Name, CityNum, GeneralNum, PersionNum, Active, IsSelect, ObjectsNum, HasObject)

struct CityData {
    static constexpr EntryKind Kind{
        ConditionType::City, "CityNode",
        "【条件】 名字: {Name}, 君主: {KingName}, 太守: {MajorName}, 军师: {WiseName}, 武将数: {GeneralNum}, 士兵数: "
        "{SoldierNum}, 人口: {PopulartionNum}, 防御: {DefenseNum}, 金钱: {MoneyNum}, 俘虏数: {PersionNum}"};
    NameData Name, KingName;
    NumData GeneralNum, SoldierNum;
    NameData MajorName, WiseName;
    NumData PopulartionNum, DefenseNum, MoneyNum, PersionNum;
};
DESCRIBE(CityData, Name, KingName, GeneralNum, SoldierNum, MajorName, WiseName, PopulartionNum, DefenseNum, MoneyNum,
         PersionNum)

// IsStatus: he is in play.
struct GeneralData {
    static constexpr EntryKind Kind{ConditionType::General, "GeneralNode",
                                    "【条件】 名字: {Name}, 君主: {KingName}, 城市: {CityName}, 是否登庸: {IsStatus}, "
                                    "是否俘虏: {IsPrision}, 忠诚度: {LoyalNum}, 等级: {LevelNum}, 武力: {StrengthNum}, "
                                    "智力: {IntellectNum}, 士兵: {SoldierNum}, 物品: {ThingsName}, 婚否: {IsMarried}"};
    NameData Name, KingName, CityName;
    BoolData IsStatus, IsPrision;
    NumData LoyalNum, LevelNum, StrengthNum, IntellectNum, SoldierNum;
    NameData ThingsName;
    BoolData IsMarried;
};
DESCRIBE(GeneralData, Name, KingName, CityName, IsStatus, IsPrision, LoyalNum, LevelNum, StrengthNum, IntellectNum,
         SoldierNum, ThingsName, IsMarried)

struct HistoryTimeData {
    static constexpr EntryKind Kind{ConditionType::HistoryTime, "HistoryTime",
                                    "【条件】年份: {YearNum}, 月份: {MonthNum}"};
    NumData YearNum, MonthNum;
};
DESCRIBE(HistoryTimeData, YearNum, MonthNum)

struct GameFinishData {
    static constexpr EntryKind Kind{ConditionType::GameFinish, "GameFinish", "【条件】 游戏成功: {IsFinish}"};
    BoolData IsFinish;
};
DESCRIBE(GameFinishData, IsFinish)

struct GameOverData {
    static constexpr EntryKind Kind{ConditionType::GameOver, "GameFinish", "【条件】游戏失败: {IsOver}"};
    BoolData IsOver;
};
DESCRIBE(GameOverData, IsOver)

// A chance in percent, as a text.
struct RandomData {
    static constexpr EntryKind Kind{ConditionType::Random, "Random", "【条件】随机概率百分比: {RandomNum}"};
    NameData RandomNum;
};
DESCRIBE(RandomData, RandomNum)

// A succession.
struct KingUpData {
    static constexpr EntryKind Kind{ConditionType::KingUp, "KingUp",
                                    "【结果】旧君主: {OldKingName}, 新君主: {NewKingName}"};
    NameData OldKingName, NewKingName;
};
DESCRIBE(KingUpData, OldKingName, NewKingName)

// A natural disaster.
struct CityNatureData {
    static constexpr EntryKind Kind{ConditionType::CityNature, "CityNature", "【结果】发生自然灾害城市: {Name}"};
    NameData Name;
};
DESCRIBE(CityNatureData, Name)

struct CityMoraleData {
    static constexpr EntryKind Kind{ConditionType::CityMorale, "CityMorale", "【结果】士气高涨的城市: {Name}"};
    NameData Name;
};
DESCRIBE(CityMoraleData, Name)

// A general joins a force.
struct GeneralStatusData {
    static constexpr EntryKind Kind{ConditionType::GeneralStatus, "GeneralStatus",
                                    "【结果】武将加入势力: , 所属君主: {KingName}, 武将: {Name}"};
    NameData KingName, Name;
};
DESCRIBE(GeneralStatusData, KingName, Name)

struct GeneralMarryData {
    static constexpr EntryKind Kind{ConditionType::GeneralMarry, "GeneralMarry",
                                    "【结果】结婚: {Name1} 和 {Name2} 结为夫妻"};
    NameData Name1, Name2;
};
DESCRIBE(GeneralMarryData, Name1, Name2)

struct ThingAwardData {
    static constexpr EntryKind Kind{ConditionType::ThingAward, "ThingAward", "【结果】获得物品奖励: {Name}"};
    NameData Name;
};
DESCRIBE(ThingAwardData, Name)

// A new force.
struct KingStatusData {
    static constexpr EntryKind Kind{ConditionType::KingStatus, "KingStatus",
                                    "【结果】 新势力: {Name}, 所属城市: {CityName}, 旗帜: {Flag}"};
    NameData Name, CityName, Flag;
};
DESCRIBE(KingStatusData, Name, CityName, Flag)

struct DialogueData {
    static constexpr EntryKind Kind{ConditionType::Dialogue, "Dialogue",
                                    "【对话】人物对话: {GeneralName}, 内容:{Message}"};
    NameData GeneralName, Message;
};
DESCRIBE(DialogueData, GeneralName, Message)

// A king is set against an enemy.
struct AllianceData {
    static constexpr EntryKind Kind{ConditionType::Alliance, "Alliance",
                                    "【结果】势力: {King}敌方势力:{EnemyKing}, 进攻城市:{EnemyCity}"};
    NameData King, EnemyKing, EnemyCity;
};
DESCRIBE(AllianceData, King, EnemyKing, EnemyCity)

struct GeneralDeadData {
    static constexpr EntryKind Kind{ConditionType::GeneralDead, "GeneralDead", "【结果】武将死亡: {Name}"};
    NameData Name;
};
DESCRIBE(GeneralDeadData, Name)

// A duel, and the events that follow a win or a loss.
struct SoloData {
    static constexpr EntryKind Kind{ConditionType::Solo, "Solo",
                                    "【结果】武将: {Name1}, 单挑{Name2}, 胜利事件:{Success}, 失败事件: {Fail}"};
    NameData Name1, Name2, Success, Fail;
};
DESCRIBE(SoloData, Name1, Name2, Success, Fail)

struct CityShowData {
    static constexpr EntryKind Kind{ConditionType::CityShow, "CityShow",
                                    "【结果】城市显示隐藏: {Name}, 是否显示:{IsShow}"};
    NameData Name;
    BoolData IsShow;
};
DESCRIBE(CityShowData, Name, IsShow)

// An event that must have happened.
struct HappenEventData {
    static constexpr EntryKind Kind{ConditionType::HappenEvent, "HappenEvent", "【条件】前置事件触发: {Name}"};
    NameData Name;
};
DESCRIBE(HappenEventData, Name)

struct GeneralMoveData {
    static constexpr EntryKind Kind{ConditionType::GeneralMove, "GeneralMove",
                                    "【结果】武将: {Name}, 移动到城市: {CityName}"};
    NameData Name, CityName;
};
DESCRIBE(GeneralMoveData, Name, CityName)

// One entry of an event.
struct ConditionData {
    using Records =
        std::variant<std::monostate, KingData, CityData, GeneralData, HistoryTimeData, GameFinishData, GameOverData,
                     RandomData, KingUpData, CityNatureData, CityMoraleData, GeneralStatusData, GeneralMarryData,
                     ThingAwardData, KingStatusData, DialogueData, AllianceData, GeneralDeadData, SoloData,
                     CityShowData, HappenEventData, GeneralMoveData>;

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
};
DESCRIBE(Data, IsSystem, IsRepeat, IsHappen, Name, Descript, Picture)

} // namespace HistoricalEventsDefine

using EventPtr = std::shared_ptr<HistoricalEventsDefine::Data>;
