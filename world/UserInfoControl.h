#pragma once
#include "core/OrderedMap.h"
#include "core/Singleton.h"
#include "engine/Describe.h"

#include <string>

// The player's gold, which belongs to the campaign, and the totals that outlast it in the MOD's "userInfo.bin".
class UserInfoControl : public Singleton<UserInfoControl> {
public:
    // Of the file: the build's DUNMERE_WALLET_PHRASE.
    static const char* const PassPhrase;
    // Of a MOD's pack: the gold that it fixes, as an int32 in a container.
    static constexpr const char* GoldEntry = "Money/Money";

    int Rmb = 0;                                                // yuan recharged
    int Cost = 0;                                               // gold spent
    OrderedMap<std::string, std::vector<std::string>> BiWuYear; // by campaign: the years of its tournament prizes

    // Setting does not save.
    int Money() const;
    void SetMoney(int money);
    // These two do. Too little gold: false, and nothing changes.
    void AddMoney(int add);
    bool CostMoney(int cost);
    void AddBiWu(const std::string& key, const std::string& value) { BiWuYear[key].push_back(value); }
    // What the MOD fixes as the gold of every campaign that is begun or loaded; `otherwise` when it fixes none.
    static int GoldOfMod(int otherwise);
    // Of a new campaign: the MOD's, else a few coins. A MOD whose entry is empty lets the player keep what he had.
    static int StartingGold(int former);

    // At the start, and whenever another MOD is chosen. A damaged file is put aside.
    void ReadInfo();
    // A failure is logged.
    void SaveInfo() const;
};
DESCRIBE(UserInfoControl, Instance, Money, Rmb, Cost, BiWuYear, AddMoney, CostMoney, AddBiWu, ReadInfo, SaveInfo)
