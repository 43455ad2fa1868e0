/*
 * Shows a long collection with a fixed set of slots, the VtUIListViewItem objects found below the
 * node at creation. Scrolling moves the container, and once the first visible cell changes,
 * UpdateItems shifts the slots by whole cells and gives them other entries. SetRealItemCount
 * derives the grid and the scroll range that the other steps rely on, so it runs again when the
 * entries or the clip size change. Each change of a slot comes back through OnListViewItemChanged,
 * which informs listeners and sets the slot's data context.
 */
#include "ui/layout/VtUIListView.h"

#include "engine/asset/Fields.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Panel.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUIHostWindow.h"

DESCRIBE_EMPTY(VtUIListViewItem, ContextHolder)
DESCRIBE(VtUIListView, CollectionBinding, FIELD(movement), FIELD(dragEffect), FIELD(dragSpringThreshold),
         FIELD(verticalScrollBar), FIELD(horizontalScrollBar), FIELD(showScrollBars), FIELD(scrollWheelFactor),
         FIELD(momentumAmount), FIELD(disableDragIfFits), FIELD(smoothDragStart), FIELD(iOSDragEmulation),
         FIELD(dragdirection), FIELD(m_drawOffset))
DESCRIBE(VtUIListViewDrag, Component, FIELD(listView))

VtUIListView* VtUIListViewItem::GetListView() {
    if (!view) view = GetAbove<VtUIListView>();
    return view.Get();
}

void VtUIListViewItem::SetRealIndex(int index) {
    if (m_RealIndex != index) SetForceRealIndex(index);
}

// Announces the slot even if its index is the same, which is needed when the entry behind that
// index may have changed.
void VtUIListViewItem::SetForceRealIndex(int index) {
    m_RealIndex = index;
    OnListViewItemChanged();
}

void VtUIListViewItem::SetCurrentState(eState state) {
    // OutListArea passes even if nothing changed, so such a slot is deactivated and announced
    // again.
    if (m_ItemState == state && state != eState::OutListArea) return;
    m_ItemState = state;
    OnListViewItemStateChanged();
}

void VtUIListViewItem::OnListViewItemStateChanged() {
    GetNode().SetActive(m_ItemState == eState::Normal);
    OnListViewItemChanged();
}

void VtUIListViewItem::OnListViewItemChanged() {
    if (VtUIListView* list = GetListView()) list->OnListViewItemChanged(this);
}
void VtUIListViewItem::OnListViewItemClick() {
    if (VtUIListView* list = GetListView()) list->OnListViewItemClick(this);
}

void VtUIListViewItem::OnPress(bool pressed) {
    if (VtUIListView* list = IsRunning() ? GetListView() : nullptr) list->Press(pressed);
}
void VtUIListViewItem::OnDrag(glm::vec2) {
    if (VtUIListView* list = IsRunning() ? GetListView() : nullptr) list->Drag();
}
void VtUIListViewItem::OnScroll(float amount) {
    if (VtUIListView* list = IsRunning() ? GetListView() : nullptr) list->Scroll(amount);
}

// A list set in listView takes precedence over one found above. The result is null while the
// component isn't running, so input is then ignored.
VtUIListView* VtUIListViewDrag::Find() {
    if (!listView) listView = GetAbove<VtUIListView>();
    return IsRunning() ? listView.Get() : nullptr;
}
void VtUIListViewDrag::OnPress(bool pressed) {
    if (VtUIListView* list = Find()) list->Press(pressed);
}
void VtUIListViewDrag::OnDrag(glm::vec2) {
    if (VtUIListView* list = Find()) list->Drag();
}
void VtUIListViewDrag::OnScroll(float amount) {
    if (VtUIListView* list = Find()) list->Scroll(amount);
}

void VtUIListView::OnCreated() {
    CollectionBinding::OnCreated();
    // PlaceContainer returns to this position on the axis that doesn't scroll, so it must be read
    // before the container is first moved.
    InitLocalPosition = GetNode().GetLocalPosition();
    // Kept as a Component and cast back to VtUIHostWindow in OnListViewItemChanged.
    if (VtUIHostWindow* host = GetAbove<VtUIHostWindow>()) window = dynamic_cast<Component*>(host);
    for (ScrollBar* bar : {verticalScrollBar.Get(), horizontalScrollBar.Get()})
        if (bar) bar->onChange.AddOnce({this, &VtUIListView::OnScrollBarChanged});
    for (VtUIListViewItem* item : GetNode().GetAllBelow<VtUIListViewItem>()) {
        // The order in which the slots are found decides their cells, see CellOf. The index is set
        // before AwakeItem, so the slot can already use it there.
        item->m_listIndex = int(m_Items.size());
        m_Items.push_back(item);
        item->AwakeItem();
    }
    ReadGrid();
    ArrangeSlots();
}

