#pragma once
#include "config/RechargeShop.h"
#include "core/Singleton.h"
#include "engine/Handler.h"

#include <functional>
#include <optional>
#include <string>

// What lies outside the program, with the answers of a desktop: no adverts, no payment, no analytics.
// The storage root is Folders::Storage(), the picker's first folder Folders::Home(); for unpacking see BuiltInMod.h.
class PlatformManager : public Singleton<PlatformManager> {
public:
    PlatformManager();

    // Asks the payment service for a pack of coins. `onPaid` runs once it is in the wallet; a later purchase replaces
    // it.
    void Recharge(const XMLDataRechargeShop& pack, Callback onPaid);
    // What the service reports, sooner or later.
    void RechargeSuccess();
    void RechargeFailed();
    // The service, which is handed the pack's product. A desktop has none, and says so.
    std::function<void(const std::string& product)> Payment;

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

private:
    std::optional<XMLDataRechargeShop> m_recharge; // being paid
    Callback m_rechargeCallback;
};

namespace Utility {

// A page, or the guide that the game brings along.
void OpenMODTutorial();
// Offers gold for a review, twice; after that it only opens the store's page.
void OpenUserReviews();
void OnUserReviewsOK();

} // namespace Utility
