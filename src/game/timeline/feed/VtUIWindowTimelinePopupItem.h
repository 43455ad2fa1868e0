// Lists everything that came with the event of a post. Opened from the post's card if that can't show all.
#pragma once

#include "game/timeline/feed/GameFeedFacts.h"
#include "ui/layout/VtUILayoutDrawItem.h"
#include "ui/window/VtUIWindow.h"

class VtUILayoutScrollView;

class VtUIWindowTimelinePopupItem final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowTimelinePopupItem)

public:
    // Shows what came with the event.
    void SetItemList(const std::vector<FeedContent>& contents);

    void OnHideAfter() override;

    Ref<VtUILayoutScrollView> ItemScrollView;  // set by the layout
};

// One of the things that came with the event. A tap shows its name.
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
