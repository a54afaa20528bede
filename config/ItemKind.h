#pragma once

// Kinds of items, as the item table spells them.
namespace ItemKind {
inline constexpr char Weapon[] = "JEWEL_WEAPON";
inline constexpr char Horse[] = "JEWEL_HORSE";
inline constexpr char Thing[] = "JEWEL_THING";
inline constexpr char Misc[] = "JEWEL_MISC"; // used up
} // namespace ItemKind
