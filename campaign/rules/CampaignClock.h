#pragma once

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
