/*
 * Scrolls a laid-out list inside the clip region of the panel above it. SetShowPosition stores the
 * scroll position and the overshoot, then ShowContent lays out the list shifted by both. While
 * OnLateFrame runs, ShowContent merely marks the list dirty, so the spring, the glide and the
 * focus move share one layout at the end. Scroll positions count from the content's upper left
 * corner with y growing downwards, and without a clip region the scroll range is zero.
 */
#include "ui/layout/VtUILayoutScrollView.h"

#include "core/settings/Constants.h"
#include "engine/asset/Fields.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Panel.h"
#include "ui/layout/VtUILayoutDrawItem.h"
#include "ui/widgets/VtUISubState.h"

ENUM_VALUES(VtUILayoutScrollView_eResizeKind, {"None", 0}, {"AutoGroup", 1}, {"SettingGroup", 2})
DESCRIBE(VtUILayoutScrolLViewResizeList, void, FIELD(SizeList))
DESCRIBE(VtUILayoutScrollView, VtUILayout, FIELD(movement), FIELD(ClippingKind), FIELD(DespawnKind), FIELD(align),
         FIELD(ResizeKind), FIELD(ResizeByGroupSizeList), FIELD(ResizePivot), FIELD(ResizeGroupCount),
         FIELD(dragEffect), FIELD(dragSpringThreshold), FIELD(dragEffectMaxWidth), FIELD(dragEffectMaxHeight),
         FIELD(verticalScrollBar), FIELD(horizontalScrollBar), FIELD(showScrollBars), FIELD(scrollWheelFactor),
         FIELD(focusMoveMethod), FIELD(momentumAmount), FIELD(UseCenterChild), FIELD(disableDragIfFits),
         FIELD(smoothDragStart), FIELD(iOSDragEmulation), FIELD(dragdirection), FIELD(m_drawOffset))

void VtUILayoutScrollView::OnAwakeLayout() {
    if (mPanel()) mPanel()->clipMoved.AddOnce({this, &VtUILayoutScrollView::OnClipMoved});
    for (ScrollBar* bar : {verticalScrollBar.Get(), horizontalScrollBar.Get()}) {
        if (!bar) continue;
        bar->onChange.AddOnce({this, &VtUILayoutScrollView::OnScrollBarChanged});
        // The wheel over a thumb goes to the same handler as the wheel over a cell, so the list
        // scrolls there too.
        if (bar->thumb)
            bar->thumb->GetOrAdd<TouchListener>().onScroll.AddOnce({this, &VtUILayoutScrollView::OnScrollLayoutItem});
    }
}

// Keeps the panel once it is found. Until then, each call searches again, so callers must expect
// null.
Panel* VtUILayoutScrollView::mPanel() {
    if (!m_Panel) m_Panel = GetAbove<Panel>();
    return m_Panel.Get();
}

bool VtUILayoutScrollView::IsHaveLayoutClipRect() { return mPanel() && mPanel()->GetClipping() != PanelClipping::None; }

Rect VtUILayoutScrollView::LayoutClipRealRect() {
    // Without a panel, the rectangle from the last successful call is returned.
    if (!mPanel()) return m_LayoutClipViewRect;
    const glm::vec4 region = mPanel()->GetFinalClipRegion();
    // The region holds a centre and a size, while Rect starts at its lower left corner: (100, 50,
    // 200, 80) becomes x 0, y 10, width 200, height 80.
    return m_LayoutClipViewRect = {region.x - region.z / 2, region.y - region.w / 2, region.z, region.w};
}

eVtLayoutClippingKind VtUILayoutScrollView::LayoutClippingKind() {
    return IsHaveLayoutClipRect() ? ClippingKind : eVtLayoutClippingKind::None;
}

glm::vec2 VtUILayoutScrollView::mMaxPosition() {
    if (!IsHaveLayoutClipRect()) return glm::vec2(0);
    const Rect clip = LayoutClipRealRect();
    // m_drawOffset moves the content right and up, so a positive x or a negative y leaves a gap at
    // the start. Counting it twice leaves the same gap at the end: content 1000 high in a view of
    // 400 with an offset of -10 can scroll by 620. The axis that `movement` excludes stays at 0.
    return {movement == Movement::Vertical ? 0 : std::max(0.0f, TotalWidth() - clip.width + 2 * m_drawOffset.x),
            movement == Movement::Horizontal ? 0 : std::max(0.0f, TotalHeight() - clip.height - 2 * m_drawOffset.y)};
}

// Compares sizes alone, whatever `movement` is. It is mMaxPosition that keeps the other axis at 0.
bool VtUILayoutScrollView::shouldMoveHorizontally() {
    return TotalWidth() + 2 * m_drawOffset.x - LayoutClipRealRect().width > 0;
}
bool VtUILayoutScrollView::shouldMoveVertically() {
    return TotalHeight() - 2 * m_drawOffset.y - LayoutClipRealRect().height > 0;
}

