/*
 * Takes a champion out of action whether he has won or lost, then either sets his morale to a low
 * draw or raises his strength and perhaps gives the king a prize.
 */
#include "battle/rules/GodDuel.h"

#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "world/World.h"

std::string SettleGodDuel(const std::string& champion, bool hasWon) {
    GeneralInfo& general = General(champion);
    general.IsActive = false;
    if (!hasWon) {
        general.SetMorale(Utility::RandomInt(10, 30));
        return "我军战败, 士气大降!!!";
    }
    ++general.Strength;
    const std::string line = "成功打败神兽，为民除害。" + champion + " 武力加1。", token = GodDuelPrize;
    // Without the item in the data no draw is made.
    if (!LuaDataManager::Item.Get(token) || Utility::RandomInt(0, 100) >= 50) return line;
    King(World::Current().CurrentKing).ObjectsAdd(token);
    return line + "获得物品" + token;
}
