/*
 * Turns values into the text of XML attributes and back, and words the complaints about text that
 * does not fit. The lists of integers and Vec3 are read part by part through the overloads for
 * single numbers, so those decide what counts as a number. A reader assigns its target only after
 * the whole text has been understood.
 */
#include "config/XmlAttributes.h"

#include "engine/Strings.h"

#include <fmt/format.h>
#include <stdexcept>

namespace {

// The one place where a parsed number or flag reaches its target; an empty optional leaves the
// target alone.
template<class T> bool Keep(std::optional<T> parsed, T& value) {
    if (parsed) value = *parsed;
    return parsed.has_value();
}

} // namespace

std::string ToText(int value) {
    return std::to_string(value);
}

std::string ToText(bool value) {
    return value ? "True" : "False";
}

std::string ToText(float value) {
    return fmt::format("{}", value);
}

std::string ToText(Vec3 value) {
    return fmt::format("({:.1f}, {:.1f}, {:.1f})", value.x, value.y, value.z);
}

std::string ToText(const std::vector<int>& values) {
    return fmt::to_string(fmt::join(values, ","));
}

std::string ToText(const std::vector<std::string>& values) {
    return Join(values, ",");
}

bool FromText(std::string_view text, int& value) {
    return Keep(ParseNumber<int>(text), value);
}

bool FromText(std::string_view text, bool& value) {
    return Keep(ParseBool(text), value);
}

bool FromText(std::string_view text, float& value) {
    const auto number = ParseNumber<float>(text);
    // Text that parses to infinity or NaN is refused here, before Keep can store it.
    return number && std::isfinite(*number) && Keep(number, value);
}

bool FromText(std::string_view text, Vec3& value) {
    // Without this check, size() - 2 would wrap around for a shorter text.
    if (text.size() < 2) return false;
    const auto parts = Split(text.substr(1, text.size() - 2), ',');
    // Read into a local, so that a bad third number does not leave x and y changed. "(1.0, 2.5,
    // 0.0)" loses its first and last character and splits into three parts; further parts would be
    // ignored.
    Vec3 read;
    if (parts.size() < 3 || !FromText(parts[0], read.x) || !FromText(parts[1], read.y) || !FromText(parts[2], read.z))
        return false;
    value = read;
    return true;
}

bool FromText(std::string_view text, std::vector<int>& values) {
    // With "1,2,x" this holds 1, 2 and 0 when the last part fails; it is then dropped and the
    // caller's list stays as it was.
    std::vector<int> read;
    if (!text.empty())
        for (const std::string& part : Split(text, ','))
            if (!FromText(part, read.emplace_back())) return false;
    values = std::move(read);
    return true;
}

bool FromText(std::string_view text, std::vector<std::string>& values) {
    values = text.empty() ? std::vector<std::string>() : Split(text, ',');
    return true;
}

bool FromText(std::string_view text, std::string& value) {
    value = text;
    return true;
}

std::string NotOfKind(std::string_view text, std::string_view kind) {
    return fmt::format("「{}」不是{}", text, kind);
}

void RefuseXml(pugi::xml_node element, const std::string& what) {
    const pugi::xml_attribute name = element.attribute("Name");
    // An element without a Name gives a null attribute, which tests false, and is then told by its
    // tag alone.
    throw std::runtime_error(name ? fmt::format("{} \"{}\": {}", element.name(), name.value(), what)
                                  : fmt::format("{}: {}", element.name(), what));
}
