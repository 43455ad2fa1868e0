/*
 * Runs the registered callbacks once a frame and turns what they draw with Dear ImGui into meshes
 * for a camera of its own. Add creates the host component on demand, and OnLateFrame destroys it
 * once no callbacks are left. In between, every frame passes on the input, runs the callbacks,
 * converts the draw lists and lays colliders over the windows. Those colliders bring in the
 * presses and scrolling that TakeInput hands to ImGui in a later frame.
 */
#include "game/devtools/gui/DeveloperGui.h"

#include <imgui.h>
#include <imgui_internal.h>

#include <fstream>

#include "core/state/VtGameReset.h"
#include "engine/gfx/Camera.h"
#include "engine/gfx/Screen.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "engine/ui/UIRoot.h"

DESCRIBE_EMPTY(DeveloperGui, Component)

namespace {

constexpr int GuiLayer = 31;    // no other camera shows this layer
constexpr float Far = 100'000;  // the GUI's x position, which no other camera shows
constexpr float LetterSize = 20;

// The list lives outside the component, so that callbacks can be added, removed and looked up
// whether or not a host exists.
std::vector<Callback<>> drawers;
Ref<DeveloperGui> host;
// Clearing the list is enough, because the host destroys itself when its next OnLateFrame finds
// the list empty.
const VtGameReset reset(VtGameReset::Application, [] { drawers.clear(); });

}  // namespace

void DeveloperGui::Add(Callback<> draw) {
    drawers.push_back(std::move(draw));
    if (host) return;
    Node& node = Node::Create("DeveloperGui");
    node.SetLayer(GuiLayer);
    // If a scene change took the host away, the remaining callbacks would stop running until
    // somebody called Add again.
    node.KeepAcrossScenes();
    host = node.Add<DeveloperGui>();
}

// Erases all equal entries, so a callback that was added twice is gone after one call.
void DeveloperGui::Remove(const Callback<>& draw) { std::erase(drawers, draw); }

bool DeveloperGui::Has(const Callback<>& draw) { return std::ranges::find(drawers, draw) != drawers.end(); }

void DeveloperGui::OnCreated() {
    GetNode().SetPosition({Far, 0, 0});
    Camera& camera = GetNode().Add<Camera>();
    camera.depth = 1000;
    // Keeps the picture of the cameras before this one, so that the windows appear on top of it.
    camera.clear = Camera::Clear::Nothing;
    // The 1 is unsigned because layer 31 is the highest bit of a 32-bit mask.
    camera.layerMask = 1u << GuiLayer;
    camera.nearClip = -100;
    camera.farClip = 100;
    GetNode().Add<UICamera>();

    gui = ImGui::CreateContext();
    // CreateContext makes the new context current only if there was none, so it is selected
    // explicitly before GetIO and GetStyle.
    ImGui::SetCurrentContext(gui);
    ImGuiIO& io = ImGui::GetIO();
    // Without a file name, ImGui writes neither its settings file nor its log file.
    io.IniFilename = io.LogFilename = nullptr;
    ImGuiStyle& style = ImGui::GetStyle();
    style.ScrollbarSize = 28;  // for fingers
    style.FramePadding.x = 1;  // more would cut off the captions of narrow buttons
    style.Colors[ImGuiCol_Button] = {0.16f, 0.29f, 0.48f, 1};
    style.Colors[ImGuiCol_WindowBg] = {0.06f, 0.06f, 0.06f, 0.9f};
    MakeFont();
}

