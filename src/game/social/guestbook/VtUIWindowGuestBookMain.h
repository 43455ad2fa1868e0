// A guest book: the notice that its host has pinned, and the entries with the host's answers, the newest first. The
// host is the player, another player who is being visited, or a villager.
#pragma once

#include "generated/net/timeline.h"
#include "ui/layout/PagedList.h"
#include "ui/window/VtUIWindow.h"

class Button;

class VtUIWindowGuestBookMain final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuestBookMain)

public:
    void OnAwakeUI() override;
    void OnShowAfter() override;
    void OnHideAfter() override;

    // Shows the book of this host. A hidden window will show the book when the window opens.
    void ChangeGuestBook(const Text& playerId);
    // Loads the book again.
    void OnRefresh();
    const Text& HostId() const { return hostId; }
    bool IsMyGuestBook() const;
    bool HasNotice() const { return currnetNotice.has_value(); }

    // These take the server's replies. A reply about a book that is no longer shown is dropped.
    void SetGuestBookNotice(const Text& host, const Box<GuestBook>& notice);
    void SetGuestBookDatas(const ListPage& page, const List<GuestBook>& entries);
    void OnResRemoveAll();

    // These update the shown entries after the server has changed the guest book.
    void AddOneGuestBookData(const GuestBook& entry);
    void ModifyGuestbook(const GuestBook& entry);
    void AddGuestBookComment(const GuestBook& entry);
    void RemoveLayoutItem(const GuestBook& entry);
    void RemoveComment(const Text& guestBookId);

    // To answer an entry, call SetCommentTargetId with its id, and then OnSubmitComment with the text.
    void SetCommentTargetId(const Text& guestBookId) { commentTarget = guestBookId; }
    void OnSubmitComment(const std::string& words);

    // Shows or hides the refresh button, which tells of new entries. It appears only in the player's own book.
    void SetRefreshButton(bool isShow);

    void OnClick_Write();
    void OnClick_RemoveAll();
    void OnClick_Close();

    // Set by the layout.
    Ref<VtUILayoutScrollView> GuestBookScrollView;
    Ref<Node> Widget_Alarm, Sprite_Empty;
    Ref<Button> Button_Refresh, Button_Remove;

private:
    const GuestBook* GetGuestBookData(std::string_view guestBookId) const;
    void ShowNotice(std::optional<GuestBook> notice);
    void UpdateButtons();

    Text hostId, commentTarget;
    bool isHostGiven = false;  // ChangeGuestBook has set hostId for the next opening
    PagedList entries;
    std::optional<GuestBook> currnetNotice;
};

// The buttons that open a guest book. Their child widgets are bound to CDGuestBook.
class VtGuestBookBtnCtrl final : public ContextHolder {
    CLASS_TYPE(VtGuestBookBtnCtrl)

public:
    void OnClickMyGuestBook();
    void OnClickVisitFriend();

protected:
    void OnEnabled() override;
};
