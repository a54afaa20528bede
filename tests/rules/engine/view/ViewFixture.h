/*
 * Gives view tests a window without a display, templates and pictures in memory, and a hand that
 * taps, types and moves. A test adds its texts and pictures, shows a view, feeds input and then
 * looks at boxes, components or the colours of a drawn frame. Input is fed first and seen only
 * after a step, which the hand's methods run themselves. The view shown last is the one in which
 * names are looked up.
 */
#pragma once
#include "engine/Frame.h"
#include "engine/Resources.h"
#include "engine/draw/Window.h"
#include "engine/input/Input.h"
#include "engine/view/Box.h"
#include "engine/view/Template.h"
#include "engine/view/Views.h"
#include "tests/rules/engine/Frames.h"

// Found by googletest through the argument's type, so that a failed comparison prints numbers
// instead of bytes.
inline void PrintTo(Vec2 point, std::ostream* out) {
    *out << point.x << ", " << point.y;
}

inline void PrintTo(Rect box, std::ostream* out) {
    *out << box.x << ", " << box.y << ": " << box.width << " x " << box.height;
}

// Templates and pictures in memory, a window of 1920 by 1080 without a display, and a player's hand.
class ViewFixture : public testing::Test {
protected:
    ViewFixture() {
        Resources::SetBuiltIn(m_resources);
        Window::Open({.width = 1920, .height = 1080, .withoutDisplay = true, .drawing = Window::Drawing::Software});
        for (const char* name : {"ui/field-normal", "ui/scroll-track", "ui/scroll-thumb"})
            AddPicture(name, Palette::White);
    }

    // Input, listeners and the window are shared by the whole program, so what a test has left in
    // them must not reach the next one.
    ~ViewFixture() override {
        Input::Reset();
        Views::Listen({});
        Window::Close();
    }

    void AddText(const std::string& path, std::string text) { m_resources->Add(path, std::move(text)); }
    void AddPicture(const std::string& name, Color color, Vec2 size = {40, 20}) {
        m_resources->AddPicture(name, size, Bitmap(int(size.x), int(size.y), color).EncodePng());
    }

    // From now on Element() looks in this one.
    Object& Show(std::string xml) {
        // A fresh path for each call, Views/View1, Views/View2 and so on, keeps views of one test
        // apart; its last part is the name that Element searches under.
        const std::string path = "Views/View" + std::to_string(++m_shown);
        AddText(path, std::move(xml));
        return *Template::Build(path, Views::Root());
    }

    Object& Element(const std::string& name) {
        return *Ref(Views::Find("View" + std::to_string(m_shown) + "/" + name));
    }
    template<class T> T& The(const std::string& name) { return *Ref(Element(name).Get<T>()); }
    Rect RectOf(const std::string& name) { return The<Box>(name).OnCanvas(); }

    static void Step(int steps = 1) {
        // New input has to be taken over before it is delivered, and both belong to every single
        // step.
        const auto input = [] {
            Input::BeginStep();
            Views::DeliverInput();
        };
        for (int i = 0; i < steps; ++i) Frame::Step({input});
    }

    static void MoveTo(Vec2 point) {
        Input::FeedPointer(point);
        Step();
    }

    static void Down(Vec2 point) {
        Input::FeedPointer(point);
        Input::FeedButton(MouseButton::Left, true);
        Step();
    }

    static void Up() {
        Input::FeedButton(MouseButton::Left, false);
        Step();
    }

    // Within one step.
    static void TapAt(Vec2 point) {
        // Press and release are both fed before Up runs the only step, so the views see them
        // together.
        Input::FeedPointer(point);
        Input::FeedButton(MouseButton::Left, true);
        Up();
    }

    void Tap(const std::string& name) { TapAt(RectOf(name).Middle()); }

    static void Hit(const Stroke& stroke) {
        Input::FeedKey(stroke, true);
        Input::FeedKey(stroke, false);
        Step();
    }

    static void Type(std::string_view text) {
        Input::FeedText(text);
        Step();
    }

    // A blend of 1 draws things where the last step put them, 0.5 halfway there.
    static Bitmap Drawn(float blend = 1) {
        return DrawFrame([blend](Canvas& canvas) { Views::Draw(canvas, blend); });
    }

    // Draws a whole frame anew for each question, so it shows changes made since the last one;
    // fractions of a point are cut off.
    static Color ColorAt(Vec2 point) { return Drawn().At(int(point.x), int(point.y)); }

    static constexpr Color Red = Color::Hex(0xFF0000), Green = Color::Hex(0x00FF00), Blue = Color::Hex(0x0000FF);
    static constexpr Vec2 Middle{960, 540};

private:
    // Shared with Resources, which is why texts and pictures added later in a test are found as
    // well.
    std::shared_ptr<MemoryResources> m_resources = std::make_shared<MemoryResources>();
    int m_shown = 0;
};
