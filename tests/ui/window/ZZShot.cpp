/*
 * Draws the Room mode into an offscreen window and saves the picture as a PNG file. Each change of
 * mode or window is followed by 60 frames of 0.05 seconds, so that three seconds of animation pass
 * before the pixels are read.
 */
#include <fstream>
#include "WindowScreen.h"
#include "engine/gfx/Painter.h"
#include "engine/gfx/Window.h"
#include "ui/render/Content.h"
#include "engine/gfx/Drawing.h"
TEST(ZZShot, Shot) {
    auto window = Window::Open({.title = "Test", .width = 720, .height = 1280, .offscreen = true});
    ASSERT_TRUE(window);
    Clock::Manual::Begin();
    Engine::Reset();
    Screen::SetSize({720, 1280});
    Content content;
    VtUIMode::Init(eVtUIMode::Room);
    VtUIMode::Begin(eVtUIMode::Shop_NPC);
    for (int i = 0; i < 60; ++i) Engine::Frame(0.05f);
    VtUIMode::Begin(eVtUIMode::Room);
    VtUIGlobalWindowMgr::Get()->GetWindow<PartsWindow>(eVtWindowType::Room_object_flip)->ShowWindow();
    for (int i = 0; i < 60; ++i) Engine::Frame(0.05f);
    Drawing::Frame();
    std::ofstream("/tmp/shot.png", std::ios::binary) << Drawing::ReadScreen({0, 0, 720, 1280})->EncodePng();
    Engine::Reset();
}
