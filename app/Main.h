#pragma once
#include "engine/Job.h"
#include "engine/Object.h"

// Brings the game up behind the splash, and then drives the current screen and the input hub.
class Main : public Component {
public:
    // workshop: into the MOD workshop, instead of the screen that the scripts name.
    explicit Main(bool workshop) : m_workshop(workshop) {}

private:
    void Created() override;
    void LateStep() override;
    Job StartUp();
    Job OpenMod();
    Job ShowIntro();

    bool m_workshop;
    std::vector<std::string> m_troubles; // the player reads them over the first screen
};
