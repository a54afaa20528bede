/*
 * Chooses and puts on the best equipment from the player's stock, and shows beforehand what an
 * item would change. Each item's bonuses are weighed into one score, and a Quartermaster compares
 * the best of the stock with what is worn, slot by slot. EquipAll shares one Quartermaster among
 * all generals, so its remembered facts serve every one of them. Preview works from the same
 * bonuses but only writes text and changes nobody.
 */
#include "court/rules/Equipment.h"

#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "court/rules/Player.h"
#include "world/GeneralNames.h"
#include "world/ItemValue.h"
#include "world/World.h"

#include <fmt/format.h>

using Utility::GetDataInt;

namespace {

// The order matters: the first three are the slots by number, and KindAt takes a tab as an index
// into all four.
constexpr std::array Kinds{ItemKind::Weapon, ItemKind::Horse, ItemKind::Thing, ItemKind::Misc};
constexpr int Slots = 3;

// Strength 3 and 10 maxHP make 60 + 20 = 80, as much as 8 intellect.
int Score(const Bonus& value) {
    return 20 * value.strength + 10 * value.intellect + 2 * value.maxHP + value.maxMP;
}

int Score(const std::string& item, const GeneralInfo& general) {
    return Score(ItemValue::Of(item, general).Total());
}

// Picks from the stock. Each item's row is read once, however many generals choose.
class Quartermaster {
public:
    Names Equip(GeneralInfo& general) {
        // The walk over the stock is finished before TryUseItem may change it.
        const std::array<Best, Slots> best = BestFor(general);
        Names used;
        for (int slot = 0; slot < Slots; ++slot) {
            const auto& [item, score] = best[slot];
            // Only a strictly better item is put on, so equal ones are not swapped back and forth.
            if (item.empty() || Score(Equipment::Worn(general, Kinds[slot]), general) >= score) continue;
            if (general.TryUseItem(item)) used.push_back(item);
        }
        return used;
    }

private:
    struct Best {
        std::string item;
        int score = 0;
    };
    struct Facts {
        // An item without a row keeps this slot, which is past the last one, and is therefore
        // skipped.
        int slot = Slots, level = 0;
        Bonus plain; // without what a general's own use adds
    };

    std::array<Best, Slots> BestFor(const GeneralInfo& general) {
        const auto* enchanted = World::Current().DicEnchant.Find(general.Name);
        std::array<Best, Slots> best;
        for (const auto& [item, count] : PlayerForce().ObjectsDic) {
            const Facts& facts = FactsOf(item);
            if (facts.slot >= Slots || facts.level > general.Level) continue;
            // His own use or enchanting may change the item's worth for him, so only then is it
            // worked out anew; otherwise the remembered plain bonus will do.
            const bool isFamiliar = general.UseTime.Contains(item) || (enchanted && enchanted->Contains(item));
            const int score = isFamiliar ? Score(item, general) : Score(facts.plain);
            // Scores start at 0, so an item that brings nothing or does harm is not chosen even
            // for an empty slot. Among equals the first in stock stays.
            if (score > best[facts.slot].score) best[facts.slot] = {item, score};
        }
        return best;
    }

    const Facts& FactsOf(const std::string& item) {
        // The entry is made even when no row exists, so a missing item is looked up only once as
        // well.
        const auto [place, isNew] = m_facts.try_emplace(item);
        if (const auto row = isNew ? LuaDataManager::Item.Get(item) : nullptr)
            place->second = {static_cast<int>(std::ranges::find(Kinds, row->TYPE) - Kinds.begin()),
                             GetDataInt(row->Level), ItemValue::Of(item, GeneralInfo()).Total()};
        return place->second;
    }

