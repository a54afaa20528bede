#include "app/Main.h"

#include "app/Configs.h"
#include "app/GameScreens.h"
#include "app/Ports.h"
#include "config/GlobalConfig.h"
#include "core/Folders.h"
#include "core/GameStatesManager.h"
#include "core/Movie.h"
#include "core/SoundController.h"
#include "core/pack/ResourcesManager.h"
#include "engine/Resources.h"
#include "engine/Workers.h"
#include "engine/draw/Camera.h"
#include "ui/front/LogoScenePanel.h"
#include "ui/front/SplashScreenPanel.h"
#include "ui/mods/Mods.h"
#include "ui/platform/Updates.h"
#include "ui/toolkit/MessageBox.h"
#include "world/GamePublic.h"

namespace {

// Shares of the splash's gauge.
constexpr float UnpackedShare = 0.5f, PackOpenShare = 0.55f;

void MakeSceneCamera() {
    auto& camera = Object::Create("SceneCamera", Object::Create("Scene Root")).AddComponent<Camera>();
    InputManager::Instance().SetSceneCamera(camera);
}

// The copy among the player's files tells other programs which version last ran here.
void RefreshVersionFile() {
    const std::string path = ResourcesManager::AssetBundleDir() + GlobalConfig::VersionConfigName;
    VersionInfo local;
    const auto text = Files::Read(path);
    if (text && local.LoadConfig(*text) && local.VersionCode >= GamePublic::Instance().Version.VersionCode) return;
    Workers::Run([path] { Files::Replace(path, Resources::BuiltIn()->ReadText("Version").value_or("")); });
}

void ShowUnpacking(float share) {
    SplashScreenPanel::ShowMessage(share < 1 ? "Loading..." : "");
    SplashScreenPanel::ShowProgress(share * UnpackedShare);
}

// Whatever fails on the way, the start goes on to a screen from which another MOD can be chosen.
Job Attempt(Job step, std::vector<std::string>& troubles) {
    try {
        co_await step;
    } catch (const std::exception& error) {
        Log::Error(troubles.emplace_back(std::string("启动时出错：") + error.what()));
    }
}

} // namespace

void Main::Created() {
    ConnectPorts();
    RegisterGameScreens();
    MakeSceneCamera();
    SoundController::Instance().Initialize();
    StartJob(this, StartUp());
}

void Main::LateStep() {
    Guarded("the current screen", [] { GameStatesManager::Instance().Update(); });
    InputManager::Instance().Update();
}

Job Main::StartUp() {
    co_await LogoScenePanel::Play();
    SplashScreenPanel::ShowProgress(0);
    co_await EndOfFrame(); // the first pixels come before any loading

    co_await Attempt(OpenMod(), m_troubles);
    co_await Attempt(ShowIntro(), m_troubles);
    Updates::CheckUpdateInStart();
    Updates::CheckNoticeInStart();

    if (m_workshop)
        GameStatesManager::Instance().ChangeState("MODEditorState");
    else
        Guarded("the first screen", EnterFirstScreen);
    SplashScreenPanel::Hide();
    std::erase(m_troubles, "");
    if (!m_troubles.empty()) MessageBox::Show(Join(m_troubles, "\n"));
}

Job Main::OpenMod() {
    GamePublic::Instance().GetVersion();
    Guarded("the version file", RefreshVersionFile);
    std::string notice;
    co_await Mods::OpenAtStart(&ShowUnpacking, notice);
    m_troubles.push_back(notice);
    SplashScreenPanel::ShowProgress(PackOpenShare);
    GameStatesManager::Instance().Prepare("StartMenuState"); // only now: the MOD may have pictures of its own

    if (const Outcome loaded = LoadConfigs(); !loaded.text.empty())
        m_troubles.push_back("模组「" + Folders::ModName() + "」有以下问题，可在「选择模组」中换用其他模组：\n" +
                             loaded.text);
    SplashScreenPanel::ShowProgress(1);
}

// Film and poem belong to the MOD, and play only if it has them.
Job Main::ShowIntro() {
    co_await Utility::PlayMovie("Movie/Start.mp4");
    const auto poem = Files::Read(Folders::Mod() + "poem.txt");
    if (poem) co_await SplashScreenPanel::ShowPoem(std::string(Trim(*poem)));
}
