#include "engine/gfx/Window.h"

#include <SDL.h>

#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/gfx/Desktop.h"
#include "engine/gfx/InputMethod.h"
#include "engine/gfx/Painter.h"
#include "engine/gfx/RawKey.h"

namespace {

constexpr Uint32 UsedButtons = SDL_BUTTON_LMASK | SDL_BUTTON_MMASK | SDL_BUTTON_RMASK;

int ButtonOf(int button) {
    return button == SDL_BUTTON_RIGHT    ? InputEvent::RightButton
           : button == SDL_BUTTON_MIDDLE ? InputEvent::MiddleButton
                                         : InputEvent::LeftButton;
}

Key KeyOf(SDL_Keycode code) {
    switch (code) {
        case SDLK_AC_BACK:
            return Key::Back;
        case SDLK_KP_ENTER:
            return Key::Return;
        case SDLK_LEFT:
            return Key::Left;
        case SDLK_RIGHT:
            return Key::Right;
        case SDLK_UP:
            return Key::Up;
        case SDLK_DOWN:
            return Key::Down;
        case SDLK_HOME:
            return Key::Home;
        case SDLK_END:
            return Key::End;
        case SDLK_PAGEUP:
            return Key::PageUp;
        case SDLK_PAGEDOWN:
            return Key::PageDown;
        case SDLK_INSERT:
            return Key::Insert;
        default:
            break;
    }
    if (code >= SDLK_F1 && code <= SDLK_F12) return Key(int(Key::F1) + code - SDLK_F1);
    return code > 0 && code < 0x10000 ? Key(code) : Key::None;  // for example, the A key becomes Key('a')
}

// Where the cursor stands in an unfinished word. If SDL reports a negative `start`, the cursor is at the word's end.
int CursorOf(int start, int length) { return start < 0 ? INT_MAX : start + std::max(length, 0); }

// All windows share this InputMethod, because the desktop has only one.
InputMethod& TheInputMethod() {
    static InputMethod method;
    return method;
}

// Whether SDL reports all keys that the input method doesn't use. SDL 3 does, but SDL 2 doesn't. If SDL 3 runs behind
// the interface of SDL 2, the version's patch number is 50 or higher.
bool ReportsAllKeys() {
    SDL_version version;
    SDL_GetVersion(&version);
    return version.patch >= 50;
}

// Makes a mouse or touch event. x and y run from 0 to 1 over the window, from its upper left corner.
InputEvent PointerEvent(InputEvent::Kind kind, int pointer, float x, float y) {
    return {.kind = kind, .pointer = pointer, .position = glm::vec2(x, 1 - y) * glm::vec2(Screen::Size())};
}

InputEvent FromMouse(const SDL_Event& event, SDL_Window* window) {
    using Kind = InputEvent::Kind;
    const auto at = [window](Kind kind, int pointer, int x, int y) {
        int width, height;
        SDL_GetWindowSize(window, &width, &height);
        return PointerEvent(kind, pointer, (x + 0.5f) / float(std::max(width, 1)),
                            (y + 0.5f) / float(std::max(height, 1)));
    };
    if (event.type == SDL_MOUSEMOTION) {
        const Uint32 held = event.motion.state;
        const int pointer = held & SDL_BUTTON_LMASK   ? InputEvent::LeftButton
                            : held & SDL_BUTTON_RMASK ? InputEvent::RightButton
                            : held & SDL_BUTTON_MMASK ? InputEvent::MiddleButton
                                                      : InputEvent::LeftButton;
        return at(Kind::PointerMove, pointer, event.motion.x, event.motion.y);
    }
    if (event.type == SDL_MOUSEWHEEL) {
        int x, y;
        SDL_GetMouseState(&x, &y);
        InputEvent wheel = at(Kind::Wheel, InputEvent::LeftButton, x, y);
        wheel.amount = event.wheel.preciseY;  // already follows the system's setting for natural scrolling
        return wheel;
    }
    const bool isDown = event.type == SDL_MOUSEBUTTONDOWN;
    SDL_CaptureMouse(isDown ? SDL_TRUE : SDL_FALSE);  // a drag may leave the window
    return at(isDown ? Kind::PointerDown : Kind::PointerUp, ButtonOf(event.button.button), event.button.x,
              event.button.y);
}

// A bit mask of the mouse buttons that the game believes to be down.
uint32_t heldButtons = 0;

// After the window was minimised, SDL may fail to report a press. Returns such a missed press, or none.
std::optional<InputEvent> FindMissedPress(const SDL_Event& event, const InputEvent& told) {
    const bool isMotion = event.type == SDL_MOUSEMOTION;
    if (event.type == SDL_MOUSEWHEEL || (isMotion && !(event.motion.state & UsedButtons & ~heldButtons)))
        return std::nullopt;
    const uint32_t button = isMotion ? event.motion.state & UsedButtons & SDL_GetGlobalMouseState(nullptr, nullptr)
                                     : SDL_BUTTON(event.button.button);
    const bool isMissed = button & ~heldButtons && event.type != SDL_MOUSEBUTTONDOWN;
    heldButtons = event.type == SDL_MOUSEBUTTONUP ? heldButtons & ~button : heldButtons | button;
    if (!isMissed) return std::nullopt;
    InputEvent press = told;
    press.kind = InputEvent::Kind::PointerDown;
    return press;
}

// Gives each finger a number, starting with 0. `fingers[number]` is the device's id of the finger, or -1 if the number
// is free.
std::optional<InputEvent> FromFinger(const SDL_Event& event, std::vector<int64_t>& fingers) {
    using Kind = InputEvent::Kind;
    const int64_t id = event.tfinger.fingerId;
    auto place = std::find(fingers.begin(), fingers.end(), id);
    if (place == fingers.end()) {
        if (event.type != SDL_FINGERDOWN) return std::nullopt;
        place = std::find(fingers.begin(), fingers.end(), -1);
        if (place == fingers.end()) place = fingers.insert(place, id);
        *place = id;
    }
    const Kind kind = event.type == SDL_FINGERDOWN ? Kind::PointerDown
                      : event.type == SDL_FINGERUP ? Kind::PointerUp
                                                   : Kind::PointerMove;
    if (kind == Kind::PointerUp) *place = -1;
    return PointerEvent(kind, int(place - fingers.begin()), event.tfinger.x, event.tfinger.y);
}

}  // namespace

