// Draws the developers' immediate-mode windows over the finished picture, in pixels of the screen:
//
//     DeveloperGui::Add({this, &VtDebugOutput::OnGui});      // OnGui then runs once a frame, and calls imgui.h
//
// Touches on a window don't reach the game. This component exists only while callbacks are registered.
#pragma once

#include "engine/gfx/Renderer.h"
#include "engine/ui/Touch.h"

struct ImDrawCmd;
struct ImDrawData;
struct ImDrawList;
class BoxCollider;

class DeveloperGui final : public Component, public TouchReceiver {
    CLASS_TYPE(DeveloperGui)

public:
    // Runs `draw` once a frame. If `draw` throws an exception, the exception is reported, and the other callbacks still
    // run.
    static void Add(Callback<> draw);
    static void Remove(const Callback<>& draw);
    static bool Has(const Callback<>& draw);

    void OnPress(bool pressed) override { isPressed = pressed; }
    void OnScroll(float amount) override { wheel += amount; }

protected:
    void OnCreated() override;
    void OnLateFrame() override;
    void OnDestroyed() override;

private:
    void MakeFont();
    void TakeInput();
    void DrawWindow(const Callback<>& draw);
    void ShowPicture(const ImDrawData& picture);
    void ShowCommand(size_t place, const ImDrawList& list, const ImDrawCmd& command);
    void CoverWindows();

    struct ImGuiContext* gui = nullptr;
    Ref<Texture> letters;
    Ref<Material> material;
    std::vector<Ref<Renderer>> renderers;
    std::vector<Ref<BoxCollider>> covers;  // one over each window, so that touches on the window don't reach the game
    float wheel = 0;
    bool isPressed = false;
};
