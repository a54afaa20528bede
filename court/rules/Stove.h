#pragma once
#include "core/Outcome.h"
#include "world/Pointers.h"

// The forge's stove. What lies in it is only set aside: it leaves the player's stock when it burns, so nothing can be
// lost however the screen ends.
class Stove {
public:
    static constexpr size_t Size = 3;

    const Names& Items() const { return m_items; }
    // Pieces of the stock that are not in the stove.
    int Spare(const std::string& item) const;
    // What has a spare piece and is not excluded from forging, sorted.
    Names Offered() const;
    // False when it is full, or there is no spare piece.
    bool Put(const std::string& item);
    void Clear() { m_items.clear(); }

    Outcome CheckFull() const;
    void Burn();

    // What a try may come to, in words.
    static std::string Odds();
    // These two answer the king's report. One try with what a full stove holds.
    std::string Forge();
    // All that is offered, in threes; what is left over burns without a try.
    std::string ForgeAll();
    // What the last of them has brought.
    const Names& Forged() const { return m_forged; }

private:
    std::string Try(int tries, std::int64_t spent);

    Names m_items, m_forged;
};
