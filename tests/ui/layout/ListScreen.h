// A list 400 wide and 600 high in the middle of a screen, with rows of 400 by 100.
#pragma once

#include <gmock/gmock.h>

#include "engine/ui/UiScreen.h"
#include "ui/layout/VtUILayoutDrawItem.h"
#include "ui/layout/VtUILayoutScrollView.h"

// The key identifies a row in the list and the index is what the test reads back. They are
// separate, so a row can still be found by its key after others are put before it.
struct RowData : VtUILayoutItem::DrawData {
    explicit RowData(int index, int64_t key = -1, float height = 0) : index(index), key(key), height(height) {}
    int64_t UniqueKey() const override { return key; }
    int32_t RealIndex() const override { return index; }
    int index;
    int64_t key;
    float height;  // 0 keeps the height in the layout template
};

class RowSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(RowSlot)

public:
    // Static, so tests can set it before any row exists. It also outlives a test, which is why
    // SetUp resets it.
    static inline std::function<void(RowSlot&)> onSpawned;  // called while a row is filled
    static inline std::vector<int> dragEvents;
    float height = 0;

    float drawHeight() const override { return height > 0 ? height : VtUILayoutDrawItem::drawHeight(); }
    // Takes the height from the data even when it is 0, so a reused cell doesn't keep the height
    // of its former row. The hook runs before the result is chosen, so it may still change the
    // height. UpdateRect tells the list that the row has its own height, such as 170 instead of
    // the template's 100.
    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& owner) override {
        VtUILayoutDrawItem::OnSpawnedDrawItem(owner);
        if (const RowData* data = GetDrawData<RowData>()) height = data->height;
        if (onSpawned) onSpawned(*this);
        return height > 0 ? eVtLayoutSpawnResult::UpdateRect : eVtLayoutSpawnResult::None;
    }
    void OnDragDropEvent(eDragDropEvent event) override { dragEvents.push_back(int(event)); }
};

class ListScreen : public UiScreen {
protected:
    void SetUp() override {
        UiScreen::SetUp();
        RowSlot::onSpawned = nullptr;
        RowSlot::dragEvents.clear();
        view = AddList(Template::Read("Row", RowText()));
    }
    virtual std::string RowText() const {
        return "RowSlot\nUIWidget\n  Width 400\n  Height 100\nFlatBoxCollider\n"
               "object Name\n  Label\n    Text Friend\nobject Icon\n  Sprite\n";
    }

    // The node stays inactive until the clipping, the templates and `prepare` have set up the
    // list, so it first becomes active with its final settings. A list made earlier stays under
    // the root; the caller decides which one `view` refers to.
    VtUILayoutScrollView* AddList(Ref<Template> row, const std::function<void(VtUILayoutScrollView&)>& prepare = {}) {
        Node& node = Node::CreateInactive("List", root.Get());
        Panel& region = node.Add<Panel>();
        region.SetClipping(PanelClipping::Soft);
        // Centre and size: the upper edge is at y = 300, so the centre of the first row is at 250
        // while the list is at its top.
        region.SetBaseClipRegion({0, 0, 400, 600});
        VtUILayoutScrollView& list = node.Add<VtUILayoutScrollView>();
        list.m_LayoutBasePrefab = {{.Prefab = row}};
        if (prepare) prepare(list);
        node.SetActive(true);
        Step();
        return &list;
    }
    // Row i gets the key i + 1, on which Row() and Cell() rely. A height of 0 leaves the rows at
    // 100.
    void Fill(int count, float height = 0) {
        view->BeginLayoutScroll(eVtLayoutDir::Vertical, true);
        for (int i = 0; i < count; ++i) view->AddItem<RowSlot>(std::make_shared<RowData>(i, i + 1, height));
        view->EndLayoutScroll();
        view->RefreshScrollView(true);
    }
    // Sorted, so that the result can be compared with Range() in whatever order the cells are
    // found.
    std::vector<int> Shown() const {
        std::vector<int> rows;
        for (const RowSlot* slot : view->FindDrawItems<RowSlot>(true, false)) rows.push_back(slot->RealIndex());
        std::sort(rows.begin(), rows.end());
        return rows;
    }
    // Includes both ends, so Range(0, 5) has six numbers.
    static std::vector<int> Range(int first, int last) {
        std::vector<int> rows;
        for (int i = first; i <= last; ++i) rows.push_back(i);
        return rows;
    }
    // The row must be in the list, since the result is dereferenced. Cell() also needs it to have
    // a cell, so scroll it into view first.
    const VtUILayoutItem& Row(int index) const { return *view->GetLayoutItem(index + 1); }
    Node& Cell(int index) const { return Row(index).GetDrawItem()->GetNode(); }

    Ref<VtUILayoutScrollView> view;
};
