#pragma once
#include "engine/Describe.h"
#include "engine/Object.h"

// Makes the image, text or sprite of its object blink, on the real clock. Switched off, it leaves the last alpha.
class BlinkEffect : public Component {
public:
    bool Enabled = true;
    float m_speed = 2; // changes a second
    bool m_isSmooth = false;

private:
    void Step() override;

    float m_timeTick = 0; // shown from 0 to 1, hidden from 1 to 2
};
DESCRIBE(BlinkEffect, Enabled, m_speed, m_isSmooth)

// Loops a frame animation in its object's image, with each frame at its own size and place.
class ImageAnimationView : public Component {
public:
    void Play(const std::string& directory, const std::string& animString);

private:
    void PlaceFrame(int index);

    Vec2 m_firstCentre;
};
DESCRIBE(ImageAnimationView, Play)
