/*
 * Shows the game's log in a window that can be dragged and folded, and can mail it to the
 * developers. Lines come from VtDebug's own event and from the engine's log, which may be written
 * on any thread. Both paths meet in OnAddConsoleLog, which filters by category, and end in
 * AddLogData, which masks secrets and limits the list. OnGui draws everything in each frame, and
 * m_instance refers to the one window until it is closed.
 */
#include "game/devtools/log/VtDebugOutput.h"

#include <imgui.h>

#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/time/VtTimeSystem.h"
#include "engine/device/Device.h"
#include "engine/device/Services.h"
#include "engine/gfx/Screen.h"
#include "engine/scene/MainThread.h"
#include "game/devtools/gui/DeveloperGui.h"
#include "game/devtools/log/Redact.h"
#include "game/platform/ServiceSettings.h"
#include "game/platform/VtMailSender.h"

DESCRIBE_EMPTY(VtDebugOutput, Component)

namespace {

constexpr float HandleHeight = 60;  // the window can be dragged by a strip of this height along its top edge

// A value that has its own name in the enum is returned directly. For a combination, the names of
// all values that share a bit with it are joined, as in "Warning, Error".
std::string NamesOf(eVtDebug categories) {
    if (const char* name = TypeOf<eVtDebug>().NameOf(int64_t(categories))) return name;
    std::string names;
    for (const EnumValue& value : TypeOf<eVtDebug>().values)
        if (eVtDebug(value.value) != eVtDebug::Max && (eVtDebug(value.value) & categories) != eVtDebug(0))
            names += (names.empty() ? "" : ", ") + std::string(value.name);
    return names;
}

// Levels other than Log and Warning all count as errors.
eVtDebug CategoryOf(LogLevel type) {
    if (type == LogLevel::Warning) return eVtDebug::Warning;
    return type == LogLevel::Log ? eVtDebug::Normal : eVtDebug::Error;
}

ImVec4 ToGui(const Color& color) { return {color.r, color.g, color.b, color.a}; }

}  // namespace

// The first call builds the window, whatever `state` is. Later calls only switch its node on or
// off, until "Close" clears m_instance and the next call builds a new one.
void VtDebugOutput::SetEnable(bool state) {
    if (!m_instance) {
        Node& node = Node::Create("VtDebugOutput");
        node.KeepAcrossScenes();
        m_instance = node.Add<VtDebugOutput>();
        m_instance->Init();
    }
    m_instance->GetNode().SetActive(state);
}

void VtDebugOutput::Init() {
    const Rect area = Screen::SafeArea();
    // The safe area is measured from the bottom of the screen, but ImGui counts from the top. On a
    // screen 2000 high with area.Top() at 1900, `top` is 100. With an area 1800 high, the window
    // then begins at 730 and is 1080 high.
    const float top = float(Screen::Size().y) - area.Top();
    m_rcShow = {area.x + 10, top + 0.35f * area.height, area.width - 20, 0.6f * area.height};
    m_rcHide = {area.x + 10, top + 0.35f * area.height, 200, 70};
    ChooseRect();
}

void VtDebugOutput::ChooseRect() {
    m_rc = m_bHide ? m_rcHide : m_rcShow;
    m_prevHide = m_bHide;
}

void VtDebugOutput::OnCreated() {
    VtDebug::OnAddConsoleLog.Add({this, &VtDebugOutput::OnAddConsoleLog});
    engineLog = std::make_unique<LogReceiver>([](const LogLine& line) {
        // Any thread may log, but the list belongs to the main thread.
        MainThread::Post([text = std::string(line.text), type = line.level] {
            // The window may have been closed between the post and this call. The text was copied
            // to a string, so it outlives the log line.
            if (m_instance) m_instance->OnConsoleLog(text, type);
        });
    });
    DeveloperGui::Add({this, &VtDebugOutput::OnGui});
}

void VtDebugOutput::OnDestroyed() {
    VtDebug::OnAddConsoleLog.Remove({this, &VtDebugOutput::OnAddConsoleLog});
    DeveloperGui::Remove({this, &VtDebugOutput::OnGui});
}

void VtDebugOutput::OnConsoleLog(const std::string& condition, LogLevel type) {
    OnAddConsoleLog(CategoryOf(type), condition);
}

