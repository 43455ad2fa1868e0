/*
 * Sets up the client, the device and the servers around one folder, and moves the game forward
 * frame by frame. The constructor sets switches that hold for the whole process, and the
 * destructor turns them back. Launch starts the client, Close ends it, and the world outlives
 * both. Waiting goes through WaitUntil, which runs the frames, while IsAtRest tells whether the
 * game is still busy. Log lines come in through OnLog, possibly from other threads, so the error
 * lists and `spoiledBefore` are used under `errorMutex`.
 */
#include "script/ScriptedGame.h"

#include <malloc.h>

#include <filesystem>

#include "core/collections/VtKeyGenerator.h"
#include "core/files/VtUtilPath.h"
#include "core/state/VtGameStatus.h"
#include "engine/asset/Assets.h"
#include "engine/audio/Sound.h"
#include "engine/base/Random.h"
#include "engine/device/Files.h"
#include "engine/device/Http.h"
#include "engine/device/Preferences.h"
#include "engine/gfx/DeferredPictures.h"
#include "engine/gfx/Drawing.h"
#include "engine/gfx/Window.h"
#include "engine/scene/Clock.h"
#include "engine/scene/MainThread.h"
#include "engine/ui/Button.h"
#include "engine/ui/TouchPlayer.h"
#include "game/devtools/LocalStart.h"
#include "game/field/camera/CameraCtrl.h"
#include "game/field/camera/VtPanoramaManager.h"
#include "game/startup/content/PatchFiles.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "net/VtNetwork.h"
#include "script/GlobalState.h"
#include "script/ScriptEnd.h"
#include "script/Targets.h"
#include "script/TutorialGuides.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/common/VtUIMessageBox.h"

namespace {

constexpr glm::ivec2 ScreenSize{720, 1280};
constexpr int64_t StartTime = 1'780'282'800'000;  // Monday, 1 June 2026, at noon in Korea
constexpr double RestSeconds = 0.4;               // the game counts as idle after this time (longer than a double tap)
// The length of a frame in real time, rounded down to 33,333,333 ns.
constexpr std::chrono::nanoseconds FrameTime(int64_t(1e9 / 30));
// The limits after which Settle and RunToFirstInput stop waiting.
constexpr double SettleSeconds = 5, StartSeconds = 120;

// mkdtemp writes the final name over the six X in place, so `path` holds the real folder
// afterwards.
std::string MakeTemporaryFolder() {
    std::string path = (std::filesystem::temp_directory_path() / "velmora-XXXXXX").string();
    if (!mkdtemp(path.data())) throw std::runtime_error("No temporary folder can be made: " + path);
    return path;
}

// Keeps freed memory in the process. This makes the next start of the game more than twice as fast.
void KeepFreedMemory() {
    mallopt(M_MMAP_MAX, 0);
    mallopt(M_TRIM_THRESHOLD, INT32_MAX);
}

bool IsDownloadQuestion(const VtUIMessageBox& box) {
    return box.CurrentFreeBundleString() == Ref_FreeBundleString::Game_Update;
}

// The states before play in which the game may stand still because the player has to act. In other
// states, RunToFirstInput takes stillness for a pause in the start.
bool MayWaitForPlayer(eVtGameStatus status) {
    using enum eVtGameStatus;
    return status == Login || status == Login_Failed || status == Prologue || status == PlayingTutorial;
}

}  // namespace

// `isTemporary` is initialised before `folder`, as the class declares them in this order. It must
// be, because `given` is moved from afterwards.
ScriptedGame::ScriptedGame(std::string given, uint16_t serverPort)
    : isTemporary(given.empty()),
      isInRealTime(serverPort != 0),
      folder(isTemporary ? MakeTemporaryFolder() : std::move(given)) {
    KeepFreedMemory();
    Files::UseFolders(folder);
    VtKeyGenerator::noteFile = Files::Folders().persistent + "/keys";
    ResetGlobalState();
    Clock::Manual::End();
    // Only a temporary game begins at the fixed date. Files that stay may hold later times, and a
    // shared server runs on the real date.
    Clock::Manual::Begin(isTemporary && !isInRealTime ? Date::FromUnixMilliseconds(StartTime).Ticks()
                                                      : Clock::UtcTicks());
    Random::Generator().seed(1);
    Workers::SetSynchronous(true);
    Drawing::Install();
    Drawing::SetOnDemand(true);
    DeferredPictures::SetEnabled(true);
    Audio::Open(true);
    Screen::SetSize(ScreenSize);
    device.platform = DevicePlatform::Android;
    device.sdkLevel = 0;  // so that the game asks for no permissions
    ChoosePhoto("photo_garden.png");
    world.emplace(folder + "/servers", CONTENT_PACKS);
    if (!isInRealTime) {
        world->game.BypassNetwork();
    } else {
        HttpRequest::isConcurrent = true;
        // The proxy has to exist before the world joins, since the game connects to the proxy's
        // port and not to `serverPort` itself.
        proxy.emplace(serverPort);
        world->JoinServer(proxy->Port());
    }
}

