#include "app/Main.h"

#include "app/Configs.h"
#include "app/GameScreens.h"
#include "app/Ports.h"
#include "app/StartGuard.h"
#include "app/StartTroubles.h"
#include "config/GlobalConfig.h"
#include "core/FileTools.h"
#include "core/Folders.h"
#include "core/GameStatesManager.h"
#include "core/Movie.h"
#include "core/SoundController.h"
#include "core/TimerManager.h"
#include "core/pack/ResourcesManager.h"
#include "engine/Preferences.h"
#include "engine/Resources.h"
#include "engine/Untrusted.h"
#include "engine/Workers.h"
#include "engine/draw/Camera.h"
#include "engine/input/Input.h"
#include "engine/view/Views.h"
#include "ui/front/LogoScenePanel.h"
#include "ui/front/SplashScreenPanel.h"
#include "ui/mods/Mods.h"
#include "ui/platform/Updates.h"
#include "ui/toolkit/ClickTrackController.h"
#include "world/GamePublic.h"

namespace {

// Shares of the splash's gauge.
constexpr float UnpackedShare = 0.5f, PackOpenShare = 0.55f;

void MakeSceneCamera() {
    auto& camera = Object::Create("SceneCamera", Object::Create("Scene Root")).AddComponent<Camera>();
    InputManager::Instance().SetSceneCamera(camera);
    InputManager::Instance().SetEnable(true);
}

// Only the game's own views go on, below a root that no script has hidden or moved.
void RenewScene() {
    const Ref<Object> formerViews = Views::Root();
    formerViews->Name.clear();
    const UIManager& views = UIManager::Instance();
    for (const std::string& path : views.m_dicUIView.Keys())
        if (const Ref<Object> view = views.GetView(path); view && !Untrusted::HasMade(*view))
            view->SetParent(Views::Root());
    const std::vector<Ref<Object>> roots(Scene::Roots().begin(), Scene::Roots().end());
    for (const Ref<Object>& root : roots)
        if (root && (root == formerViews || root->Name == "Scene Root" || Untrusted::HasMade(*root))) root->Destroy();
    MakeSceneCamera();
}

// The copy among the player's files tells other programs which version last ran here.
void RefreshVersionFile() {
    const std::string path = ResourcesManager::AssetBundleDir() + GlobalConfig::VersionConfigName;
    VersionInfo local;
    const auto text = Files::Read(path);
    if (text && local.LoadConfig(*text) && local.VersionCode >= GamePublic::Instance().Version.VersionCode) return;
    const std::string own = Resources::BuiltIn()->ReadText("Version").value_or("");
    Workers::Run([path, own] { Files::Replace(path, own); });
}

void ShowUnpacking(float share) {
    SplashScreenPanel::ShowMessage(share < 1 ? "Loading..." : "");
    SplashScreenPanel::ShowProgress(share * UnpackedShare);
}

Job OpenMod(bool filmFollows) {
    std::string notice;
    co_await StartGuard::Begin(notice);
    StartTroubles::Instance().Add(std::exchange(notice, {}));
    co_await Mods::OpenAtStart(&ShowUnpacking, notice);
    StartTroubles::Instance().Add(notice);
    StartGuard::MeetMod(); // before its scripts can prevent that
    SplashScreenPanel::ShowProgress(PackOpenShare);
    // Only now: the MOD may have pictures of its own. A film would drop them.
    if (!filmFollows) GameStatesManager::Instance().Prepare("StartMenuState");

    const Outcome loaded = LoadConfigs();
    StartTroubles::Instance().Add(loaded.text.starts_with(OwnScriptsLostText) ? loaded.text : Mods::WithAdvice(loaded));
    SplashScreenPanel::ShowProgress(1);
}

constexpr const char* LogoSeenKey = "LogoOfVersion";

bool IsFirstOfVersion() {
    return Preferences::GetInt(LogoSeenKey) != GamePublic::Instance().Version.VersionCode;
}

// Whole at the first start of a version, later only a glimpse.
Job ShowLogo(bool isFirst) {
    co_await LogoScenePanel::Play(isFirst);
    if (!isFirst) co_return;
    Preferences::SetInt(LogoSeenKey, GamePublic::Instance().Version.VersionCode);
    Preferences::Save();
}

// The key that has ended one thing must not also end the next, nor count as "back" on the first screen.
Job LetKeyPass() {
    if (Input::AnyWentDown()) co_await NextFrame();
}

// A text of megabytes would hold the start for a minute.
std::string ReadPoem() {
    constexpr size_t LongestBytes = 16 << 10;
    return std::string(
        Trim(Utility::ReadUpTo(LongestBytes, Files::InAnyCase(Folders::Mod() + "poem.txt")).value_or("")));
}

// At each start the MOD's own; else, at a player's first, the game's.
std::string PoemDue(bool orTheGames) {
    constexpr const char* HeardKey = "PoemHeard";
    const std::string poem = ReadPoem();
    if (!poem.empty() || !orTheGames || Preferences::GetInt(HeardKey)) return poem;
    Preferences::SetInt(HeardKey, 1);
    Preferences::Save();
    return Resources::BuiltIn()->ReadText("Config/Language/Poem").value_or("");
}

// At each start: the MOD's own, else the game's.
Job ShowFilm(bool orTheGames) {
    GamePublic& game = GamePublic::Instance();
    if (!game.IsShowFilm || std::exchange(game.IsPlayAnim, true)) co_return;
    co_await LetKeyPass();
    co_await Utility::PlayMovie("Movie/Start.mp4", orTheGames);
}

Job ShowPoem(bool orTheGames) {
    co_await LetKeyPass();
    if (const std::string poem = PoemDue(orTheGames); !poem.empty()) co_await SplashScreenPanel::ShowPoem(poem);
}

// Whatever fails on the way, the start goes on to a screen from which another MOD can be chosen.
Job Attempt(Job step) {
    try {
        co_await step;
    } catch (const std::exception& error) {
        Log::Error(error.what());
        StartTroubles::Instance().Add(std::string("启动时出错：") + error.what());
    }
}

} // namespace

