#include "tests/rules/engine/Frames.h"

namespace {

bool g_usedOpenGL = false;

} // namespace

// Mesa leaks whenever it is unloaded. The tests' software twins look for our own leaks.
extern "C" int __lsan_is_turned_off() {
    return g_usedOpenGL;
}

void OpenWindow(Window::Drawing drawing, int width, int height) {
    Window::Open({.width = width, .height = height, .withoutDisplay = true, .drawing = drawing});
    g_usedOpenGL |= Window::UsesOpenGL();
    ASSERT_EQ(Window::UsesOpenGL(), drawing == Window::Drawing::OpenGL) << "are libegl1 and Mesa installed?";
}
