// The market stand of the friend whose home the player is visiting.
#pragma once

#include "ui/window/VtUIWindow.h"

class CDFriendHome;
class VtUILayoutScrollView;

class VtUIWindowMarketFriend final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowMarketFriend)

public:
    // The home that is being visited; null anywhere else.
    static CDFriendHome* GetHost();

    void OnShowBefore() override;
    void OnShowActionFinish() override;
    void OnHideAfter() override;

    // Lists the friend's sales, then the free slots.
    void SetMarketFriendList();

    // Set by the layout.
    Ref<VtUILayoutScrollView> MarketSellLayoutScrollView;
};
