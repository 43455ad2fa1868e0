// The program: reads the command line, opens the window, and runs frames until the game ends.
#include <sys/stat.h>
#include <unistd.h>

#include <charconv>
#include <csignal>
#include <cstdio>
#include <ctime>
#include <filesystem>
#include <iostream>
#include <thread>

#include "core/collections/VtKeyGenerator.h"
#include "data/text/VtLanguage.h"
#include "data/text/VtString.h"
#include "engine/asset/Assets.h"
#include "engine/audio/Sound.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/device/FileWriting.h"
#include "engine/device/FolderLock.h"
#include "engine/device/Preferences.h"
#include "engine/gfx/Desktop.h"
#include "engine/gfx/Drawing.h"
#include "engine/gfx/Texture.h"
#include "engine/gfx/Window.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "engine/scene/MainThread.h"
#include "engine/ui/Touch.h"
#include "engine/ui/UIInput.h"
#include "game/devtools/LocalStart.h"
#include "game/startup/GameEnd.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "generated/enums/Ref_FreeBundleString.h"
#include "script/RunScript.h"
#include "standin/world/LocalWorld.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/common/VtUIMessageBox.h"

namespace {

constexpr const char* Title = "Velmora";
constexpr const char* Usage =
    "Options:\n"
    "  --data FOLDER   where the game and its servers keep their files\n"
#ifdef VT_DEVELOPMENT
    "  --scene NAME    starts with another scene, such as gallery (MainLogo)\n"
    "  --account NAME  who is logged in at the start: none, new (without a home), settled,\n"
    "                  known, rich, member (as last time),\n"
    "                  or local: starts at home, with the device's own player database in place of all servers\n"
    "  --language NAME ko, en or ja (ko)\n"
    "  --screen WxH    the size of a script's screen in pixels (720x1280)\n"
    "  --server PORT   plays on the standin_server of this port, beside others (standin/README.md)\n"
    "  --script FILE   plays a script without a screen; - reads it from the standard input (docs/scripts.md)\n"
#endif
    "  --shot FILE     needs no screen: writes a picture (PNG) and ends; without --data everything is new, and boxes\n"
    "                  are confirmed\n"
    "  --frames N      how many frames run before the picture (60)\n";

struct Options {
    std::string scene = "MainLogo";
    std::string data, account, language, shot, script, screen;
    int frames = 60;
    int server = 0;
};

bool ReadNumber(std::string_view text, int greatest, int& number) {
    const auto [end, error] = std::from_chars(text.begin(), text.end(), number);
    return error == std::errc() && end == text.end() && number >= 1 && number <= greatest;
}

bool IsLocal(const Options& options) {
#ifdef VT_DEVELOPMENT
    return options.account == "local";
#else
    return false;
#endif
}

// Reads the command line. Returns nullopt if the command line has a mistake.
std::optional<Options> ReadOptions(int count, char** words) {
    Options options;
    const std::map<std::string_view, std::string*> texts = {
#ifdef VT_DEVELOPMENT
        {"--account", &options.account}, {"--language", &options.language}, {"--scene", &options.scene},
        {"--script", &options.script},   {"--screen", &options.screen},
#endif
        {"--data", &options.data},       {"--shot", &options.shot}};
    const std::map<std::string_view, std::pair<int*, int>> numbers = {
#ifdef VT_DEVELOPMENT
        {"--server", {&options.server, UINT16_MAX}},
#endif
        {"--frames", {&options.frames, INT32_MAX}}};
    for (int i = 1; i < count; i += 2) {
        const std::string_view name = words[i], value = i + 1 < count ? words[i + 1] : "";
        if (value.empty()) return std::nullopt;
        const auto text = texts.find(name);
        const auto number = numbers.find(name);
        if (text != texts.end())
            *text->second = value;
        else if (number == numbers.end() || !ReadNumber(value, number->second.second, *number->second.first))
            return std::nullopt;
    }
    if (!options.account.empty() && !ReadAccount(options.account) && !IsLocal(options)) return std::nullopt;
    if (!options.language.empty() && !VtLanguage::FromCode(options.language)) return std::nullopt;
    return options;
}

// A temporary folder, deleted with this object. Its name is random, so that no other user can create it first and fill
// it with links to the player's files.
class FreshFolder {
public:
    FreshFolder() : path((std::filesystem::temp_directory_path() / "velmora-XXXXXX").string()) {
        if (!mkdtemp(path.data())) throw std::runtime_error("No temporary folder can be made: " + path);
        Files::UseFolders(path);
    }
    ~FreshFolder() { Files::DeleteFolder(path); }

private:
    std::string path;
};

// Answers each message box with OK after a second, since nobody can do so while a picture is taken.
void ConfirmBoxes() {
    static std::map<int32_t, int> frames;  // for how many frames each message box has been open, by the box's depth
    if (!VtUIGlobalCommon::IsInstancing()) return;
    for (const auto& [depth, box] : VtUIGlobalCommon::Boxes(VtUIGlobalCommon::Get()->GetMsgBox()))
        if (box && box->CurUIState() == VtUIWindow::UIState::Show && ++frames[depth] % 60 == 0) box->OnButtonOk();
}

// Runs frames of a fixed length, so that the result is the same on every machine. Saves the last frame as a picture.
bool TakeShot(const Options& options) {
    Workers::SetSynchronous(true);
    Drawing::SetOnDemand(true);
    for (int frame = 0; frame < options.frames && !Engine::IsQuitting(); ++frame) {
        Engine::Frame(1 / 60.0f);
        ConfirmBoxes();
    }
    if (Drawing::SaveScreen(options.shot)) return true;
    LogError("The picture could not be written: " + options.shot);
    return false;
}

void SetPaused(bool isPaused) {
    Engine::Pause(isPaused);
    Audio::SetPaused(isPaused);
    if (isPaused) {  // the system may kill a paused game without notice
        Preferences::Flush();
        Files::FinishWriting();
    } else {
        tzset();  // the time zone may have changed
    }
}

// Seconds since the computer was started, including those in which it slept.
double SecondsSinceBoot() {
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
}

// Call this after the computer has slept. The game then handles the sleep like a pause of the same length.
void MakeUpForSleep(double seconds) {
    Clock::TurnBack(seconds);  // backdates the pause to the moment when the computer fell asleep
    SetPaused(true);
    Clock::TurnBack(0);
    SetPaused(false);
}

// Asks the game to end. The game can't stay paused if it must first save or show a message box.
void EndGame(bool canStay) {
    GameEnd::Request(canStay);
    if (Engine::IsQuitting()) return;
    if (Engine::IsPaused()) SetPaused(false);
    if (!GameEnd::IsSaving()) Desktop::RaiseWindow();
}

void Play(Window& window) {
    using Time = std::chrono::steady_clock;
    constexpr double LongestFrame = 0.3;  // the most seconds that the game advances in one frame
    constexpr double ShortestSleep = 10;
    double last = SecondsSinceBoot();
    Time::time_point due = Time::now();
    while (!Engine::IsQuitting()) {
        // MakeUpForSleep must run before the game handles the events that arrive when the computer wakes up.
        const double now = SecondsSinceBoot(), seconds = now - std::exchange(last, now);
        if (seconds >= ShortestSleep && !Engine::IsPaused()) MakeUpForSleep(seconds);
        const std::span<const InputEvent> events = window.TakeEvents();
        if (Desktop::IsGone()) UIInput::window = nullptr;  // the game could hang if a text field used the lost window
        for (const InputEvent& event : events) {
            if (event.kind == InputEvent::Kind::Quit) EndGame(false);
            if (event.kind == InputEvent::Kind::Close) EndGame(true);
            if (event.kind == InputEvent::Kind::Pause && !GameEnd::IsSaving()) SetPaused(true);
            if (event.kind == InputEvent::Kind::Resume) SetPaused(false);
        }
        Touch::Feed(events);
        if (!Engine::IsPaused()) {
            Engine::Frame(float(std::min(seconds, LongestFrame)));
            window.Present();
        }
        // The next frame is due one interval after this frame was due, so that small delays don't add up.
        due = std::max(due + std::chrono::nanoseconds(1'000'000'000 / Engine::GetTargetFrameRate()), Time::now());
        std::this_thread::sleep_until(due);
    }
}

bool LoadFirstScene(const Options& options) {
#ifdef VT_DEVELOPMENT
    if (IsLocal(options)) return StartLocally(CONTENT_PACKS);
#endif
    return Engine::LoadSceneNow(options.scene);
}

bool Run(const Options& options, const std::string& servers, Window& window) {
    LocalWorld world(servers, CONTENT_PACKS);
    if (const std::optional<Account> account = ReadAccount(options.account)) world.LogIn(*account);
    if (options.server != 0) world.JoinServer(uint16_t(options.server));
    if (!options.shot.empty()) world.game.BypassNetwork();
    VtGlobalGameStatusMgr::Get();
    bool done = LoadFirstScene(options);
    if (!done)
        LogError("There is no scene " + options.scene);
    else if (options.shot.empty())
        Play(window);
    else
        done = TakeShot(options);
    Engine::Reset();
    return done;
}

// Whether files can be written in a folder. Makes the folder if it is missing.
bool CanWriteIn(const std::string& folder) {
    return Files::MakeFolder(folder) == FileResult::Done && access(folder.c_str(), W_OK | X_OK) == 0;
}

// Why the game can't start.
struct Problem {
    std::string logged;  // in English
    std::string told;    // in the player's language; if empty, `logged` is shown instead

    // Sets `told` to the built-in text for the reason. This works before the window is open.
    void Tell(Ref_FreeBundleString reason) {
        VtLanguage::CurrentLanguage = VtLanguage::StartLanguage;
        if (Assets::UseBuiltIn(CONTENT_PACKS "/builtin")) told = VtString::Get(reason);
        Engine::Reset();
    }
};

int Start(const Options& options, Problem& problem) {
    const LogReceiver console([&problem](const LogLine& line) {
        if (line.level != LogLevel::Log) WriteToStderr(line);
        if (line.level == LogLevel::Error) problem.logged = line.text;
    });
    VtLanguage::StartLanguage = VtLanguage::FromCode(options.language).value_or(VtLanguage::_Kor);
    const bool isShot = !options.shot.empty();
    std::optional<FreshFolder> fresh;
    if (!options.data.empty())
        Files::UseFolders(options.data);
    else if (isShot)
        fresh.emplace();
    const std::string servers = Files::Parent(Files::Folders().persistent) + "/servers";
    Files::MakeFolder(servers);
    chmod(servers.c_str(), 0700);  // otherwise another user could lock the folder and keep the game from starting
    std::optional<FolderLock> lock;
    try {
        lock.emplace(servers + "/players");
    } catch (const std::runtime_error&) {
        problem.Tell(Ref_FreeBundleString::Already_Running);
        throw;
    }
    if (const std::string& folder = Files::Folders().persistent; !CanWriteIn(folder)) {
        problem.Tell(Ref_FreeBundleString::Patch_Failed_Device);
        problem.told += "\n" + folder;
        throw std::runtime_error("The game's files can't be written: " + folder);
    }
    VtKeyGenerator::noteFile = Files::Folders().persistent + "/keys";
    Device::Get().platform = DevicePlatform::Android;  // this build uses the content and rules for Android

    std::unique_ptr<Window> window = Window::Open({.title = Title, .offscreen = isShot});
    if (!window) {
        problem.Tell(Ref_FreeBundleString::No_Graphics_Driver);
#ifdef VT_DEVELOPMENT
        if (!isShot)
            std::fputs("Without a screen, --account known --shot home.png --frames 900 draws a home.\n", stderr);
#endif
        return 1;
    }
    UIInput::window = window.get();
    Drawing::Install();
    Audio::Open(isShot);
    Assets::ProvideScenes();
    const bool isComplete = Assets::UseBuiltIn(CONTENT_PACKS "/builtin");
    if (!isComplete) LogError("The game's own files can't be read: " CONTENT_PACKS);
    if (const Ref<Texture> icon = Assets::Load<Texture>("Pictures/app_icon")) Desktop::SetIcon(*icon);
    const bool done = isComplete && Run(options, servers, *window);
    Preferences::Flush();
    Files::FinishWriting();
    Audio::Close();
    UIInput::window = nullptr;
    return done ? 0 : 1;
}

}  // namespace

int main(int count, char** words) {
    std::signal(SIGPIPE, SIG_IGN);  // so that writing to a closed connection or terminal doesn't end the game
    // When the terminal is closed, the game ends in the same way as after Ctrl-C. A game that was started with nohup
    // goes on.
    if (std::signal(SIGHUP, [](int) { std::raise(SIGTERM); }) == SIG_IGN) std::signal(SIGHUP, SIG_IGN);
    const std::optional<Options> options = ReadOptions(count, words);
    if (!options) {
        std::fputs(Usage, stderr);
        return 2;
    }
    Problem problem;
    int status = 1;
    try {
#ifdef VT_DEVELOPMENT
        if (!options->script.empty())
            return RunScript(
                       options->script,
                       {options->account, options->language, options->data, options->screen, uint16_t(options->server)},
                       std::cout)
                       ? 0
                       : 1;
#endif
        status = Start(*options, problem);
    } catch (const std::runtime_error& error) {
        problem.logged = error.what();
        std::fprintf(stderr, "%s\n", error.what());
    }
    // Shows the error in a window, too, because players who started the game with a click see no terminal.
    if (status != 0 && options->shot.empty() && options->script.empty())
        Desktop::ShowError(Title, problem.told.empty() ? problem.logged : problem.told, problem.logged);
    return status;
}
