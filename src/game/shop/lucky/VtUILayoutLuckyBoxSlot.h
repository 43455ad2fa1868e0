// One box in the list of lucky boxes: its picture, prices, tickets and free draws.
#pragma once

#include "game/shop/lucky/VtLuckyBoxData.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class Label;
class Sprite;
class VtUIChildWidgetAlign;
class VtUISubState;
enum class eVtIndicatorOption : int32_t;

class VtUILayoutLuckyBoxSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutLuckyBoxSlot)

public:
    struct ItemSlotData : VtUILayoutItem::DrawData {
        explicit ItemSlotData(LuckyBoxPtr box) : m_LBData(std::move(box)) {}
        bool IsEqualLBId(int32_t lbid) const { return m_LBData && m_LBData->LBId() == lbid; }

        LuckyBoxPtr m_LBData;
        eVtIndicatorOption IndicatorOption{};
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    void UpdateSlotInfo(LuckyBoxPtr box);
    void UpdateTagInfo();
    void UpdateIndicator();
    void OnButton_ShowPopupLuckyBoxInfo();

    // Set by the layout. Despite their names, the sale price labels show the list price, struck through.
    Ref<VtUISubState> m_substate;
    Ref<Label> m_TitleLabel, m_DescLabel, m_IconTagLabel, m_LimitEndDateLabel, m_DiscountRateLabel;
    Ref<Sprite> m_ProductSprite, m_IconTagSprite;
    Ref<Node> m_LimitEndDateRootObj, m_DiscountRateRootObj;
    Ref<Node> m_Price01_RootObj, m_Price10_RootObj, m_PriceItem01_RootObj, m_PriceItem10_RootObj;
    Ref<Sprite> m_PriceIcon01, m_PriceIcon10;
    Ref<Label> m_PriceLabel01, m_PriceLabel10, m_SalePriceLabel01, m_SalePriceLabel10;
    Ref<Node> m_PriceFree_RootObj, m_FreeAble_RootObj, m_FreeUnAble_RootObj, m_RemainTimeRootObj;
    Ref<Label> m_PriceLabelFree, m_RemainTimeLabel;
    Color m_FreeLabelColor{1}, m_FreeLabelDisableColor{1};
    Ref<Node> m_TicketRootObj;
    Ref<Sprite> m_IconTicket;
    Ref<Label> m_TicketLabel;
    List<Ref<Node>> m_TicketBlankList;  // shown if the player has too few tickets for a draw
    Ref<UIWidget> m_IndicatorWidget;
    List<Ref<VtUIChildWidgetAlign>> m_ReAlignList;

private:
    void OnFrame() override;
    void ShowPrices(const VtLuckyBoxData& box);
    void ShowTickets(const VtLuckyBoxData& box);
    void SetRemainTime();

    LuckyBoxPtr m_lbData;
    std::optional<int64_t> countdown;  // the seconds that are shown
};