void VtUIListView::OnDisabled() {
    CollectionBinding::OnDisabled();
    ForgetPress();
}

Panel* VtUIListView::mPanel() {
    if (!panel) panel = GetAbove<Panel>();
    return panel.Get();
}

// A WidgetGrid takes precedence over a VtUIChildWidgetAlign. Without either, the default grid
// applies.
void VtUIListView::ReadGrid() {
    if (const WidgetGrid* own = Get<WidgetGrid>())
        grid = {{own->cellWidth, own->cellHeight}, own->maxPerLine, own->arrangement == GridArrangement::Vertical};
    else if (const VtUIChildWidgetAlign* align = Get<VtUIChildWidgetAlign>())
        grid = {
            {align->cellWidth, align->cellHeight}, align->maxPerLine, align->arrangement == GridArrangement::Vertical};
    else
        grid = {};
}

// Lets the WidgetGrid or VtUIChildWidgetAlign arrange the slots once. Afterwards, only VtUIListView moves the slots, so
// a WidgetGrid is then disabled.
void VtUIListView::ArrangeSlots() {
    if (WidgetGrid* own = Get<WidgetGrid>()) {
        // Slots that are inactive at the moment must keep their cells too. Leaving them out would
        // move the later slots up, and `places` would no longer match CellOf.
        own->hideInactive = false;
        own->Reposition();
        own->SetEnabled(false);
    } else if (VtUIChildWidgetAlign* align = Get<VtUIChildWidgetAlign>()) {
        align->m_HideInActive = false;
        align->ReAlign();
    }
    // These are the positions for firstCell (0, 0). UpdateItems always starts from them, so
    // repeated scrolling adds up no rounding errors.
    places.clear();
    // A destroyed slot still gets an entry, which keeps the indices equal to those of m_Items.
    for (const Ref<VtUIListViewItem>& item : m_Items)
        places.push_back(item ? item->GetNode().GetLocalPosition() : glm::vec3(0));
    // The slots are back at their first places, so UpdateItems must move them even if firstCell
    // hasn't changed.
    m_UpdateItemForce = true;
}

void VtUIListView::Reposition() {
    if (GetNode().IsActiveInScene() && m_Items.empty()) return;
    InitLocalPosition = GetNode().GetLocalPosition();
    ReadGrid();
    int children = 0;
    if (const WidgetGrid* own = Get<WidgetGrid>())
        children = int(own->GetChildren().size());
    else if (VtUIChildWidgetAlign* align = Get<VtUIChildWidgetAlign>())
        children = int(align->GetChildList().size());
    else
        return;
    ArrangeSlots();
    // This count doesn't come from the collection: 12 children give 24 entries, until
    // SetRealItemCount is called again.
    SetRealItemCount(children * 2);
}

// Counts whole cells: a clip region of 450 with cells of 100 gives 4. A cell size below 1 or a
// cell larger than the region gives 1, and a missing panel gives 0.
int VtUIListView::CountVisible(int axis) {
    if (!mPanel()) return 0;
    const int room = int(axis == 0 ? mPanel()->GetBaseClipRegion().z : mPanel()->GetBaseClipRegion().w);
    const int cell = int(grid.cell[axis]);
    return std::max(1, cell == 0 ? 0 : room / cell);
}

