/*
 * Decides who among the player's generals may hold, should hold and does hold each title, and
 * describes the titles. A title is stored only as text in the general's Title, so a holder is
 * found by searching the king's list. CandidatesFor applies the title's hard limits; SuitableFor
 * narrows them by taste for AreWaiting and Proposal. Proposal changes nothing: a title moves only
 * through Confer, which keeps it with one holder.
 */
#include "court/rules/Titles.h"

#include "config/LuaDataManager.h"
#include "court/rules/ItemTexts.h"
#include "court/rules/Loadout.h"
#include "court/rules/Player.h"
#include "engine/Strings.h"
#include "world/DataManager.h"

namespace {

Names Subjects() {
    Names names = PlayerForce().Generals;
    std::erase(names, PlayerKing());
    return names;
}

// His name tells it: 平原君, 公子偃, 太子增.
bool IsOfHighBirth(const GeneralInfo& general) {
    // The word may stand anywhere in the name.
    const auto isInName = [&](const char* word) { return general.Name.find(word) != std::string::npos; };
    return general.Blood == PlayerKing() || std::ranges::any_of(std::array{"君", "公子", "太子"}, isInName);
}

// A petty officer's title would insult a sage or a lord, and a warrior makes no counsellor. The king may still give it
// to them by hand.
bool Suits(const XMLDataGeneralPromotion& title, const GeneralInfo& general) {
    constexpr int Clever = 10;   // so far is his intellect above his strength
    constexpr int PettyUpTo = 2; // places of a realm that has such officers
    const bool isClever = general.Intellect - general.Strength >= Clever;
    // A title that asks for intellect alone needs a clever general: intellect 92 against strength
    // 80 will do, 85 against 80 will not. One that asks for neither, or for both with no more
    // strength than intellect, suits anybody.
    if (title.Strength <= title.Intellect) return title.Strength > 0 || title.Intellect <= 0 || isClever;
    // Here the title asks for more strength than intellect. Above two cities it suits anybody; up
    // to two, neither the clever nor the high-born.
    return title.City > PettyUpTo || (!isClever && !IsOfHighBirth(general));
}

// Ability and renown: what he can do, and how far he has come.
int Merit(const std::string& name) {
    constexpr int PointsALevel = 5;
    const GeneralInfo& general = General(name);
    // Strength 80, intellect 60 and level 10 make 80 + 60 + 50 = 190.
    return general.Strength + general.Intellect + PointsALevel * general.Level;
}

Names SuitableFor(const XMLDataGeneralPromotion& title) {
    Names names = Titles::CandidatesFor(title);
    std::erase_if(names, [&](const std::string& name) { return !Suits(title, General(name)); });
    return names;
}

} // namespace

void Titles::SettleDoubles() {
    OrderedMap<std::string, GeneralInfo*> holders;
    for (const std::string& name : Subjects()) {
        GeneralInfo& general = General(name);
        // Only titles in the table are kept unique; generals with any other text are left as they
        // are.
        if (!LuaDataManager::GeneralPromotion.Contains(general.Title)) continue;
        // The exchange records this general as holder and hands back the one before him, if there
        // was one, who then loses the title.
        if (GeneralInfo* earlier = std::exchange(holders[general.Title], &general)) earlier->Title.clear();
    }
}

std::string Titles::HolderOf(const std::string& title) {
    for (const std::string& name : PlayerForce().Generals)
        if (General(name).Title == title && name != PlayerKing()) return name;
    return "";
}

bool Titles::HasCitiesFor(const XMLDataGeneralPromotion& title) {
    return std::ssize(PlayerForce().Citys) >= title.City;
}

Names Titles::CandidatesFor(const XMLDataGeneralPromotion& title) {
    Names names = Subjects();
    // Drops whoever holds this very title already. Reaching a limit exactly is enough.
    std::erase_if(names, [&](const std::string& name) {
        const GeneralInfo& general = General(name);
        return general.Title == title.Title || general.Level < title.Level || general.Strength < title.Strength ||
               general.Intellect < title.Intellect;
    });
    return names;
}

bool Titles::IsHigher(const std::string& title, const std::string& other) {
    // A title that is not listed is found at the end, so it ranks below each listed one, and two
    // unlisted ones are equal, neither of them higher.
    const Names titles = LuaDataManager::GeneralPromotion.Keys(); // the highest first
    return std::ranges::find(titles, title) < std::ranges::find(titles, other);
}

bool Titles::IsUntitled(const std::string& general) {
    return General(general).Title.empty();
}

bool Titles::AreWaiting() {
    const bool isReigning = DataManager::Instance().Kings.Contains(PlayerKing()); // an event may have ended that
    // This is tested first, so that the player's force is not looked up once it has gone.
    return isReigning && std::ranges::any_of(LuaDataManager::GeneralPromotion, [](const auto& entry) {
               const XMLDataGeneralPromotion& title = *entry.second;
               return HasCitiesFor(title) && HolderOf(title.Title).empty() &&
                      std::ranges::any_of(SuitableFor(title), IsUntitled);
           });
}

void Titles::Confer(const std::string& title, const std::string& general) {
    // Clearing comes before giving: if the holder is the same general, he loses the title here and
    // has it back in the next line.
    if (const std::string former = HolderOf(title); !former.empty()) General(former).Title.clear();
    General(general).Title = title;
}

OrderedMap<std::string, std::string> Titles::Proposal() {
    OrderedMap<std::string, std::string> proposal;
    Names honoured; // with a title as high as the one in hand, or a higher one
    for (const auto& [name, title] : LuaDataManager::GeneralPromotion) {
        // A holder keeps his title unless he is already honoured higher up. If he is chosen for
        // the first title while he holds the second, the second counts as free and is offered on
        // in the same pass.
        if (const std::string holder = HolderOf(name); !holder.empty() && !Holds(honoured, holder)) {
            honoured.push_back(holder);
            continue;
        }
        Names candidates = SuitableFor(*title);
        std::erase_if(candidates, [&](const std::string& general) { return Holds(honoured, general); });
        // Also guards the next step, which needs at least one candidate to point at. Of equals in
        // merit, the earlier in the king's list is chosen.
        if (candidates.empty() || !HasCitiesFor(*title)) continue;
        honoured.push_back(*std::ranges::max_element(candidates, {}, &Merit));
        proposal.Add(name, honoured.back());
    }
    return proposal;
}

std::string Titles::Describe(const XMLDataGeneralPromotion& title) {
    Names asks, grants;
    // A limit of zero or less asks nothing and is left out.
    for (const auto& [label, least] :
         {std::pair("等级≥", title.Level), {"武力≥", title.Strength}, {"智力≥", title.Intellect}})
        if (least > 0) asks.push_back(label + std::to_string(least));

    for (const std::string& id : title.Wise)
        if (const auto skill = LuaDataManager::Wise.Get(id)) grants.push_back(skill->NAME);
    if (const auto attack = LuaDataManager::MagicExtend.Get(title.MagicExtend); attack && title.MagicExtend > 0)
        grants.push_back("必杀技:" + attack->Name);
    return "要求:" + Join(asks, ",") + "\n获得:" + Join(grants, ",");
}

std::string Titles::Explain(const XMLDataGeneralPromotion& title) {
    std::string lines = title.Title;
    // A skill missing from the table is still listed, with its id as the name, because LookUp
    // answers that way.
    for (const std::string& id : title.Wise)
        if (const Loadout::Entry skill = Loadout::LookUp(Loadout::Kind::Buff, id); !skill.name.empty())
            lines += "\n" + skill.name + "：" + skill.description;
    return lines + ExplainSpecial(title.MagicExtend);
}
