// A row of the block list. A tap offers to unblock the player, or to unblock and follow them.
#pragma once

#include "ui/layout/VtUILayoutDrawItem.h"

class Label;
class NimboFriendInfo;
class VtUIFace;
struct VtFriendInfo;

class VtUILayoutBlockFriendSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutBlockFriendSlot)

public:
    struct FriendSlotData final : VtUILayoutItem::DrawData {
        explicit FriendSlotData(std::shared_ptr<NimboFriendInfo> info) : nimboFriendInfo(std::move(info)) {}
        explicit FriendSlotData(const VtFriendInfo& info);

        Text playerId() const;
        Text nickname() const;

        std::shared_ptr<NimboFriendInfo> nimboFriendInfo;
        std::shared_ptr<VtFriendInfo> friendInfo;  // replaces nimboFriendInfo in the developer mode
    };

    // Set by the layout.
    Ref<Label> m_NickName;
    Ref<VtUIFace> m_Face;

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    void OnClick() override;
    void OnDrawItemClick();
};
