#include "battle_ui/display/BattleCommands.h"

#include "battle/BattlePorts.h"
#include "battle/WarControl.h"
#include "battle/men/GeneralControl.h"
#include "battle/rules/Pace.h"
#include "config/Labels.h"
#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "court/Display.h"
#include "engine/view/Text.h"
#include "ui/toolkit/Lists.h"
#include "ui/toolkit/MessageBox.h"
#include "ui/toolkit/Portraits.h"
#include "world/GamePublic.h"

COMPONENT(BattleCommands)

namespace {

using Utility::GetLanguageText;

enum LanguageText { CostLabel = 58, PowerLabel = 235 };
constexpr Side Player = Side::Right;
constexpr float SkillInfoSeconds = 2;

WarControl& War() {
    return WarControl::Instance();
}

GeneralControl& Own() {
    return War().GeneralOf(Player);
}

bool IsAutoFight() {
    return GamePublic::Instance().IsAutoFight;
}

bool IsFighting() {
    return War().IsFighting();
}

bool StandsFast() {
    return IsFighting() && !Own().isEscape;
}

bool TakesOrders() {
    return StandsFast() && War().Phase() == WarPhase::Running;
}

bool CanCharge() {
    return TakesOrders() && !Own().armyAssaultFlag && !War().rightSoliders.empty();
}

bool CanRideOut() {
    return TakesOrders() && !Own().isRunning;
}

bool IsSwordReady() {
    return StandsFast() && War().Sword(Player) >= FullSword && !War().Wise[Player].IsSealMagic;
}

bool CanCast() {
    return TakesOrders() && IsSwordReady();
}

void Retreat() {
    War().SetArmyEscape(Player);
    if (const Ref<GeneralControl> aide = War().m_aideRight; aide && !aide->IsDead()) aide->SetRunBack();
}

} // namespace

void BattleCommands::Created() {
    if (!War().rightGeneral) return;
    const GeneralInfo& general = *Own().m_generalInfo;
    Utility::SetGeneralFace(m_iconCMDGeneral, general.Name);
    if (const auto force = LuaDataManager::Force.Get(general.UseForce)) ShowIcon(m_iconCMDSoldier, force->Icon);
    ShowSkills();
    if (IsAutoFight()) War().m_camearFollow = int(Player);

    const auto canOpenOrders = [] { return TakesOrders() && !IsAutoFight(); };
    BindOrder(m_buttonMenu, canOpenOrders, [this] { m_menu.Switch(); });
    BindOrder(m_buttonSoldierAssult, CanCharge, [] { War().SetArmyAssault(Player); });
    BindOrder(m_buttonGeneralAssult, CanRideOut, [] { War().SetGeneralAssault(Player); });
    BindOrder(m_buttonRetreat, StandsFast, [this] { OnButtonRetreat(); });
    BindOrder(m_buttonSpeedUp, IsFighting, [this] { OnButtonSpeedUp(); });
    BindOrder(m_buttonAuto, IsFighting, [this] { OnButtonAutoFight(); });
    BindOrder(m_buttoMenuAll, IsFighting, [this] { Fold(false); });
    BindBack(&BattleCommands::OnButtonBack);
    LateStep();
}

void BattleCommands::BindOrder(Ref<Object> button, std::function<bool()> isPossible, Callback order) {
    m_orders.push_back({button, isPossible});
    BindClick(button, [=] {
        if (isPossible()) order();
    });
}

// The menu keeps to the right, and is as wide as his magics need.
void BattleCommands::ShowSkills() {
    size_t shown = 0;
    for (int id : Own().m_generalInfo->GetSkills()) {
        const auto magic = LuaDataManager::Magic.Get(std::to_string(id));
        if (!magic || id < 1 || shown == m_buttonSkills.size()) continue;
        ShowIcon(m_iconSkills.at(shown), magic->Icon);
        Utility::SetLanguageText(m_nameSkills.at(shown), magic->NAME);
        m_costSkills.at(shown)->SetText(GetLanguageText(CostLabel) + " " + magic->MP);
        const int cost = Utility::GetDataInt(magic->MP);
        const auto canPay = [cost] { return CanCast() && Own().m_generalInfo->CurMP() >= cost; };
        BindOrder(m_buttonSkills[shown++], canPay, [this, magic] { Cast(*magic); });
    }
    Box& menu = *Ref(m_skillRoot->Get<Box>());
    for (size_t i = shown; i < m_buttonSkills.size(); ++i) {
        m_buttonSkills[i]->SetActive(false);
        menu.SetWidth(menu.Width() - Ref(Ref(m_buttonSkills[i]->Parent())->Get<Box>())->Width());
    }
    m_hasSkills = shown > 0;
    const auto canOpenSkills = [this] { return m_hasSkills && CanCast(); };
    BindOrder(m_buttonSkillMenu, canOpenSkills, [this] { m_skillMenu.Switch(); });
}

