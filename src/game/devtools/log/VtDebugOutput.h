// A log window on the screen, with the latest lines of VtDebug and of the engine's log. One button mails the lines to
// the developers, and others test the crash reports.
#pragma once

#include "core/diagnostics/VtDebug.h"
#include "engine/base/Geometry.h"
#include "engine/base/Log.h"

class VtDebugOutput final : public Component {
    CLASS_TYPE(VtDebugOutput)

public:
    struct LogData {
        Color textColor;
        std::string message;
    };
    static constexpr size_t m_MaxLength = 256;
    static constexpr int32_t SmallestFont = 10;

    // Shows or hides the log. The first call creates it; from then on it collects lines, even while it is hidden.
    static void SetEnable(bool state);
    static VtDebugOutput* Get() { return m_instance.Get(); }
    bool IsShown() const { return GetNode().IsActive(); }

    // Take a line of the engine's log or of VtDebug. Lines of hidden categories are dropped.
    void OnConsoleLog(const std::string& condition, LogLevel type);
    void OnAddConsoleLog(eVtDebug debugType, const std::string& log);
    // Adds a line, with its secrets masked.
    void AddLogData(std::string_view message, const Color& cr);
    const std::deque<LogData>& GetLogs() const { return m_logs; }  // the newest first

    void ChangeFontSize(int32_t change) { m_LogFontSize = std::max(m_LogFontSize + change, SmallestFont); }
    int32_t GetFontSize() const { return m_LogFontSize; }
    void Clear() { m_logs.clear(); }
    // Mails the newest lines to the developers, as many as fit into one mail.
    void Send() const;

protected:
    void OnCreated() override;
    void OnDestroyed() override;

private:
    void Init();
    void OnGui();
    void ChooseRect();
    void DebugLogWindow();
    void DrawTabs();
    void DrawLines();
    void DrawCategories();
    void DrawTools();
    void DrawErrorTests();
    void Drag();

    static inline Ref<VtDebugOutput> m_instance;
    std::unique_ptr<LogReceiver> engineLog;
    std::deque<LogData> m_logs;
    bool m_prevHide = true, m_bHide = true;
    bool m_bLog = true;  // if true, shows the log's lines; otherwise, shows the list of log categories
    bool isDragged = false;
    Rect m_rcHide, m_rcShow, m_rc{0, 0, 400, 400};  // from the upper left corner of the screen
    std::string memoryCountString;
    int32_t m_LogFontSize = 20;
};
