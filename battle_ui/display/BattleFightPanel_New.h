#pragma once
#include "battle/rules/Side.h"
#include "engine/Job.h"
#include "ui/toolkit/View.h"

class FighterPanel;
class Text;

// What lies over a field battle: both generals, the minimap, the player's commands, and the banner of special attacks.
// It only shows and orders; the battle runs the same without it.
class BattleFightPanel_New : public View<BattleFightPanel_New> {
public:
    static constexpr const char* PrefabPath = "Prefabs/UI_New/BattleFightPanel";

    Ref<FighterPanel> m_left, m_right;
    Ref<Object> m_magicExtendRoot, m_won, m_lost;
    Ref<Text> m_textMagicExtendName;
    Ref<Object> m_opening; // tells that a press shortens it
    Ref<Object> m_veil;    // over the field, which would flicker while the battle is hurried
    Ref<Object> m_alarm;   // the player's general is in danger
    Ref<Text> m_textAlarm, m_textRescue;

    // Drops the banner for two seconds.
    void ShowFloatTips(const std::string& message);

private:
    void Created() override;
    void LateStep() override;
    Job DropBanner();
    Job LetEnemySpeak();
    Job TellHowFewAreLeft(Side side);
    void ShowNextNotes();
    void ShowAlarm();

    RunningJob m_banner;
    bool m_hasToldFall = false;
    Side m_notesShown = Side::None;
    double m_spokenUntil = 0, m_notesUntil = 0, m_alarmUntil = 0;
};
ELEMENTS(BattleFightPanel_New, m_left, m_right, m_magicExtendRoot, m_won, m_lost, m_textMagicExtendName)
MAYBE(BattleFightPanel_New, m_opening, m_veil, m_alarm, m_textAlarm, m_textRescue)

// Fills the display's part of BattlePorts.
void ConnectBattleDisplay();