// The order matters: the client ends first, then the servers, and the folder goes last because
// both are given paths inside it. Left to the member's own destructor, the world would end only
// after its folder was deleted.
ScriptedGame::~ScriptedGame() {
    Close();
    world.reset();
    ResetGlobalState();
    Drawing::SetOnDemand(false);
    DeferredPictures::SetEnabled(false);
    Workers::SetSynchronous(false);
    HttpRequest::isConcurrent = false;
    Clock::Manual::End();
    Files::PretendFreeSpace(std::nullopt);
    VtKeyGenerator::noteFile.clear();
    if (isTemporary) Files::DeleteFolder(folder);
}

void ScriptedGame::LogIn(Account account) {
    world->LogIn(account);
    if (account >= Account::Settled && isTemporary && !isLaunched) InstallContent();
}

// Installs the content in advance, since downloading and unpacking it would take most of a test's time.
void ScriptedGame::InstallContent() {
    const std::filesystem::path patch = world->PatchFolder();
    std::string document;
    // Without a readable patch list nothing is installed.
    if (Files::Read(patch / "Patch.xml", document) != FileResult::Done) return;
    const PatchFiles::PatchList list = PatchFiles::Read(document);
    Files::MakeFolder(VtUtil::pathForDocuments());
    for (const PatchInfo& info : list) {
        std::error_code ignored;  // if a link can't be made, the game downloads the file
        std::filesystem::create_symlink(CONTENT_PACKS "/" + std::string(info.FileName),
                                        VtUtil::pathForDocuments() + "/" + info.FileName, ignored);
    }
    PatchFiles::SaveLocalPatch(list);
    // The version is the name of the patch folder with a slash: a folder "patches/12" is saved as
    // "12/".
    PatchFiles::SaveLocalPatchVersion(patch.filename().string() + "/");
}

void ScriptedGame::Launch(const std::string& scene) {
    Close();
    // Set before the steps that can throw, so that Close also ends a client that started only
    // halfway.
    isLaunched = true;
    VtLanguage::StartLanguage = language;
    Assets::ProvideScenes();
    if (!Assets::UseBuiltIn(CONTENT_PACKS "/builtin")) throw ScriptFailure("the game's content is not built");
    VtGlobalGameStatusMgr::Get();
    if (isLocal) {
        StartLocally(CONTENT_PACKS);
        return;
    }
    if (!Engine::LoadSceneNow(scene)) throw ScriptFailure("there is no scene " + scene);
}

// Waits for a state that needs the player, confirms the download if that is the question, and
// waits again. Each round has the full StartSeconds.
void ScriptedGame::RunToFirstInput() {
    constexpr double PassingSeconds = 2;  // some screens close by themselves within this time
    double busyAt = Clock::UnscaledTime();
    const auto isWaiting = [&] {
        if (!IsAtRest()) busyAt = Clock::UnscaledTime();
        // The unbroken time at rest, since `busyAt` moves along while the game is busy.
        const double rested = Clock::UnscaledTime() - busyAt;
        if (rested < RestSeconds) return false;
        if (GetTopBox() || VtGameStatus::Get() == eVtGameStatus::Playing) return true;
        // Keeps `rested` from growing much past RestSeconds in states where the player has nothing
        // to do, so it can't reach PassingSeconds there. During a login, it grows to 2 seconds,
        // and then something to tap or a tutorial step must be there.
        if (!MayWaitForPlayer(VtGameStatus::Get())) busyAt = Clock::UnscaledTime();
        return rested >= PassingSeconds && (!Targets::ListTappable().empty() || !TutorialGuides::FindStep(0).empty());
    };
    while (WaitUntil(isWaiting, StartSeconds)) {
        const VtUIMessageBox* box = GetTopBox();
        if (!box || !IsDownloadQuestion(*box)) return;
        // The box has a button for each of its two layouts, and only the one in use is active.
        const Ref<Button> ok =
            box->m_Type1_Button_Ok->GetNode().IsActiveInScene() ? box->m_Type1_Button_Ok : box->m_Type2_Button_Ok;
        TouchPlayer().Tap(ok->GetNode());
        // Without this, the box that was just answered could count as a new question while it is
        // still there.
        busyAt = Clock::UnscaledTime();
    }
    throw ScriptFailure("the game did not come to wait for the player");
}

