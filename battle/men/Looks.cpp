#include "battle/men/Looks.h"

#include "config/LuaDataManager.h"
#include "core/Numbers.h"
#include "core/Random.h"
#include "engine/Resources.h"
#include "engine/Strings.h"
#include "ui/toolkit/Portraits.h"
#include "ui/toolkit/RealmFlag.h"
#include "world/DataManager.h"
#include "world/GeneralInfo.h"
#include "world/KingInfo.h"

#include <algorithm>
#include <cmath>
#include <fmt/core.h>

namespace {

struct FigurePath {
    std::string file, skin;
};

// "Figures/infantry/spear"
std::optional<FigurePath> Parse(const std::string& path) {
    const std::vector<std::string> parts = Split(path, '/');
    // Exactly three parts: "Figures/infantry/spear" gives the file "infantry" and the skin
    // "spear", while a longer or shorter path is refused.
    if (parts.size() != 3 || parts[0] != "Figures") return std::nullopt;
    const std::string text = "figures/" + parts[1];
    if (!Resources::For(text)->Has(text)) return std::nullopt;
    return FigurePath{parts[1], parts[2]};
}

template<class Row> std::string SkinOf(const std::shared_ptr<Row>& row, const char* standIn) {
    return (row ? Parse(row->Path) : std::nullopt).value_or(FigurePath{"", standIn}).skin;
}

constexpr Livery Red{Palette::Cinnabar, Palette::Silk0}, Teal{Color::Hex(0x1F6A70), Palette::Silk0};

// A distance between colours whose parts run from 0 to 1, so black and white lie about 1.73 apart.
constexpr float LeastDifference = 0.35f;

float Difference(const Livery& one, const Livery& other) {
    const Color way = one.cloth - other.cloth;
    return std::hypot(way.r, way.g, way.b);
}

// In a lighter or darker shade of its own cloth, away from the other's, or else in a colour that nobody mistakes.
Livery ToldApart(const Livery& livery, const Livery& from) {
    constexpr float LeastDyed = 0.3f, MostDyed = 0.6f;
    const auto brightness = [](Color cloth) { return cloth.r + cloth.g + cloth.b; };
    const bool isLighter = brightness(livery.cloth) > brightness(from.cloth);
    // The weakest dye that suffices wins. Take greys of 0.5 against 0.45, with white at 1: a share
    // of 0.3 gives 0.65, only 0.346 away, and 0.4 gives 0.7, which is 0.433 away and is taken.
    for (float share = LeastDyed; share <= MostDyed; share += 0.1f) {
        const Livery dyed{Lerp(livery.cloth, isLighter ? Palette::White : Palette::Black, share),
                          isLighter ? Palette::Ink0 : Palette::Silk0};
        if (Difference(dyed, from) >= LeastDifference) return dyed;
    }
    return Difference(Red, from) > Difference(Teal, from) ? Red : Teal;
}

std::string HexOf(Color color) {
    // Rounded, not cut off: a part of 0.5 is 127.5 and becomes 128, written "80". Parts must lie
    // within 0 to 1 to fill two digits each.
    const auto part = [](float share) { return int(std::lround(255 * share)); };
    return fmt::format("#{:02x}{:02x}{:02x}", part(color.r), part(color.g), part(color.b));
}

std::string WornAs(const Livery& livery) {
    // The leading comma lets it be hung on any list of skins: Teal gives ",blue,#1f6a70".
    return ",blue," + HexOf(livery.cloth);
}

// The ranks are not all one man: over "spear" the second wears "2.spear", where there is such a skin.
std::string InRank(int man, const std::string& skin) {
    return man == 1 ? skin : fmt::format("{0},{1}.{0}?", skin, man);
}

std::string LastPart(const std::string& text, char separator) {
    // Without a separator rfind answers npos, and npos + 1 is 0, so the whole text comes back.
    return text.substr(text.rfind(separator) + 1);
}

Standard StandardOf(const GeneralInfo& general, const Livery& livery) {
    const std::string realm = RealmColors::Of(general.King()).word, name = BannerName(general);
    return {realm.empty() ? name : realm, realm.empty() ? "" : name, livery.cloth, livery.ink};
}

} // namespace

// The tests go from the special to the general and the first that fits answers, so their order
// matters.
std::string BannerName(const GeneralInfo& general) {
    constexpr const char* RulersTitles[] = {"王", "公", "侯"};
    const std::string& name = general.Name;
    // Before the search for rulers' titles, which would find 王 inside 王后. It also catches a bare
    // 公子, of which the next test would leave nothing.
    for (const char* title : {"太后", "王后", "太子", "公子", "主父"})
        if (name.ends_with(title)) return title;
    for (const std::string_view prince : {"公子", "太子"})
        if (name.starts_with(prince)) return name.substr(prince.size());
    // A title at the very start is taken for part of the name, not for a rank.
    for (const char* title : RulersTitles)
        if (const size_t at = name.find(title); general.IsRuler() && at != 0 && at != name.npos) return title;
    if (name.ends_with("君") && general.IsRuler()) return "君";
    for (const char* begin :
         {"公孙", "公仲", "公叔", "公玉", "王孙", "司马", "樗里", "段干", "钟离", "雍门", "淳于", "乐正",
          "西门", "庶长", "内史", "客卿", "都尉", "即墨", "鲜虞", "上官", "曲沃", "梧下", "中山", "义渠"})
        if (name.starts_with(begin)) return begin;
    const bool isAlsoTitle = std::ranges::any_of(RulersTitles, [&](auto title) { return name.starts_with(title); });
    // Counted in characters, not bytes. The minimum below keeps a name of one character from being
    // asked for two.
    const int length = isAlsoTitle || name.ends_with("君") || name.ends_with("夫人") ? 2 : 1;
    return Utility::GetSubString(name, 0, std::min(length, Utility::GetStringLength(name)));
}

