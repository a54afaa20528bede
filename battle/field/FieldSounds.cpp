/*
 * Turns what happens in a battle into requests to the sound controller. Started names the
 * listener, lists the takes and starts a job that keeps the ambience going. Blows and other placed
 * sounds are dropped beyond earshot; those that are heard pick a take, and blows also feed a
 * counter that Step lets decay and that calls for the din. Cries and outcomes come from the
 * general's type and have no place. Destroyed stops the ambience and the long beds.
 */
#include "battle/field/FieldSounds.h"

#include "config/LuaDataManager.h"
#include "core/Folders.h"
#include "core/Random.h"
#include "core/SoundController.h"
#include "engine/draw/Placement.h"
#include "world/GeneralInfo.h"

namespace {

constexpr float EarshotUnits = 650; // along the field; a little beyond the widest screen
constexpr float BlowsOfAMelee = 4;
constexpr const char* Beds[] = {"MELEE01", "HOOVES01", "MARCH01"}; // long enough to outlast the battle

constexpr std::pair<const char*, int> TakesOf[] = {
    {"HIT01", 3}, {"DEFENSE", 3}, {"ARROW01", 3}, {"CRY01", 2}, {"CRY02", 2}};

// The member pointer chooses which sound of the type is wanted. The fallback serves only when the
// type has no row.
void PlayOfType(const GeneralInfo& general, std::string XMLDataGeneralType::*sound, const char* otherwise) {
    const auto type = LuaDataManager::GeneralType.Get(general.Type);
    SoundController::Instance().PlaySound(type ? *type.*sound : otherwise);
}

// On the real clock: the battle is held meanwhile. A sound that is nowhere destroys itself.
Job PlayAfter(Ref<EffectController> first, std::string second) {
    constexpr float LongestLoadSeconds = 1;
    const double start = Time::Now(Clock::Real);
    // A length of 0 is taken for a clip still loading, and that wait ends after a second at most.
    // Both loops test the reference anew in each frame, because the first sound may be gone by
    // then.
    while (first && first->ClipSeconds() == 0 && Time::Now(Clock::Real) < start + LongestLoadSeconds)
        co_await NextFrame();
    while (first && first->isPlaying()) co_await NextFrame();
    SoundController::Instance().PlaySound(second);
}

} // namespace

void FieldSounds::Started() {
    SoundController::Instance().Listener = m_listener;
    for (const auto& [sound, count] : TakesOf) {
        std::vector<std::string>& names = m_takes[sound].names;
        names.push_back(sound);
        const std::string own = Folders::Mod() + "Sound/" + sound;
        // With a file of the MOD's own for the first take, the list keeps that one name, so the
        // numbered takes do not mix with it. Otherwise HIT01 gets HIT01-2 and HIT01-3 besides.
        if (Files::Exists(Files::InAnyCase(own + ".wav")) || Files::Exists(Files::InAnyCase(own + ".mp3"))) continue;
        // The brackets matter: they make a std::string first, as two character pointers cannot be
        // added.
        for (int take = 2; take <= count; ++take) names.push_back(sound + ("-" + std::to_string(take)));
    }
    StartJob(this, KeepAmbience());
}

Job FieldSounds::KeepAmbience() {
    for (;;) {
        // Asked for again every second: nothing happens while it still plays, and it comes back
        // once it has ended.
        SoundController::Instance().PlaySound(m_ambience);
        co_await Seconds(1, Clock::Real);
    }
}

void FieldSounds::Step() {
    // The counter loses its own worth in a second, so steady blows settle near their number per
    // second: about 5 a second hold it near 5, above the 4 of a melee.
    m_din *= 1 - Time::Delta(Clock::Real);
}

void FieldSounds::Destroyed() {
    SoundController::Instance().StopSound(m_ambience);
    for (const char* bed : Beds) SoundController::Instance().StopSound(bed);
}

bool FieldSounds::IsInEarshot(Vec3 place) const {
    return std::abs(place.x - WorldPosition(*m_listener).x) < EarshotUnits;
}

const std::string& FieldSounds::AnotherTake(const std::string& sound) {
    const auto found = m_takes.find(sound);
    if (found == m_takes.end() || found->second.names.size() < 2) return sound;
    auto& [names, last] = found->second;
    // The step is from 1 to one less than the number of names, never 0 or a full round, so the
    // same take cannot follow itself. With 3 names and last = 2, a step of 1 gives 0. Lists
    // shorter than 2 have left above, as they have no such step.
    last = (last + Random::Looks().Range(1, int(names.size()))) % int(names.size());
    return names[last];
}

void FieldSounds::PlayAt(const std::string& sound, Vec3 place) {
    if (IsInEarshot(place)) SoundController::Instance().PlaySound3D(AnotherTake(sound), place);
}

void FieldSounds::Blow(const std::string& sound, Vec3 place) {
    // Leaves before the count, so that a fight out of earshot does not raise the din here.
    if (!IsInEarshot(place)) return;
    SoundController::Instance().PlaySound3D(AnotherTake(sound), place);
    if (++m_din > BlowsOfAMelee) SoundController::Instance().PlaySound("MELEE01");
}

void FieldSounds::Charge(const GeneralInfo& general, bool hasWomen) {
    const char* cry = hasWomen ? "CHARGE-00" : "RUSH01";
    const auto own = general.RowIn(LuaDataManager::GeneralSpeech);
    // Without words of his own nothing has to be waited for, and the cry sounds at once.
    if (!own) return PlayOfType(general, &XMLDataGeneralType::RushSound, cry);
    if (const Ref<Object> speech = SoundController::Instance().PlaySound(own->Speech))
        StartJob(this, PlayAfter(speech->Get<EffectController>(), cry));
}

void FieldSounds::Yell(const GeneralInfo& fallen) {
    PlayOfType(fallen, &XMLDataGeneralType::YieldSound, "YELL03");
}

void FieldSounds::Outcome(const GeneralInfo& playersGeneral, bool hasWon) {
    if (hasWon)
        PlayOfType(playersGeneral, &XMLDataGeneralType::VictorySound, "VICTORY");
    else
        PlayOfType(playersGeneral, &XMLDataGeneralType::DeathSound, "DEATH3");
}