void ScriptedGame::Close() {
    // Makes a second call harmless, as when the destructor follows an explicit Close.
    if (!std::exchange(isLaunched, false)) return;
    Engine::Quit();
    Preferences::Flush();
    ResetGlobalState();
}

void ScriptedGame::StayAway(double seconds) {
    Close();
    Clock::Manual::MoveUtc(int64_t(seconds * Clock::TicksPerSecond));
    Clock::Manual::MoveRealTime(seconds);
    // Only servers in this program can follow the jump. A shared server keeps its own time.
    if (!proxy) world->game.line.Pass(seconds);
}

void ScriptedGame::Wait(double seconds) {
    WaitUntil([] { return false; }, seconds);
}

// Checks the condition before each frame and once after the last. Waiting 0.1 seconds runs 3
// frames and checks 4 times, and if the condition already holds, no frame runs.
bool ScriptedGame::WaitUntil(const std::function<bool()>& isDone, double seconds) {
    using Time = std::chrono::steady_clock;
    const std::chrono::nanoseconds idle = Time::now() - frameDue;  // how long the next frame is overdue
    // Catches up with the time that passed between two calls, for instance while a typed script
    // waited for its next line. A tick is 100 ns, so 2 seconds are 20,000,000 ticks. Before the
    // first frame, `frameDue` is zero and there is nothing to catch up with.
    if (isInRealTime && frameDue != Time::time_point() && idle > FrameTime) Clock::Manual::MoveUtc(idle.count() / 100);
    for (int64_t frames = std::llround(seconds / FrameSeconds); !isDone(); --frames) {
        if (isScriptStopped) throw ScriptEnd();
        if (frames <= 0 || Engine::IsQuitting()) return false;
        Engine::Frame(FrameSeconds);
        if (isInRealTime) std::this_thread::sleep_until(frameDue);
        // After a slow frame the schedule starts afresh, so that no burst of frames follows. If a
        // frame due at 0 ms ends at 50 ms, the next is due at 50 and not at 33.
        frameDue = std::max(frameDue + FrameTime, Time::now());
    }
    return true;
}

void ScriptedGame::Settle() {
    double busyAt = Clock::UnscaledTime();
    const auto hasRested = [&] {
        if (!IsAtRest()) busyAt = Clock::UnscaledTime();
        return Clock::UnscaledTime() - busyAt >= RestSeconds;
    };
    // Errors of a spoiled request stay excused until the game is back in play, at rest and without
    // a message box.
    if (!WaitUntil(hasRested, SettleSeconds) || GetTopBox() || !VtGameStatus::IsPlaying()) return;
    const std::lock_guard lock(errorMutex);
    // A fault that still waits for its request keeps the mark.
    if (spoiledBefore && !world->game.IsNextSpoiled()) spoiledBefore.reset();
}

// Moves the clocks forward. Then restarts the countdown to the panorama mode, which hides the interface from an idle
// player.
void ScriptedGame::Skip(double seconds) {
    const Ref<VtPanoramaManager> panorama = VtPanoramaManager::instance;
    // Switched off during the long frame, which would otherwise count as idle time and could start
    // the panorama.
    const bool wasWatching = panorama && std::exchange(panorama->StartPanorama, false);
    Engine::Frame(float(seconds));
    if (panorama && wasWatching) panorama->SetStartPanorama();
}

void ScriptedGame::Pause(double seconds) {
    Engine::Pause(true);
    Preferences::Flush();
    // The clocks move while the engine is paused, so no frame has to cover the whole span.
    Clock::Manual::MoveUtc(int64_t(seconds * Clock::TicksPerSecond));
    Clock::Manual::MoveRealTime(seconds);
    if (!proxy) world->game.line.Pass(seconds);
    Engine::Pause(false);
}

