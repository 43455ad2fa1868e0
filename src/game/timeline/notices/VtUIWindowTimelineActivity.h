// Lists the notices of what others have done with the player's posts and comments.
#pragma once

#include "generated/net/timeline.h"
#include "ui/layout/PagedList.h"
#include "ui/window/VtUIWindow.h"

class VtUIWindowTimelineActivity final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowTimelineActivity)

public:
    void OnAwakeUI() override;
    void OnShowAfter() override;
    void OnHideAfter() override;

    void AddPlayerNotice(const ListPage& page, const List<PlayerNotice>& notices);
    void RefreshBlockUser(const Text& playerId);

    Ref<VtUILayoutScrollView> LayoutScrollView;  // set in the window's .template file

private:
    PagedList notices;
};
