// The menu for reporting, deleting or changing a text in a guest book: an entry, an answer or the pinned notice.
#pragma once

#include "generated/net/timeline.h"
#include "ui/window/VtUIWindow.h"

class Button;

enum class GuestBookSettingType : int32_t { Normal = 0, Normal_With_Comment = 1, Comment = 2, Notice = 3 };

// The buttons that the menu shows, and the place where the player opened the menu.
struct GuestBookMenu {
    bool showReport = false, showDelete = false, showEdit = false;
    bool isOpenByActivity = false, isOpenByFriendHome = false;
};

class VtUIWindowGuestBookSetting final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuestBookSetting)

public:
    // Opens the menu for `entry` or, if `type` is Comment, for the host's answer to `entry`.
    void Init(const GuestBook& entry, GuestBookSettingType type, GuestBookMenu menu);

    void OnClick_Report();
    void OnClick_Delete();
    void OnClickEdit();

    // Called when the server has accepted the player's report of a text, or has deleted a text.
    void OnResReport(const GuestBook& entry);
    void OnResDelete(const GuestBook& entry);
    void OnResDeleteComment(const Text& guestBookId);

    Ref<Button> Button_Report, Button_Delete, Button_Edit;  // set by the layout

private:
    void RemoveRow(const GuestBook& entry);

    GuestBook currentBookData;
    GuestBookSettingType settingType = GuestBookSettingType::Normal;
    GuestBookMenu menu;
};
