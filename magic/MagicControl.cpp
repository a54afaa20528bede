/*
 * Casts magics in a battle and gives the battle back when they have ended. SetMagic makes an item
 * and files it in m_dicMagicObject under its id. The first one is the main magic: it stops the
 * fight, leads the camera to the caster and starts when the camera arrives. Those cast while it
 * runs, such as the members of a combination, start at once. OnMagicOver removes one, and the
 * fight goes on when none is left. PicturesOf and EffectOf build the same items on a scratch
 * object just to question them.
 */
#include "magic/MagicControl.h"

#include "battle/BattlePorts.h"
#include "battle/WarControl.h"
#include "battle/field/SpellLight.h"
#include "battle/field/WarSceneView.h"
#include "battle/men/GeneralControl.h"
#include "config/AnimationComponent.h"
#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "core/SoundController.h"
#include "engine/view/Elements.h"
#include "magic/MagicItemBase.h"
#include "world/DataManager.h"
#include "world/Gauges.h"

#include <fmt/format.h>

namespace {

// How long the caster keeps his pose; the magic itself may last longer.
constexpr float CastingSeconds = 1;
constexpr Color UsualLight = Color::Hex(0xFFDE96);
constexpr int MostFrames = 1000;

Color LightOf(const DataMagic& magic) {
    const auto effect = LuaDataManager::MagicEffects.Get(magic.SCRIPT);
    // The usual light serves both a magic without a row and a row whose colour cannot be read.
    return (effect ? Color::Parse(effect->Light) : std::nullopt).value_or(UsualLight);
}

// None if the tables name no effect for it.
MagicItemBase* AddEffect(Object& object, const Shared<DataMagic>& magic) {
    // A combination needs no row of its own: one with the class MagicGroup is made up for it, with
    // the default level and range.
    const auto effect = LuaDataManager::MagicGroup.Contains(magic->Sequence)
                            ? std::make_shared<XMLDataMagicEffect>(XMLDataMagicEffect{.Class = "MagicGroup"})
                            : LuaDataManager::MagicEffects.Get(magic->SCRIPT);
    // The class name comes from a table, so the prefix keeps it from adding a component of another
    // sort, and the cast below catches a class that is no magic item.
    if (!effect || !effect->Class.starts_with("Magic")) return nullptr;
    auto* item = dynamic_cast<MagicItemBase*>(AddComponentByName(object, effect->Class));
    if (!item) return nullptr;
    item->MagicID = magic->Sequence;
    item->MagicInfo = magic;
    item->MagicAttack = Utility::GetDataInt(magic->ATTACK);
    item->m_level = effect->m_level;
    item->m_range = effect->m_range;
    return item;
}

} // namespace

void MagicControl::SetMagic(std::string magicID, Side side) {
    if (magicID.empty()) return;
    const auto magic = LuaDataManager::Magic.Get(magicID);
    if (!magic) return Log::Warning("There is no magic " + magicID + " to cast");

    WarControl& war = WarControl::Instance();
    // Items that were destroyed without OnMagicOver must go first, or the next magic would be
    // taken for a member of one that is gone.
    ForgetDead();
    const bool isMain = m_dicMagicObject.empty();
    // A main magic needs a running fight. A member comes while the phase is Magic, so for it the
    // scene is enough.
    if (!war.m_warScene || (isMain && !war.IsFighting()))
        return Log::Error("The magic " + magicID + " cannot be cast: no battle is being fought");
    if (m_dicMagicObject.Contains(magicID))
        return Log::Error("The magic " + magicID + " is under way already; does a combination name it twice?");
    // Whatever is not Left counts as Right.
    const Ref<MagicItemBase> item = CreateItem(magic, side == Side::Left ? side : Side::Right);
    if (!item) return;

    m_side = item->OwnSide;
    m_magicInfo = magic;
    m_script = magic->SCRIPT;
    // Stays false until ReleaseCaster has let the caster go.
    m_isCheckGeneral = false;
    war.m_hitSoldier = 0;
    war.m_maxSoldier = std::ssize(war.SoldiersOf(item->EnemySide));
    // Filed before BeginMain and Init, because a script may call OnMagicOver from there and has to
    // find the item.
    m_dicMagicObject.Add(magicID, item);
    item->IsNoCameraFollow = !isMain;
    if (isMain) BeginMain(*item);
    item->Init(); // a script may end it here
    // The item may be gone after Init, so it is tested again. The main magic waits for the camera;
    // a member starts here and skips the overload that charges MP.
    if (item && !isMain) item->OnMoveToGeneralFinish();
}