VtUIMessageBox* ScriptedGame::GetTopBox() {
    if (!VtUIGlobalCommon::IsInstancing() || Engine::IsQuitting()) return nullptr;
    const VtUIGlobalCommon::Boxes& boxes = VtUIGlobalCommon::Get()->GetMsgBox();
    // The boxes are ordered by key, and the last one is on top.
    return boxes.empty() ? nullptr : boxes.rbegin()->second.Get();
}

bool ScriptedGame::IsAtRest() {
    using enum VtUIWindow::UIState;
    for (const VtUIWindow* window : Engine::FindAll<VtUIWindow>())
        if (window->CurUIState() == ShowAction || window->CurUIState() == HideAction) return false;
    // An open box counts as rest even while requests or locks go on, since nothing may change
    // until it is answered. Windows in motion were ruled out before, so a box that is still
    // opening isn't tapped too early.
    if (GetTopBox() || !VtUIGlobalCommon::IsInstancing() || Engine::IsQuitting()) return true;
    if (CameraCtrl::instance && CameraCtrl::instance->IsMoving()) return false;
    const VtUIGlobalCommon& common = *VtUIGlobalCommon::Get();
    return !common.IsAnyGlobalInputLock() && !common.IsLoadingMode() && !VtNetwork::IsRequesting();
}

void ScriptedGame::ChangeLine(std::function<void(Line&)> change) {
    if (proxy)
        proxy->Change(std::move(change));
    else
        change(world->game.line);
}

bool ScriptedGame::ChoosePhoto(const std::string& name) {
    // Stays in force for "none", and also if the file can't be read.
    device.image = {PickedImage::Cancelled};
    if (name == "none") return true;
    const std::string offered = Files::Parent(CONTENT_PACKS) + "/images/" + name;
    // A picture in the images folder goes before a file of the same name elsewhere.
    const std::string& path = Files::Exists(offered) ? offered : name;
    PickedImage image{path};
    if (Files::Read(path, image.content) != FileResult::Done) return false;
    device.image = std::move(image);
    return true;
}

void ScriptedGame::SpoilNextRequest(StandInGameServer::Fault fault) {
    world->game.SpoilNext(std::move(fault));
    const std::lock_guard lock(errorMutex);
    // Keeps the oldest count if several requests are spoiled in a row. If 3 were spoiled before,
    // errors are excused once the count reaches 4.
    if (!spoiledBefore) spoiledBefore = world->game.CountSpoiled();
}

void ScriptedGame::AllowError(std::string words) {
    const std::lock_guard lock(errorMutex);
    allowedErrors.push_back(std::move(words));
}

std::vector<std::string> ScriptedGame::TakeErrors() {
    const std::lock_guard lock(errorMutex);
    return std::exchange(errors, {});
}

// Collects unexpected errors. After a request that was spoiled on purpose, errors are expected, but exceptions aren't.
void ScriptedGame::OnLog(const LogLine& line) {
    if (line.level == LogLevel::Log || line.level == LogLevel::Warning) return;
    const std::lock_guard lock(errorMutex);
    // While the fault hasn't struck yet, the two counts are equal and errors are still collected.
    if (line.level == LogLevel::Error && spoiledBefore && *spoiledBefore < world->game.CountSpoiled()) return;
    const auto isInLine = [&](const std::string& words) { return line.text.find(words) != line.text.npos; };
    if (std::ranges::none_of(allowedErrors, isInLine)) errors.emplace_back(line.text);
}

void ScriptedGame::OpenGraphics() {
    // The window is opened once, with the size that the screen has at that time.
    if (window) return;
    const glm::ivec2 size = Screen::Size();
    window = Window::Open({.title = "Velmora", .width = size.x, .height = size.y, .offscreen = true});
}

std::string ScriptedGame::WritePicture(const std::string& name) {
    OpenGraphics();
    // An absolute `name` replaces the folder, as joining paths does in the standard library.
    const std::string path = (std::filesystem::path(SHOTS_FOLDER) / name).string();
    if (!window || !Drawing::SaveScreen(path)) throw ScriptFailure("the picture can't be written to " + path);
    return path;
}