Livery LiveryOf(const GeneralInfo& general) {
    const RealmColors realm = RealmColors::Of(general.King());
    return realm.word.empty() ? Teal : Livery{realm.cloth, realm.ink};
}

PerSide<Livery> LiveriesOf(const GeneralInfo& left, const GeneralInfo& right) {
    PerSide<Livery> liveries{LiveryOf(left), LiveryOf(right)};
    // Only the left side is ever changed. Two generals without a realm both begin in Teal: equally
    // bright, so the left is darkened. With black at 0, a share of 0.5 moves it just 0.31, and 0.6
    // moves it 0.37, which will do.
    if (Difference(liveries.left, liveries.right) < LeastDifference)
        liveries.left = ToldApart(liveries.left, liveries.right);
    return liveries;
}

Look LookOfSoldier(const DataForce& kind, bool isCavalry, Side side, const Livery& livery) {
    const int man = Random::Looks().Range(1, 4);
    const std::string coat = ',' + InRank(man, side == Side::Left ? "horse.black" : "horse.bay");
    const Dress standIn = kind.IsHorse ? Dress{"rider", kind.IsArchers ? "archer" : "lancer"}
                                       : Dress{"infantry", kind.IsArchers ? "crossbow" : "spear"};
    const std::optional<FigurePath> own = Parse(kind.Spine);
    Dress dress = own ? Dress{own->file, own->skin, kind.Idle, kind.Run, kind.Attack} : standIn;
    if (own) dress.dead = kind.Dead;

    // Kept without coat and colours, because a trooper's rider needs the coat put in between.
    const std::string skin = dress.wear = InRank(man, dress.wear);
    const std::string colours = WornAs(livery) + ",rim" + HexOf(SideRims[side]) +
                                (side == Side::Left ? "" : ",pennant"); // for eyes that see no colour
    dress.wear += (dress.figure == "rider" ? coat : "") + colours;
    // A trooper needs all three: a kind that walks, a cavalry unit, and the infantry figure. On
    // the left, man 1 of the spears rides in "spear,horse.black" and the colours, and falls in the
    // same without the horse.
    if (kind.IsHorse || !isCavalry || dress.figure != "infantry")
        return {kind.IsHorse ? Look::Rider : Look::Foot, side, dress};
    // Our foot soldiers' skins fit the rider too.
    return {Look::Trooper, side, Dress{"rider", skin + coat + colours}, dress,
            Dress{"rider", "riderless" + coat + WornAs(livery)}};
}

Look LookOfGeneral(const GeneralInfo& general, Side side, const Livery& livery) {
    const auto type = LuaDataManager::GeneralType.Get(general.Type);
    const bool isWoman = type && type->Woman == 1;
    Dress dress{.figure = "general", .wear = isWoman ? "lady" : "general", .attackFront = "attack-front"};
    // The whole dress is replaced, clips included, in the order of Dress's fields; a new field
    // there shifts what lands where.
    if (const auto own = type ? Parse(type->Spine) : std::nullopt)
        dress = {own->file,        own->skin, type->Idle,  type->Run,        type->AttackFront,
                 type->AttackBack, type->Hit, type->Spell, type->SpellArrow, type->Dead};
    // His realm's armour, and over it what his portrait shows; a MOD's own realms and portraits have no such skins.
    const KingPtr king = DataManager::Instance().GetKingInfo(general.King());
    if (const auto flag = king ? LuaDataManager::ThingsFlags.Get(std::to_string(king->FlagNum)) : nullptr)
        dress.wear += ",realm." + LastPart(flag->Wait, ',') + '?';
    const std::string face = LastPart(Utility::PresentFace(general), '/');
    dress.wear += fmt::format(",{0}?,{0}.holding?", face);
    // With no row for horse or weapon this adds ",horse.bay,weapon.spear,bow.horn" and then the
    // livery.
    dress.wear += ",horse." + SkinOf(LuaDataManager::HorseSpine.Get(general.Horse), "bay") +
                  (dress.figure == "chariot" ? ",chariot" : "") + ",weapon." +
                  SkinOf(LuaDataManager::WeaponSpine.Get(general.Weapon), "spear") + ",bow.horn" + WornAs(livery);
    Standard standard = StandardOf(general, livery);
    standard.isOnChariot = dress.figure == "chariot";
    return {.kind = Look::General, .side = side, .dress = dress, .standard = standard};
}
