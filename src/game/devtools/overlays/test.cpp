#include "game/devtools/overlays/test.h"

#include <imgui.h>

#include "engine/base/Log.h"
#include "engine/gfx/Screen.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Touch.h"
#include "game/devtools/gui/DeveloperGui.h"

DESCRIBE_EMPTY(test, Component)

void test::OnCreated() { DeveloperGui::Add({this, &test::OnGUI}); }
void test::OnDestroyed() { DeveloperGui::Remove({this, &test::OnGUI}); }

void test::OnFrame() {
    if (Touch::WentDown(Key::Back)) Engine::Quit();
}

void test::ReadMemory() {
    if (!Device::Get().ReadMemory(meminfo)) LogWarning("Could not get Memory Info");
}

void test::OnGUI() {
    if (!IsRunning()) return;
    const float height = float(Screen::Size().y);
    ImGui::SetNextWindowPos({0, height - 60});
    ImGui::SetNextWindowSize({400, 60});
    ImGui::Begin("Memory", nullptr,
                 ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoBackground | ImGuiWindowFlags_NoMove |
                     ImGuiWindowFlags_NoSavedSettings);
    ImGui::SetCursorScreenPos({10, height - 50});
    if (ImGui::Button("Get MemInfo", {180, 40})) ReadMemory();
    ImGui::SetCursorScreenPos({200, height - 50});
    if (ImGui::Button("native Gc Collect", {180, 40})) Device::Get().ReleaseMemory();
    ImGui::End();

    float y = 10;
    for (const auto& [caption, figure] : {std::pair("memtotal: ", meminfo.total),
                                          {"memfree: ", meminfo.free},
                                          {"memavailable: ", meminfo.available},
                                          {"active: ", meminfo.active},
                                          {"inactive: ", meminfo.inactive},
                                          {"cached: ", meminfo.cached},
                                          {"swapcached: ", meminfo.swapCached},
                                          {"swaptotal: ", meminfo.swapTotal},
                                          {"swapfree: ", meminfo.swapFree}}) {
        const std::string line = caption + std::to_string(figure) + " kb";
        ImDrawList& screen = *ImGui::GetForegroundDrawList();
        const ImVec2 extent = ImGui::CalcTextSize(line.c_str());
        screen.AddRectFilled({46, y - 3}, {54 + extent.x, y + extent.y + 3}, IM_COL32(0, 0, 0, 150));
        screen.AddText({50, y}, IM_COL32_WHITE, line.c_str());
        y += 40;
    }
}
