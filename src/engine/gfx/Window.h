// The game's window and its graphics device, or an offscreen surface where there is no screen. Input arrives as plain
// events, which code without a window can also create.
#pragma once

#include <span>

#include "engine/gfx/Screen.h"

// Printable keys have their lower-case character as their number.
enum class Key : int32_t {
    None = 0,
    Backspace = 8,
    Tab = 9,
    Return = 13,
    Back = 27,  // also Escape
    Space = 32,
    Delete = 127,
    Left = 0x10000,
    Right,
    Up,
    Down,
    Home,
    End,
    PageUp,
    PageDown,
    Insert,
    F1,
    F2,
    F3,
    F4,
    F5,
    F6,
    F7,
    F8,
    F9,
    F10,
    F11,
    F12
};

struct InputEvent {
    enum class Kind : uint8_t {
        PointerDown,
        PointerMove,
        PointerUp,      // has `pointer` and `position`, like PointerDown and PointerMove
        PointerCancel,  // only has `pointer`
        Wheel,          // has `position` and `amount`; `amount` is positive when the player scrolls up
        KeyDown,
        KeyUp,    // has `key`, `repeated`, `shift`, `control` and `alt`, like KeyDown
        Text,     // has `text`: finished characters
        Compose,  // has `text` (an input method's unfinished word) and `cursor`
        Resize,
        Pause,
        Resume,
        Close,  // the player closes the window
        Quit    // the game must end, for example because the computer shuts down
    };
    Kind kind;
    int pointer = 0;        // fingers are numbered from 0; the mouse is LeftButton, RightButton or MiddleButton
    glm::vec2 position{0};  // pixels from the lower left corner of the screen
    float amount = 0;
    Key key = Key::None;
    bool repeated = false, shift = false, control = false, alt = false;
    std::string text;
    int cursor = 0;  // the cursor's position in the `text` of a Compose event, in characters

    static constexpr int LeftButton = -1, RightButton = -2, MiddleButton = -3;
};

class Painter;

class Window {
public:
    struct Options {
        std::string title;
        int width = 720, height = 1280;
        bool offscreen = false;
    };
    // Opens the window. Null, with an error in the log, when there is no usable screen or graphics device.
    static std::unique_ptr<Window> Open(const Options& options);
    ~Window();

    // The events since the last call, in order. The span is valid until the next call.
    std::span<const InputEvent> TakeEvents();
    // Shows the finished picture.
    void Present();
    // Changes the size of the window or of the offscreen picture. Screen::Size changes at the next TakeEvents.
    void Resize(int width, int height);

    // During text input, keys produce Text and Compose events, and a phone shows its keyboard. `area` is the caret's
    // place, where the input method shows suggestions. Call this again when the caret moves.
    void BeginTextInput(const Rect& area);
    void EndTextInput();
    bool IsKeyboardVisible() const;

    std::string GetClipboard() const;
    void SetClipboard(const std::string& text);

private:
    Window();
    void Translate(const union SDL_Event& event);
    void ReadSize();
    void SetPaused(bool isPaused);
    InputEvent& Add(InputEvent::Kind kind);

    struct SDL_Window* window = nullptr;
    void* context = nullptr;
    std::unique_ptr<Painter> painter;
    bool paused = false, focused = false;
    std::vector<InputEvent> events;
    std::vector<int64_t> fingers;  // the device's finger ids, by InputEvent::pointer; -1 if the finger is up
};
