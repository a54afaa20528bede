/*
 * Keeps the one list of sections, sorted by order, which registrations enter when constructed and
 * leave when destroyed.
 */
#include "records/RecordSection.h"

#include <algorithm>
#include <stdexcept>
#include <string>

namespace {

std::vector<RecordSection>& Sections() {
    // Created on first use, so registrations at namespace scope elsewhere can run before this
    // file's own statics.
    static std::vector<RecordSection> sections;
    return sections;
}

} // namespace

const std::vector<RecordSection>& RecordSection::All() {
    return Sections();
}

RecordSection::Registration::Registration(RecordSection section) : m_order(section.order) {
    // The first section not below the new order: 600 goes in before 650.
    const auto place = std::ranges::lower_bound(Sections(), m_order, {}, &RecordSection::order);
    if (place != Sections().end() && place->order == m_order)
        throw std::logic_error("two sections of a saved game have the order " + std::to_string(m_order));
    Sections().insert(place, section);
}

RecordSection::Registration::~Registration() {
    std::erase_if(Sections(), [&](const RecordSection& section) { return section.order == m_order; });
}
