#pragma once
#include <string>

class CityInfo;

// Counts the year on the map. What goes beyond a month or a second in one step is dropped.
class CampaignClock {
public:
    static constexpr float MonthSeconds = 5;
    static constexpr int Months = 12;

    // Lets months pass and reservists gather. Tells whether one more second is full.
    bool Step(float seconds);

private:
    float m_inMonth = 0, m_inSecond = 0;
};

void RecruitReservists();
// Why one of the player's places has none, for him to read; empty when it has, or can have none.
std::string WhyNoReservists(const CityInfo& city);
