// Lists what has happened around the player's entries in guest books, and shows one of these entries in detail.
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

    // Loads the list again. An open entry is closed, since its host may be blocked now.
    void init();
    void SetPlayerNotices(const ListPage& page, const List<PlayerNotice>& notices);
    // Shows what a notice is about: an entry, or the home or book of a new follower.
    void OpenNotice(const PlayerNotice& notice);
    // Shows an entry, or that it is gone.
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
