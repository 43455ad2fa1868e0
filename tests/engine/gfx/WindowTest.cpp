// Tests how the window translates SDL's events for the game.
#include <gtest/gtest.h>
#include <SDL.h>

#include "engine/device/Device.h"
#include "engine/gfx/Drawing.h"
#include "engine/gfx/Window.h"
#include "engine/scene/Engine.h"

namespace {

// The tests put events into SDL's own queue, and TakeEvents returns them translated. No real input
// is needed.
class WindowEvents : public testing::Test {
protected:
    void SetUp() override {
        window = Window::Open({.title = "Test", .width = 200, .height = 100, .offscreen = true});
        ASSERT_TRUE(window);
        // Opening a window causes events of its own. They are dropped here, so that the tests can
        // count what they get.
        window->TakeEvents();
    }

    // SDL gives the position of a finger as a fraction of the window, from 0 to 1, with y pointing
    // down.
    static void PushFinger(Uint32 type, int64_t id, float x, float y) {
        SDL_Event event{.type = type};
        event.tfinger.fingerId = id;
        event.tfinger.x = x;
        event.tfinger.y = y;
        SDL_PushEvent(&event);
    }

    std::unique_ptr<Window> window;
};

// SDL's finger ids can be any numbers, while the game gets the lowest free pointer number. Finger
// 71 becomes 0 and 35 becomes 1. When 71 is lifted, 0 is free again and goes to 72.
TEST_F(WindowEvents, FingersKeepTheirNumbers) {
    PushFinger(SDL_FINGERDOWN, 71, 0.5f, 0.1f);
    PushFinger(SDL_FINGERDOWN, 35, 0.25f, 1);
    PushFinger(SDL_FINGERUP, 71, 0.5f, 0.1f);
    PushFinger(SDL_FINGERMOTION, 35, 0, 0.5f);
    PushFinger(SDL_FINGERMOTION, 99, 0, 0);  // this finger never touched the screen
    PushFinger(SDL_FINGERDOWN, 72, 0, 0);
    SDL_Event background{.type = SDL_APP_WILLENTERBACKGROUND};
    SDL_PushEvent(&background);
    // The second event must add nothing, because the game is already paused. Only one Pause is
    // expected.
    SDL_PushEvent(&background);

    using enum InputEvent::Kind;
    // Positions are in pixels with y pointing up. In a window of 200 x 100, (0.5, 0.1) becomes
    // (100, 90). On the way into the background, both fingers that are still down are cancelled
    // before the pause.
    struct Wanted {
        InputEvent::Kind kind;
        int pointer;
        glm::vec2 position;
    } wanted[] = {{PointerDown, 0, {100, 90}}, {PointerDown, 1, {50, 0}},  {PointerUp, 0, {100, 90}},
                  {PointerMove, 1, {0, 50}},   {PointerDown, 0, {0, 100}}, {PointerCancel, 0, {0, 0}},
                  {PointerCancel, 1, {0, 0}},  {Pause, 0, {0, 0}}};
    const std::span<const InputEvent> events = window->TakeEvents();
    // Stops the test if the number is wrong, because the loop uses the same index for both lists.
    ASSERT_EQ(events.size(), std::size(wanted));
    for (size_t i = 0; i < events.size(); ++i) {
        EXPECT_EQ(events[i].kind, wanted[i].kind) << i;
        EXPECT_EQ(events[i].pointer, wanted[i].pointer) << i;
        EXPECT_LT(glm::distance(events[i].position, wanted[i].position), 0.01f) << i;
    }
}

// The screen may not dim while the window has the focus and the timeout is -1. Other timeouts, or
// losing the focus, allow it again. The expected value changes from each row to the next, so a
// window that does nothing can't pass.
TEST_F(WindowEvents, TheScreenStaysOnWhileTheGameAsksForIt) {
    const int32_t before = Device::Get().sleepTimeout;
    constexpr auto Focused = SDL_WINDOWEVENT_FOCUS_GAINED, Left = SDL_WINDOWEVENT_FOCUS_LOST;
    const std::tuple<SDL_WindowEventID, int32_t, SDL_bool> cases[] = {
        {Left, -1, SDL_TRUE},  // some versions of SDL give a new window the focus, so the test first takes it away
        {Focused, -1, SDL_FALSE}, {Focused, -2, SDL_TRUE}, {Focused, -1, SDL_FALSE}, {Focused, 60, SDL_TRUE},
        {Focused, -1, SDL_FALSE}, {Left, -1, SDL_TRUE},    {Focused, -1, SDL_FALSE}};
    for (const auto& [change, timeout, mayDim] : cases) {
        SDL_Event event{.type = SDL_WINDOWEVENT};
        event.window.event = Uint8(change);
        SDL_PushEvent(&event);
        window->TakeEvents();
        // The timeout is set after the events were taken, so Present has to notice the change.
        Device::Get().sleepTimeout = timeout;
        window->Present();
        EXPECT_EQ(SDL_IsScreenSaverEnabled(), mayDim) << change << " " << timeout;
    }
    // The device is shared with other tests, so its setting is put back.
    Device::Get().sleepTimeout = before;
}

TEST_F(WindowEvents, MouseKeysAndTextsBecomeEvents) {
    SDL_Event press{.type = SDL_MOUSEBUTTONDOWN};
    press.button.button = SDL_BUTTON_RIGHT;
    press.button.x = 10, press.button.y = 20;
    SDL_PushEvent(&press);
    SDL_Event key{.type = SDL_KEYDOWN};
    key.key.keysym.sym = SDLK_ESCAPE;
    key.key.keysym.mod = KMOD_LSHIFT;
    SDL_PushEvent(&key);
    SDL_Event compose{.type = SDL_TEXTEDITING_EXT};
    // Whoever receives this kind of event has to release the text with SDL_free, so it must come
    // from SDL's allocator and can't be a literal.
    compose.editExt.text = SDL_strdup("하");
    const bool takesTexts = SDL_PushEvent(&compose) == 1;  // SDL 2 on top of SDL 3 refuses a pushed text event

    const std::span<const InputEvent> events = window->TakeEvents();
    ASSERT_EQ(events.size(), takesTexts ? 3u : 2u);
    EXPECT_EQ(events[0].pointer, InputEvent::RightButton);
    // A mouse position means the middle of a pixel, and y is turned over: 10 + 0.5 and 100 - 20 -
    // 0.5.
    EXPECT_EQ(events[0].position, glm::vec2(10.5f, 79.5f));
    // The Escape key and the Back key are the same to the game.
    EXPECT_EQ(events[1].key, Key::Back);
    EXPECT_TRUE(events[1].shift && !events[1].control);
    if (!takesTexts) return;
    EXPECT_EQ(events[2].kind, InputEvent::Kind::Compose);
    EXPECT_EQ(events[2].text, "하");
    // The events were handed out once and must not come again. The span doesn't own its events, so
    // this call comes after they were last used.
    EXPECT_TRUE(window->TakeEvents().empty());
}

// Neither pressing nor releasing these buttons may reach the game, not even as another button.
TEST_F(WindowEvents, TheMousesThumbButtonsDoNothing) {
    for (const Uint8 button : {SDL_BUTTON_X1, SDL_BUTTON_X2})
        for (const Uint32 type : {SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP}) {
            SDL_Event event{.type = type};
            event.button.button = button;
            SDL_PushEvent(&event);
        }
    EXPECT_TRUE(window->TakeEvents().empty());
}

TEST_F(WindowEvents, TheWheelFollowsTheSystemsNaturalScrolling) {
    SDL_Event wheel{.type = SDL_MOUSEWHEEL};
    wheel.wheel.preciseY = -2;  // the system has already reversed this number
    wheel.wheel.direction = SDL_MOUSEWHEEL_FLIPPED;
    SDL_PushEvent(&wheel);
    const std::span<const InputEvent> events = window->TakeEvents();
    ASSERT_EQ(events.size(), 1u);
    // The flipped direction must not reverse the number a second time, which would give 2.
    EXPECT_EQ(events[0].amount, -2);
}

TEST_F(WindowEvents, TheScreenTakesTheWindowsSize) {
    EXPECT_EQ(Screen::Size(), glm::ivec2(200, 100));
    // This makes the safe area narrower than the screen. The new size must replace it with the
    // whole screen, since the old margins no longer fit.
    Screen::SetSafeArea({0, 0, 180, 100});
    window->Resize(300, 400);
    const std::span<const InputEvent> events = window->TakeEvents();
    ASSERT_FALSE(events.empty());
    // Resizing can cause other events first, so only the last one is checked.
    EXPECT_EQ(events.back().kind, InputEvent::Kind::Resize);
    EXPECT_EQ(Screen::Size(), glm::ivec2(300, 400));
    EXPECT_EQ(Screen::SafeArea(), (Rect{0, 0, 300, 400}));

    Node& node = Node::Create("Camera");
    node.Add<Camera>().background = {1, 0, 0, 1};
    Drawing::Frame();
    // This corner lies outside the old size of 200 x 100. It is red only if the area for drawing
    // has grown too.
    EXPECT_EQ(Drawing::ReadScreen({299, 399, 1, 1})->Read()[0], Color32(255, 0, 0));
    // The fixture doesn't clear the scene, so this test removes its camera itself.
    Engine::Reset();
    Asset::DestroyUnused();
}

}  // namespace