void VtDebugOutput::OnAddConsoleLog(eVtDebug debugType, const std::string& log) {
    // A line needs all of its category bits switched on. The mask is applied on arrival, so
    // switching a category on later doesn't bring back lines that were dropped.
    if ((debugType & VtDebug::BaseDrawMask) != debugType) return;
    const bool isError = debugType == eVtDebug::Error || debugType == eVtDebug::Critical;
    const Color color = debugType == eVtDebug::Warning ? Color(1, 0.92f, 0.016f, 1)
                        : isError                      ? Color(1, 0, 0, 1)
                                                       : Color(1);
    AddLogData(Format("<{0}>  {1}", NamesOf(debugType), log), color);
}

void VtDebugOutput::AddLogData(std::string_view message, const Color& cr) {
    // Masks the text before it is stored, so neither the window nor the mail gets the original.
    // New lines go to the front, and the oldest one drops off the back.
    m_logs.push_front({cr, Redact(message)});
    if (m_logs.size() > m_MaxLength) m_logs.pop_back();
}

void VtDebugOutput::Send() const {
    constexpr size_t longestMail = 30'000;  // bytes; the desktop can't open a longer mail link
    std::string lines;
    for (const LogData& line : m_logs) {
        // Goes from the newest line to older ones and stops at the first that doesn't fit, so a
        // mail that is too long loses its oldest lines.
        if (lines.size() + line.message.size() > longestMail) break;
        lines += line.message + "\n";
    }
    VtMailSender::SendMail(ServiceSettings::Read().developerMail,
                           VtMailSender::GetEscapeURL("Debug Log - " + VtTimeSystem::Now().ToString()),
                           VtMailSender::GetEscapeURL(lines));
}

void VtDebugOutput::OnGui() {
    if (!IsRunning()) return;
    // The Hide button changes m_bHide after this frame's window has its size, so the new rectangle
    // is chosen here in the next frame.
    if (m_prevHide != m_bHide) ChooseRect();
    ImGui::SetNextWindowPos({m_rc.x, m_rc.y});
    ImGui::SetNextWindowSize({m_rc.width, m_rc.height});
    ImGui::PushStyleVar(ImGuiStyleVar_WindowPadding, {10, 10});
    ImGui::Begin("Debug Log", nullptr,
                 ImGuiWindowFlags_NoDecoration | ImGuiWindowFlags_NoMove | ImGuiWindowFlags_NoScrollWithMouse |
                     ImGuiWindowFlags_NoSavedSettings);
    // Begin has already read the padding, so the child window gets the usual one.
    ImGui::PopStyleVar();
    DebugLogWindow();
    Drag();
    ImGui::End();
}

void VtDebugOutput::DebugLogWindow() {
    if (!m_bHide) {
        DrawTabs();
        const float usualSize = ImGui::GetFontSize();
        // Leaves space for the rows of buttons below.
        ImGui::BeginChild(m_bLog ? "Lines" : "Categories",
                          {0, std::max(ImGui::GetContentRegionAvail().y - 190, 100.0f)}, true,
                          ImGuiWindowFlags_HorizontalScrollbar);
        // Scales only the child window, so the buttons keep their size. With a usual size of 13, a
        // log size of 26 gives a scale of 2.
        ImGui::SetWindowFontScale(float(m_LogFontSize) / usualSize);
        m_bLog ? DrawLines() : DrawCategories();
        ImGui::EndChild();
    }
    if (ImGui::Button(m_bHide ? "Show" : "Hide", {m_bHide ? 150.0f : -1.0f, 50})) m_bHide = !m_bHide;
    DrawTools();
    DrawErrorTests();
}

