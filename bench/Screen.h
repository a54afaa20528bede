/*
 * Opens the built-in pack and a software-drawn window without a display, and steps frames by hand.
 * Each Step delivers input to the views, then draws the scene, and the views over it. The
 * destructor resets the frame, singletons and input before it closes the window, so the next
 * benchmark starts afresh.
 */
#pragma once
#include "core/Singleton.h"
#include "core/pack/Pack.h"
#include "engine/Frame.h"
#include "engine/draw/SceneDrawing.h"
#include "engine/draw/Window.h"
#include "engine/input/Input.h"
#include "engine/view/Views.h"

// The game's own scene and views in a window of 16 to 9, without a graphics card.
struct Screen {
    explicit Screen(int height = 1080) {
        Pack::OpenBuiltIn();
        Window::Open(
            {.width = height * 16 / 9, .height = height, .withoutDisplay = true, .drawing = Window::Drawing::Software});
    }
    ~Screen() {
        Frame::Reset();
        ResetSingletons();
        Input::Reset();
        Window::Close();
    }

    void Step() const { Frame::Step(m_stages); }

private:
    Frame::Stages m_stages{[] { Input::BeginStep(), Views::DeliverInput(); },
                           [] {
                               Canvas& canvas = Window::Begin();
                               DrawScene(canvas, 1);
                               Views::Draw(canvas, 1);
                               Window::Present();
                           }};
};
