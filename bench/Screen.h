#pragma once
#include "core/Singleton.h"
#include "core/pack/Pack.h"
#include "engine/Frame.h"
#include "engine/draw/Window.h"
#include "engine/input/Input.h"
#include "engine/view/Views.h"

// The game's own views at 1920 by 1080, without a graphics card.
struct Screen {
    Screen() {
        Pack::OpenBuiltIn();
        Window::Open({.width = 1920, .height = 1080, .withoutDisplay = true, .drawing = Window::Drawing::Software});
    }
    ~Screen() {
        Frame::Reset();
        ResetSingletons();
        Input::Reset();
        Window::Close();
    }

    void Step() const { Frame::Step(Frame::StepSeconds, m_stages); }

private:
    Frame::Stages m_stages{[] { Input::BeginStep(), Views::DeliverInput(); },
                           [] { Views::Draw(Window::Begin(), 1), Window::Present(); }};
};