// Each names what its next press does.
void BattleCommands::ShowSwitches() {
    Ref(Text::Of(*m_buttonSpeedUp))->SetText(GamePublic::Instance().IsSpeedUp ? "减速" : "加速");
    Ref(Text::Of(*m_buttonAuto))->SetText(IsAutoFight() ? "手动" : "自动");
}

void BattleCommands::LateStep() {
    // A magic that ends beneath the question would let the battle go on.
    if (m_isAsking && IsFighting()) War().SetIsPause(true);
    OpenMenusInTime();
    m_menu.Step(*m_menuRoot);
    m_skillMenu.Step(*m_skillRoot);
    EnableButtons();
    ShowSwitches();
    m_skillInfoRoot->SetActive(Time::Now(Clock::Real) < m_skillInfoUntil);
}

void BattleCommands::OpenMenusInTime() {
    if (!StandsFast())
        m_menu.IsOpen = false;
    else if (!std::exchange(m_hasBegun, true))
        m_menu.IsOpen = !IsAutoFight();

    const bool isReady = m_hasSkills && IsSwordReady();
    if (std::exchange(m_wasSwordReady, isReady) != isReady) m_skillMenu.IsOpen = isReady && !IsAutoFight();
}

void BattleCommands::EnableButtons() {
    for (const Order& order : m_orders) Utility::SetButtonEnable(order.button, order.isPossible());
    m_sealed->SetActive(War().Wise[Player].IsSealMagic);
}

void BattleCommands::Cast(const DataMagic& magic) {
    m_skillMenu.IsOpen = false;
    Utility::SetLanguageText(m_textSkillName, magic.NAME);
    m_textSkillInfo->SetText("Lv." + std::to_string(magic.Level) + "\n" + GetLanguageText(CostLabel) + ":" + magic.MP +
                             " " + GetLanguageText(PowerLabel) + ":" + magic.ATTACK);
    m_skillInfoUntil = Time::Now(Clock::Real) + SkillInfoSeconds;
    BattlePorts::Instance().castMagic(magic.Sequence, Player);
}

void BattleCommands::OnButtonRetreat() {
    m_isAsking = true;
    War().SetIsPause(true);
    MessageBox::Show("是否确定要撤退?", {this, [this] { OnRetreatAnswer(true); }},
                     {this, [this] { OnRetreatAnswer(false); }});
}

void BattleCommands::OnRetreatAnswer(bool retreats) {
    m_isAsking = false;
    if (!IsFighting()) return; // a general has fallen meanwhile, and the end keeps its own time
    War().SetIsPause(false);
    if (retreats) Retreat();
}

void BattleCommands::OnButtonSpeedUp() {
    GamePublic& game = GamePublic::Instance();
    game.SetSpeedUp(!game.IsSpeedUp);
    if (!War().IsPause()) Time::SetScale(RunningTimeScale());
}

void BattleCommands::OnButtonAutoFight() {
    GamePublic::Instance().SetAutoFight(!IsAutoFight());
    War().m_camearFollow = int(IsAutoFight() ? Player : Side::None);
    m_menu.IsOpen = !IsAutoFight();
}

void BattleCommands::OnButtonBack() {
    if (m_menu.IsMoving() || m_skillMenu.IsMoving()) return;
    if (!std::exchange(m_menu.IsOpen, false) && !std::exchange(m_skillMenu.IsOpen, false)) Fold(true);
}

void BattleCommands::Fold(bool isFolded) {
    m_buttoMenuAll->SetActive(isFolded);
    m_root1->SetActive(!isFolded);
    m_root2->SetActive(!isFolded);
}
