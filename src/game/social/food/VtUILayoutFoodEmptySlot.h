// A row in the list of empty plates: the plate, and the rewards for clearing it away.
#pragma once

#include "game/social/food/CDFoodEmpty.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class VtDisplayResultInfo;
class VtObjectHandler;
class VtUIFoodEmptyBonusSlot;

class VtUILayoutFoodEmptySlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutFoodEmptySlot)

public:
    struct SlotData : VtUILayoutItem::DrawData {
        explicit SlotData(CDFoodEmptySlot plate) : m_emptySlot(std::move(plate)) {}
        CDFoodEmptySlot m_emptySlot;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;

    void OnClick_ShowEatingUserInfo();
    void OnClick_Clean();
    // Lets the plate's rewards fly to the HUD, each from its place in the row.
    void PlayRewardAction(VtDisplayResultInfo& rewards) const;

    // Set by the layout "Food/Plate".
    Ref<VtObjectHandler> m_objEmptyFood;
    List<Ref<VtUIFoodEmptyBonusSlot>> m_emptyBonusSlots;
};
