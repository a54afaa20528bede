#include "battle/men/Looks.h"

#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "engine/Resources.h"
#include "engine/Strings.h"
#include "world/GeneralInfo.h"

namespace {

struct FigurePath {
    std::string file, skin;
};

// "Figures/infantry/spear"
std::optional<FigurePath> Parse(const std::string& path) {
    const std::vector<std::string> parts = Split(path, '/');
    if (parts.size() != 3 || parts[0] != "Figures") return std::nullopt;
    const std::string text = "figures/" + parts[1];
    if (!Resources::For(text)->Has(text)) return std::nullopt;
    return FigurePath{parts[1], parts[2]};
}

template<class Row> std::string SkinOf(const std::shared_ptr<Row>& row, const char* standIn) {
    return (row ? Parse(row->Path) : std::nullopt).value_or(FigurePath{"", standIn}).skin;
}

std::string Colours(Side side) {
    return side == Side::Left ? ",red" : ",blue";
}

} // namespace

Look LookOfSoldier(const DataForce& kind, bool isCavalry, Side side) {
    const std::string coat = side == Side::Left ? ",horse.black" : ",horse.bay";
    const Dress standIn = kind.IsHorse ? Dress{"rider", kind.IsArchers ? "archer" : "lancer"}
                                       : Dress{"infantry", kind.IsArchers ? "crossbow" : "spear"};
    const std::optional<FigurePath> own = Parse(kind.Spine);
    Dress dress = own ? Dress{own->file, own->skin, kind.Idle, kind.Run, kind.Attack} : standIn;
    if (own) dress.dead = kind.Dead;

    const std::string skin = dress.wear;
    const std::string colours = Colours(side) + (side == Side::Left ? "" : ",pennant"); // for eyes that see no colour
    dress.wear += (dress.figure == "rider" ? coat : "") + colours;
    if (kind.IsHorse || !isCavalry || dress.figure != "infantry")
        return {kind.IsHorse ? Look::Rider : Look::Foot, side, dress};
    // Our foot soldiers' skins fit the rider too.
    return {Look::Trooper, side, Dress{"rider", skin + coat + colours}, dress,
            Dress{"rider", "riderless" + coat + Colours(side)}};
}

Look LookOfGeneral(const GeneralInfo& general, Side side) {
    const auto type = LuaDataManager::GeneralType.Get(general.Type);
    Dress dress{.figure = "general", .wear = type && type->Woman ? "lady" : "general", .attackFront = "attack-front"};
    if (const auto own = type ? Parse(type->Spine) : std::nullopt)
        dress = {own->file,        own->skin, type->Idle,  type->Run,        type->AttackFront,
                 type->AttackBack, type->Hit, type->Spell, type->SpellArrow, type->Dead};
    dress.wear += ",horse." + SkinOf(LuaDataManager::HorseSpine.Get(general.Horse), "bay") +
                  (dress.figure == "chariot" ? ",chariot" : "") + ",weapon." +
                  SkinOf(LuaDataManager::WeaponSpine.Get(general.Weapon), "spear") + ",bow.horn" + Colours(side);
    return {.kind = Look::General,
            .side = side,
            .dress = dress,
            .banner = general.Name.empty() ? "" : Utility::GetSubString(general.Name, 0, 1)};
}
