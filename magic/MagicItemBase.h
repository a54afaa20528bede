#pragma once
#include "battle/rules/MagicEffect.h"
#include "engine/Shared.h"
#include "magic/Piece.h"

class GeneralControl;
struct DataMagic;

// One magic while it is under way, and the kit that effects are written with. An effect overrides Play:
//   Job Play() override {
//       const Vec3 centre = EnemyCentre();
//       co_await Glide({centre.x, 0, -150});
//       Strike(centre, 100);
//       co_await Ended(Once(35001, centre));
//   }
// COMPONENT makes it known to the table MagicEffects.
class MagicItemBase : public Component {
public:
    std::string MagicID;
    Side OwnSide = Side::None, EnemySide = Side::None;
    Shared<const DataMagic> MagicInfo;
    int MagicAttack = 0;
    bool IsNoCameraFollow = false; // it is part of another magic
    int m_level = 0, m_range = 0;  // from its row of MagicEffects

    // The fields are set, and the camera is on its way to the caster.
    virtual void Init() {}
    // Begins the effect.
    virtual void OnMoveToGeneralFinish();
    // Ends this magic.
    void UnInitialize();

    virtual MagicEffect Does() const { return {MagicEffect::FallsOnArmy}; }
    // To be decoded before the battle: what it shows, and the magics that it casts.
    virtual Clips Shown() const { return {OwnClip()}; }
    virtual std::vector<std::string> Members() const { return {}; }

protected:
    enum Burns : bool { NoFire, Fire };

    // The magic ends with it, also if it throws; but once it has launched something, with the last of those.
    virtual Job Play() { co_return; }
    void Launch(Job job);

    // A pause holds them all. The battle's speed shortens only the first.
    static Pause Wait(float seconds) { return Seconds(seconds, Clock::Game); }
    static Pause WaitReal(float seconds) { return Seconds(seconds, Clock::Unpaused); }
    static Pause NextStep() { return WaitReal(0); }
    // As long as a Lasting.
    static Job Last(float seconds);
    static float StepSeconds() { return Time::Delta(Clock::Game); }

    // A level beyond the list takes its nearest end.
    template<class T> T ByLevel(std::initializer_list<T> values) const {
        return std::data(values)[std::clamp<int>(m_level, 0, values.size() - 1)];
    }
    // A whole number of units to either side, along the field and across it.
    static Vec3 Scatter(int x, int z);
    // So far towards the enemy's end.
    Vec3 Ahead(float units) const { return {Forward(OwnSide) * units, 0, 0}; }

    GeneralControl& Caster() const;
    GeneralControl& Enemy() const;
    Vec3 CasterPosition() const;
    Vec3 EnemyPosition() const;
    Vec3 EnemyCentre() const;

    // Once a general has fallen, these leave the camera with him.
    static Job Glide(Vec3 place);
    void StartGlide(Vec3 place);
    static void PutCamera(Vec3 place);
    // Step by step, and not as part of another magic.
    void Follow(Vec3 place) const;
    static Vec3 CameraTowards(Vec3 place, float speed);
    // The usual opening: a moment with the caster, then to the enemy's army, whose centre it keeps.
    Job GoToEnemyArmy(float cameraZ, float delaySeconds = 0.3f);
    Vec3 m_armyCenterPoint;

    Piece& Once(const Clip& clip, Vec3 place) { return Piece::Make(Owner(), clip, place, false); }
    Piece& Loop(const Clip& clip, Vec3 place) { return Piece::Make(Owner(), clip, place, true); }
    // Seven fragments fly apart: that model, and the six after it.
    void Shatter(int firstModel, Vec3 place);
    // The pictures that the magic's own row names.
    Clip OwnClip() const;
    // The models of one effect share their thousands: all of those, and some more clips.
    static Clips Family(int model, Clips more = {});
    static void PlaySound(const std::string& name);

    // A square so wide. They answer whether an enemy stood in it. A general takes one blow of a magic.
    bool Strike(Vec3 place, int region, Burns burns = NoFire) const;
    // Only him.
    void StrikeGeneral(int damage) const;
    void StrikeGeneralAgain(int damage) const; // though a magic has just struck him

private:
    Job Attend(Job job, bool isLaunched);

    int m_launched = 0;
};

// True for as long as WaitReal would wait:   for (Lasting burning(3); burning; co_await NextStep()) ...
class Lasting {
public:
    explicit Lasting(float seconds) : m_end(Time::Now(Clock::Unpaused) + seconds) {}
    explicit operator bool() const { return Time::Now(Clock::Unpaused) < m_end - RoundingSeconds; }

private:
    static constexpr double RoundingSeconds = 1e-4;

    double m_end;
};
