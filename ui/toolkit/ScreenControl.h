#pragma once
#include "core/Singleton.h"
#include "engine/Describe.h"

// How the window's shape compares with the one that the map and the battle were designed for. The answers follow the
// window when it is resized.
class ScreenControl : public Singleton<ScreenControl> {
public:
    void Initialize(float designWidth, float designHeight);

    float ScreenAspectRatio() const;
    float DesignAspect() const { return m_designAspect; }
    float ScaleRatio() const;    // above 1 in a wider window
    float FunctionRatio() const; // the same, but at most 1

private:
    float m_designAspect = 4.0f / 3;
};
DESCRIBE(ScreenControl, Instance, Initialize)
COMPUTED(ScreenControl, ScreenAspectRatio, DesignAspect, ScaleRatio, FunctionRatio)
