/*
 * Plays the program from a script: it finds things on the screen by text or path, feeds input for
 * them and advances the program by steps. An action mostly waits for the screen to settle, feeds
 * one change of input and steps, so that a press and its release fall into different steps. Log
 * lines come in through a listener, which only notes them under a mutex; Step and Draw then turn
 * the first noted error into a ScriptError, unless the options allow errors.
 */
#include "tests/play/Driver.h"

#include "core/FileTools.h"
#include "core/GameStatesManager.h"
#include "core/script/ScriptRuntime.h"
#include "engine/Clock.h"
#include "engine/Frame.h"
#include "engine/Strings.h"
#include "engine/draw/Bitmap.h"
#include "engine/input/Input.h"
#include "engine/view/Template.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

using Views::Reach;
using Views::Sighting;

namespace {

constexpr size_t ReportedLogLines = 10, ReportedTexts = 40;

// A play script's own globals survive the loading of the game's scripts, and those never see them.
constexpr const char* MakeEnvironment = "return setmetatable({}, { __index = _G })";

// Set by the constructor and dereferenced unchecked by Instance(), so a Driver has to exist before
// anyone asks for it.
Driver* g_driver = nullptr;

Program::Options ProgramOptions(const PlayOptions& options) {
    const auto drawing = options.openGL ? Window::Drawing::OpenGL : Window::Drawing::Software;
    return {.window = {.width = options.width, .height = options.height, .withoutDisplay = true, .drawing = drawing},
            .seed = options.seed,
            .byHand = true,
            .workshop = options.workshop,
            .logo = options.logo};
}

// Rounds to the nearest step but answers at least one, so that a key held for 0 seconds is still
// down for a step. If a step were 0.02 s, 0.5 s would make 25.
int StepsIn(float seconds) {
    return std::max(1L, std::lround(seconds / Frame::StepSeconds));
}

// Pixels in which one could see it.
int CountChanged(const Bitmap& now, const Bitmap& before) {
    constexpr int Visible = 24; // of 255
    // Pictures of different size count as changed throughout, which also keeps the loop below
    // within both buffers.
    if (now.rgba.size() != before.rgba.size()) return now.width * now.height;
    int count = 0;
    // A pixel counts once, however many of its colours differ. A red of 100 against 124 is still
    // the same, against 125 it is changed; the fourth value, alpha, is left out.
    for (size_t pixel = 0; pixel < now.rgba.size(); pixel += 4)
        count += std::abs(now.rgba[pixel] - before.rgba[pixel]) > Visible ||
                 std::abs(now.rgba[pixel + 1] - before.rgba[pixel + 1]) > Visible ||
                 std::abs(now.rgba[pixel + 2] - before.rgba[pixel + 2]) > Visible;
    return count;
}

// Climbs through the parents up to the nearest object that has a template path or no parent, and
// joins the names: "Ok" within "Panel" within the view "Shop" gives "Shop/Panel/Ok".
std::string PathOf(const Object& object) {
    const bool isView = !object.Parent() || !Template::PathOf(object).empty();
    return isView ? object.Name : PathOf(*object.Parent()) + "/" + object.Name;
}

std::vector<std::string> VisibleTexts() {
    std::vector<std::string> texts;
    for (const Sighting& sighting : Views::VisibleTexts()) texts.emplace_back(Trim(sighting.text));
    return texts;
}

// An element before a text, and of equal texts one that can be tapped.
std::optional<Sighting> Sight(const std::string& what) {
    Object* element = Views::Find(what);
    std::optional<Sighting> best = element ? std::optional(Views::Look(*element)) : std::nullopt;
    // A hidden element does not end the search, for a visible text may have the same name. It is
    // kept so that WhyNot can say "hidden" rather than "no such element".
    if (best && best->reach != Reach::Hidden) return best;
    for (const Sighting& sighting : Views::VisibleTexts()) {
        if (Trim(sighting.text) != what) continue;
        if (sighting.reach == Reach::Tappable) return sighting;
        // The first match is kept while the loop goes on looking for a tappable one; later ones
        // that cannot be tapped do not replace it.
        if (!best || best->reach == Reach::Hidden) best = sighting;
    }
    return best;
}

// Callers ask this only after their own check of the sighting has failed, so a tappable one does
// not get here.
std::string WhyNot(const std::string& what, const std::optional<Sighting>& sighting) {
    if (!sighting) {
        const std::string nearest = Nearest(what, VisibleTexts());
        return "there is no such text or element" + (nearest.empty() ? "" : "; did you mean \"" + nearest + "\"?");
    }
    switch (sighting->reach) {
    case Reach::Hidden: return "it is hidden";
    case Reach::Covered: return "it is covered by " + PathOf(*sighting->coveredBy);
    case Reach::Disabled: return "it is disabled";
    default: return "it takes no clicks";
    }
}

bool IsShown(const std::optional<Sighting>& sighting) {
    return sighting && sighting->reach != Reach::Hidden;
}

// "Escape", "Ctrl+A", "Alt+Return".
Stroke StrokeNamed(std::string_view name) {
    Stroke stroke;
    const auto take = [&](std::string_view modifier, bool& flag) {
        if (!name.starts_with(modifier)) return false;
        name.remove_prefix(modifier.size());
        return flag = true;
    };
    // Each round strips one modifier, so they may come in any order: "Shift+Ctrl+A" sets both
    // flags and leaves "A" for KeyNamed.
    while (take("Ctrl+", stroke.control) || take("Shift+", stroke.shift) || take("Alt+", stroke.alt)) {
    }
    const std::optional<Key> key = Input::KeyNamed(name);
    if (!key) throw ScriptError(fmt::format(R"(there is no key "{}"; try "Escape", "Return", "Ctrl+A")", name));
    stroke.key = *key;
    return stroke;
}

} // namespace

