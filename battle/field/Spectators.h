#pragma once
#include "battle/rules/Side.h"
#include "engine/Object.h"

class ManBody;

// Standards and drums of both sides, all along the field. Before those of a duel stand men, who cheer.
class Spectators : public Component {
public:
    // kinds: names of troop kinds; none where men fight, so that nobody takes these for more of them.
    explicit Spectators(PerSide<std::string> kinds) : m_kinds(std::move(kinds)) {}

    // Some raise their arms.
    void Cheer();
    // While the rider still hides it: a drum behind an empty saddle would seem to stand on the horse.
    void ClearDrumsBehind(float x);

private:
    void Created() override;
    void AddSigns(float standardsBehind, float drumsBehind);
    void AddMen();

    PerSide<std::string> m_kinds;
    std::vector<Ref<ManBody>> m_men;
    std::vector<Ref<Object>> m_drums;
};
