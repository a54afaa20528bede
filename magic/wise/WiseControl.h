#pragma once
#include "config/BattleRows.h"
#include "core/Singleton.h"
#include "magic/wise/WiseItemBase.h"
#include "world/Pointers.h"

// The skills of one battle: each side's strategist's, and the hidden ones of the two generals, their items and titles.
// They change the generals' records and WarHandover::Wise.
class WiseControl : public Singleton<WiseControl> {
public:
    // Lines that have yet to be spoken, and who speaks each.
    Names m_HiddenAttributesGeneralName, m_HiddenAttributesWords;
    bool IsHouXuanChuZhen = false; // for scripts: the computer's strategist knows how to move second

    // Once the two generals are named. All of the left side comes first, so the right side's skills see its changes.
    void Initialize();
    // Speaks the next line, whose end calls this again; with none left it enters the battle.
    void ShowHiddenAttributesWord();
    void Update();
    // Gives the generals their own strength, intellect and maximums back. The flags stand.
    void UnInitialize();

    // In the order in which they were tried; those that failed too.
    const std::vector<WiseItemPtr>& Items(Side side) const { return m_wiseItems[side]; }
    // 0 for a side without a strategist.
    int GetWiseSkill(Side side) const;
    void CheckHouXuanChuZhen();
    Shared<XMLDataObjectHiddenAttributes> GetObjectHiddenAttributes(const std::string& item) const;

private:
    struct Figures {
        GeneralPtr general;
        int strength = 0, intellect = 0, hp = 0, mp = 0;
    };

    bool CheckHuajie(Side side) const;
    bool UseSkill(Side side, int id);
    void GetHiddenAttributes(Side side);
    void Walk(Side side, const Names& skills, const std::vector<int>& chances, const std::string& item = {});
    void Announce(Side side, const std::string& skill, const std::string& item);
    void KeepThreeLines();

    PerSide<std::vector<WiseItemPtr>> m_wiseItems;
    std::vector<Figures> m_before; // empty between battles
};
DESCRIBE(WiseControl, Instance, m_HiddenAttributesGeneralName, m_HiddenAttributesWords, IsHouXuanChuZhen, Initialize,
         ShowHiddenAttributesWord, Update, UnInitialize, GetWiseSkill, CheckHouXuanChuZhen, GetObjectHiddenAttributes)

// Fills the strategists' part of BattlePorts.
void ConnectStrategists();
