// Magics that cast others, one after another.
#include "config/BattleRows.h"
#include "engine/view/Elements.h"
#include "magic/MagicControl.h"
#include "magic/MagicItemBase.h"

class Combination : public MagicItemBase {
protected:
    Job Cast(float afterSeconds, std::string magicID) {
        co_await Wait(afterSeconds);
        MagicControl::Instance().SetMagic(magicID, OwnSide);
    }
};

// Up to three, from its row of the table MagicGroup.
class MagicGroup : public Combination {
    Job Play() override {
        constexpr std::array Waits{0.3f, 0.5f, 1.0f};
        const auto row = MagicControl::GetMagicGroupInfo(MagicID);
        for (size_t i = 0; row && i < std::min(row->Group.size(), Waits.size()); ++i) {
            if (i > 0 && row->Group[i].empty()) break;
            co_await Cast(Waits[i], row->Group[i]);
        }
    }
};
COMPONENT(MagicGroup)

class Magic544 : public Combination {
    Job Play() override {
        co_await Cast(0.3f, "25");
        co_await Cast(2, "108");
        co_await Cast(1, "43");
    }
};
COMPONENT(Magic544)

class Magic610 : public Combination {
    Job Play() override {
        co_await Cast(0.3f, "96");
        co_await Cast(0.5f, "102");
        co_await Cast(2, "78");
    }
};
COMPONENT(Magic610)
