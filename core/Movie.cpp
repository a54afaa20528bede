/*
 * Finds a film and shows it over the window with its sound, paced by the real clock. PlayMovie
 * builds the view, starts PlayAndClose as a job of its panel and waits until the view is gone. The
 * end of the film, an error and a key press all lead there in one way, by destroying the panel's
 * object. Workers open the film and decode its pictures; the job puts each result on the screen.
 */
#include "core/Movie.h"

#include "core/Folders.h"
#include "core/SoundController.h"
#include "engine/Frame.h"
#include "engine/draw/Window.h"
#include "engine/film/Film.h"
#include "engine/input/Input.h"
#include "engine/view/Elements.h"
#include "engine/view/Image.h"
#include "engine/view/Template.h"
#include "engine/view/Views.h"

namespace {

// A picture arrives at the end of the step after the one that asked for it, and is drawn in the next.
constexpr double SecondsUntilDrawn = 2 * Frame::StepSeconds;

class MoviePanel : public Component {
public:
    Ref<Image> m_picture;

    Job PlayAndClose(std::string path) {
        try {
            co_await Play(path);
        } catch (const std::exception& error) {
            Log::Error("无法播放影片 " + path + "：" + error.what());
        }
        Owner().Destroy();
    }

private:
    Job Play(std::string path) {
        std::optional<Film> film;
        SoundClip sound;
        const bool isMute = SoundController::Instance().isMusicMute;
        co_await InWorker([&] {
            film.emplace(path);
            // When muted, the clip stays empty and the sound track is not read at all.
            if (!isMute) sound = Film::ReadSound(path);
        });

        m_voice.emplace(std::make_shared<SoundClip>(std::move(sound)));
        m_voice->Sound(1);
        // The clock starts after loading, so a slow start skips no pictures.
        for (const double start = Time::Now(Clock::Real); !film->IsOver();) {
            co_await EndOfFrame(); // the worker gets the pause between two steps
            // Asks for the picture that will be due when it is drawn. With steps of 0.02 s, a
            // request at 5.00 s is for 5.04 s. Slow decoding thus drops pictures instead of
            // falling behind the sound.
            const double second = Time::Now(Clock::Real) - start + SecondsUntilDrawn;
            const Vec2 pixels = Window::CanvasSize() * Window::PixelsPerUnit();
            std::optional<Bitmap> picture;
            co_await InWorker([&] { picture = film->PictureAt(second, pixels); });
            // Without a picture for this moment the last one stays up.
            if (!picture) continue;
            m_picture->SetPicture(nullptr); // so that there are never three
            Picture::DropUnused();          // nor what workers have decoded for the next screen meanwhile
            m_picture->SetPicture(Picture::FromBitmap(*picture));
        }
        // Gives the last picture time to be drawn before the panel closes.
        co_await Seconds(SecondsUntilDrawn, Clock::Real);
    }

    void Step() override {
        if (m_voice) m_voice->Sound(1);
        if (Input::AnyWentDown()) Owner().Destroy();
    }
    void Destroyed() override { m_voice.reset(); }

    std::optional<Voice> m_voice;
};
ELEMENTS(MoviePanel, m_picture)
COMPONENT(MoviePanel)

std::optional<std::string> FindMovie(const std::string& path, bool orTheGames) {
    if (!Files::StaysInside(path)) return std::nullopt;
    const std::string own = Files::InAnyCase(Folders::Mod() + path);
    // Without a MOD, Folders::Mod() is the root of the user data, which is not searched for films.
    if (!Folders::ModName().empty() && Files::Exists(own)) return own;
    const std::string shipped = Files::Join(Files::ProgramFolder(), path);
    return orTheGames && Files::Exists(shipped) ? std::optional(shipped) : std::nullopt;
}

} // namespace

Job Utility::PlayMovie(std::string path, bool orTheGames) {
    const auto file = FindMovie(path, orTheGames);
    const Ref<Object> view = file ? Template::Build("Prefabs/UI/Movie", Views::Root()) : nullptr;
    if (!view) co_return;
    MoviePanel* panel = view->Get<MoviePanel>();
    // The job takes the path by value, so it does not depend on `file`.
    StartJob(panel, panel->PlayAndClose(*file));
    while (view) co_await NextFrame();
}
