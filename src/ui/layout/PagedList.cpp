/*
 * Keeps a list of rows that is loaded page by page and mirrors it in a scroll view. AskNext sends
 * a request with a ListPage, and the reply must come back through AddPage with the same page.
 * AddPage merges the rows and asks again if the end cell is still in view. The rows exist
 * independently of the view: Show builds the cells, and later changes go through KeepInView only
 * while the cells are shown. The offset and the awaited page tie requests, replies and removals
 * together.
 */
#include "ui/layout/PagedList.h"

#include "ui/layout/VtUILayoutDrawItem.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/layout/VtUILayoutSlots.h"

using EndData = VtUILayoutPagingSlot::SlotData;

// Both the touch event and the end cell's data hold a pointer to this object, and the cell may
// outlive it.
PagedList::~PagedList() {
    Touch::OnAnyPress().Remove({this, &PagedList::AskAgain});
    if (end) end->GetDrawData<EndData>()->onSeen = {};
}

void PagedList::Connect(VtUILayoutScrollView* list, std::function<void(ListPage)> ask, Options how) {
    view = list;
    Touch::OnAnyPress().AddOnce({this, &PagedList::AskAgain});
    request = std::move(ask);
    options = how;
}

void PagedList::Restart() {
    // Forgetting the awaited page makes AddPage reject a reply that is still on its way.
    awaited.reset();
    offset = 0;
    hasMore = true;
    isReloaded = false;
    head.clear();
    rows.clear();
    if (IsShown()) view->ClearLayout();
}

// Unlike Restart, keeps the old rows until the first new page arrives, so the list doesn't go
// blank in the meantime.
void PagedList::Reload() {
    awaited.reset();
    offset = 0;
    hasMore = isReloaded = true;
    AskNext();
}

// The list holds the page's offset only weakly. When the requester drops its last copy of the
// page, awaited expires and AskNext may ask again.
ListPage PagedList::Expect() {
    const ListPage page(offset);
    awaited = page.offset;
    return page;
}

void PagedList::AskNext() {
    if (hasMore && awaited.expired() && request) request(Expect());
}

// The list requests the next page when the end of the list comes into view. If a request is refused, the end may stay
// in view. Then the next touch on the list repeats the request.
void PagedList::AskAgain(Node& touched, bool isPressed) {
    if (!isPressed && IsShown() && touched.IsBelow(view->GetNode()) && end && end->GetDrawItem()) AskNext();
}

// The received count may differ from the number of added rows, for example if the caller left some
// entries out. The offset must advance by what the server sent. With a fullPage of 20, a page of
// 20 entries moves the offset from 0 to 20 and leaves hasMore true, and a page of 12 ends the
// list.
bool PagedList::AddPage(const ListPage& page, std::vector<Row> added, size_t received) {
    if (awaited.lock() != page.offset) return false;
    awaited.reset();
    if (std::exchange(isReloaded, false)) {
        for (const Row& row : rows)
            if (row.item) row.item->Detach();
        rows.clear();
    }
    offset += int32_t(received);
    hasMore = received >= options.fullPage;
    const size_t listed = rows.size(), offered = added.size();
    // A page listed as 9, 8, 7 is inserted above row 10 as 7, 8, 9.
    if (options.growsUp) std::ranges::reverse(added);
    Insert(std::move(added), options.growsUp ? 0 : rows.size());
    // If all rows of this page were already in the list, don't request the next page until the player touches the list.
    // Otherwise, the requests might never end.
    const bool isRepeated = offered > 0 && rows.size() == listed;
    if (end && end->GetDrawItem() && !isRepeated) AskNext();
    return true;
}

bool PagedList::IsShown() const {
    return view && group && view->MainLayoutGroup() && view->MainLayoutGroup()->IsInChildren(*group);
}

void PagedList::Show(bool keepPosition) {
    if (!view) return;
    keepPosition ? view->ShowPositionToStartPosition() : view->ClearStartPosition();
    const bool isDown = view->movement != VtUILayoutScrollView::Movement::Horizontal;
    const VtUILayout::Group main =
        view->BeginLayoutScroll(isDown ? eVtLayoutDir::Vertical : eVtLayoutDir::Horizontal, !keepPosition);
    isDown ? view->AddSpace(1, view->MainTopSpace()) : view->AddSpace(view->MainLeftSpace(), 1);
    for (Row& row : head) row.item = view->AddItem(*row.cell, row.data);
    group = isDown ? view->AttachVertical(main.get()) : view->AttachHorizontal(main.get());
    for (size_t i = 0; i < rows.size(); ++i) Attach(rows[i], i);
    // The previous end cell belongs to the old layout. Clearing the pointer makes ShowEnd attach a
    // new one if more pages may come.
    end = nullptr;
    ShowEnd();
    isDown ? view->AddSpace(1, view->MainBottomSpace()) : view->AddSpace(view->MainRightSpace(), 1);
    view->EndLayoutScroll();
    view->ApplyStartPosition();
}

// Rows with the same data object keep their cells. Kept cells aren't moved, so they must come in
// the same order as before.
void PagedList::SetHead(std::vector<Row> above) {
    if (!IsShown()) return void(head = std::move(above));
    KeepInView([&] {
        int kept = 0;
        for (Row& row : head) {
            const auto same = std::ranges::find(above, row.data, &Row::data);
            if (same == above.end()) {
                if (row.item) row.item->Detach();
            } else {
                same->item = std::move(row.item);
                ++kept;
            }
        }
        head = std::move(above);
        // Example: the top space is at 0, cells A and B at 1 and 2, the group of rows at 3. The
        // new head is A, C. Detaching B moves the group to 2, and with one kept cell the place
        // starts at 1. A stays there, and C is attached at 2.
        int place = PlaceOfRows() - kept;
        for (Row& row : head) {
            if (!row.item) row.item = view->AttachItem(group->mParent(), *row.cell, row.data, place);
            ++place;
        }
    });
}

