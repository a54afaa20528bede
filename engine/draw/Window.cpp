/*
 * Keeps the program's one window, the display that paints in it and the canvas of the current
 * frame, all in globals. Open starts SDL's video, tries OpenGL where that is promising and
 * otherwise paints in software; Close undoes it in reverse. A frame is drawn either between Begin
 * and Present or through ShowIfChanged, which compares a fingerprint of the drawing with the last
 * one and presents just what differs. The remaining functions convert between canvas units, pixels
 * and the window's own points.
 */
#include "engine/draw/Window.h"

#include "engine/draw/Display.h"
#include "engine/draw/DisplayLoss.h"
#include "engine/draw/Fingerprint.h"
#include "engine/draw/PictureSheets.h"

#include <SDL.h>
#include <algorithm>
#include <array>
#include <stdexcept>
#include <unistd.h>
#include <utility>

namespace {

constexpr PixelBox UsualBox{0, 0, 1920, 1080};
constexpr int LeastWidthPoints = 640, LeastHeightPoints = 480;

SDL_Window* g_window = nullptr;
Display* g_display = nullptr; // owned; not freed at exit, when SDL may be gone
bool g_usesOpenGL = false;
std::optional<Canvas> g_canvas;
std::uint64_t g_shownPrint = 0; // 0: unknown
bool g_isStill = false;         // the last two frames were alike

// The reason is a copy, because Close calls SDL again and may overwrite the text that SDL_GetError
// points to.
[[noreturn]] void ThrowNoWindow(std::string reason) {
    Window::Close();
    throw std::runtime_error("无法打开窗口：" + reason);
}

// Without a window the usual size stands in, so sizes can be asked for before Open.
PixelBox WholeBox() {
    return g_display ? g_display->Box() : UsualBox;
}

// The pixels between the bars.
Rect CanvasArea() {
    const Vec2 whole = Window::PixelSize();
    // A window that is too wide is limited here and gets bars at the sides, one too narrow is
    // limited in height and gets them above and below. Whole pixels keep the canvas edges sharp.
    const float width = std::min(whole.x, std::ceil(whole.y * Canvas::MostWidth / Canvas::Height));
    const float height = std::min(whole.y, std::ceil(whole.x * Canvas::Height / Canvas::LeastWidth));
    return {std::floor((whole.x - width) / 2), std::floor((whole.y - height) / 2), width, height};
}

Affine CanvasToWindow() {
    int width = UsualBox.Width(), height = UsualBox.Height();
    if (g_window) SDL_GetWindowSize(g_window, &width, &height);
    const Vec2 pixels = Window::PixelSize(), units = Window::CanvasSize();
    // The right factor acts first: canvas to pixels, then pixels to points. On a dense screen 3840
    // pixels may be 1920 points, a scale of 0.5.
    return Affine::Scale({width / pixels.x, height / pixels.y}) *
           Affine::Between({0, 0, units.x, units.y}, CanvasArea());
}

// Asking OpenGL would load its emulator, which takes longer than the whole start may.
bool MayHaveCard() {
    // Tells merely that a device exists. Whether it can be used shows in TryOpenGL.
    return std::ranges::any_of(std::array{"/dev/dri", "/dev/nvidiactl", "/dev/dxg"},
                               [](const char* device) { return access(device, F_OK) == 0; });
}

// The largest window of 16 to 9 that leaves some of the desktop in sight.
void SuitDesktop(Window::Options& options) {
    // These numbers stay if SDL cannot tell the desktop's size.
    SDL_Rect desktop{0, 0, 1600, 900};
    SDL_GetDisplayUsableBounds(0, &desktop);
    // On a desktop of 1920 by 1080 this is min(106, 108), which makes a window of 1696 by 954.
    const int ninth = options.withoutDisplay ? UsualBox.Height() / 9 : std::min(desktop.w / 18, desktop.h / 10);
    options.width = ninth * 16;
    options.height = ninth * 9;
}

void StartVideo(const Window::Options& options, bool insistsOnOpenGL) {
    if (options.withoutDisplay)
        SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, insistsOnOpenGL ? "offscreen" : "dummy", SDL_HINT_OVERRIDE);
    SDL_SetHint(SDL_HINT_APP_NAME, options.title.c_str()); // some desktops tell who keeps the screen from locking
    // KDE would show no shadows, previews and transparent panels until the game ends.
    SDL_SetHint(SDL_HINT_VIDEO_X11_NET_WM_BYPASS_COMPOSITOR, "0");
    // Asked before video starts, to tell a driver that somebody chose from one SDL fell back on,
    // where the player would see no window.
    const bool driverWasChosen = SDL_GetHint(SDL_HINT_VIDEODRIVER);
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) ThrowNoWindow(SDL_GetError());
    const std::string_view driver = SDL_GetCurrentVideoDriver();
    if (!driverWasChosen && (driver == "offscreen" || driver == "dummy"))
        ThrowNoWindow("找不到桌面（DISPLAY 或 WAYLAND_DISPLAY）");
}

