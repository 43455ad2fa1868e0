// A cell of the windows in which the player chooses what to exchange or to give to the guild.
#pragma once

#include "game/shop/exchange/VtExchangeData.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class Toggle;
class VtObjectHandler;
class VtUIBaseItemSlotInfo;
class VtUICustomColorInfo;

class VtUILayoutOwnedItemSlot : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutOwnedItemSlot)

public:
    struct ItemSlotData : VtUILayoutItem::DrawData {
        explicit ItemSlotData(std::shared_ptr<VtExchangeData> data) : exchangeData(std::move(data)) {}
        std::shared_ptr<VtExchangeData> exchangeData;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;

    // Set by the layout.
    Ref<VtUIBaseItemSlotInfo> m_item;
    Ref<VtObjectHandler> display;  // shows furniture
    Ref<VtUICustomColorInfo> m_CustomColor;
    Ref<Toggle> toggleDyeAble;  // shown only for hair and clothes; on if the item can be dyed

protected:
    VtExchangeData* GetExchangeData() const;
};