void Main::Created() {
    ConnectPorts();
    RegisterGameScreens();
    MakeSceneCamera();
    ModPorts::Instance().RenewScene = &RenewScene;
    TimerManager::Instance(); // now, or it might be some script's
    Object::Create("ClickTrack").AddComponent<ClickTrackController>();
    SoundController::Instance().Initialize();
    StartJob(this, StartUp());
}

void Main::LateStep() {
    Guarded("the current screen", [] { GameStatesManager::Instance().Update(); });
    InputManager::Instance().Update();
    const std::string screen = GameStatesManager::Instance().CurrentName();
    if (std::exchange(m_screen, screen) != screen) Views::Rest(Views::SurpriseSeconds);
    if (const int changes = Folders::ModChanges(); std::exchange(m_modChanges, changes) != changes)
        StartGuard::MeetMod();
}

Job Main::StartUp() {
    GamePublic& game = GamePublic::Instance();
    game.GetVersion();
    game.ReadOptions();
    if (m_logo) co_await Attempt(ShowLogo(!m_workshop && IsFirstOfVersion()));
    SplashScreenPanel::ShowProgress(0);
    co_await EndOfFrame(); // the first pixels come before any loading

    Guarded("the version file", RefreshVersionFile);
    const bool filmFollows = m_logo && game.IsShowFilm;
    if (!m_workshop) co_await Attempt(OpenMod(filmFollows));
    co_await Attempt(ShowFilm(m_logo));
    if (filmFollows) GameStatesManager::Instance().Prepare("StartMenuState");
    if (!m_workshop) co_await Attempt(ShowPoem(m_logo));
    co_await LetKeyPass();
    Updates::CheckUpdateInStart();
    Updates::CheckNoticeInStart();

    if (m_workshop)
        GameStatesManager::Instance().ChangeState("MODEditorState");
    else
        Guarded("the first screen", EnterFirstScreen);
    SplashScreenPanel::Hide();
    co_await EndOfFrame(); // a damaged picture shows only when it is drawn
    StartTroubles::Instance().Tell();
    if (!m_workshop) StartGuard::Watch();
}
