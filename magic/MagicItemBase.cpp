/*
 * Runs one magic as a set of jobs and holds the tools that effects share for camera, pictures,
 * sound and blows. Play and whatever it launches are each wrapped in Attend, which notices when
 * nothing launched is left and reports the end to MagicControl. The tools read the sides, the row
 * and the attack value on the item, so these must be set before the effect begins.
 */
#include "magic/MagicItemBase.h"

#include "battle/WarControl.h"
#include "battle/men/GeneralControl.h"
#include "config/LuaDataManager.h"
#include "core/MyTween.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "core/SoundController.h"
#include "magic/MagicControl.h"

namespace {

WarControl& War() {
    return WarControl::Instance();
}

} // namespace

void MagicItemBase::OnMoveToGeneralFinish() {
    StartJob(this, Attend(Play(), false));
}

void MagicItemBase::UnInitialize() {
    MagicControl::Instance().OnMagicOver(MagicID);
}

// Counted before it starts, so that a job which finishes in its first step still finds itself in
// the count.
void MagicItemBase::Launch(Job job) {
    ++m_launched;
    StartJob(this, Attend(std::move(job), true));
}

Job MagicItemBase::Attend(Job job, bool isLaunched) {
    try {
        // An error is logged and then treated as a normal end; otherwise the magic would stay live
        // and the battle would not be given back.
        co_await job;
    } catch (const std::exception& error) {
        Log::Error("The magic " + MagicID + " broke off: " + error.what());
    }
    // Play itself is not counted. If it launches two jobs and returns, 2 are left and the magic
    // goes on; they bring the count to 1 and then 0, which ends it. Should both finish while Play
    // still waits, the magic ends then.
    m_launched -= isLaunched;
    if (m_launched == 0 && IsAlive()) UnInitialize();
}

Job MagicItemBase::Last(float seconds) {
    for (Lasting lasting(seconds); lasting;) co_await NextStep();
}

Vec3 MagicItemBase::Scatter(int x, int z) {
    return {float(Utility::RandomInt(-x, x)), 0, float(Utility::RandomInt(-z, z))};
}

GeneralControl& MagicItemBase::Caster() const {
    return War().GeneralOf(OwnSide);
}

GeneralControl& MagicItemBase::Enemy() const {
    return War().GeneralOf(EnemySide);
}

Vec3 MagicItemBase::CasterPosition() const {
    return Caster().Position();
}

Vec3 MagicItemBase::EnemyPosition() const {
    return Enemy().Position();
}

Vec3 MagicItemBase::EnemyCentre() const {
    return War().GetArmyCentrePoint(EnemySide);
}

Job MagicItemBase::Glide(Vec3 place) {
    if (War().IsDecided()) co_return;
    // Shared with the callback, which may be called after this job and its locals are gone.
    const auto isThere = std::make_shared<bool>();
    War().SetCameraMoveTo(place, [isThere] { *isThere = true; });
    while (!*isThere) co_await NextStep();
}

void MagicItemBase::StartGlide(Vec3 place) {
    StartJob(this, Glide(place));
}

void MagicItemBase::PutCamera(Vec3 place) {
    if (!War().IsDecided()) War().SetCameraPosition(place);
}

void MagicItemBase::Follow(Vec3 place) const {
    if (IsNoCameraFollow || War().IsDecided()) return;
    War().StopFollowing();
    War().TrackCamera(place);
}

Vec3 MagicItemBase::CameraTowards(Vec3 place, float speed) {
    return Utility::MoveTowards(War().m_cameraPosCur, place, speed * StepSeconds());
}

Job MagicItemBase::GoToEnemyArmy(float cameraZ, float delaySeconds) {
    co_await WaitReal(delaySeconds);
    // Measured after the pause, because the army may have moved in the meantime. Afterwards it
    // stays as it is, however the men move.
    m_armyCenterPoint = EnemyCentre();
    co_await Glide({m_armyCenterPoint.x, 0, cameraZ});
}

void MagicItemBase::Shatter(int firstModel, Vec3 place) {
    Random& looks = Random::Looks();
    for (int model = firstModel; model < firstModel + 7; ++model) {
        const Vec3 way{looks.Between(-50, 50), looks.Between(0, 50), looks.Between(-50, 50)};
        // Flight and life both take half a second on the same clock, so a fragment goes as it
        // arrives.
        Loop(model, place).Scaled(looks.Between(0.3f, 0.5f)).Slide(place + way).VanishAfter(0.5f, Clock::Unpaused);
    }
}

Clip MagicItemBase::OwnClip() const {
    if (MagicInfo->Frame < 1) return {"", ""}; // a row of the older edition names no pictures
    return {MagicInfo->Directory, MagicControl::GetMagicAnimSeq(MagicInfo->Speed, MagicInfo->Frame)};
}

Clips MagicItemBase::Family(int model, Clips more) {
    // Whole division drops the last three digits: 37001 gives 37, which matches the rows 37000 to
    // 37999.
    for (const auto& [sequence, row] : LuaDataManager::ThingsMagic)
        if (Utility::GetDataInt(sequence) / 1000 == model / 1000) more.emplace_back(row->Directory, row->Wait);
    return more;
}

void MagicItemBase::PlaySound(const std::string& name) {
    SoundController::Instance().PlaySound(name);
}

bool MagicItemBase::Strike(Vec3 place, int region, Burns burns) const {
    // Several magics can be live at once and share this one name, so it is set anew before each
    // blow.
    War().SpellName = MagicInfo->NAME;
    return War().OnMagicHitChecking(OwnSide, MagicAttack, place, region, burns);
}

void MagicItemBase::StrikeGeneral(int damage) const {
    War().SpellName = MagicInfo->NAME;
    Enemy().OnDamage(damage, MagicDamage);
}

void MagicItemBase::StrikeGeneralAgain(int damage) const {
    // This clears the marks of all generals and aides, not just the enemy's.
    MagicControl::ClearHitMarks();
    StrikeGeneral(damage);
}
