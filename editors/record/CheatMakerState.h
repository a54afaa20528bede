#pragma once
#include "core/StateManager.h"
#include "world/World.h"

#include <optional>

// The screen of the record editor. Entered without a slot, it asks for one.
class CheatMakerState : public IState {
public:
    // Loads the slot and edits it, or tells why not. The campaign that was current comes back when the editor is left.
    static void Open(int slot);
    // For the screen that it was entered from.
    static void Leave();

    std::string Name() const override { return "CheatMakerState"; }
    void Prepare() override;
    void OnEnter() override;
    void OnExit() override;

private:
    Outcome Load(int slot);

    std::optional<World> m_setAside;
};
