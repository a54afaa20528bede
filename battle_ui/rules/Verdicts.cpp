/*
 * Turns the player's decisions about the generals taken from the left side into changes in the
 * world. CaptivesOfWar makes the list of verdicts, the fates in it are then set elsewhere,
 * LastWords picks one prisoner to speak, and CarryOut applies the fates and words the
 * announcement. The fates must be settled before CarryOut, as it acts on the generals at once.
 */
#include "battle_ui/rules/Verdicts.h"

#include "config/Language.h"
#include "config/Spoken.h"
#include "world/DataManager.h"
#include "world/World.h"

namespace {

using Fate = Verdict::Fate;
using Utility::GetLanguageText;

enum LanguageText { Kept = 241, Killed = 242 };

// The abler the man, the more his king cares.
void MoveHisKing(const GeneralInfo& prisoner, Fate fate) {
    // Killing costs about twice what a release earns: with a worth of 90 the closeness moves by
    // -18 or by +9. Whole-number division drops the rest, so 95 earns 9 as well.
    const int worth = std::max(prisoner.Strength, prisoner.Intellect);
    if (const KingPtr force = DataManager::Instance().GetKingInfo(prisoner.King()))
        force->AddCloseness(World::Current().CurrentKing, fate == Fate::Kill ? -worth / 5 : worth / 10);
}

// The writers keep the lists in step only while he serves.
void Execute(GeneralInfo& general, const WarHandover& war) {
    general.SetPrisoner("");
    if (Names* enemies = war.GetGenerals(Side::Left)) std::erase(*enemies, general.Name);
    general.SetKing("");
    general.SetCity("");
    general.Status = GeneralStatus::Executed;
}

// Adds one clause for everybody who met this fate, and nothing if nobody did. Names are joined by
// "," and clauses by "; ", so two kept and one killed read "A,B ...; C ...", and CarryOut puts the
// "!" at the end.
void Tell(std::string& announcement, const std::vector<Verdict>& verdicts, Fate fate, const std::string& words) {
    std::string names;
    for (const Verdict& verdict : verdicts)
        if (verdict.fate == fate) names += (names.empty() ? "" : ",") + GetLanguageText(verdict.prisoner->Name);
    if (!names.empty()) announcement += (announcement.empty() ? "" : "; ") + names + " " + words;
}

} // namespace

std::vector<Verdict> CaptivesOfWar(const WarHandover& war) {
    std::vector<Verdict> verdicts;
    for (const GeneralPtr& general : CaptivesOf(war, Side::Left)) verdicts.push_back({general});
    return verdicts;
}

Speech LastWords(const std::vector<Verdict>& verdicts) {
    for (const auto& [fate, situation] : {std::pair(Fate::Kill, "Executed"), {Fate::Release, "Freed"}}) {
        const auto verdict = std::ranges::find(verdicts, fate, &Verdict::fate);
        if (verdict == verdicts.end()) continue;
        const std::string& name = verdict->prisoner->Name;
        return {name, Utility::OwnWords(name, situation)};
    }
    return {};
}

std::string CarryOut(const std::vector<Verdict>& verdicts, const WarHandover& war) {
    for (const auto& [prisoner, fate] : verdicts) {
        if (fate == Fate::Prison) continue;
        // Has to come before Execute, which clears the king through whom the prisoner's force is
        // found.
        MoveHisKing(*prisoner, fate);
        fate == Fate::Kill ? Execute(*prisoner, war) : prisoner->SetPrisoner("");
    }
    std::string announcement;
    Tell(announcement, verdicts, Fate::Prison, GetLanguageText(Kept));
    Tell(announcement, verdicts, Fate::Kill, GetLanguageText(Killed));
    Tell(announcement, verdicts, Fate::Release, "释放回去了");
    return announcement + "!";
}
