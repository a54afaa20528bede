/*
 * Runs the forge, where items are burnt for a chance of another item or some gold. Put sets pieces
 * aside in m_items without touching the stock, and Spare counts what is left beside them. Forge
 * and ForgeAll value the items, take them from the stock and hand over to Try, which draws the
 * results, pays them out and words the report. Forge does not test the stove itself, so CheckFull
 * belongs before it.
 */
#include "court/rules/Stove.h"

#include "config/LuaDataManager.h"
#include "core/Random.h"
#include "court/rules/Player.h"
#include "engine/Strings.h"
#include "world/GamePublic.h"
#include "world/UserInfoControl.h"

#include <fmt/format.h>

namespace {

constexpr int SuccessPercent = 70, GoldPercent = 30; // the second: of the successes
constexpr int LeastGold = 2, MostGold = 9;

Names ForgeableItems() {
    Names items = LuaDataManager::Item.GetItemList();
    std::erase_if(items, [](const std::string& name) { return LuaDataManager::Item.At(name).Attrib == "ONLYONE"; });
    return items;
}

std::int64_t WorthOf(const Names& items) {
    std::int64_t worth = 0;
    for (const std::string& item : items) worth += DataManager::GetItemPrice(item);
    return worth;
}

// `spent` is what the burnt items were worth.
std::string Report(const Names& items, int gold, std::int64_t spent) {
    std::string report = items.empty() ? "" : ", 获得物品 " + Join(items, ",");
    if (gold > 0) report += ", 获得 " + std::to_string(gold) + "金币!";
    if (report.empty()) return "炼造失败...";
    const bool isPoor = WorthOf(items) + gold < spent;
    return "炼造成功" + report + (isPoor ? "\n可惜得不偿失。" : "");
}

} // namespace

int Stove::Spare(const std::string& item) const {
    // Negative when the stock has shrunk below what is set aside: with 1 in stock and 2 in the
    // stove it is -1.
    return PlayerForce().GetObjectsNum(item) - static_cast<int>(std::ranges::count(m_items, item));
}

Names Stove::Offered() const {
    Names items = PlayerForce().GetSortObjects();
    const Names& excluded = GamePublic::Instance().ListHeChengException;
    std::erase_if(items, [&](const std::string& item) { return Spare(item) < 1 || Holds(excluded, item); });
    return items;
}

bool Stove::Put(const std::string& item) {
    if (m_items.size() >= Size || Spare(item) < 1) return false;
    m_items.push_back(item);
    return true;
}

// A script may have taken from the stock meanwhile.
Outcome Stove::CheckFull() const {
    // Zero is enough here, since the pieces in the stove are already deducted.
    const bool isInStock = std::ranges::all_of(m_items, [&](const std::string& item) { return Spare(item) >= 0; });
    return m_items.size() == Size && isInStock ? Outcome() : Outcome::Refused("请选择3个物品！");
}

void Stove::Burn() {
    // The exchange empties the stove first and keeps the old list alive for the loop.
    for (const std::string& item : std::exchange(m_items, {})) PlayerForce().ObjectsRemove(item);
}

std::string Stove::Odds() {
    // 70 * 30 / 100 makes 21 percent gold, which leaves 49 for an item and 30 for nothing. Without
    // forgeable items the whole 70 is gold, as in Try.
    const int gold = ForgeableItems().empty() ? SuccessPercent : SuccessPercent * GoldPercent / 100;
    return fmt::format(
        "三件炼一次：{}%得寻常物品一件，{}%得金币{}至{}枚，{}%一无所得。\n得何物全凭天意，与所投贵贱无关。",
        SuccessPercent - gold, gold, LeastGold, MostGold, 100 - SuccessPercent);
}

// A MOD without ordinary items pays gold for each success.
std::string Stove::Try(int tries, std::int64_t spent) {
    const Names forgeable = ForgeableItems();
    m_forged.clear();
    int gold = 0;
    for (int i = 0; i < tries; ++i) {
        if (DrawPercent() >= SuccessPercent) continue;
        if (DrawPercent() < GoldPercent || forgeable.empty())
            gold += Random::Rules().Range(LeastGold, MostGold + 1);
        else
            PlayerForce().ObjectsAdd(m_forged.emplace_back(Random::Rules().Pick(forgeable)));
    }
    // Gold from all the tries is paid in one sum, whereas items enter the stock as they are drawn.
    if (gold > 0) UserInfoControl::Instance().AddMoney(gold);
    return Report(m_forged, gold, spent);
}

std::string Stove::Forge() {
    // Must come before Burn, which empties m_items.
    const std::int64_t spent = WorthOf(m_items);
    Burn();
    return Try(1, spent);
}

std::string Stove::ForgeAll() {
    // With the stove empty, Spare counts the whole stock of an item.
    Clear();
    std::int64_t pieces = 0, spent = 0;
    for (const std::string& item : Offered()) {
        // Pieces and worth have to be taken before the entry is removed, because Spare reads the
        // stock.
        pieces += Spare(item);
        spent += WorthOf({item}) * Spare(item);
        PlayerForce().ObjectsDic.Remove(item);
    }
    // Eight pieces give 8 / 3 = 2 tries. The worth of the two left over still counts in `spent`,
    // so the report weighs them too.
    return Try(static_cast<int>(pieces / Size), spent);
}
