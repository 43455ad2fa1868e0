// A list row for somebody who has eaten from a dish: a player or a villager.
#pragma once

#include "ui/layout/VtUILayoutDrawItem.h"

class CDProfileImageSlot;
class Label;
class VtUIFace;

class VtUILayoutFoodEatFriendSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutFoodEatFriendSlot)

public:
    struct SlotData : VtUILayoutItem::DrawData {
        explicit SlotData(std::shared_ptr<const CDProfileImageSlot> eater) : eater(std::move(eater)) {}
        std::shared_ptr<const CDProfileImageSlot> eater;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    void UpdateSlotState();
    Text playerID() const;

    void OnClick_ShowProfile();
    void ReleaseLoadedTexture();

    // Set by the layout.
    Ref<VtUIFace> m_Face;
    Ref<Label> m_friendNameLabel;
    Ref<Node> m_OrrinFriendWidget;  // shown for a friend from the messenger
};