// Position 150 in a range of 600 gives 0.25. An axis without a range gives 0, which avoids a
// division by zero.
glm::vec2 VtUILayoutScrollView::mScrollPosRatio() {
    const glm::vec2 range = mMaxPosition();
    return {range.x > 0 ? m_showPosition.x / range.x : 0, range.y > 0 ? m_showPosition.y / range.y : 0};
}

// A view of 400 over content of 1000 gives 0.4. The result exceeds 1 if the content is smaller
// than the view, and an empty list gives 1.
glm::vec2 VtUILayoutScrollView::GetVisiblePart() {
    const Rect clip = LayoutClipRealRect();
    return {TotalWidth() > 0 ? clip.width / TotalWidth() : 1, TotalHeight() > 0 ? clip.height / TotalHeight() : 1};
}

// Returns the content's upper left corner. Along the axis that scrolls, the content begins at the edge of the clip
// region. Along the other axis, `align` determines its position.
glm::vec2 VtUILayoutScrollView::LayoutStartOffset() {
    if (!IsHaveLayoutClipRect()) return glm::vec2(0);
    const Rect view = mPanel()->GetLocalRect();
    glm::vec2 start(view.x, view.Top());
    // The alignments are numbered row by row, three to a row, so dividing by 3 gives the row and
    // the remainder gives the column. With 100 units to spare, the rows shift the content down by
    // 0, 50 or 100.
    if (movement == Movement::Horizontal) start.y -= (view.height - TotalHeight()) * 0.5f * float(int(align) / 3);
    if (movement == Movement::Vertical) start.x += (view.width - TotalWidth()) * 0.5f * float(int(align) % 3);
    return start;
}

