/*
 * Divides the canvas's width by its height and compares the result with the design's shape, afresh
 * at each call.
 */
#include "ui/toolkit/ScreenControl.h"

#include "engine/draw/Window.h"

#include <algorithm>

void ScreenControl::Initialize(float designWidth, float designHeight) {
    // Other sizes leave the former aspect, so ScaleRatio's divisor stays above zero.
    if (designWidth > 0 && designHeight > 0) m_designAspect = designWidth / designHeight;
}

float ScreenControl::ScreenAspectRatio() const {
    return Window::CanvasSize().x / Window::CanvasSize().y;
}

float ScreenControl::ScaleRatio() const {
    return ScreenAspectRatio() / m_designAspect;
}

// A 16:9 canvas against a 4:3 design has a ScaleRatio of 1.33, which becomes 1 here.
float ScreenControl::FunctionRatio() const {
    return std::min(ScaleRatio(), 1.0f);
}
