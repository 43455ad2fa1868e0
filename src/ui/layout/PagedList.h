// A scrolling list whose entries the server sends in pages. When the end comes into view, the list requests the next
// page. After a refusal, the next touch repeats the request. The list's template needs paged=true. A window uses it so:
//
//     const auto ask = [](ListPage page) { VtTask::Request(_GetPresentHistoryReq(page), VtTask::ALLOW_SAME_NAME); };
//     gifts.Connect(view, ask);
//     gifts.Restart(), gifts.Show(false);  // an empty list shows its end, and so asks for the first page
//
// The request takes its offset from the ListPage. When the entries arrive, the window passes on the same ListPage:
//
//     gifts.AddPage(page, rows, res.histories.size());
//
// If a page repeats an entry with a known id, the list ignores that entry. Remove rows only through this class.
// Otherwise, the next page would skip entries.
#pragma once

#include "ui/layout/VtUILayout.h"

class VtUILayoutScrollView;

// A requested page. While the request holds this object, the list requests no other page.
class ListPage {
public:
    int32_t Offset() const { return *offset; }
    // Makes a request for at most `limit` entries, beginning at this page's offset.
    template <class Request>
    Request Ask(int32_t limit) const {
        Request req;
        req.offset = Offset();
        req.limit = limit;
        return req;
    }

private:
    friend class PagedList;
    explicit ListPage(int32_t offset) : offset(std::make_shared<int32_t>(offset)) {}

    std::shared_ptr<int32_t> offset;
};

class PagedList {
public:
    struct Row {
        const Type* cell;  // the class of the row's cell, derived from VtUILayoutDrawItem
        VtUILayout::Data data;
        std::string id = {};  // a row without an id can't be found
        VtUILayout::Item item = {};
    };
    struct Options {
        // A page with fewer than fullPage entries is the last page. If fullPage is 1, only an empty page ends the list.
        size_t fullPage = 1;
        // Puts each new page above the earlier pages, and reverses the order of the rows within the page. The window
        // must call AskNext for each page.
        bool growsUp = false;
        // The greatest number of rows. When a list gets more rows, its first rows are removed.
        size_t most = SIZE_MAX;
    };

    PagedList() = default;
    PagedList(const PagedList&) = delete;
    ~PagedList();

    void Connect(VtUILayoutScrollView* view, std::function<void(ListPage)> request, Options options);
    void Connect(VtUILayoutScrollView* view, std::function<void(ListPage)> request) {
        Connect(view, std::move(request), {});
    }
    // Empties the list, for a new start or for other content. Pages that are still on their way will be dropped.
    void Restart();
    // Asks for the first page again. The present rows stay until the new page arrives.
    void Reload();
    // Asks for the next page. Does nothing while a page is awaited, or after the last one.
    void AskNext();
    // Marks the next page as requested and returns it, for a caller that sends the request itself.
    ListPage Expect();
    // Adds a received page. Returns false if the page is no longer wanted. `received` is the number of entries that the
    // server has sent for this page, including those that the caller leaves out.
    bool AddPage(const ListPage& page, std::vector<Row> rows, size_t received);

    // Rebuilds the list in its view, for instance after the window was hidden or the view has shown another list.
    void Show(bool keepPosition);
    // Sets rows that stand above the entries, such as the post above its comments. Rows with the same data object as
    // before aren't rebuilt.
    void SetHead(std::vector<Row> rows);

    // Change single rows. If the list has been scrolled, the rows in view stay in place.
    void AddFirst(Row row) { Insert({std::move(row)}, 0); }
    void Add(Row row, size_t place) { Insert({std::move(row)}, std::min(place, rows.size())); }
    // Replaces a row's data.
    bool Change(std::string_view id, VtUILayout::Data data);
    bool Remove(std::string_view id);
    template <class RowData, class Predicate>
    size_t RemoveIf(const Predicate& isGone) {
        return RemoveRows([&](const Row& row) {
            const RowData* data = dynamic_cast<const RowData*>(row.data.get());
            return data && isGone(*data);
        });
    }

    const std::vector<Row>& GetRows() const { return rows; }
    const Row* Find(std::string_view id) const;
    bool HasMore() const { return hasMore; }
    // Whether there are neither rows nor further pages.
    bool IsEmpty() const { return rows.empty() && !hasMore; }

private:
    bool IsShown() const;
    void Insert(std::vector<Row> added, size_t place);
    size_t RemoveRows(const std::function<bool(const Row&)>& isGone);
    void AskAgain(Node& touched, bool isPressed);
    void Attach(Row& row, size_t place);
    int PlaceOfRows() const;  // the index of `group` in its parent
    void KeepInView(const std::function<void()>& change);
    void ShowEnd();

    Ref<VtUILayoutScrollView> view;
    std::function<void(ListPage)> request;
    Options options;

    std::vector<Row> head, rows;
    VtUILayout::Group group;  // the layout group that contains `rows`, but not `head` and `end`
    VtUILayout::Item end;     // asks for the next page when it comes into view

    int32_t offset = 0;  // the offset of the next page
    bool hasMore = true;
    bool isReloaded = false;         // the next page replaces all rows
    std::weak_ptr<int32_t> awaited;  // the requested page's offset; expired if none is requested
};