void VtUIListView::SetRealItemCount(int count) {
    m_RealItemCount = std::max(count, 0);
    showCount = {CountVisible(0), CountVisible(1)};
    // OnLateFrame compares this with the current clip region to notice that the panel was resized.
    initClipSize =
        mPanel() ? glm::vec2(mPanel()->GetBaseClipRegion().z, mPanel()->GetBaseClipRegion().w) : glm::vec2(0);

    // If `dragdirection` is 0 along a line of cells, the whole line must fit into the view. This applies even if
    // `movement` isn't Custom.
    const int along = grid.isVertical ? 1 : 0;
    const int most = dragdirection[along] == 0 ? std::max(showCount[along], 1) : std::numeric_limits<int>::max();
    // If maxPerLine is below 1, all entries form a single line.
    const int perLine = grid.maxPerLine >= 1 ? std::min(grid.maxPerLine, most) : m_RealItemCount;
    listItemCount[along] = perLine;
    // Rounds up, so that a partly filled last line counts: 10 entries with 3 per line give (10 +
    // 2) / 3 = 4 lines. An empty list has none.
    listItemCount[1 - along] = perLine > 0 ? (m_RealItemCount + perLine - 1) / perLine : 0;

    for (int i = 0; i < 2; ++i) {
        const float shown = grid.cell[i] * float(showCount[i]);
        // Along an axis that isn't dragged, the room left over is split evenly: a clip size of 450
        // that shows 4 cells of 100 gives a margin of 25 on each side.
        m_fixedOffset[i] = dragdirection[i] == 0 ? std::max(0.0f, initClipSize[i] - shown) / 2 : 0;
        // With 10 cells of 100, of which 4 are shown, the list can scroll by 600. It is 0 if
        // everything fits.
        m_maxPosition[i] = grid.cell[i] * float(std::max(0, listItemCount[i] - showCount[i]));
    }
    m_startPosition = glm::clamp(m_startPosition, glm::vec2(0), m_maxPosition);
    // `force` also sets m_UpdateItemForce, so the call below refreshes every slot even if the
    // position is unchanged.
    SetShowPosition(m_startPosition, glm::vec2(0), true, true);
    UpdateItems();
}

glm::ivec2 VtUIListView::CellOf(int listIndex) const {
    // With 3 cells per line, slot 7 is at column 1, row 2. In a vertical arrangement the lines are
    // columns, so it is at column 2, row 1.
    const int perLine = grid.maxPerLine;
    const glm::ivec2 cell =
        perLine >= 1 ? glm::ivec2(listIndex % perLine, listIndex / perLine) : glm::ivec2(listIndex, 0);
    return grid.isVertical ? glm::ivec2(cell.y, cell.x) : cell;
}

// Moves the slots to the cells that are in view now, and gives them the entries of these cells.
void VtUIListView::UpdateItems() {
    if (m_Items.empty() || (!m_RealIndexOffsetDirty && !m_UpdateItemForce)) return;
    // Both flags are cleared before the loop, so a change that a listener requests meanwhile is
    // kept for the next call.
    m_RealIndexOffsetDirty = false;
    const bool force = std::exchange(m_UpdateItemForce, false);
    using eState = VtUIListViewItem::eState;
    for (size_t i = 0; i < m_Items.size(); ++i) {
        const Ref<VtUIListViewItem> item = m_Items[i];
        if (!item) continue;
        const glm::vec2 moved = glm::vec2(firstCell) * grid.cell;
        // Cells count downwards but local positions grow upwards. With firstCell (0, 3) and cells
        // 100 high, each slot is 300 below its first place.
        item->GetNode().SetLocalPosition(places[i] + glm::vec3(moved.x, -moved.y, 0));
        const glm::ivec2 cell = CellOf(int(i)) + firstCell;
        int index = -1;
        if (cell.x < listItemCount.x && cell.y < listItemCount.y) {
            // Entries are numbered row by row, even in a vertical arrangement. In 3 columns, cell
            // (1, 2) has entry 7. With 10 entries, cell (1, 3) lies inside the grid but would be
            // entry 10, so it is OutRealIndex. Cells outside the grid get -1.
            index = cell.x + listItemCount.x * cell.y;
            item->SetCurrentState(index < m_RealItemCount ? eState::Normal : eState::OutRealIndex);
        } else {
            item->SetCurrentState(eState::OutListArea);
        }
        // SetCurrentState informs listeners, and one of them may have destroyed the slot.
        if (!item) continue;
        force ? item->SetForceRealIndex(index) : item->SetRealIndex(index);
    }
}