Window::Window() = default;

// Makes a window's size smaller if the window and its title bar don't fit on the desktop. Keeps the proportions.
static glm::ivec2 FitToDesktop(glm::ivec2 size) {
    SDL_Rect desktop;
    if (SDL_GetDisplayUsableBounds(0, &desktop) != 0) return size;
    const float scale = std::min({1.0f, float(desktop.w) / float(size.x), 0.92f * float(desktop.h) / float(size.y)});
    return glm::round(glm::vec2(size) * scale);
}

std::unique_ptr<Window> Window::Open(const Options& options) {
    SDL_SetHint(SDL_HINT_APP_NAME, options.title.c_str());  // shown in the system's volume control, for example
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");          // touches don't also arrive as mouse events
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // the click that raises the window is reported, too
    SDL_SetHint(SDL_HINT_IME_SHOW_UI, "1");
    SDL_SetHint(SDL_HINT_IME_SUPPORT_EXTENDED_TEXT, "1");  // long texts of the input method come in one event
    SDL_SetHint(SDL_HINT_ANDROID_TRAP_BACK_BUTTON, "1");
    SDL_SetHint(SDL_HINT_QUIT_ON_LAST_WINDOW_CLOSE, "0");
    if (options.offscreen) {
        SDL_SetHintWithPriority(SDL_HINT_VIDEODRIVER, "offscreen", SDL_HINT_OVERRIDE);
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");  // otherwise, Ctrl-C would become an event that nobody reads
    }
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
        LogError(std::string("No screen: ") + SDL_GetError());
        return nullptr;
    }
    // Without a desktop, SDL would silently choose its offscreen driver, and the game would run unseen.
    if (!options.offscreen && !SDL_GetHint(SDL_HINT_VIDEODRIVER) &&
        std::string_view(SDL_GetCurrentVideoDriver()) == "offscreen") {
        LogError("No screen: there is no desktop to open a window on");
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        return nullptr;
    }
    std::unique_ptr<Window> result(new Window);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 3);
    SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
    SDL_GL_SetAttribute(SDL_GL_DEPTH_SIZE, 0);
    const Uint32 flags = SDL_WINDOW_OPENGL | (options.offscreen ? 0 : SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    glm::ivec2 size(options.width, options.height);
    if (!options.offscreen) size = FitToDesktop(size);
    Desktop::Try([&] {
        result->window = SDL_CreateWindow(options.title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, size.x,
                                          size.y, flags);
        if (result->window) result->context = SDL_GL_CreateContext(result->window);
    });
    if (!result->context) {
        LogError(std::string("No graphics device: ") + SDL_GetError());
        return nullptr;
    }
    if (!options.offscreen) SDL_GL_SetSwapInterval(1);
    Desktop::SurviveDisconnect();
    result->painter = std::make_unique<Painter>(options.offscreen);
    SDL_StopTextInput();  // on some devices, text input is active from the start
    result->ReadSize();
    return result;
}

