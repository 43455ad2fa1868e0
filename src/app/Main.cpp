// The program: reads the command line, opens the window, and runs frames until the game ends.
#include <charconv>
#include <cstdio>
#include <thread>

#include "app/TestScene.h"
#include "engine/base/Log.h"
#include "engine/device/Files.h"
#include "engine/gfx/Drawing.h"
#include "engine/gfx/Window.h"
#include "engine/scene/Engine.h"

namespace {

constexpr const char* Usage =
    "Options:\n"
    "  --scene NAME    starts with another scene\n"
    "  --shot FILE     needs no screen: writes a picture (PNG) and ends\n"
    "  --frames N      how many frames run before the picture (60)\n";

struct Options {
    std::string scene = "Test";
    std::string shot;
    int frames = 60;
};

// None when the command line can't be understood.
std::optional<Options> ReadOptions(int count, char** words) {
    Options options;
    for (int i = 1; i < count; i += 2) {
        const std::string_view name = words[i], value = i + 1 < count ? words[i + 1] : "";
        if (value.empty()) return std::nullopt;
        if (name == "--scene") {
            options.scene = value;
        } else if (name == "--shot") {
            options.shot = value;
        } else if (name == "--frames") {
            const auto [end, error] = std::from_chars(value.begin(), value.end(), options.frames);
            if (error != std::errc() || end != value.end() || options.frames < 1) return std::nullopt;
        } else {
            return std::nullopt;
        }
    }
    return options;
}

// Frames of one length, as fast as they can be computed: the same picture on every machine.
bool TakeShot(const Options& options) {
    for (int frame = 0; frame < options.frames && !Engine::IsQuitting(); ++frame) Engine::Frame(1 / 60.0f);
    const glm::vec2 size(Screen::Size());
    Ref<Texture> picture = Drawing::ReadScreen({0, 0, size.x, size.y});
    const std::string bytes = picture ? picture->EncodePng() : "";
    if (!bytes.empty() && Files::Write(options.shot, bytes) == FileResult::Done) return true;
    LogError("The picture could not be written: " + options.shot);
    return false;
}

void Play(Window& window) {
    using Time = std::chrono::steady_clock;
    constexpr float LongestFrame = 0.3f;  // after a standstill the game goes on where it was
    Time::time_point last = Time::now();
    while (!Engine::IsQuitting()) {
        for (const InputEvent& event : window.TakeEvents()) {
            if (event.kind == InputEvent::Kind::Quit) Engine::Quit();
            if (event.kind == InputEvent::Kind::Pause) Engine::Pause(true);
            if (event.kind == InputEvent::Kind::Resume) Engine::Pause(false);
        }
        const Time::time_point now = Time::now();
        const float seconds = std::chrono::duration<float>(now - last).count();
        last = now;
        if (!Engine::IsPaused()) {
            Engine::Frame(std::min(seconds, LongestFrame));
            window.Present();
        }
        // The screen's own rhythm does the last two milliseconds.
        const auto length = std::chrono::microseconds(1'000'000 / Engine::GetTargetFrameRate() - 2000);
        std::this_thread::sleep_until(now + length);
    }
}

}  // namespace

int main(int count, char** words) {
    const std::optional<Options> options = ReadOptions(count, words);
    if (!options) {
        std::fputs(Usage, stderr);
        return 2;
    }
    std::unique_ptr<Window> window = Window::Open({.title = "Velmora", .offscreen = !options->shot.empty()});
    if (!window) return 1;
    Drawing::Install();
    Engine::DefineScene("Test", FillTestScene);
    bool done = Engine::LoadSceneNow(options->scene);
    if (!done) {
        LogError("There is no scene " + options->scene);
    } else if (options->shot.empty()) {
        Play(*window);
    } else {
        done = TakeShot(*options);
    }
    Engine::Reset();
    return done ? 0 : 1;
}