void VtUIListView::OnListViewItemChanged(VtUIListViewItem* item) {
    onListViewItemChanged(item);
    if (window) dynamic_cast<VtUIHostWindow&>(*window).OnListViewItemChanged(item);
    // Listeners and the window have already run here, so they still see the slot's former context.
    // Slots without an entry get a null context.
    if (const Watched<CollectionBase>& entries = GetCollection())
        item->SetContext(item->CurrentState() == VtUIListViewItem::eState::Normal ? entries->GetItem(item->realIndex())
                                                                                  : nullptr);
}

std::vector<int> VtUIListView::GetVisibleRealIndexList() const {
    std::vector<int> indices;
    for (const Ref<VtUIListViewItem>& item : m_Items)
        if (item && item->CurrentState() == VtUIListViewItem::eState::Normal) indices.push_back(item->realIndex());
    return indices;
}

// Sorts first, because the slots' order need not be that of their entries. Returns -1 if no slot
// shows an entry.
static int Pick(std::vector<int> indices, size_t (*place)(size_t count)) {
    if (indices.empty()) return -1;
    std::sort(indices.begin(), indices.end());
    return indices[place(indices.size())];
}
int VtUIListView::GetVisibleRealIndexMin() const {
    return Pick(GetVisibleRealIndexList(), [](size_t) { return size_t(0); });
}
int VtUIListView::GetVisibleRealIndexMax() const {
    return Pick(GetVisibleRealIndexList(), [](size_t count) { return count - 1; });
}
// With an even count this is the later of the two middle entries: of 5, 6, 7 and 8 it is 7.
int VtUIListView::GetVisibleRealIndexCenter() const {
    return Pick(GetVisibleRealIndexList(), [](size_t count) { return count / 2; });
}

void VtUIListView::Bind() {
    CollectionBinding::Bind();
    if (GetCollection()) OnItemChanged();
}

void VtUIListView::OnItemChanged() {
    isDirty_Collection = false;
    const Watched<CollectionBase>& entries = GetCollection();
    if (!entries) return;
    // Has to come before SetRealItemCount, which scrolls to m_startPosition.
    ShowPositionToStartPosition();
    // 3 entries with a minimumShown of 5 give 5 cells, so GetItem can be asked for indices beyond
    // GetCount.
    SetRealItemCount(std::max(entries->GetCount(), entries->minimumShown));
}

void VtUIListView::SetFirstCell(glm::ivec2 cell) {
    if (firstCell == cell) return;
    firstCell = cell;
    m_RealIndexOffsetDirty = true;
}
// Affects the slots only, not the container. SetShowPosition works out the first cell anew.
void VtUIListView::SetRealIndexOffsetX(int column) { SetFirstCell({column, firstCell.y}); }

void VtUIListView::SetShowPosition(glm::vec2 showPosition, glm::vec2 overshoot, bool updateScrollBars, bool force) {
    if (showPosition == m_showPosition && overshoot == m_dragEffectPosition && !force) return;
    m_showPosition = showPosition;
    m_dragEffectPosition = overshoot;
    // Position 250 with cells of 100 gives cell 2. Positions before the start give 0, as does an
    // axis without a cell size. The slots follow at the next UpdateItems, so several moves in one
    // frame cost one update.
    glm::ivec2 first(0);
    for (int i = 0; i < 2; ++i)
        if (grid.cell[i] > 0) first[i] = std::max(0, int(std::floor(showPosition[i] / grid.cell[i])));
    SetFirstCell(first);
    if (force) m_UpdateItemForce = true;
    PlaceContainer();
    if (updateScrollBars) UpdateScrollBars();
}

// Aligns the upper left corners of the content and the clip region, then shifts the content by the scroll position.
void VtUIListView::PlaceContainer() {
    if (!mPanel()) return;
    // The region holds a centre and a size, so half the size leads to its left and top edges. For
    // (0, 0, 400, 600) without offsets, scroll position y 100 puts the container at y 300 + 100 =
    // 400.
    const glm::vec4 region = mPanel()->GetFinalClipRegion();
    glm::vec3 place = GetNode().GetLocalPosition();
    place.x = m_fixedOffset.x + m_drawOffset.x + region.x - region.z / 2 - m_showPosition.x;
    place.y = m_showPosition.y + m_drawOffset.y + region.y + region.w / 2 - m_fixedOffset.y;
    if (movement == Movement::Vertical) place.x = InitLocalPosition.x;
    if (movement == Movement::Horizontal) place.y = InitLocalPosition.y;
    // The overshoot is added last and has the same direction as the scroll position on both axes.
    GetNode().SetLocalPosition(place + glm::vec3(-m_dragEffectPosition.x, m_dragEffectPosition.y, 0));
}

