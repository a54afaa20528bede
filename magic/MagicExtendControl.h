#pragma once
#include "battle/rules/Side.h"
#include "core/Singleton.h"
#include "engine/Job.h"

#include <optional>

// The special attacks of one battle. There is one at a time, whichever side makes it.
class MagicExtendControl : public Singleton<MagicExtendControl> {
public:
    // Asked when a blow of that side is due. True when a special attack has begun instead.
    bool CheckIsCanRelease(Side side);
    // magicID: a key of MagicExtend.
    void Show(Side side, int magicID);

private:
    RunningJob m_attack;
    std::optional<double> m_releaseTime; // on the unpaused clock
};