// Members are built in the order in which the class declares them. ProgramOptions reads m_options,
// so that one has to be declared before m_program.
Driver::Driver(PlayOptions options)
    : m_options(std::move(options)), m_listener([this](Log::Level level, std::string_view text) { Hear(level, text); }),
      m_program(ProgramOptions(m_options)) {
    g_driver = this;
}

Driver& Driver::Instance() {
    return *g_driver;
}

void Driver::Play() {
    ScriptRuntime& runtime = ScriptRuntime::Instance();
    m_environment = runtime.Compile("driver", MakeEnvironment, runtime.Globals()).Call().at(0);
    RunFile(m_options.script, {});
    // An error that the script's last action causes may be logged only now, and these two still
    // report it.
    Step();
    Draw();
}

// The file is looked up beside the script that is running, as m_folder is that script's folder
// with its slash.
Value Driver::Run(const std::string& file, Arguments arguments) {
    return RunFile(m_folder + file, arguments);
}

Value Driver::RunFile(const std::string& path, Arguments arguments) {
    const std::optional<Bytes> text = Files::Read(path);
    if (!text) throw ScriptError("there is no script " + path);
    // The destructor puts the former folder back even when the script throws, so scripts can run
    // one another. For "a/b/c" the folder becomes "a/b/"; without a slash, rfind gives npos,
    // adding 1 wraps it to 0, and the folder is empty.
    struct Restore {
        std::string &folder, former;
        ~Restore() { folder = former; }
    } const restore{m_folder, std::exchange(m_folder, path.substr(0, path.rfind('/') + 1))};
    ScriptRuntime& runtime = ScriptRuntime::Instance();
    const Value script = runtime.Compile(path.substr(m_folder.size()), *text, m_environment);
    const Values results = runtime.CallWithoutLimits(script, arguments);
    // Only the first result is handed on, and an empty Value if the script returns nothing.
    return results.empty() ? Value() : results[0];
}

std::string Driver::Report() {
    std::vector<std::string> views, texts = VisibleTexts();
    for (const Object* view : Views::Root().Children())
        if (view->Active()) views.push_back(view->Name);
    // Of 41 texts or more, 39 remain and the fortieth place holds the dots.
    if (texts.size() > ReportedTexts) {
        texts.resize(ReportedTexts);
        texts.back() = "...";
    }
    std::string report =
        fmt::format("  seed:   {}, at {}x{}, after {:.1f} s\n  screen: {}\n  views:  {}\n  texts:  {}\n",
                    m_options.seed, m_options.width, m_options.height, Time::Now(Clock::Real), Screen(),
                    Join(views, ", "), ReplaceAll(Join(texts, " | "), "\n", " "));
    const std::lock_guard lock(m_logMutex);
    for (const std::string& line : m_lastLines) report += "  log:    " + line + "\n";
    return report;
}

// Throws nothing itself: the error is kept for CheckLog, which raises it in the caller that steps
// or draws.
void Driver::Hear(Log::Level level, std::string_view text) {
    const std::lock_guard lock(m_logMutex);
    if (level == Log::Level::Info) fmt::print("{}\n", text);
    if (level == Log::Level::Error) m_errors.emplace_back(text);
    if (level == Log::Level::Error && m_firstError.empty()) m_firstError = text;
    m_lastLines.emplace_back(text);
    if (m_lastLines.size() > ReportedLogLines) m_lastLines.pop_front();
}

