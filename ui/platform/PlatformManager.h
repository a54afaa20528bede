#pragma once
#include "core/Singleton.h"

#include <functional>
#include <string>

// What lies outside the program, with the answers of a desktop: no adverts, no payment, no analytics.
// The storage root is Folders::Storage(), the picker's first folder Folders::Home(); for unpacking see BuiltInMod.h.
class PlatformManager : public Singleton<PlatformManager> {
public:
    PlatformManager();

    // From traditional characters. Loads OpenCC at its first use, and throws when that is not installed. Safe to call
    // from workers.
    static std::string ToSimplified(const std::string& text);

    // Nothing for an empty address; the player is told when it is no HTTPS one or no browser starts, and is
    // asked first when a script wants it.
    void OpenURL(const std::string& url);
    // Settings of the build; empty while there is no such page.
    std::string RecordTutorialUrl, ReviewPageUrl;
    // Tells whether it started. Tests put their own here.
    std::function<bool(const std::string& url)> Browser;
};

namespace Utility {

// A page, or the guide that the game brings along.
void OpenMODTutorial();
// Offers gold for a review, twice; after that it only opens the store's page.
void OpenUserReviews();
void OnUserReviewsOK();

} // namespace Utility
