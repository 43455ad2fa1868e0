// Writes in the player's own guest book: entries, which may be pinned as the notice, and answers.
#pragma once

#include "game/social/guestbook/VtUIWindowGuestBookWriteBase.h"

enum class GuestBookSettingType : int32_t;

class VtUIWindowGuestBookWrite final : public VtUIWindowGuestBookWriteBase {
    CLASS_TYPE(VtUIWindowGuestBookWrite)

public:
    void OnShowActionFinish() override;
    void OnHideAfter() override;

    // These begin a new entry, an answer, or a change to either.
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
