// The rows in the exchange machine's lists of chosen items, expected rewards and received rewards.
#pragma once

#include "game/shop/exchange/CDExchangeItem.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class Label;
class Slider;
class VtUIChildWidgetAlign;
class VtUIItemIcon;

// An item in the exchange machine, bound to its CDExchangeItemData.
class VtUILayoutExchangeListSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutExchangeListSlot)

public:
    struct SlotData : VtUILayoutItem::DrawData {
        explicit SlotData(CDExchangeItem::Entry entry) : ExchangeItemData(std::move(entry)) {}
        CDExchangeItem::Entry ExchangeItemData;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    // Moves the slider to the entry's count.
    void SettingAmountUI();

    void OnButton_Minus() { AddAmount(-1); }
    void OnButton_Plus() { AddAmount(1); }
    void OnSliederChange_Amount();
    // Shows the name of the bonus item that was tapped.
    void OnButton_BonusItem();
    void OnButton_ItemCancel();

    // Set by the layout.
    Ref<VtUIItemIcon> exchangeItemIcon;
    List<Ref<VtUIItemIcon>> bonusItemIcons;
    Ref<VtUIChildWidgetAlign> bonusAlign;
    Ref<Slider> amountSlider;

private:
    CDExchangeItemData* Entry() const;
    void AddAmount(int32_t pieces);
    static void ChooseCount(CDExchangeItemData& entry, int32_t count);
    void SettingBonusRewardUI();
};

// An item that comes out of the exchange machine. A tap shows its name.
class VtUILayoutExchangeGainSlot : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutExchangeGainSlot)

public:
    virtual int32_t GetItemId() const { return 0; }
    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    void OnButton_Click();

    Ref<VtUIItemIcon> m_item;
};

// Shows a CDExchangeReward: an item that the exchange will bring, and the amount.
class VtUILayoutExchangeRewardSlot final : public VtUILayoutExchangeGainSlot {
    CLASS_TYPE(VtUILayoutExchangeRewardSlot)

public:
    struct ItemSlotData : VtUILayoutItem::DrawData {
        explicit ItemSlotData(std::shared_ptr<CDExchangeReward> reward) : m_RewardData(std::move(reward)) {}
        std::shared_ptr<CDExchangeReward> m_RewardData;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    int32_t GetItemId() const override;
};

// An item in the list of what has come out of the exchange machine.
class VtUILayoutExchangeResultSlot final : public VtUILayoutExchangeGainSlot {
    CLASS_TYPE(VtUILayoutExchangeResultSlot)

public:
    struct SlotData : VtUILayoutItem::DrawData {
        explicit SlotData(const VtExchangeResultData& line) : m_resultData(line) {}
        VtExchangeResultData m_resultData;
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    int32_t GetItemId() const override;

    Ref<Label> m_amount;
    Ref<Node> m_effRare;
};
