#pragma once

// The last automatic saves of campaigns whose place another one has taken, or the same one from an earlier year on: a
// small ring of slots, by their paths.
class FormerCampaigns {
public:
    explicit FormerCampaigns(std::vector<std::string> ring) : m_ring(std::move(ring)) {}

    // Before a save of `campaign` in `year` replaces what lies at that path: keeps that, unless this one goes on from
    // it. For a worker.
    void Keep(const std::string& path, const std::string& campaign, int year) const;

private:
    std::vector<std::string> m_ring;
};
