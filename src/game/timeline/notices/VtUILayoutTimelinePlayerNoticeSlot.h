// A row in the list of notices of the timeline or the guest books. It says what another player has done.
#pragma once

#include "generated/net/timeline.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class Label;
class Sprite;
class VtUIFace;

class VtUILayoutTimelinePlayerNoticeSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutTimelinePlayerNoticeSlot)

public:
    struct SlotData : VtUILayoutItem::DrawData {
        explicit SlotData(PlayerNotice notice) : mNotice(std::move(notice)) {}
        PlayerNotice mNotice;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    // Marks the notice as read, and shows what it is about.
    void OnClick() override;

    // Set by the layout.
    Ref<Label> laTime, laMessage;
    Ref<Sprite> Bg;
    Ref<VtUIFace> m_Face;
    Color NewBgColor{1}, DefaultBgColor{1};

private:
    void NoticeUpdate(const PlayerNotice& notice);
};