MagicItemBase* MagicControl::CreateItem(const Shared<DataMagic>& magic, Side side) {
    Object& object = Object::Create("Magic " + magic->Sequence, WarControl::Instance().m_warScene->m_manRoot);
    MagicItemBase* item = AddEffect(object, magic);
    if (!item) {
        Log::Error(
            fmt::format("The magic {} has no effect: MagicEffects.xml needs a row with SCRIPT \"{}\" and a Class "
                        "that the game knows",
                        magic->Sequence, magic->SCRIPT));
        object.Destroy();
        return nullptr;
    }
    // The sides are set here alone. Items made for PicturesOf and EffectOf have none, so what
    // those ask of an item must not depend on them.
    item->OwnSide = side;
    item->EnemySide = Other(side);
    return item;
}

void MagicControl::Prefetch() {
    const WarControl& war = WarControl::Instance();
    Names magicIDs;
    for (Side side : BothSides) {
        const GeneralPtr general = DataManager::Instance().Generals.ValueOr(war.GeneralName(side));
        if (!general) continue; // not chosen yet
        for (int id : general->GetSkills()) magicIDs.push_back(std::to_string(id));
        for (int id : war.GetAideGroupSkill(side)) magicIDs.push_back(std::to_string(id));
    }
    // Includes the pictures of a combination's members, which PicturesOf adds by itself.
    for (const PicturePtr& picture : PicturesOf(magicIDs)) picture->Prefetch();
}

std::vector<PicturePtr> MagicControl::PicturesOf(Names magicIDs) {
    std::vector<PicturePtr> pictures;
    Object& scratch = Object::Create("Magics to come");
    // Goes by index because members are appended to the list being read, which would spoil
    // iterators. If A names B and C, the list grows from A to A, B, C. An id that is there already
    // is not added again, so combinations that name each other come to an end.
    for (size_t i = 0; i < magicIDs.size(); ++i) { // the list grows
        const auto magic = LuaDataManager::Magic.Get(magicIDs[i]);
        const MagicItemBase* item = magic ? AddEffect(scratch, magic) : nullptr;
        if (!item) continue;
        for (const Clip& clip : item->Shown())
            std::ranges::copy(AnimationComponent::PicturesOf(clip.directory, clip.frames), back_inserter(pictures));
        for (const std::string& member : item->Members())
            if (!Holds(magicIDs, member)) magicIDs.push_back(member);
    }
    scratch.Destroy();
    return pictures;
}

MagicEffect MagicControl::EffectOf(const std::string& magicID) {
    const auto magic = LuaDataManager::Magic.Get(magicID);
    Object& scratch = Object::Create("Magic to weigh");
    const MagicItemBase* item = magic ? AddEffect(scratch, magic) : nullptr;
    // Taken as a value before the scratch object is destroyed. An unknown magic, or one without an
    // effect, gives a default MagicEffect.
    const MagicEffect effect = item ? item->Does() : MagicEffect();
    scratch.Destroy();
    return effect;
}

void MagicControl::BeginMain(MagicItemBase& item) {
    // A script may cast what neither general knows.
    for (const PicturePtr& picture : PicturesOf({item.MagicID})) picture->Prefetch();
    WarControl& war = WarControl::Instance();
    ClearHitMarks(); // an obstacle may have struck since the last magic
    war.m_warScene->Light->Shine(LightOf(*item.MagicInfo));
    BattlePorts::Instance().showBanner((item.OwnSide == Side::Left ? "敌方技能：" : "我方技能：") +
                                       item.MagicInfo->NAME);
    // Set before the camera is sent off, since the callback at its arrival works with this
    // general.
    m_currentGeneral = war.GeneralOf(item.OwnSide);
    m_currentGeneral->Face(item.EnemySide);
    m_currentGeneral->ChangeState(ManState::Magic);
    war.SetCameraMoveTo(m_currentGeneral->Position(), {item, [this, &item] { OnMoveToGeneralFinish(item); }});
    // GiveBattleBack later goes by this phase to see whether the battle is still the magic's to
    // return.
    war.SetPhase(WarPhase::Magic);
    war.ResetSword(item.OwnSide);
    // The watch of an earlier magic must not report this one as overdue.
    m_watch.Stop();
    m_watch = StartJob(war.m_warScene, TellWhenOverdue(item.MagicID));
}

void MagicControl::OnMoveToGeneralFinish(MagicItemBase& item) {
    const bool hasAide = !WarControl::Instance().AideName(item.OwnSide).empty();
    // An aide halves the cost: a magic of 30 MP takes 15 from the general. Only the main magic
    // gets here, so a combination is paid for once.
    Utility::ReduceGeneralMP(m_currentGeneral->m_generalInfo,
                             Utility::GetDataInt(item.MagicInfo->MP) / (hasAide ? 2 : 1));
    m_currentGeneral->PlayAnimationSpell1();
    SoundController::Instance().PlaySound3D("M041SND02", m_currentGeneral->Position());
    // Runs beside the magic, which starts in the last line without waiting for the caster's pose
    // to end.
    StartJob(item, ReleaseCaster());
    item.OnMoveToGeneralFinish();
}