void Driver::CheckLog() {
    const std::lock_guard lock(m_logMutex);
    if (!m_options.allowErrors && !m_firstError.empty()) throw ScriptError("an error was logged: " + m_firstError);
}

// Empties the list, so each error is handed over once. m_firstError stays set, so where errors are
// not allowed the next CheckLog throws all the same.
Value Driver::TakeErrors() {
    const std::lock_guard lock(m_logMutex);
    const std::vector<std::string> errors = std::exchange(m_errors, {});
    return Value::NewTable(Values(errors.begin(), errors.end()));
}

void Driver::Step(int steps) {
    // The check before the loop catches what was logged since the last step, even when steps is 0.
    for (CheckLog(); steps > 0; --steps) {
        m_program.Step(false);
        CheckLog();
    }
}

void Driver::Draw() {
    m_program.Draw();
    CheckLog();
}

Vec2 Driver::PlaceOf(const std::string& what) const {
    const auto sighting = Sight(what);
    if (!sighting || sighting->reach != Reach::Tappable)
        throw ScriptError(fmt::format(R"(cannot tap "{}": {})", what, WhyNot(what, sighting)));
    return sighting->point;
}

void Driver::Tap(const std::string& what) {
    // The steps taken here can move or cover things, so the place is looked up only afterwards.
    LetScreenSettle();
    const Vec2 place = PlaceOf(what);
    TapAt(place.x, place.y);
}

void Driver::Hover(const std::string& what) {
    const auto sighting = Sight(what);
    // Less strict than Tap: something disabled can still be pointed at.
    if (!IsShown(sighting) || sighting->reach == Reach::Covered)
        throw ScriptError(fmt::format(R"(cannot point at "{}": {})", what, WhyNot(what, sighting)));
    HoverAt(sighting->point.x, sighting->point.y);
}

// With equal ends and no time, Drag makes no moves between press and release, which leaves a plain
// click.
void Driver::TapAt(float x, float y) {
    Drag(x, y, x, y, 0);
}

// As a player does, who looks before he presses.
void Driver::LetScreenSettle() {
    while (Views::IsResting()) Step();
}

void Driver::HoverAt(float x, float y) {
    Input::FeedPointer({x, y});
    Step();
}

void Driver::RightClick() {
    for (const bool down : {true, false}) {
        Input::FeedButton(MouseButton::Right, down);
        Step();
    }
}

void Driver::Drag(float x1, float y1, float x2, float y2, float seconds) {
    const Vec2 from{x1, y1}, to{x2, y2}, size = Window::CanvasSize();
    // Only the start has to lie on the canvas; a drag may end outside it.
    if (!Rect{0, 0, size.x, size.y}.Contains(from))
        throw ScriptError(fmt::format("{}, {} lies outside the canvas of {} by {}", x1, y1, size.x, size.y));
    LetScreenSettle();
    Draw();
    Input::FeedPointer(from);
    Input::FeedButton(MouseButton::Left, true);
    Step();
    // Two different points with 0 seconds still get one move, or the release would come at the
    // start. Equal points with some seconds hold the button down in place. In four steps from x 0
    // to 100 the pointer visits 25, 50, 75 and 100.
    for (int step = 1, steps = seconds > 0 || from != to ? StepsIn(seconds) : 0; step <= steps; ++step) {
        Input::FeedPointer(Lerp(from, to, static_cast<float>(step) / steps));
        Step();
    }
    Input::FeedButton(MouseButton::Left, false);
    Step();
}

void Driver::Wheel(float notches) {
    Input::FeedWheel(notches);
    Step();
}

void Driver::PressKey(const std::string& name, float seconds) {
    // The name is read before anything is fed, so an unknown key throws without leaving one
    // pressed.
    const Stroke stroke = StrokeNamed(name);
    if (stroke.key != Key::Escape) LetScreenSettle(); // that one works at once
    Input::FeedKey(stroke, true);
    Step(StepsIn(seconds));
    Input::FeedKey(stroke, false);
    Step();
}

void Driver::PressPad(const std::string& button, float seconds) {
    if (!m_pad) PlugInPad();
    LetScreenSettle();
    // Press answers false for a name it does not know, and the script fails before any time
    // passes.
    if (!m_pad->Press(button, true)) throw ScriptError("a gamepad has no button \"" + button + "\"");
    Step(StepsIn(seconds));
    m_pad->Press(button, false);
    Step();
}

// Unlike PressPad, this does not wait for the screen to settle. The stick goes back to the middle
// afterwards, or it would stay pushed in the steps that follow.
void Driver::PushStick(float right, float up, float seconds) {
    if (!m_pad) PlugInPad();
    m_pad->PushStick(right, up);
    Step(StepsIn(seconds));
    m_pad->PushStick(0, 0);
    Step();
}

