#pragma once
#include "battle/rules/Side.h"
#include "engine/draw/Color.h"

#include <string>

struct DataForce;
class GeneralInfo;

// A figure in its dress, and the names of its clips (docs/figures.md).
struct Dress {
    std::string figure, wear;
    std::string idle = "idle", run = "run", attackFront = "attack", attackBack = "attack-back";
    std::string hit = "hit", spell = "spell", shoot = "shoot", dead = "dead";
};

// What a side wears and flies.
struct Livery {
    Color cloth, ink;
};

// Around each man and banner: in a melee it tells the sides apart, whatever their cloth.
constexpr PerSide<Color> SideRims{Color::Hex(0x7A1410), Color::Hex(0xFFF6DC)};

// A general's banner.
struct Standard {
    std::string letters, below; // his realm's and his surname; or his surname and nothing
    Color cloth, ink;
    bool isOnChariot = false, isAides = false;
};

struct Look {
    // A trooper is a horseman of a troop kind that otherwise walks: when he falls, his horse runs on.
    enum Kind { Foot, Trooper, Rider, General } kind = Foot;
    Side side = Side::None;
    Dress dress;
    Dress unhorsed, horse; // of a trooper
    Standard standard;     // a general's
};

// His surname, or the title by which he is known: 白起 白, 公孙衍 公孙, 秦昭襄王 王, 春申君 春申, 宣太后 太后. A prince
// of his state's house has his own name: 公子成 成. Whose surname would make a king of him has his full one: 王翦 王翦.
// A king who serves another goes by his old state: 宋康王 宋.
std::string BannerName(const GeneralInfo& general);

// His realm's, as on the map.
Livery LiveryOf(const GeneralInfo& general);
// The same for two who fight. When they look alike, or nobody's men are among them, the computer's get a shade or a
// colour that stands out.
PerSide<Livery> LiveriesOf(const GeneralInfo& left, const GeneralInfo& right);

// What the tables do not name, or name in a form that is no figure, has a stand-in.
Look LookOfSoldier(const DataForce& kind, bool isCavalry, Side side, const Livery& livery);
Look LookOfGeneral(const GeneralInfo& general, Side side, const Livery& livery);