glm::vec2 VtUIListView::GetVisiblePart() {
    // Showing 4 of 10 lines gives 0.4. The lower limit of 1 avoids a division by zero in an empty
    // list.
    return glm::vec2(showCount) / glm::vec2(glm::max(listItemCount, glm::ivec2(1)));
}

void VtUIListView::OnLateFrame() {
    // Changes of the collection wait until here, so several in one frame lead to one rebuild.
    if (isDirty_Collection && IsBound()) OnItemChanged();
    // While a focus move runs, the spring, the glide and the check for a new clip size are
    // suspended, so nothing else competes for the position.
    if (m_FocusMove) {
        MoveFocus();
    } else {
        if (shouldMove() && !mPressed && dragEffect == DragEffect::MomentumAndSpring &&
            m_dragEffectPosition != glm::vec2(0)) {
            m_dragEffectPosition = GetSprungOvershoot();
            PlaceContainer();
            UpdateScrollBars();
        }
        if (m_RealItemCount > 0 && mPanel()) {
            const glm::vec4 region = mPanel()->GetBaseClipRegion();
            if (initClipSize != glm::vec2(region.z, region.w)) SetRealItemCount(m_RealItemCount);
        }
        FadeScrollBars();
        Glide();
    }
    // Comes last, because each step above may change the first cell or request a forced update.
    UpdateItems();
}

// Returns true only if a timed move has started. False covers an immediate jump as well as the
// cases where no move is needed or possible.
bool VtUIListView::FocusItemByRealIndex(int index, float seconds, float ratio, TweenMethod method) {
    ratio = std::clamp(ratio, 0.0f, 1.0f);
    m_FocusMove = false;
    m_FocusMoveSeconds = seconds;
    m_FocusMoveElapsedSeconds = 0;
    m_FocusMoveMethod = method;
    m_FocusMoveTargetPosition = glm::vec2(0);
    if (movement != Movement::Vertical && movement != Movement::Horizontal) return false;
    const int axis = movement == Movement::Vertical ? 1 : 0;
    const int count = listItemCount[axis], shown = showCount[axis];
    if (count <= shown || listItemCount.x < 1) return false;
    // The entries are numbered row by row.
    const int line = axis == 1 ? index / listItemCount.x : index % listItemCount.x;
    const float part = std::clamp((ratio * float(shown) + float(line - shown)) / float(count - shown), 0.0f, 1.0f);
    const float target = part * m_maxPosition[axis], cell = grid.cell[axis];
    // Half a cell is taken off before rounding down: a target of 1000 with cells of 100 gives 9.
    // If that line is already among the lines in view, for example 6 to 10, the list stays where
    // it is.
    const int first = std::max(0, int(std::floor((target - cell / 2) / cell)));
    if (first >= firstCell[axis] && first < firstCell[axis] + shown) return false;
    m_FocusMoveTargetPosition[axis] = target;
    m_FocusMoveStartPosition = m_showPosition;
    if (seconds > 0) return m_FocusMove = true;
    SetDragAmount(axis == 0 ? part : 0, axis == 1 ? part : 0);
    return false;
}

void VtUIListView::MoveFocus() {
    // Unscaled time lets the move go on while the game's time is slowed or stopped.
    m_FocusMoveElapsedSeconds += Clock::UnscaledFrameTime();
    const float factor = m_FocusMoveElapsedSeconds / m_FocusMoveSeconds;
    m_FocusMove = factor < 1;
    // Easing curves may swing past the end, hence the clamp. The last step uses exactly 1, so the
    // move ends on its target.
    const float part = m_FocusMove ? std::clamp(UITweener::Ease(m_FocusMoveMethod, factor), 0.0f, 1.0f) : 1;
    const glm::vec2 place = glm::mix(m_FocusMoveStartPosition, m_FocusMoveTargetPosition, part);
    // SetDragAmount takes fractions of the range, so an axis that can't scroll passes 0 instead of
    // dividing by zero.
    SetDragAmount(m_maxPosition.x > 0 ? place.x / m_maxPosition.x : 0,
                  m_maxPosition.y > 0 ? place.y / m_maxPosition.y : 0);
}