Window::~Window() {
    painter.reset();
    if (Desktop::IsGone()) return;  // SDL would wait forever for the desktop to close the window
    if (context) SDL_GL_DeleteContext(context);
    if (window) SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

void Window::ReadSize() {
    glm::ivec2 size;
    SDL_GL_GetDrawableSize(window, &size.x, &size.y);
    if (size != Screen::Size()) Screen::SetSize(size);
}

std::span<const InputEvent> Window::TakeEvents() {
    events.clear();
    TheInputMethod().Begin(events);
    SDL_Event event;
    while (!Desktop::IsGone() && SDL_PollEvent(&event)) Translate(event);
    TheInputMethod().Finish();
    if (Desktop::IsGone()) {
        painter.reset();
        events.clear();  // drops a Close event, which would ask whether to quit
        Add(InputEvent::Kind::Quit);
    }
    return events;
}

InputEvent& Window::Add(InputEvent::Kind kind) {
    events.emplace_back().kind = kind;
    return events.back();
}

void Window::Translate(const SDL_Event& event) {
    using Kind = InputEvent::Kind;
    switch (event.type) {
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            if (event.button.button > SDL_BUTTON_RIGHT) break;  // the buttons for the thumb do nothing
            [[fallthrough]];
        case SDL_MOUSEMOTION:
        case SDL_MOUSEWHEEL:
            events.push_back(FromMouse(event, window));
            if (const std::optional<InputEvent> press = FindMissedPress(event, events.back()))
                events.insert(events.end() - 1, *press);
            break;
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP:
            if (const std::optional<InputEvent> touch = FromFinger(event, fingers)) events.push_back(*touch);
            break;
        case SDL_KEYDOWN:
        case SDL_KEYUP: {
            if (event.type == SDL_KEYDOWN) TheInputMethod().ReleaseKey();
            InputEvent& added = Add(event.type == SDL_KEYDOWN ? Kind::KeyDown : Kind::KeyUp);
            added.key = KeyOf(event.key.keysym.sym);
            added.repeated = event.key.repeat != 0;
            added.shift = event.key.keysym.mod & KMOD_SHIFT;
            added.control = event.key.keysym.mod & (KMOD_CTRL | KMOD_GUI);
            added.alt = event.key.keysym.mod & KMOD_ALT;
            break;
        }
        case SDL_TEXTINPUT:
            TheInputMethod().Commit(event.text.text);
            break;
        case SDL_TEXTEDITING:
            TheInputMethod().Compose(event.edit.text, CursorOf(event.edit.start, event.edit.length));
            break;
        case SDL_TEXTEDITING_EXT:
            TheInputMethod().Compose(event.editExt.text, CursorOf(event.editExt.start, event.editExt.length));
            SDL_free(event.editExt.text);
            break;
        case SDL_SYSWMEVENT:
            if (ReportsAllKeys()) break;
            if (const std::optional<InputEvent> key = ReadRawKey(*event.syswm.msg)) TheInputMethod().OfferKey(*key);
            break;
        case SDL_WINDOWEVENT:
            if (event.window.event == SDL_WINDOWEVENT_SIZE_CHANGED) {
                ReadSize();
                Add(Kind::Resize);
            } else if (event.window.event == SDL_WINDOWEVENT_MINIMIZED) {
                SetPaused(true);
            } else if (event.window.event == SDL_WINDOWEVENT_RESTORED) {
                SetPaused(false);
            } else if (event.window.event == SDL_WINDOWEVENT_CLOSE) {
                Add(Kind::Close);
            } else if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) {
                focused = true;
            } else if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) {
                focused = false;
                TheInputMethod().Leave();
            }
            break;
        case SDL_APP_WILLENTERBACKGROUND:
            for (size_t i = 0; i < fingers.size(); ++i)  // their release will never be reported
                if (std::exchange(fingers[i], -1) != -1) Add(Kind::PointerCancel).pointer = int(i);
            SetPaused(true);
            break;
        case SDL_APP_DIDENTERFOREGROUND:
            SetPaused(false);
            break;
        case SDL_QUIT:
        case SDL_APP_TERMINATING:
            Add(Kind::Quit);
            break;
        default:
            break;
    }
}

