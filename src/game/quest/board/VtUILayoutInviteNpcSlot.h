// A villager in the information window of a dish. A tap invites the villager to eat the dish.
#pragma once

#include "ui/layout/VtUILayoutDrawItem.h"

class CDInviteNPCSlot;
class Label;
class Sprite;

class VtUILayoutInviteNpcSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutInviteNpcSlot)

public:
    struct NpcSlotData : VtUILayoutItem::DrawData {
        explicit NpcSlotData(std::shared_ptr<CDInviteNPCSlot> slot) : inviteNPCSlot(std::move(slot)) {}
        std::shared_ptr<CDInviteNPCSlot> inviteNPCSlot;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnClickInviteNPC();

    Ref<Sprite> m_NpcIconSprite;
    Ref<Label> m_NpcGFLevel;
};
