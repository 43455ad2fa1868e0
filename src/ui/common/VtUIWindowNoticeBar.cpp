/*
 * Scrolls the lines of a notice through a clipped strip, one label per line, and starts over after
 * the last line. SetNotice stores the lines and shows the window, and OnShowAfter starts the first
 * line if none is moving. From then on each label moves itself in OnLateFrame and reports its
 * progress through its state, which OnUpdateUI polls to schedule the next line and to collect
 * finished labels. Labels move between m_lives (scrolling) and m_deads (hidden, ready for reuse).
 */
#include "ui/common/VtUIWindowNoticeBar.h"

#include "core/state/VtNetworkState.h"
#include "core/text/VtUtilText.h"
#include "core/time/VtTimeSystem.h"
#include "core/time/VtUtilTime.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Template.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Panel.h"

DESCRIBE_EMPTY(VtUINoticeBarItem, Component)
DESCRIBE(VtUIWindowNoticeBar, VtUIWindow, FIELD(m_NoticeBarPanel), FIELD(m_NoticeBarCloseButton),
         FIELD(m_NoticeBarItem), FIELD(m_speed), FIELD(m_wait))
HANDLERS(VtUIWindowNoticeBar, HANDLER(OnCloseButtonClick))

void VtUINoticeBarItem::SetText(const std::string& txt, float panelWidth, float speed) {
    // The margin counts as part of the line's width, so it delays both the start of the next line
    // and the finish.
    constexpr int margin = 20;
    Label* label = Get<Label>();
    if (!label) return;
    label->SetText(txt);
    m_width = label->GetTextSize().x + margin;
    m_panelWidth = panelWidth;
    m_speed = speed;
    m_pos = 0;
    m_state = State::Flow;
    UpdatePosition();
}

// For a panel width of 600 and a text width of 280, m_width is 300. At speed 1 the line reaches
// ShowNextItem after 6 seconds, at x = 300, and Finish after 18 seconds, at x = -300. Finish can
// be reached only from DoneNextItem, so the window must have called DoneNextItem first.
void VtUINoticeBarItem::OnLateFrame() {
    constexpr float unitsPerSecond = 50;
    if (m_state == State::None || m_state == State::Finish) return;
    m_pos += Clock::UnscaledFrameTime() * m_speed * unitsPerSecond;
    if (m_state == State::Flow && m_pos >= m_width) m_state = State::ShowNextItem;
    if (m_state == State::DoneNextItem && m_pos >= m_width + m_panelWidth) m_state = State::Finish;
    UpdatePosition();
}

void VtUINoticeBarItem::UpdatePosition() {
    const glm::vec3 place = GetNode().GetLocalPosition();
    GetNode().SetLocalPosition({m_panelWidth - m_pos, place.y, place.z});
}

void VtUIWindowNoticeBar::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    // The layout's own label is the first one in the pool, so a copy is made only when a second
    // line must scroll at the same time.
    if (m_NoticeBarItem) Park(m_NoticeBarItem);
    if (m_NoticeBarCloseButton) m_NoticeBarCloseButton->SetUsable(false);
}

void VtUIWindowNoticeBar::Park(const Ref<VtUINoticeBarItem>& item) {
    item->GetNode().SetActive(false);
    m_deads.push_back(item);
}

void VtUIWindowNoticeBar::SetNotice(const std::string& msg, int64_t endTime, bool hasSchedule) {
    std::string text = msg;
    // Operators may also write a line break as a backslash and an n.
    for (size_t at = text.find("\\n"); at != std::string::npos; at = text.find("\\n", at)) text.replace(at, 2, "\n");
    std::vector<std::string> lines = VtUtil::GetSplitListByString(text, '\n');
    // Blank lines are dropped, so a notice of nothing but line breaks counts as empty.
    std::erase(lines, "");
    if (lines.empty()) {
        if (IsShowState()) CloseWindow();
        return;
    }
    m_NoticeList = std::move(lines);
    m_EndTime = hasSchedule ? VtUtil::UnixTimeStampToDateTime(endTime) : VtTimeSystem::MaxValue;
    // If lines of the old notice are still scrolling, they finish first. The new lines follow them.
    m_count = m_lives.empty() ? 0 : -1;
    if (m_NoticeBarCloseButton) m_NoticeBarCloseButton->SetUsable(false);
    ShowWindow();
}

void VtUIWindowNoticeBar::StartLine() {
    if (m_count < 0 || size_t(m_count) >= m_NoticeList.size() || !m_NoticeBarPanel || !m_NoticeBarItem) return;
    if (m_deads.empty())
        m_deads.emplace_back(
            CopyNode(m_NoticeBarItem->GetNode(), &m_NoticeBarPanel->GetNode()).Get<VtUINoticeBarItem>());
    const Ref<VtUINoticeBarItem> item = m_deads.back();
    m_deads.pop_back();
    item->GetNode().SetActive(true);
    item->SetText(m_NoticeList[size_t(m_count)], m_NoticeBarPanel->GetBaseClipRegion().z, m_speed);
    m_lives.push_back(item);
}

void VtUIWindowNoticeBar::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    if (m_lives.empty()) StartLine();
}

void VtUIWindowNoticeBar::OnUpdateUI() {
    using State = VtUINoticeBarItem::State;
    VtUIWindow::OnUpdateUI();
    if (m_EndTime < VtNetworkState::CalculateServerUtcNow()) return CloseWindow();
    // Runs backwards because finished items are erased on the way. The Ref is copied, since
    // erasing would invalidate a reference into m_lives.
    for (size_t i = m_lives.size(); i-- > 0;) {
        const Ref<VtUINoticeBarItem> item = m_lives[i];
        if (item->curState() == State::None || item->curState() == State::Finish) {
            m_lives.erase(m_lives.begin() + ptrdiff_t(i));
            Park(item);
        } else if (item->curState() == State::ShowNextItem && !m_bAddNext) {
            m_timer = 0;
            m_bAddNext = true;
            item->DoneNextItem();
        }
    }
    if (!m_bAddNext) return;
    m_timer += Clock::UnscaledFrameTime();
    if (m_timer < m_wait) return;
    // A count of -1 becomes 0 here, which is the first line of a new notice. A notice with one
    // line wraps at once, so that line repeats.
    if (size_t(++m_count) >= m_NoticeList.size()) {
        m_count = 0;
        if (m_NoticeBarCloseButton) m_NoticeBarCloseButton->SetUsable(true);
    }
    StartLine();
    m_bAddNext = false;
}

void VtUIWindowNoticeBar::OnHideAfter() {
    // Emptying m_lives lets OnShowAfter start a line when the window is shown again.
    for (const Ref<VtUINoticeBarItem>& item : std::exchange(m_lives, {})) Park(item);
    m_bAddNext = false;
    m_timer = 0;
    VtUIWindow::OnHideAfter();
}
