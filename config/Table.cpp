/*
 * Throws std::out_of_range for a row that is missing; a number becomes text first.
 */
#include "config/Table.h"

#include <fmt/core.h>
#include <stdexcept>

void ThrowUnknown(const char* noun, const std::string& name) {
    throw std::out_of_range(fmt::format("There is no {} \"{}\".", noun, name));
}

void ThrowUnknown(const char* noun, int number) {
    ThrowUnknown(noun, std::to_string(number));
}