Job MagicControl::ReleaseCaster() {
    // If the magic ends sooner than this, GiveBattleBack lets the caster recover.
    co_await Seconds(CastingSeconds, Clock::Game);
    m_isCheckGeneral = true;
    m_currentGeneral->Recover(ManState::Magic);
}

// For whoever writes a script that does not end its magic, or combinations that name each other.
Job MagicControl::TellWhenOverdue(std::string magicID) {
    constexpr float UsualSeconds = 30;
    // Only reports and ends nothing. GiveBattleBack and UnInitialize stop this wait through
    // m_watch. The id is a parameter by value because the coroutine outlives the call that started
    // it.
    co_await Seconds(UsualSeconds, Clock::Game);
    Log::Error(fmt::format("The magic {} has not ended within {} seconds; nobody can cast another until it calls "
                           "MagicControl.OnMagicOver",
                           magicID, UsualSeconds));
}

void MagicControl::OnMagicOver(std::string magicID) {
    // An id that is not under way destroys nothing. ForgetDead then drops the entry of the
    // destroyed item, and the battle waits for whatever others remain.
    if (const Ref<MagicItemBase> item = m_dicMagicObject.ValueOr(magicID)) item->Owner().Destroy();
    ForgetDead();
    if (m_dicMagicObject.empty()) GiveBattleBack();
}

void MagicControl::GiveBattleBack() {
    m_magicInfo = nullptr;
    m_watch.Stop();
    WarControl& war = WarControl::Instance();
    if (war.m_warScene) war.m_warScene->Light->Fade();
    // The light and the watch are put right in either case; what follows would drag a battle that
    // has left the Magic phase back into the fight.
    if (war.Phase() != WarPhase::Magic) return; // it has decided the battle

    // Read before the phase changes and set again after it, so a question on the screen keeps the
    // battle paused.
    const bool isPause = war.IsPause(); // under a question or a line
    war.SetPhase(WarPhase::Running);
    war.SetIsPause(isPause);
    war.ReturnToFight(); // a magic may end with a camera that it has led away
    if (m_currentGeneral) m_currentGeneral->Recover(ManState::Magic);
    ClearHitMarks();
}

void MagicControl::UnInitialize() {
    m_watch.Stop();
    // Empties the map before destroying anything, so an item that reports its end meanwhile cannot
    // change what this loop runs over. The battle is not resumed.
    for (const auto& [id, item] : std::exchange(m_dicMagicObject, {}))
        if (item) item->Owner().Destroy();
}

// A destroyed item leaves its key behind with an empty reference. Such a key would keep the map
// from being empty, and the battle from being given back.
void MagicControl::ForgetDead() {
    for (const std::string& id : m_dicMagicObject.Keys())
        if (!m_dicMagicObject.ValueOr(id)) m_dicMagicObject.Remove(id);
}

bool MagicControl::GetIsNoCameraFollow(const std::string& magicID) const {
    const Ref<MagicItemBase> item = m_dicMagicObject.ValueOr(magicID);
    if (!item) Log::Error("Function: GetIsNoCameraFollow, magicID: " + magicID);
    // False for a magic that is not under way, after the error is logged.
    return item && item->IsNoCameraFollow;
}

Shared<XMLDataMagicGroup> MagicControl::GetMagicGroupInfo(const std::string& magicID) {
    const auto group = LuaDataManager::MagicGroup.Get(magicID);
    if (!group) Log::Error("Function: GetMagicGroupInfo, magicID: " + magicID);
    return group;
}

// Speed 5 and length 3 give "#5,1,2,3,SCROVER". A length of 0 or less leaves out the frames, and
// beyond MostFrames the count stops.
std::string MagicControl::GetMagicAnimSeq(int speed, int len) {
    std::string frames = fmt::format("#{},", speed);
    for (int frame = 1; frame <= std::min(len, MostFrames); ++frame) frames += fmt::format("{},", frame);
    return frames + "SCROVER";
}

void MagicControl::ClearHitMarks() {
    const WarControl& war = WarControl::Instance();
    // A side may have no aide, and the generals may be gone when a battle closes, so each is
    // tested.
    for (Ref<GeneralControl> general : {war.leftGeneral, war.rightGeneral, war.m_aideLeft, war.m_aideRight})
        if (general) general->m_isHitByMagic = false;
}
