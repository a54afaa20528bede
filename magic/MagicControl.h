#pragma once
#include "battle/rules/MagicEffect.h"
#include "battle/rules/Side.h"
#include "core/OrderedMap.h"
#include "core/Singleton.h"
#include "engine/Job.h"
#include "engine/Object.h"
#include "engine/Shared.h"
#include "engine/draw/Picture.h"

class GeneralControl;
class MagicItemBase;
struct DataMagic;
struct XMLDataMagicGroup;

// Starts and ends the magics of a battle. One that begins while none is live is the main magic: the field lies in
// its light, the camera goes to the caster, and he pays. Others join it at once and for nothing. The battle is given
// back when the last has ended.
class MagicControl : public Singleton<MagicControl> {
public:
    // Of the magic that was started last.
    Side m_side = Side::None;
    std::string m_script;
    Shared<DataMagic> m_magicInfo; // none when all have ended
    bool m_isCheckGeneral = false; // the caster has been released since

    // The caller has checked gauge and MP.
    void SetMagic(std::string magicID, Side side);
    void OnMagicOver(std::string magicID);
    // At the battle's end.
    void UnInitialize();

    // Begins to decode the pictures of the magics that the two generals can cast.
    static void Prefetch();
    // Also those of a combination's members. What is wrong with a magic is told when it is cast.
    static std::vector<PicturePtr> PicturesOf(std::vector<std::string> magicIDs);

    static MagicEffect EffectOf(const std::string& magicID);
    bool GetIsNoCameraFollow(const std::string& magicID) const;
    static Shared<XMLDataMagicGroup> GetMagicGroupInfo(const std::string& magicID);
    // The pictures from 1 to `len`, once.
    static std::string GetMagicAnimSeq(int speed, int len);
    // Every general and aide can be hurt by a magic again.
    static void ClearHitMarks();

private:
    static MagicItemBase* CreateItem(const Shared<DataMagic>& magic, Side side);
    void BeginMain(MagicItemBase& item);
    void OnMoveToGeneralFinish(MagicItemBase& item);
    Job ReleaseCaster();
    Job TellWhenOverdue(std::string magicID);
    void GiveBattleBack();
    void ForgetDead();

    OrderedMap<std::string, Ref<MagicItemBase>> m_dicMagicObject;
    Ref<GeneralControl> m_currentGeneral; // who cast the main magic
    RunningJob m_watch;
};