// Returns the upright rectangle around all four corners, so for a rotated panel it is larger than
// the panel itself.
static Rect WorldRect(const Panel& panel) {
    const std::array<glm::vec3, 4> corners = panel.GetWorldCorners();
    glm::vec2 low(corners[0]), high(corners[0]);
    for (const glm::vec3& corner : corners)
        low = glm::min(low, glm::vec2(corner)), high = glm::max(high, glm::vec2(corner));
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

bool VtUILayoutScrollView::IsInClippingRect(float worldX, float worldY) {
    if (!IsHaveLayoutClipRect()) return true;
    const Rect view = WorldRect(*mPanel());
    return worldX >= view.x && worldY >= view.y && worldX <= view.Right() && worldY <= view.Top();
}

bool VtUILayoutScrollView::IsInClippingRect(const Rect& worldRect) {
    return !IsHaveLayoutClipRect() || WorldRect(*mPanel()).Overlaps(worldRect);
}

bool VtUILayoutScrollView::GetBasePrefabShowCount(const VtUILayoutBasePrefab* kind, int& x, int& y) {
    if (!kind || !mPanel()) return false;
    // Both sizes are cut to whole numbers first, so 430.9 / 100.5 gives 4. A cell smaller than 1
    // would divide by zero and therefore counts as 0, which is then raised to 1, as is a cell
    // larger than the view.
    const auto fit = [](float room, float cell) { return std::max(1, int(cell) == 0 ? 0 : int(room) / int(cell)); };
    const Rect clip = LayoutClipRealRect();
    x = fit(clip.width, kind->Width);
    y = fit(clip.height, kind->Height);
    return true;
}

void VtUILayoutScrollView::EventExecuteUpdateInfos() {
    for (VtUILayoutDrawItem* item : FindDrawItems<VtUILayoutDrawItem>(true, true)) item->EventExecuteUpdateInfo();
}

// Without a panel every distance is 0, so GetCenterLayoutItem then picks the first cell it finds.
float VtUILayoutScrollView::DistanceToPanel(const Component& item) {
    return mPanel() ? glm::length(item.GetNode().GetPosition() - mPanel()->GetNode().GetPosition()) : 0;
}

VtUILayout::Group VtUILayoutScrollView::BeginLayoutScroll(eVtLayoutDir dir, bool clearPosition, Node* attachTarget) {
    if (clearPosition) {
        // Written directly instead of through SetShowPosition, so that neither a layout nor a
        // change of the overlay happens before the new groups exist.
        m_showPosition = m_dragEffectPosition = glm::vec2(0);
        if (!mPressed) ForgetPress();  // stops the list if it is still gliding after a swipe
    }
    return BeginLayout(dir, attachTarget);
}

void VtUILayoutScrollView::RefreshScrollView(bool updateScrollBars, bool ignoreClamp) {
    IsRelativeDirty = true;
    ShowContent(updateScrollBars, ignoreClamp);
}

// A layout that can't run now is remembered, and OnLateFrame makes up for it. The arguments are
// not kept: the postponed layout updates the scroll bars and clamps the position.
void VtUILayoutScrollView::ShowContent(bool updateScrollBars, bool ignoreClamp) {
    if (!GetNode().IsActiveInScene()) {
        IsWaitRefresh = true;
        return;
    }
    if (LateUpdateRefreshState != eRefreshState::None) {
        LateUpdateRefreshState = eRefreshState::Dirty;
        return;
    }
    // Scrolling right and down moves the content left and up, hence the opposite signs in the call
    // below. With position y 120 and overshoot y -20, the content is 100 higher than at the start.
    const glm::vec2 way = m_showPosition + m_dragEffectPosition;
    if (!Refresh({m_drawOffset.x - way.x, m_drawOffset.y + way.y})) return;
    // Read after Refresh, because cells that come into view can change the total size. Only the
    // far end is limited here. The correction below calls ShowContent again with ignoreClamp set,
    // so it nests just once.
    const glm::vec2 range = mMaxPosition(), within = glm::min(m_showPosition, range);
    // A cleared list keeps its scroll position until it is filled again, even if its window is resized in between.
    if (!ignoreClamp && MainLayoutGroup() && within != m_showPosition)
        SetShowPosition(within, m_dragEffectPosition, updateScrollBars, false);
    else if (updateScrollBars)
        UpdateScrollBars();
}

void VtUILayoutScrollView::OnRefreshAfter() {
    VtUILayout::OnRefreshAfter();
    onRefreshFinished();
}

void VtUILayoutScrollView::SetShowPosition(glm::vec2 showPosition, glm::vec2 overshoot, bool updateScrollBars,
                                           bool force) {
    if (showPosition == m_showPosition && overshoot == m_dragEffectPosition && !force) return;
    // Must come before the assignment, because MoveOverlay compares the new position with
    // m_showPosition.
    if (OverlaySubState) MoveOverlay(showPosition, force);
    m_showPosition = showPosition;
    m_dragEffectPosition = overshoot;
    ShowContent(updateScrollBars, true);
}

void VtUILayoutScrollView::ApplyStartPosition() {
    // Needs the range of the finished layout, so the items must be laid out before this is called.
    m_startPosition = glm::clamp(m_startPosition, glm::vec2(0), mMaxPosition());
    SetShowPosition(m_startPosition, glm::vec2(0), true, true);
}

void VtUILayoutScrollView::SetOverlaySubState(bool show, bool instant) {
    if (OverlaySubState) OverlaySubState->SetState(show ? OverlaySubState_ShowName : OverlaySubState_HideName, instant);
}

// Shows or hides the overlay. Small movements don't add up: a single one must exceed OverlayApplyThreshold.
void VtUILayoutScrollView::MoveOverlay(glm::vec2 to, bool force) {
    float back = 0;  // positive if the view scrolls towards the edge where the overlay is
    bool atEdge = false;
    // For any other OverlayPosKind, `back` stays 0 and `atEdge` false, so the overlay is left as
    // it is.
    switch (OverlayPosKind) {
        case eVtLayoutOverlayPos::Top:
            back = m_showPosition.y - to.y;
            atEdge = to.y == 0;
            break;
        case eVtLayoutOverlayPos::Bottom:
            back = to.y - m_showPosition.y;
            atEdge = to.y == mMaxPosition().y;
            break;
        case eVtLayoutOverlayPos::Left:
            back = m_showPosition.x - to.x;
            atEdge = to.x == 0;
            break;
        case eVtLayoutOverlayPos::Right:
            back = to.x - m_showPosition.x;
            atEdge = to.x == mMaxPosition().x;
            break;
    }
    const std::string& last = OverlaySubState->LastSubStateName();
    // Skips a state that was already the last one requested, so it isn't set again on every scroll
    // step.
    const auto take = [&](bool show, bool instant) {
        if (last != (show ? OverlaySubState_ShowName : OverlaySubState_HideName)) SetOverlaySubState(show, instant);
    };
    // With a threshold of 20 and the overlay at the top, scrolling from 100 to 70 shows it, from
    // 100 to 85 does nothing, and from 70 to 100 hides it. If OverlayShowPosMatch is set, only
    // reaching the edge shows it.
    const bool isFar = std::abs(back) > std::abs(OverlayApplyThreshold);
    if (atEdge && force && last != OverlaySubState_ShowName)
        take(true, true);
    else if (OverlayShowPosMatch ? atEdge : isFar && back > 0)
        take(true, false);
    else if (isFar && back < 0 && !atEdge)
        take(false, false);
}

bool VtUILayoutScrollView::IsLocked() const { return Constants::IsStartTutorial; }

void VtUILayoutScrollView::OnDragLayoutItem(glm::vec2) {
    // Only the drag is held back. Presses and the wheel still reach the scroller.
    if (!SetStopDrag) Drag();
}

void VtUILayoutScrollView::OnLateFrame() {
    VtUILayout::OnLateFrame();
    // From here on, ShowContent only marks the list dirty, until the state is reset to None below.
    LateUpdateRefreshState = eRefreshState::Start;
    bool isStale = std::exchange(IsWaitRefresh, false);
    if (dragEffect == DragEffect::MomentumAndSpring && !mPressed && m_dragEffectPosition != glm::vec2(0)) {
        // Changes the overshoot without SetShowPosition, so the layout has to be requested through
        // isStale.
        m_dragEffectPosition = GetSprungOvershoot();
        isStale = true;
    }
    FadeScrollBars();
    Glide();
    // The time of a focus move only advances in MoveFocus, so a move that waits for the list to
    // come to rest still takes its full duration.
    if (m_focusDuration > 0 && IsAtRest()) MoveFocus();
    // The state must be None again before ShowContent is called, or that call would only mark the
    // list dirty once more.
    const bool isDirty = std::exchange(LateUpdateRefreshState, eRefreshState::None) == eRefreshState::Dirty;
    if (isDirty || isStale) ShowContent(true, false);
}

bool VtUILayoutScrollView::FocusLayoutRect(const VtUILayoutRect* rect, eVtLayoutAlign focusAlign, float seconds) {
    if (!MainLayoutGroup() || !rect || !MainLayoutGroup()->IsInChildren(*rect)) return false;
    const int place = int(focusAlign) >= 0 && int(focusAlign) <= 8 ? int(focusAlign) : int(eVtLayoutAlign::Center);
    // 0 aligns the left or top edges, 0.5 the centres, and 1 the right or bottom edges.
    const glm::vec2 part(float(place % 3) * 0.5f, float(place / 3) * 0.5f);
    const auto findTarget = [&] {
        // For a rectangle at y 500 with height 100 in a view of 400, the top alignment gives 500,
        // the centre 500 + 0.5 * (100 - 400) = 350, and the bottom 200. The clamp keeps the first
        // and last cells from pulling the view past the content.
        return glm::clamp(rect->mViewRect.Corner() + part * (rect->mViewRect.Size() - LayoutClipRealRect().Size()),
                          glm::vec2(0), mMaxPosition());
    };
    glm::vec2 target = findTarget();
    // A timed move fixes its target now and is carried out by MoveFocus, frame by frame.
    if (seconds > 0) {
        m_focusStartPosition = m_showPosition;
        m_focusEndPosition = target;
        m_focusDuration = seconds;
        m_focusElapsedTime = 0;
        return false;
    }
    // An immediate jump also cancels a timed move that is still running.
    m_focusDuration = 0;
    // A cell that comes into view may grow and push `rect` away. So scroll again until `target` stays the same.
    constexpr int mostTries = 10;
    // Scrolling lays out the list again, which may drop the rectangle from its group. This
    // reference keeps it alive for the checks in the loop.
    const std::shared_ptr<const VtUILayoutRect> kept = rect->shared_from_this();
    for (int i = 0; i < mostTries; ++i) {
        const glm::vec2 range = mMaxPosition();
        SetDragAmount(range.x > 0 ? target.x / range.x : 0, range.y > 0 ? target.y / range.y : 0);
        if (!MainLayoutGroup() || !MainLayoutGroup()->IsInChildren(*rect)) break;
        if (const glm::vec2 before = std::exchange(target, findTarget()); target == before) break;
    }
    return false;
}

void VtUILayoutScrollView::MoveFocus() {
    m_focusElapsedTime += Clock::FrameTime();
    const bool arrived = m_focusElapsedTime >= m_focusDuration;
    // The clamp stops easing curves that swing past their end from scrolling too far. The division
    // relies on m_focusDuration being above 0, which OnLateFrame checks, so it is reset only
    // afterwards.
    const float part =
        std::clamp(UITweener::Ease(focusMoveMethod, std::min(m_focusElapsedTime / m_focusDuration, 1.0f)), 0.0f, 1.0f);
    if (arrived) m_focusDuration = 0;
    // The last step uses the end position itself, so no rounding error remains.
    SetShowPosition(arrived ? m_focusEndPosition : glm::mix(m_focusStartPosition, m_focusEndPosition, part),
                    glm::vec2(0), true, true);
}

void VtUILayoutScrollView::DragCenterChild() {
    if (!UseCenterChild) return;
    // The move runs in later frames. Near the ends of the list, FocusLayoutRect limits the target,
    // so the first or last cell may stay off centre.
    if (const VtUILayoutDrawItem* item = GetCenterLayoutItem<VtUILayoutDrawItem>())
        FocusLayoutRect(item->OwnerItem(), eVtLayoutAlign::Center, 0.2f);
}