void Window::SetPaused(bool isPaused) {
    if (std::exchange(paused, isPaused) == isPaused) return;
    Add(isPaused ? InputEvent::Kind::Pause : InputEvent::Kind::Resume);
    if (!isPaused) return;
    heldButtons = 0;                  // the Pause event ends all presses
    Desktop::AllowScreenSaver(true);  // during the pause; after the pause, Present sets this again
}

void Window::Present() {
    if (Desktop::IsGone()) return;
    // If sleepTimeout is -1 and the game has the focus, the screen stays on. Otherwise the desktop may dim the screen.
    Desktop::AllowScreenSaver(Device::Get().sleepTimeout != -1 || !focused);
    SDL_GL_SwapWindow(window);
}

void Window::Resize(int width, int height) { SDL_SetWindowSize(window, width, height); }

void Window::BeginTextInput(const Rect& area) {
    int width, height;
    SDL_GetWindowSize(window, &width, &height);
    const glm::vec2 scale = glm::vec2(width, height) / glm::vec2(Screen::Size());
    const SDL_Rect place{int(area.x * scale.x), height - int(area.Top() * scale.y), int(area.width * scale.x),
                         int(area.height * scale.y)};
    SDL_SetTextInputRect(&place);
    if (SDL_IsTextInputActive()) return;
    SDL_EventState(SDL_SYSWMEVENT, SDL_ENABLE);
    SDL_AddEventWatch(NoteControlKey, nullptr);
    SDL_StartTextInput();
}

void Window::EndTextInput() {
    TheInputMethod().Forget();
    SDL_StopTextInput();
    SDL_DelEventWatch(NoteControlKey, nullptr);
    SDL_EventState(SDL_SYSWMEVENT, SDL_DISABLE);
}

bool Window::IsKeyboardVisible() const { return SDL_IsScreenKeyboardShown(window); }

std::string Window::GetClipboard() const {
    std::unique_ptr<char, decltype(&SDL_free)> text(SDL_GetClipboardText(), SDL_free);
    return text ? text.get() : "";
}

void Window::SetClipboard(const std::string& text) { SDL_SetClipboardText(text.c_str()); }
