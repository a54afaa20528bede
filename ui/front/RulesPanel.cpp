#include "ui/front/RulesPanel.h"

#include "config/Labels.h"
#include "core/script/LuaFunctionHelper.h"
#include "engine/Untrusted.h"
#include "ui/toolkit/Lists.h"
#include "world/GamePublic.h"

#include <fmt/core.h>

COMPONENT(RulesPanel)

namespace {

constexpr int FirstRowY = -40, RowStep = 75;

struct Switch {
    const char *label, *note;
    bool GamePublic::*option;
};

constexpr Switch Switches[] = {
    {"自动存档", "岁首与战前各存一次", &GamePublic::IsAutoSave},
    {"历史事件", "史事到时自会发生", &GamePublic::IsShowScene},
    {"城中自动补兵", "预备兵自行补入各将麾下", &GamePublic::IsHelper},
    {"武将怨言提醒", "将有离心，岁首来报", &GamePublic::IsGeneralStatus},
    {"武将升级", "积功升级，能力渐长", &GamePublic::IsLevelUp},
    {"地图加速", "岁月与行军快一倍", &GamePublic::IsWorldMapSpeedUp},
    {"战前可略过", "临战可不亲临，只听结果", &GamePublic::IsBattleSkip},
    {"自动战斗", "将士自战，不待号令", &GamePublic::IsAutoFight},
    {"战斗加速", "战场快一半", &GamePublic::IsSpeedUp},
    {"一击毙敌", "强将偶能一招取敌性命", &GamePublic::IsSeckill},
    {"必杀技只比智力", "不看武力高下", &GamePublic::IsIntellect},
    {"敌方增援", "中、难时守城添禁卫", &GamePublic::IsAddGeneral},
    {"士兵强化", "军师之谋令士卒更强", &GamePublic::IsSoldier},
    {"出战兵力减半", "双方皆减，战斗更快", &GamePublic::IsSoldierHalf},
    {"带兵上限加倍", "每将至多二百人", &GamePublic::IsSoldierDouble},
};

struct Row {
    std::function<std::string()> text;
    Callback next;
};

std::string Noted(const std::string& text, const std::string& note) {
    return fmt::format("{}　<color=#8A6D4F>{}</color>", text, note);
}

std::string DifficultyText() {
    constexpr const char* Names[] = {"易", "中", "难"};
    const int difficulty = GamePublic::Instance().Difficulty();
    const Value years = LuaFunctionHelper::GetLuaTable("Rules", "Player")["PeaceYears"][difficulty + 1];
    return Noted(fmt::format("难度：{}", Names[difficulty]), fmt::format("头{}年无人来犯", years.Text()));
}

void NextDifficulty() {
    GamePublic& game = GamePublic::Instance();
    game.SetDifficulty((game.Difficulty() + 1) % (GamePublic::HardestDifficulty + 1));
}

Row RowOf(const Switch& its) {
    return {[its] {
                const bool isOn = GamePublic::Instance().*its.option;
                return Noted(std::string(its.label) + (isOn ? "：开" : "：关"), its.note);
            },
            [its] { GamePublic::Instance().SetOption(its.option, !(GamePublic::Instance().*its.option)); }};
}

Row RowOfMod(const Value& its) {
    const auto call = [its](const char* function) {
        Values results;
        Guarded("Doors.Options", [&] { results = its[function].CallBack(); });
        return results.empty() ? std::string() : results[0].Text();
    };
    return {[call] { return call("Text"); }, [call] { call("Next"); }};
}

std::vector<Row> Rows() {
    std::vector<Row> rows{{DifficultyText, NextDifficulty}};
    for (const Switch& its : Switches) rows.push_back(RowOf(its));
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
    BindClick(row, [this, next = rows[index].next] {
        next();
        Utility::RefreshRows(m_rows);
    });
}