// Makes a texture with the letters of the font in one size. For other sizes, the letters are scaled.
void DeveloperGui::MakeFont() {
    ImFontAtlas& fonts = *ImGui::GetIO().Fonts;
    fonts.Flags |= ImFontAtlasFlags_NoPowerOfTwoHeight;
    const char* const path = "/usr/share/fonts/truetype/nanum/NanumSquareRoundB.ttf";
    ImFontConfig config;
    config.OversampleH = 1;
    // The file is tried first because ImGui raises an assertion when it can't open a font. ImGui's
    // built-in font, which has no Korean letters, is the fallback.
    if (!std::ifstream(path) || !fonts.AddFontFromFileTTF(path, LetterSize, &config, fonts.GetGlyphRangesKorean()))
        fonts.AddFontDefault();
    unsigned char* pixels = nullptr;
    int width = 0, height = 0;
    // The pixels belong to the font atlas, so ClearTexData has to stay after WriteBytes.
    fonts.GetTexDataAsAlpha8(&pixels, &width, &height);
    letters = Texture::Make(width, height, PixelFormat::Alpha);
    letters->name = "Developer letters";
    letters->WriteBytes(0, 0, width, height, pixels);
    letters->kept = true;
    material = Material::Make(&Shader::Default(), letters);
    material->kept = true;
    fonts.ClearTexData();
}

void DeveloperGui::OnDestroyed() {
    ImGui::DestroyContext(gui);
    if (material) material->DestroyLater();
    if (letters) letters->DestroyLater();
}

void DeveloperGui::TakeInput() {
    ImGuiIO& io = ImGui::GetIO();
    const glm::vec2 screen = Screen::Size(), touch = Touch::LastPosition();
    io.DisplaySize = {screen.x, screen.y};
    // ImGui demands a time above zero, so a frame without measurable time counts as one
    // millisecond.
    io.DeltaTime = std::max(Clock::UnscaledFrameTime(), 0.001f);
    // Touches are measured from the bottom of the screen and ImGui measures from the top: on a
    // screen 1080 high, a touch at y 200 becomes 880.
    io.MousePos = {touch.x, screen.y - touch.y};
    io.MouseDown[0] = isPressed;
    // Takes the scrolling summed up since the last frame and resets it, so that it counts once.
    io.MouseWheel = std::exchange(wheel, 0.0f);
}

void DeveloperGui::OnLateFrame() {
    std::erase_if(drawers, [](const Callback<>& draw) { return !draw; });  // callbacks whose objects are gone
    if (drawers.empty()) return GetNode().Destroy();
    ImGui::SetCurrentContext(gui);
    const glm::vec2 screen = Screen::Size();
    Camera& camera = *Get<Camera>();
    // Makes one world unit equal one pixel. On a screen of 1920 x 1080, the size is 540 and the
    // camera sits at x 100960, y 540, so it sees x from 100000 to 101920 and y from 0 to 1080.
    // This is worked out every frame, since the screen's size can change.
    camera.orthographicSize = screen.y / 2;
    GetNode().SetPosition({Far + screen.x / 2, screen.y / 2, 0});
    TakeInput();
    ImGui::NewFrame();
    // Loops over a copy, because a callback may call Add or Remove, which would invalidate the
    // iteration. A callback removed by an earlier one therefore still runs in this frame.
    for (const Callback<>& draw : std::vector(drawers)) DrawWindow(draw);
    ImGui::Render();
    ShowPicture(*ImGui::GetDrawData());
    CoverWindows();
}

// Runs a callback, and closes the windows and groups that the callback has left open, for example after an exception.
void DeveloperGui::DrawWindow(const Callback<>& draw) {
#if IMGUI_VERSION_NUM < 19200
    Engine::Guard("a developer's window", draw);
    ImGui::ErrorCheckEndFrameRecover(nullptr);
#else
    // Without this, ImGui would raise an assertion on a missing End instead of just repairing its
    // state.
    ImGui::GetIO().ConfigErrorRecoveryEnableAssert = false;
    ImGuiErrorRecoveryState before;
    ImGui::ErrorRecoveryStoreState(&before);
    Engine::Guard("a developer's window", draw);
    ImGui::ErrorRecoveryTryToRecoverState(&before);
#endif
}

void DeveloperGui::ShowPicture(const ImDrawData& picture) {
    size_t count = 0;
    for (int i = 0; i < picture.CmdListsCount; ++i)
        for (const ImDrawCmd& command : picture.CmdLists[i]->CmdBuffer)
            if (command.ElemCount > 0) ShowCommand(count++, *picture.CmdLists[i], command);
    // Renderers are reused from frame to frame. If 12 commands were shown before and there are 9
    // now, renderers 9 to 11 are switched off and wait for a busier frame.
    for (size_t i = count; i < renderers.size(); ++i) renderers[i]->GetNode().SetActive(false);
}

