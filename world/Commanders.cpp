/*
 * Fills the two offices by one rule, differing only in the figure compared and in whether a king
 * has precedence.
 */
#include "world/Commanders.h"

#include "world/DataManager.h"

namespace {

std::string Choose(const Names& generals, const std::string& present, int GeneralInfo::*gift, const std::string& king) {
    if (Holds(generals, present)) return present;
    GeneralPtr pick;
    for (const std::string& name : generals) {
        const GeneralPtr general = DataManager::Instance().GetGeneralInfo(name);
        // The comparison is strict, so of equals the first stays. With strengths 80, 95, the
        // king's 70, then 90, the pick goes 80, 95, king, 90.
        if (general && (!pick || (*general).*gift > (*pick).*gift || name == king)) pick = general;
    }
    return pick ? pick->Name : "";
}

} // namespace

std::string ChooseCommander(const Names& generals, const std::string& present, const std::string& king) {
    return Choose(generals, present, &GeneralInfo::Strength, king);
}

std::string ChooseStrategist(const Names& generals, const std::string& present) {
    return Choose(generals, present, &GeneralInfo::Intellect, "");
}
