/*
 * Feeds elapsed seconds into two counters, one advancing the campaign's month, the other gathering
 * reservists once a second.
 */
#include "campaign/rules/CampaignClock.h"

#include "world/Recruiting.h"
#include "world/World.h"

// Both must stay 5 * 12 = 60 seconds; changing one alone stops the build.
static_assert(CampaignClock::MonthSeconds * CampaignClock::Months == RecruitingSecondsAYear);

namespace {

constexpr float Slack = 0.001f; // thirty steps add up to a little less than a second

bool Fills(float& counter, float seconds, float full) {
    if ((counter += seconds) < full - Slack) return false;
    counter = 0;
    return true;
}

} // namespace

bool CampaignClock::Step(float seconds) {
    if (Fills(m_inMonth, seconds, MonthSeconds)) ++World::Current().CurrentMonth;
    if (!Fills(m_inSecond, seconds, 1)) return false;
    RecruitReservists();
    return true;
}
