// One face in a profile's row of recent visitors. A tap opens the visitor's profile.
#pragma once

#include "generated/net/dbplayer.h"
#include "generated/net/social.h"
#include "ui/layout/PagedList.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class VtUIFace;

class VtUILayoutProfileVisitSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutProfileVisitSlot)

public:
    struct FriendSlotData final : VtUILayoutItem::DrawData {
        explicit FriendSlotData(const UserVisitHistoryEx& visit) : UserVisit(visit) {}
        explicit FriendSlotData(const VtFriendInfo& info) : friendInfo(info) {}  // used only in the developer mode
        Box<UserVisitHistoryEx> UserVisit;
        Box<VtFriendInfo> friendInfo;
    };

    // A page of visitors, the newest first, without those whom the player blocks.
    static std::vector<PagedList::Row> MakeRows(List<UserVisitHistoryEx> visits);

    Ref<VtUIFace> m_Face;
    Ref<Node> m_OrrinFriendWidget;  // marks a friend from the messenger

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    void OnClick() override;
    void OnDrawItemClick();
};
