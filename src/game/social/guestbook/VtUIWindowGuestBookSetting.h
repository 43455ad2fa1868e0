// The menu of an entry, the notice or an answer in a guest book: report, delete, change.
#pragma once

#include "generated/net/timeline.h"
#include "ui/window/VtUIWindow.h"

class Button;

enum class GuestBookSettingType : int32_t { Normal = 0, Normal_With_Comment = 1, Comment = 2, Notice = 3 };

// What the menu offers, and where it was opened.
struct GuestBookMenu {
    bool showReport = false, showDelete = false, showEdit = false;
    bool isOpenByActivity = false, isOpenByFriendHome = false;
};

class VtUIWindowGuestBookSetting final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuestBookSetting)

public:
    // Sets what the menu is about. For an answer, `entry` is the one that was answered.
    void Init(const GuestBook& entry, GuestBookSettingType type, GuestBookMenu menu);

    void OnClick_Report();
    void OnClick_Delete();
    void OnClickEdit();

    // Called once the server has carried out the player's choice.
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
