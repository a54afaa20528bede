#pragma once
#include "engine/Job.h"
#include "engine/Object.h"

// Brings the game up behind the splash, and then drives the current screen and the input hub.
class Main : public Component {
public:
    // workshop: into the MOD workshop, with no MOD opened.
    explicit Main(bool workshop) : m_workshop(workshop) {}

private:
    [[maybe_unused]] bool m_workshop;
};