    std::unordered_map<std::string, Facts> m_facts;
};

std::string Coloured(bool isGood, const std::string& text) {
    return fmt::format("<color={}>{}</color>", isGood ? "#00cd00" : "#ff0000", text);
}

std::string Signed(int change) {
    return Coloured(change >= 0, fmt::format("{:+}", change));
}

std::string Figure(int value, int change) {
    return std::to_string(value) + (change ? Signed(change) : "");
}

// Here less is better.
std::string Fatigue(int value, int relief) {
    // The sign is turned for display: a relief of 5 reads as a green -5.
    return std::to_string(value) + (relief ? Coloured(relief > 0, fmt::format("{:+}", -relief)) : "");
}

// What is worn goes first, and takes along what he has above the maximum without it.
std::string Gauge(int value, int restored, int most, int formerBonus, int nextBonus) {
    const int without = std::max(most - formerBonus, 0);
    // With 100 of 100, a former bonus of 20 and a next one of 30, the value falls to 80 and the
    // maximum rises to 110. Restoring 50 would give 130, which is cut to 110.
    const int then = std::clamp(std::min(value, without) + restored, 0, std::max(without + nextBonus, 0));
    // A restoring item shows its change even when that is +0, so one sees that it would be wasted.
    return std::to_string(value) + (restored || then != value ? Signed(then - value) : "") + "/" +
           Figure(most, nextBonus - formerBonus);
}

} // namespace

const char* Equipment::KindAt(int tab) {
    // Throws when the tab is outside 0 to 3.
    return Kinds.at(tab);
}

Names Equipment::StockOf(const std::string& kind) {
    Names items = PlayerForce().GetObjects();
    std::erase_if(items, [&](const std::string& name) {
        const auto item = LuaDataManager::Item.Get(name);
        return !item || item->TYPE != kind;
    });
    return items;
}

std::string Equipment::Worn(const GeneralInfo& general, const std::string& kind) {
    if (kind == ItemKind::Weapon) return general.Weapon;
    if (kind == ItemKind::Horse) return general.Horse;
    return kind == ItemKind::Thing ? general.Thing : "";
}

Names Equipment::EquipBest(GeneralInfo& general) {
    return Quartermaster().Equip(general);
}

OrderedMap<std::string, Names> Equipment::EquipAll() {
    // A copy, since sorting the force's own list would reorder it for everybody. Whoever comes
    // first in it has the first choice of the stock.
    Names generals = PlayerForce().Generals;
    OrderedMap<std::string, Names> equipped;
    Utility::SortGenerals(generals, "strength");
    Quartermaster quartermaster;
    for (const std::string& name : generals)
        if (const Names used = quartermaster.Equip(General(name)); !used.empty()) equipped.Add(name, used);
    return equipped;
}

Equipment::Preview Equipment::Preview::Of(const GeneralInfo& general, const DataItem* item) {
    // The blank item stands for whatever is absent, on either side, so an empty slot needs no case
    // of its own in the subtractions below.
    const DataItem none, &next = item ? *item : none;
    const auto worn = LuaDataManager::Item.Get(Worn(general, next.TYPE));
    const DataItem& former = worn ? *worn : none;
    const Bonus gain = ItemValue::Of(next.Name, general).Total(), loss = ItemValue::Of(former.Name, general).Total();
    const std::string level = std::to_string(general.Level);
    return {.level = item ? Coloured(general.Level >= GetDataInt(next.Level), level) : level,
            .strength = Figure(general.Strength, gain.strength - loss.strength),
            .intellect = Figure(general.Intellect, gain.intellect - loss.intellect),
            .hp = Gauge(general.CurHP(), GetDataInt(next.HP), general.BaseHP, loss.maxHP, gain.maxHP),
            .mp = Gauge(general.CurMP(), GetDataInt(next.MP), general.BaseMP, loss.maxMP, gain.maxMP),
            .loyal = Figure(general.Loyal(), GetDataInt(next.Loyal) - GetDataInt(former.Loyal)),
            .tired = Fatigue(general.Tired(), GetDataInt(next.Tire) - GetDataInt(former.Tire))};
}
