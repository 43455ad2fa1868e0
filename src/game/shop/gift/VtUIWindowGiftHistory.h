// The presents that the player has sent, page by page.
#pragma once

#include "game/player/SharedContext.h"
#include "ui/layout/PagedList.h"
#include "ui/window/VtUIWindow.h"

// Declares a window over a paged list, and the shared context that tells whether the list is empty
// and which message to show then.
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

    // Adds the rows of one reply and updates the empty state, so call it for a reply without
    // entries too.
    void AddHistoryData(const ListPage& page, const GetPresentHistoryRes& data);

private:
    PagedList gifts;
};
