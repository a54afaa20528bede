#pragma once
#include "battle/rules/Side.h"
#include "engine/Object.h"

class ManBody;

// Men of both sides who stand close behind a duel all along its way, and cheer.
class Spectators : public Component {
public:
    // kinds: names of troop kinds.
    explicit Spectators(PerSide<std::string> kinds) : m_kinds(std::move(kinds)) {}

    // Some raise their arms.
    void Cheer();

private:
    void Created() override;

    PerSide<std::string> m_kinds;
    std::vector<Ref<ManBody>> m_men;
};
