// The window for writing entries and answers in the player's own guest book. An entry can be pinned as the notice.
#pragma once

#include "game/social/guestbook/VtUIWindowGuestBookWriteBase.h"

enum class GuestBookSettingType : int32_t;

class VtUIWindowGuestBookWrite final : public VtUIWindowGuestBookWriteBase {
    CLASS_TYPE(VtUIWindowGuestBookWrite)

public:
    void OnShowActionFinish() override;
    void OnHideAfter() override;

    // Open the window for a new entry, for a new answer, and for changing an entry or answer.
    void InitMine();
    void InitComment(const Text& guestBookId);
    void InitModify(const GuestBook& entry, GuestBookSettingType settingType);

    void OnSubmit();

    void OnRegistGuestbookComplete(const Box<GuestBook>& entry);
    void OnRegistGuestbookCommentComplete(int32_t errCode, const Box<GuestBook>& entry);
    void OnModifyGuestbookCommentComplete(int32_t errCode, const Box<GuestBook>& entry);

private:
    void DoSubmit(GuestBook::Type type);
};
