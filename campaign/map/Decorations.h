#pragma once
#include "engine/draw/SpriteRenderer.h"
#include "engine/view/Elements.h"

// A flag that waves: its pole is at the anchor. Each has a beat of its own.
class FlagFloatControl : public SpriteRenderer {
public:
    bool IsStill = false;

    // What most of its cloth is.
    Color ClothColor() const;
    void Draw(Canvas& canvas, float blend) override;

private:
    void Created() override;
    void Step() override;

    float m_strength = 0, m_offset = 0; // seconds of waving
};

// Clouds that drift across the map, by the game's clock.
class WorldMapCloupControl : public Component {
public:
    std::vector<Ref<Object>> m_clouds;

private:
    void Created() override;
    void Step() override;

    std::vector<float> m_speed; // units a second
};
ELEMENTS(WorldMapCloupControl, m_clouds)