SDL_Window* MakeWindow(const Window::Options& options, Uint32 flags) {
    // Hidden until Open has set up the display and the size, so no half-made window appears.
    return SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, options.width,
                            options.height, flags | SDL_WINDOW_RESIZABLE | SDL_WINDOW_HIDDEN);
}

void TryOpenGL(const Window::Options& options, bool evenIfEmulated) {
    g_window = MakeWindow(options, SDL_WINDOW_OPENGL | SDL_WINDOW_ALLOW_HIGHDPI);
    if (g_window) g_display = Display::WithOpenGL(g_window, evenIfEmulated).release();
    // Leaves either both window and display or neither. The window cannot be kept, since its
    // OpenGL flag is fixed when it is made.
    if (g_window && !g_display) SDL_DestroyWindow(std::exchange(g_window, nullptr));
}

bool IsHidden() {
    return g_window && SDL_GetWindowFlags(g_window) & (SDL_WINDOW_HIDDEN | SDL_WINDOW_MINIMIZED);
}

Display& OpenDisplay() {
    if (!g_display) throw std::logic_error("the window is not open");
    return *g_display;
}

Canvas& BeginOn(Painter& painter) {
    // The whole box is filled, so the bars get the background too and nothing of an older frame
    // remains.
    painter.Fill(WholeBox(), Painter::ToTint(Palette::Lacquer0));
    PictureSheets::CountFrame();
    // Replaces the last frame's canvas; a reference to it must not be kept beyond its frame.
    return g_canvas.emplace(painter, CanvasArea());
}

std::uint64_t DrawOn(Painter* painter, const std::function<void(Canvas&)>& draw) {
    // Without a painter the drawing yields nothing but its print.
    Fingerprint print(painter);
    draw(BeginOn(print));
    return print.Value();
}

} // namespace

void Window::Open(const Options& wishes) {
    Close();
    Options options = wishes;
    const char* askedDriver = SDL_getenv("SDL_VIDEODRIVER");
    // Whoever chose this driver by the environment gets OpenGL even if it is emulated.
    if (options.drawing == Drawing::Best && askedDriver && std::string_view(askedDriver) == "offscreen")
        options.drawing = Drawing::OpenGL;
    const bool insists = options.drawing == Drawing::OpenGL;
    StartVideo(options, insists);
    // The desktop can be measured only after video has started.
    if (options.width <= 0 || options.height <= 0) SuitDesktop(options);

    if (insists || (options.drawing == Drawing::Best && !options.withoutDisplay && MayHaveCard()))
        TryOpenGL(options, insists);
    // Must stand before the software display is made, which sets g_display too. So OpenGL that was
    // insisted on but failed also ends in software, and UsesOpenGL tells.
    g_usesOpenGL = g_display;
    if (!g_window) g_window = MakeWindow(options, 0);
    if (!g_window) ThrowNoWindow(SDL_GetError());
    if (!g_display) g_display = Display::InSoftware(g_window).release();
    DisplayLoss::Outlive(g_window);

    if (!options.withoutDisplay) SDL_SetWindowMinimumSize(g_window, LeastWidthPoints, LeastHeightPoints);
    if (options.fullScreen) SetFullScreen(true);
    SDL_ShowWindow(g_window);
}

