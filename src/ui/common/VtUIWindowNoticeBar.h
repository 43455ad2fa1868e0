// A ticker at the top of the screen that loops through the lines of the operators' notice. The ticker closes at the
// notice's end time. The player can close it earlier, but only after all lines have been shown.
//
//     if (auto* bar = VtUIGlobalCommon::Get()->WindowNoticeBar()) bar->SetNotice(text);
#pragma once

#include "engine/base/Date.h"
#include "ui/window/VtUIWindow.h"

class Button;

// Scrolls a line of text along the bar. The component is on the line's label, and finished lines are reused.
class VtUINoticeBarItem final : public Component {
    CLASS_TYPE(VtUINoticeBarItem)

public:
    enum class State : int32_t {
        None,
        Flow,
        ShowNextItem,  // the line's end is visible, so the next line can start
        DoneNextItem,
        Finish
    };

    // Starts scrolling at x = panelWidth, the right end of the bar.
    void SetText(const std::string& txt, float panelWidth, float speed);
    void DoneNextItem() { m_state = State::DoneNextItem; }
    State curState() const { return m_state; }

protected:
    void OnLateFrame() override;

private:
    void UpdatePosition();

    State m_state = State::None;
    float m_speed = 1, m_pos = 0, m_width = 0, m_panelWidth = 0;
};

class VtUIWindowNoticeBar final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowNoticeBar)

public:
    VtUIWindowNoticeBar() { ApplyShowHideBatchProcessing = false; }

    // Replaces the notice. An empty notice closes the bar. If hasSchedule is true, the bar closes at endTime (Unix
    // milliseconds).
    void SetNotice(const std::string& msg, int64_t endTime, bool hasSchedule);
    void SetNotice(const std::string& msg) { SetNotice(msg, 0, false); }
    void OnCloseButtonClick() { CloseWindow(); }

    // Set by the layout.
    Ref<Panel> m_NoticeBarPanel;  // the strip in which the lines scroll; the panel's node is at the strip's left end
    Ref<Button> m_NoticeBarCloseButton;
    Ref<VtUINoticeBarItem> m_NoticeBarItem;
    float m_speed = 1;
    float m_wait = 3;  // seconds between the end of a line and the start of the next

    void OnAwakeUI() override;
    void OnShowAfter() override;
    void OnUpdateUI() override;
    void OnHideAfter() override;

private:
    void StartLine();
    void Park(const Ref<VtUINoticeBarItem>& item);

    std::vector<std::string> m_NoticeList;
    int32_t m_count = 0;  // the index of the line that started last
    Date m_EndTime;
    std::vector<Ref<VtUINoticeBarItem>> m_lives, m_deads;
    bool m_bAddNext = false;  // the next line starts when m_timer reaches m_wait
    float m_timer = 0;        // seconds waited for the next line
};
