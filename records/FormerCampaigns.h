#pragma once

// The last automatic saves of campaigns whose place another one has taken: a small ring of slots, by their paths.
class FormerCampaigns {
public:
    explicit FormerCampaigns(std::vector<std::string> ring) : m_ring(std::move(ring)) {}

    // Before a save of `campaign` replaces what lies at that path: keeps that, if it is another campaign's. For a
    // worker.
    void Keep(const std::string& path, const std::string& campaign) const;

private:
    std::vector<std::string> m_ring;
};