void Window::Close() {
    if (DisplayLoss::HasHappened()) return; // SDL would still speak to the desktop
    DisplayLoss::Forgo();
    // The canvas goes before the display and the display before the window it was made for. Each
    // step copes with what was not opened, so a failed Open can call this at any stage.
    g_canvas.reset();
    ForgetFrame();
    delete std::exchange(g_display, nullptr);
    g_usesOpenGL = false;
    if (g_window) SDL_DestroyWindow(std::exchange(g_window, nullptr));
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

bool Window::UsesOpenGL() {
    return g_usesOpenGL;
}

void Window::Resize(int width, int height) {
    if (g_window) SDL_SetWindowSize(g_window, width, height);
}

bool Window::IsFullScreen() {
    // The desktop kind of full screen that SetFullScreen asks for contains this bit as well.
    return g_window && SDL_GetWindowFlags(g_window) & SDL_WINDOW_FULLSCREEN;
}

void Window::SetFullScreen(bool fullScreen) {
    if (g_window) SDL_SetWindowFullscreen(g_window, fullScreen ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}

void Window::SetTitle(const std::string& title) {
    SDL_SetWindowTitle(g_window, title.c_str());
}

void Window::BringUp() {
    if (!g_window || DisplayLoss::HasHappened()) return;
    SDL_ShowWindow(g_window);
    SDL_RaiseWindow(g_window);
}

std::string Window::Title() {
    return SDL_GetWindowTitle(g_window);
}

void Window::SetIcon(const Bitmap& icon) {
    if (!g_window) return;
    // The surface borrows the bitmap's pixels, and SDL copies them for the icon. Freeing the
    // surface leaves the bitmap untouched.
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint8_t*>(icon.rgba.data()), icon.width,
                                                              icon.height, 32, icon.width * 4, SDL_PIXELFORMAT_RGBA32);
    SDL_SetWindowIcon(g_window, surface);
    SDL_FreeSurface(surface);
}

int Window::FramesPerSecond() {
    SDL_DisplayMode mode{};
    if (g_window) SDL_GetCurrentDisplayMode(SDL_GetWindowDisplayIndex(g_window), &mode);
    // SDL reports 0 when the rate is unknown, and `mode` is also 0 without a window; both give 60.
    return mode.refresh_rate > 0 ? mode.refresh_rate : 60;
}

Vec2 Window::CanvasSize() {
    return Canvas::SizeFor(CanvasArea());
}

Vec2 Window::PixelSize() {
    const PixelBox box = WholeBox();
    // At least 1, because CanvasToWindow divides by it.
    return {float(std::max(box.Width(), 1)), float(std::max(box.Height(), 1))};
}

float Window::PixelsPerUnit() {
    return CanvasArea().width / CanvasSize().x;
}

Vec2 Window::ToCanvas(Vec2 windowPoint) {
    // Points on the bars give places outside the canvas.
    return CanvasToWindow().Inverse()(windowPoint);
}

Vec2 Window::ToWindow(Vec2 canvasPoint) {
    return CanvasToWindow()(canvasPoint);
}

Canvas& Window::Begin() {
    // What is drawn this way leaves no print, so the next ShowIfChanged must not compare with an
    // older one.
    ForgetFrame();
    return BeginOn(OpenDisplay().Begin());
}

bool Window::ShowIfChanged(const std::function<void(Canvas&)>& draw) {
    if (DisplayLoss::HasHappened() || IsHidden()) return false;
    // OpenGL would paint at once, so while the picture stands still the drawing is first run for
    // its print alone. If that differs, `draw` runs a second time in the same call and must then
    // give the same picture.
    if (g_usesOpenGL && g_isStill && DrawOn(nullptr, draw) == g_shownPrint) return false;
    const std::uint64_t print = DrawOn(&OpenDisplay().Begin(), draw);
    if (!g_usesOpenGL && print == g_shownPrint) return false; // nothing is painted yet, it was only noted
    // The first frame equal to the one before is still painted under OpenGL and sets g_isStill;
    // from the next equal one on, painting is skipped.
    g_isStill = std::exchange(g_shownPrint, print) == print;
    Present();
    return true;
}

void Window::ForgetFrame() {
    g_shownPrint = 0;
    g_isStill = false;
    if (g_display) g_display->Forget();
}

void Window::Present() {
    OpenDisplay().Present();
}

Bitmap Window::Screenshot() {
    return OpenDisplay().ReadFrame();
}