int PagedList::PlaceOfRows() const {
    const auto& parts = group->mParent()->mChildRect();
    return int(std::ranges::find(parts, group.get(), &std::shared_ptr<VtUILayoutRect>::get) - parts.begin());
}

void PagedList::Attach(Row& row, size_t place) {
    // The group contains only rows, so an index in rows is also the cell's place in the group.
    row.item = view->AttachItem(group.get(), *row.cell, row.data, int(place));
}

// While more pages may come, the list ends with a special cell. When this cell comes into view, it asks for the next
// page.
void PagedList::ShowEnd() {
    const bool isWanted = hasMore && !options.growsUp;
    if (isWanted == bool(end)) return;
    if (!isWanted) return std::exchange(end, nullptr)->Detach();
    const auto data = std::make_shared<EndData>();
    data->onSeen = [this] { AskNext(); };
    end = view->AttachItem(group->mParent(), VtUILayoutPagingSlot::type, data, PlaceOfRows() + 1);
}

// Changes the rows without moving what the player sees: the first visible row that isn't removed keeps its place.
void PagedList::KeepInView(const std::function<void()>& change) {
    // At the very start of the list the position isn't corrected, so rows added at the top come
    // into view.
    const bool isAtTop = view->GetShowPosition() == glm::vec2(0);
    std::vector<std::pair<VtUILayout::Item, glm::vec2>> seen;
    if (!isAtTop)
        for (const Row& row : rows)
            if (row.item && row.item->mVisible()) seen.emplace_back(row.item, row.item->mViewRect.Corner());
    change();
    view->MainLayoutGroup()->CalculateRelativeRect();
    view->MainLayoutGroup()->CalculateViewPos();
    // A detached cell has no parent, which tells removed rows from kept ones. If a kept row moves
    // from y = 300 to y = 420, the show position grows by 120 and the row looks still.
    const auto kept = std::ranges::find_if(seen, [](const auto& row) { return row.first->mParent(); });
    if (kept != seen.end())
        view->SetShowPosition(
            glm::max(view->GetShowPosition() + kept->first->mViewRect.Corner() - kept->second, glm::vec2(0)));
    view->RefreshScrollView(true);
}

void PagedList::Insert(std::vector<Row> added, size_t place) {
    // Rows already in the list keep their old data; Change replaces it. Rows with an empty id are
    // never treated as duplicates.
    std::erase_if(added, [&](const Row& row) { return Find(row.id); });
    const auto insert = [&] {
        for (Row& row : added) {
            if (Find(row.id)) continue;  // listed twice in this page
            const auto at = rows.insert(rows.begin() + std::ptrdiff_t(place), std::move(row));
            if (IsShown()) Attach(*at, place);
            ++place;
        }
        // With 210 rows and a limit of 200, the first 10 rows go.
        const auto surplus = std::ptrdiff_t(rows.size() - std::min(rows.size(), options.most));
        for (const Row& row : std::span(rows).first(size_t(surplus)))
            if (row.item) row.item->Detach();
        rows.erase(rows.begin(), rows.begin() + surplus);
        if (IsShown()) ShowEnd();
    };
    IsShown() ? KeepInView(insert) : insert();
}

bool PagedList::Change(std::string_view id, VtUILayout::Data data) {
    const auto row = std::ranges::find(rows, id, &Row::id);
    if (id.empty() || row == rows.end()) return false;
    row->data = std::move(data);
    if (IsShown())
        KeepInView([&] {
            // The cell is replaced, not updated, at the same index, so the order of the rows stays
            // the same.
            row->item->Detach();
            Attach(*row, size_t(row - rows.begin()));
        });
    return true;
}

bool PagedList::Remove(std::string_view id) {
    return !id.empty() && RemoveRows([&](const Row& row) { return row.id == id; }) > 0;
}

// Removes the rows of entries that the server has deleted. Lowers the next page's offset by the number of removed rows.
size_t PagedList::RemoveRows(const std::function<bool(const Row&)>& isGone) {
    size_t count = 0;
    const auto remove = [&] {
        count = std::erase_if(rows, [&](const Row& row) {
            const bool goes = isGone(row);
            if (goes && row.item) row.item->Detach();
            return goes;
        });
    };
    IsShown() ? KeepInView(remove) : remove();
    // Entries after the deleted ones move up on the server: with offset 40 and 3 removed rows, the
    // next unread entry is at 37. The limit of 0 matters after Reload, when the offset is already
    // 0 but the old rows are still listed.
    offset = std::max(0, offset - int32_t(count));
    if (const auto page = awaited.lock()) *page = offset;  // corrects a request that is still queued
    // The removal may have brought the end cell into view.
    if (end && end->GetDrawItem()) AskNext();
    return count;
}

// The pointer leads into rows, so it is valid only until rows are added or removed.
const PagedList::Row* PagedList::Find(std::string_view id) const {
    const auto row = id.empty() ? rows.end() : std::ranges::find(rows, id, &Row::id);
    return row == rows.end() ? nullptr : &*row;
}
