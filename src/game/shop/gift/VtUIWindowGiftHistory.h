// The presents that the player has sent. The next page is loaded when the end of the list comes into view.
#pragma once

#include "game/player/SharedContext.h"
#include "ui/layout/VtUILayout.h"
#include "ui/window/VtUIWindow.h"

class UIRect;
class VtUILayoutScrollView;
struct GetPresentHistoryRes;

class CDGiftHistory final : public Context, public SharedContext<CDGiftHistory> {
    CLASS_TYPE(CDGiftHistory)

public:
    OBSERVABLE(bool, IsGiftHistoryEmpty, false)
    OBSERVABLE(Text, EmptyMessage, "")
};

class VtUIWindowGiftHistory final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGiftHistory)

public:
    Ref<VtUILayoutScrollView> LayoutScrollView;
    Ref<UIRect> ClippingRect;

    void OnShowBefore() override;
    void OnHideAfter() override;

    // Appends a page. An empty one ends the paging.
    void AddHistoryData(const GetPresentHistoryRes& data);

private:
    static constexpr int32_t limit = 20;

    void InitLayoutScroll();
    void UpdateLayoutScroll(const GetPresentHistoryRes& data);
    void OnLayoutEvent(eVtLayoutEvent layoutEvent, VtUILayoutItem* item, VtUILayoutDrawItem* drawItem);
    void RequestPage();

    VtUILayout::Group VerticalGroup;  // holds the rows
    int32_t offset = 0;               // of the next page
    bool bPaging = false;             // more pages may exist
};
