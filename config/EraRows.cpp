/*
 * Reads a road's point: "120,45" gives x 120 and y 45, "120" alone gives none.
 */
#include "config/EraRows.h"

#include "config/XmlAttributes.h"
#include "engine/Strings.h"

std::optional<Vec3> ParseRoadPoint(std::string_view text) {
    const auto parts = Split(text, ',');
    Vec3 point;
    if (parts.size() < 2 || !FromText(parts[0], point.x) || !FromText(parts[1], point.y)) return std::nullopt;
    return point;
}
