// Magics that cast others, one after another.
#include "config/BattleRows.h"
#include "engine/view/Elements.h"
#include "magic/MagicControl.h"
#include "magic/MagicItemBase.h"

// Casts a timed series of other magics in place of an effect of its own. A derived class supplies
// only the list, through Casts; Members draws the IDs from it and Play walks it, handing each ID
// to MagicControl for the caster's side. Both ask for the list anew, so Casts should give the same
// answer each time.
class Combination : public MagicItemBase {
protected:
    struct Cast {
        // Counted from the cast before, not from the start: waits of 0.3, 2 and 1 cast at 0.3, 2.3
        // and 3.3 seconds.
        float afterSeconds;
        std::string magicID;
    };
    virtual std::vector<Cast> Casts() const = 0;

private:
    std::vector<std::string> Members() const override {
        std::vector<std::string> members;
        for (const Cast& cast : Casts()) members.push_back(cast.magicID);
        return members;
    }

    Job Play() override {
        for (const Cast& cast : Casts()) {
            co_await Wait(cast.afterSeconds);
            MagicControl::Instance().SetMagic(cast.magicID, OwnSide);
        }
    }
};

// Up to three, from its row of the table MagicGroup.
class MagicGroup : public Combination {
    std::vector<Cast> Casts() const override {
        constexpr std::array Waits{0.3f, 0.5f, 1.0f};
        std::vector<Cast> casts;
        const auto row = MagicControl::GetMagicGroupInfo(MagicID);
        for (size_t i = 0; row && i < std::min(row->Group.size(), Waits.size()); ++i) {
            // An empty ID ends the list, except in first place, where it is kept. Without a row
            // the list stays empty and Play casts nothing.
            if (i > 0 && row->Group[i].empty()) break;
            casts.push_back({Waits[i], row->Group[i]});
        }
        return casts;
    }
};
COMPONENT(MagicGroup)

class Magic544 : public Combination {
    std::vector<Cast> Casts() const override { return {{0.3f, "25"}, {2, "108"}, {1, "43"}}; }
};
COMPONENT(Magic544)

class Magic610 : public Combination {
    std::vector<Cast> Casts() const override { return {{0.3f, "96"}, {0.5f, "102"}, {2, "78"}}; }
};
COMPONENT(Magic610)