void DeveloperGui::ShowCommand(size_t place, const ImDrawList& list, const ImDrawCmd& command) {
    // Places are handed out without gaps, so a new one is at most one past the end. A renderer
    // keeps its place as its drawing order, which lets later commands cover earlier ones.
    if (place == renderers.size()) {
        Node& node = Node::Create("Part", &GetNode());
        node.SetLayer(GuiLayer);
        Renderer& added = node.Add<Renderer>();
        added.SetOrder(int(place));
        added.SetMesh(Mesh::Make());
        added.SetSharedMaterial(material);
        renderers.push_back(added);
    }
    Renderer& renderer = *renderers[place];
    const glm::vec3 corner(Far, 0, 0);
    renderer.GetNode().SetActive(true);
    renderer.GetNode().SetPosition(corner);
    Mesh& mesh = *renderer.GetMesh();
    mesh.Clear();
    const float height = float(Screen::Size().y);
    for (unsigned i = 0; i < command.ElemCount; ++i) {
        // Indices count from the command's VtxOffset. Shared vertices are written out once per
        // use, so a rectangle with 4 vertices and 6 indices becomes 6 vertices, and the mesh's
        // indices simply count up.
        const ImDrawVert& from = list.VtxBuffer[int(command.VtxOffset + list.IdxBuffer[int(command.IdxOffset + i)])];
        mesh.Triangles().push_back(int32_t(mesh.vertices.size()));
        mesh.vertices.emplace_back(from.pos.x, height - from.pos.y, 0);
        mesh.uvs.emplace_back(from.uv.x, from.uv.y);
        mesh.colors.push_back(Color32(uint8_t(from.col >> IM_COL32_R_SHIFT), uint8_t(from.col >> IM_COL32_G_SHIFT),
                                      uint8_t(from.col >> IM_COL32_B_SHIFT), uint8_t(from.col >> IM_COL32_A_SHIFT)));
    }
    mesh.MarkChanged();
    // The rectangle holds left, top, right and bottom, measured from the top of the screen. At
    // height 1080, (100, 50, 300, 150) gives the centre (Far + 200, 980) and the half size (100,
    // 50). The lower limit below keeps an empty or inverted rectangle from yielding a zero or
    // negative size.
    const ImVec4& seen = command.ClipRect;
    ClipRect clip;
    clip.center = {Far + (seen.x + seen.z) / 2, height - (seen.y + seen.w) / 2};
    clip.halfSize = {std::max((seen.z - seen.x) / 2, 0.01f), std::max((seen.w - seen.y) / 2, 0.01f)};
    renderer.SetClips({&clip, 1});
}

// Covers each window with a collider, which catches the window's touches from the next frame on.
void DeveloperGui::CoverWindows() {
    size_t count = 0;
    for (const ImGuiWindow* window : gui->Windows) {
        // A child window is clipped to its parent, whose cover catches its touches. Windows that
        // take no input stay uncovered, so that touches pass through them to the game.
        if (!window->WasActive || window->ParentWindow || window->Flags & ImGuiWindowFlags_NoInputs) continue;
        if (count == covers.size()) covers.push_back(GetNode().Add<BoxCollider>());
        BoxCollider& cover = *covers[count++];
        const glm::vec2 screen = Screen::Size();
        const glm::vec2 center(window->Pos.x + window->Size.x / 2, window->Pos.y + window->Size.y / 2);
        cover.SetEnabled(true);
        // The collider's centre is relative to this node, which sits at the middle of the screen.
        // At 1920 x 1080, a window at (100, 100) with the size 400 x 200 has its centre at (300,
        // 200), which becomes (-660, 340).
        cover.SetCenter({center.x - screen.x / 2, screen.y / 2 - center.y, 0});
        cover.SetSize({window->Size.x, window->Size.y, 1});
    }
    // A leftover cover would go on catching touches where no window is any more.
    for (size_t i = count; i < covers.size(); ++i) covers[i]->SetEnabled(false);
}