void VtDebugOutput::DrawTabs() {
    const auto tab = [this](const char* name, bool isLog) {
        const bool isActive = m_bLog == isLog;
        ImGui::BeginDisabled(isActive);
        if (ImGui::Button(name, {150, 50})) m_bLog = isLog;
        ImGui::EndDisabled();
        ImGui::SameLine(0, 2);
    };
    tab("Log Output", true);
    tab("Draw Mask", false);
    ImGui::SameLine(0, 30);
    ImGui::BeginDisabled();  // the disabled button "Font Size" serves as a caption
    ImGui::PushStyleColor(ImGuiCol_Button, 0);
    ImGui::Button("Font Size", {80, 50});
    ImGui::PopStyleColor();
    ImGui::EndDisabled();
    ImGui::SameLine(0, 2);
    if (ImGui::Button("Up", {80, 50})) ChangeFontSize(1);
    ImGui::SameLine(0, 2);
    if (ImGui::Button("Down", {80, 50})) ChangeFontSize(-1);
    ImGui::SameLine(0, 2);
    if (ImGui::Button("Clear", {80, 50})) Clear();
}

void VtDebugOutput::DrawLines() {
    for (const LogData& line : m_logs) {
        ImGui::PushStyleColor(ImGuiCol_Text, ToGui(line.textColor));
        ImGui::TextUnformatted(line.message.c_str());
        ImGui::PopStyleColor();
    }
}

void VtDebugOutput::DrawCategories() {
    int place = 0;
    for (const EnumValue& value : TypeOf<eVtDebug>().values) {
        const eVtDebug bits = eVtDebug(value.value);
        // A value made of several bits is ticked only if all of them are on, and unticking it
        // clears them all.
        bool isOn = (bits & VtDebug::BaseDrawMask) == bits;
        if (place++ % 2 == 1) ImGui::SameLine(300);
        if (!ImGui::Checkbox(value.name, &isOn)) continue;
        VtDebug::BaseDrawMask =
            isOn ? VtDebug::BaseDrawMask | bits : eVtDebug(uint64_t(VtDebug::BaseDrawMask) & ~uint64_t(bits));
        VtGlobalLocalDBMgr::SaveDebugLogOption(VtDebug::BaseDrawMask, VtDebug::ForceDrawMask);
    }
}

void VtDebugOutput::DrawTools() {
    if (ImGui::Button("GC", {150, 60})) {
        Asset::DestroyUnused();
        Device::Get().ReleaseMemory();
        MemoryFigures memory;
        if (Device::Get().ReadMemory(memory)) memoryCountString = Format("{0} MB free", memory.available / 1024);
    }
    ImGui::SameLine();
    // Keeps 320 free for the two buttons and their gaps. With 700 available, the memory text gets
    // 380; from 820 on, it gets 500.
    const float left = ImGui::GetCursorPosX(), width = std::min(500.0f, ImGui::GetContentRegionAvail().x - 320);
    ImGui::AlignTextToFramePadding();
    ImGui::TextUnformatted(memoryCountString.c_str());
    ImGui::SameLine(left + width);
    if (ImGui::Button("Send", {150, 60})) Send();
    ImGui::SameLine();
    if (ImGui::Button("Close", {150, 60})) {
        // Cleared before the node is destroyed, so that log lines still waiting for the main
        // thread are skipped.
        m_instance = nullptr;
        GetNode().Destroy();
    }
}

void VtDebugOutput::DrawErrorTests() {
    const bool throws = ImGui::Button("Throw Exception", {200, 40});
    ImGui::SameLine();
    if (ImGui::Button("Log Exception", {200, 40}))
        Services::Get().crashReports->Record("Exception", "Test CrashReport.LogException", CallStack());
    if (throws) throw std::runtime_error("Test Throw Exception");
}

void VtDebugOutput::Drag() {
    const ImGuiIO& io = ImGui::GetIO();
    if (ImGui::IsMouseClicked(ImGuiMouseButton_Left)) {
        // A drag must begin on the top strip and not on a button. It then goes on until the mouse
        // button is released, even if the pointer leaves the strip.
        isDragged = ImGui::IsWindowHovered() && !ImGui::IsAnyItemActive() && io.MousePos.y < m_rc.y + HandleHeight;
        return;  // after a new press, MouseDelta still holds the distance from the previous touch
    }
    if (!io.MouseDown[0]) isDragged = false;
    if (!isDragged) return;
    // Moves the stored rectangle along with the current one; otherwise ChooseRect would put the
    // window back at its old place after the next Hide or Show.
    for (Rect* rect : {&m_rc, m_bHide ? &m_rcHide : &m_rcShow}) {
        rect->x += io.MouseDelta.x;
        rect->y += io.MouseDelta.y;
    }
}
