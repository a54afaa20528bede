#pragma once
#include "engine/Job.h"
#include "engine/Object.h"

// Brings the game up behind the splash, and then drives the current screen and the input hub.
class Main : public Component {
public:
    // workshop: into the MOD workshop, without opening any MOD. logo: shows it first.
    Main(bool workshop, bool logo) : m_workshop(workshop), m_logo(logo) {}

private:
    void Created() override;
    void LateStep() override;
    Job StartUp();

    bool m_workshop, m_logo;
    std::string m_screen; // the current one
    int m_modChanges = 0;
};
