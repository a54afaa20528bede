#pragma once
#include "battle_ui/display/ScaleMenu.h"
#include "engine/Shared.h"
#include "engine/draw/Color.h"
#include "ui/toolkit/View.h"

struct DataMagic;
class Job;
class Text;

using MagicPtr = Shared<DataMagic>;

// The player's orders, magics and switches. In every frame a button is enabled exactly when it would be obeyed; else a
// note on it says what it waits for; pressed in vain, one with a note shakes, and leaps up once it would be obeyed,
// again and again if a magic was in the way. Each menu opens by itself when its time has come. An order ends the line
// that is being spoken.
class BattleCommands : public ViewPart<BattleCommands> {
public:
    Ref<Object> m_root1, m_root2, m_folded,
        m_buttoMenuAll; // the third stands in for the two while they are folded away
    Ref<Object> m_menuRoot, m_skillRoot;
    Ref<Object> m_buttonMenu, m_buttonSoldierAssult, m_buttonGeneralAssult, m_buttonRetreat;
    Ref<Object> m_iconCMDSoldier, m_iconCMDGeneral;
    Ref<Object> m_buttonSkillMenu, m_sealed, m_skillInfoRoot;
    std::vector<Ref<Object>> m_buttonSkills, m_iconSkills;
    std::vector<Ref<Text>> m_nameSkills, m_costSkills, m_notes;
    Ref<Text> m_textSkills; // what each of them does
    Ref<Text> m_textSkillName, m_textSkillInfo;
    Ref<Object> m_buttonSpeedUp, m_buttonAuto, m_buttonPause;
    Ref<Object> m_filled;                        // rises in the magics' button with the sword
    Ref<Object> m_buttonTakeOver, m_buttonHurry; // shown while the battle fights itself

private:
    void Created() override;
    void LateStep() override;
    void BindOrders();
    void ShowSkills();
    void BindSkill(size_t place, const MagicPtr& magic);
    void ShowSwitches();
    void MarkAim() const;
    void ExplainSkills();
    void OpenMenusInTime();
    void EnableButtons();
    void ShowFilling() const;
    using Word = std::function<std::string()>;
    // obstacle: why the order cannot be given now; empty if it can. The button's state is a step old, so the order asks
    // again. usualNote: what the note says otherwise; without one, what the view has. Answers what a press does.
    std::function<void()> BindOrder(Ref<Object> button, Ref<Text> note, Word obstacle, Callback order,
                                    Word usualNote = {});
    // The number on an order's cap works while its menu is closed, too, or all is folded away.
    void BindNumber(Key number, Word obstacle, std::function<void()> press);

    void Cast(const DataMagic& magic);
    // The battle stands still until the player has answered or is back.
    void Hold();
    void LetGoOn();
    void OnButtonRetreat();
    void OnButtonPause();
    void Pan(float right, float up);
    void OnButtonSpeedUp();
    void OnButtonAutoFight();
    // Nobody need read what is said meanwhile.
    static void HurryOn();
    void OnButtonBack();
    void Fold(bool isFolded);

    struct Order {
        Ref<Object> button;
        Word obstacle;
        Ref<Text> note;
        Word usualNote;
        Color noteColor;        // red while it is awaited
        bool isAwaited = false; // refused, and not possible since
        bool isDue = false;     // refused during a magic, and not pressed since
    };
    void Refuse(Order& order);
    static Job Call(Order& order);
    std::vector<Order> m_orders;
    ScaleMenu m_menu, m_skillMenu;
    bool m_hasSkills = false, m_strikesMiddle = false;
    bool m_hasBegun = false, m_wasSwordReady = false;
    bool m_isHeld = false, m_isSkillPointedAt = false;
    std::string m_warning; // of what the general will do if the battle goes on fighting itself
    double m_skillInfoUntil = 0, m_explainedUntil = 0;
};
ELEMENTS(BattleCommands, m_root1, m_root2, m_folded, m_buttoMenuAll, m_menuRoot, m_skillRoot, m_buttonMenu,
         m_buttonSoldierAssult, m_buttonGeneralAssult, m_buttonRetreat, m_iconCMDSoldier, m_iconCMDGeneral,
         m_buttonSkillMenu, m_sealed, m_skillInfoRoot, m_buttonSkills, m_iconSkills, m_nameSkills, m_costSkills,
         m_notes, m_textSkillName, m_textSkillInfo, m_buttonSpeedUp, m_buttonAuto)
MAYBE(BattleCommands, m_textSkills, m_buttonPause, m_filled, m_buttonTakeOver, m_buttonHurry)
