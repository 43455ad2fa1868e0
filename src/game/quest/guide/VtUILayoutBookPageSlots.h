// The cells of the lists in VtUIWindowGuideBookDetail and VtUIWindowGuideBookLockInfo.
#pragma once

#include "game/quest/achievements/CDAchievement.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class Label;
class Sprite;
class VtUIItemIcon;
class VtUIRewardInfoSetter;

// An item of a collection. It has a cover until the player has collected it. A tap tells where to get the item.
class VtUILayoutGuideBookCollectionItemSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutGuideBookCollectionItemSlot)

public:
    struct ItemSlotData : VtUILayoutItem::DrawData {
        explicit ItemSlotData(int32_t itemId) : itemId(itemId) {}

        int32_t itemId;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    void OnClick() override;

    // Set by the layout.
    Ref<VtUIItemIcon> ItemIcon;
    Ref<Node> Cover;
};

// The reward of an achievement. A tap opens the achievement.
class VtUILayoutBookNPCRewardSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutBookNPCRewardSlot)

public:
    struct ItemSlotData : VtUILayoutItem::DrawData {
        explicit ItemSlotData(CDAchievement::Info achievement) : achievement(std::move(achievement)) {}

        CDAchievement::Info achievement;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    void OnClick() override;

    // Set by the layout.
    Ref<VtUIRewardInfoSetter> Reward;
    Ref<Node> SecretMark, ReadyMark, ReceivedMark;
    Ref<Label> TargetLabel;  // how much the achievement asks for
    Ref<Sprite> TargetIcon;  // an icon for the achievement's task
};

// A cell that names one condition for meeting a villager: a quest to finish, or an item to own.
class VtUILayoutGuideBookLockSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutGuideBookLockSlot)

public:
    struct ItemSlotData : VtUILayoutItem::DrawData {
        explicit ItemSlotData(Text info) : info(std::move(info)) {}

        Text info;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;

    // Set by the layout.
    Ref<Label> InfoLabel;
};
