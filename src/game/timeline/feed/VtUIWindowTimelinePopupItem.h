// Lists all items and rewards that the writer of a post got. If the post's card has no room for all, the card shows a
// button that opens this window.
#pragma once

#include "game/timeline/feed/GameFeedFacts.h"
#include "ui/layout/VtUILayoutDrawItem.h"
#include "ui/window/VtUIWindow.h"

class VtUILayoutScrollView;

class VtUIWindowTimelinePopupItem final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowTimelinePopupItem)

public:
    // Fills the list with the items and rewards that the post's writer got.
    void SetItemList(const std::vector<FeedContent>& contents);

    void OnHideAfter() override;

    Ref<VtUILayoutScrollView> ItemScrollView;  // set by the layout
};

// An item or reward in the list. A tap shows its name.
class VtUILayoutTimelinePopupItemSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutTimelinePopupItemSlot)

public:
    struct ItemSlotData : VtUILayoutItem::DrawData {
        explicit ItemSlotData(FeedContent content) : content(std::move(content)) {}
        const FeedContent content;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    void OnClick() override;

    Ref<VtUIRewardInfoSetter> ItemIcon;  // set by the layout
};