// The game opens it in the next step.
void Driver::PlugInPad() {
    m_pad = std::make_unique<VirtualPad>();
    Step(2);
}

void Driver::Type(const std::string& text) {
    Input::FeedText(text);
    Step();
}

void Driver::Resize(int width, int height) {
    // The new size is kept in the options too, because Report reads it from there.
    Window::Resize(m_options.width = width, m_options.height = height);
    Step();
}

void Driver::Wait(float seconds) {
    Step(StepsIn(seconds));
}

void Driver::WaitFor(const Value& what, float limitSeconds) {
    if (!what.IsFunction() && !what.If<std::string>()) what.ThrowExpected("a text or a function");
    const auto hasCome = [&] {
        // A text has come when an element or a whole text of that name is shown, even covered or
        // disabled, or when it is a part of some visible text.
        if (!what.IsFunction()) return IsShown(Sight(what.Text())) || Sees(what.Text());
        const Values results = ScriptRuntime::Instance().CallWithoutLimits(what, {});
        return !results.empty() && results[0];
    };
    // The condition is tested before the first step and once more after the last. A limit of two
    // steps thus means three tests, and what is already there costs no step.
    for (int steps = StepsIn(limitSeconds); !hasCome(); Step()) {
        if (steps-- > 0) continue;
        if (what.IsFunction()) throw ScriptError(fmt::format("the condition did not come true in {} s", limitSeconds));
        throw ScriptError(fmt::format(R"(waited {} s for "{}": {})", limitSeconds, what.Text(),
                                      WhyNot(what.Text(), Sight(what.Text()))));
    }
}

bool Driver::Sees(const std::string& text) const {
    // An empty text would be found within every other, so the answer would mean nothing.
    if (text.empty()) throw ScriptError("the text is empty");
    return std::ranges::any_of(VisibleTexts(), [&](const std::string& seen) { return seen.find(text) != seen.npos; });
}

bool Driver::CanTap(const std::string& what) const {
    const auto sighting = Sight(what);
    return sighting && sighting->reach == Reach::Tappable;
}

// The name may belong to a text inside a button, so the objects are compared: the one pointed at
// has to be the element found at the place where a tap would land.
bool Driver::HasRing(const std::string& what) const {
    const auto sighting = Sight(what);
    const Ref<Object> ringed = Views::PointedAt();
    return ringed && sighting && sighting->reach == Reach::Tappable &&
           Views::ElementAt(sighting->point) == ringed.Get();
}

// Takes a path only, not a visible text, and reads hidden elements as well.
std::string Driver::TextOf(const std::string& path) const {
    Object* element = Views::Find(path);
    if (!element) throw ScriptError(fmt::format(R"(there is no element "{}")", path));
    return Views::Look(*element).text;
}

std::string Driver::Screen() const {
    return GameStatesManager::Instance().CurrentName();
}

void Driver::Shot(const std::string& name) {
    // Draws without the check that Draw makes, so that the picture is on the disk before CheckLog
    // throws.
    m_program.Draw();
    const std::string path = Files::Join(m_options.shots, name + ".png");
    Files::Replace(path, Window::Screenshot().EncodePng());
    fmt::print("picture: {}\n", path);
    CheckLog();
}

void Driver::Compare(const std::string& file) {
    constexpr int Width = 240, Height = 135, MostChanged = 8; // pixels
    m_program.Draw();
    const Bitmap seen = Window::Screenshot().Resized(Width, Height);
    const std::string known = Files::Join(m_folder, file),
                      shot = Files::Join(m_options.shots, "seen/" + Utility::FileNameOf(file));
    // Written before the comparison, since the message below names this picture as the one to
    // copy.
    Files::Replace(shot, seen.EncodePng());
    const std::optional<Bytes> before = Files::Read(known);
    // With no known picture all 32400 pixels count as changed, so the first run fails and tells
    // how to accept the new one. Up to 8 changed pixels pass.
    const int changed = before ? CountChanged(seen, Bitmap::Decode(*before)) : Width * Height;
    if (changed > MostChanged)
        throw ScriptError(fmt::format("{} of {} pixels differ. If the new look is right: cp {} {}", changed,
                                      Width * Height, shot, known));
}

Ref<Object> Driver::ShowSample(const std::string& path) {
    Frame::Reset();
    const Ref<Object> view = Template::BuildWithSamples(path, Views::Root());
    if (!view) throw ScriptError(fmt::format(R"(there is no template "{}")", path));
    // The view is handed over after its first step, and an error logged while building it is
    // thrown here.
    Step();
    return view;
}
