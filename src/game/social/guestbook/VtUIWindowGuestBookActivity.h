// Lists notices, such as answers to the player's entries in guest books. A tap on such a notice shows the entry.
#pragma once

#include "generated/net/timeline.h"
#include "ui/layout/PagedList.h"
#include "ui/window/VtUIWindow.h"

class VtUIWindowGuestBookActivity final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuestBookActivity)

public:
    void OnAwakeUI() override;
    void OnShowAfter() override;
    void OnHideAfter() override;

    // Closes an open entry, and loads the list again. Called when the window opens, and when somebody is blocked.
    void init();
    void SetPlayerNotices(const ListPage& page, const List<PlayerNotice>& notices);
    // Opens what a notice is about: an entry, or the home of a new follower.
    void OpenNotice(const PlayerNotice& notice);
    // Shows an entry, or Sprite_Empty_Detail if the entry no longer exists.
    void ShowOneGuestBookDetail(const Box<GuestBook>& entry, const Text& hostName);
    // Goes back from an entry to the list.
    void ShowList();

    // Set by the layout.
    Ref<VtUILayoutScrollView> LayoutScrollView, GuestBookScrollView;
    Ref<Node> Sprite_Empty, Sprite_Empty_Detail;
    Ref<VtUISubState> SubState;

private:
    PagedList notices;
};
