// The rows of a guest book: an entry with the host's answer below it, and the host's pinned notice.
#pragma once

#include "game/social/guestbook/GuestBookTexts.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class VtUIChildWidgetAlign;
class VtUIGuestBookSpeech;

class VtUILayoutGuestBookSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutGuestBookSlot)

public:
    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;

    void OnClick_Reply();
    void OnClick_Setting();
    void OnClick_Setting_Comment();

    // Set by the layout.
    Ref<VtUIGuestBookSpeech> Top, Bottom;
    Ref<VtUIChildWidgetAlign> align;

private:
    void ShowAnswer(const GuestBookSlotData& data);
};

class VtUILayoutGuestBookNoticeSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutGuestBookNoticeSlot)

public:
    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;

    void OnClick_Setting();

    Ref<VtUIGuestBookSpeech> Top;  // set by the layout
    Ref<VtUIChildWidgetAlign> align;
};
