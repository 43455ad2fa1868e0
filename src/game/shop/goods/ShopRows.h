// The records behind the rows of the shops' lists. A window makes the records, and the rows' slot classes draw them.
// For example, VtUILayoutShopNpcSlot draws ShopNpcSlotData.
#pragma once

#include "data/store/Row.h"
#include "game/shop/sets/SetOffers.h"
#include "generated/net/shop.h"
#include "generated/net/social.h"
#include "ui/layout/VtUILayoutItem.h"

class CDShopNpcItem;
class UIRect;
enum class eVtIndicatorOption : int32_t;
struct DBC_GuildShopSetItem;
struct DBC_ItemData;
struct DBC_PresentShopInfo;
struct DBC_SeasonShopSetItem;
struct DBC_ShopGoods;

// The record of a list row that shows single goods. List rows that show sets have other records.
struct GoodsSlotData : VtUILayoutItem::DrawData {
    explicit GoodsSlotData(Row<DBC_ShopGoods> goods);
    int64_t UniqueKey() const override;
    // Lets an item with a large icon take up several cells of the list.
    void SetBlockSize(int32_t cellsPerLine);

    Row<DBC_ShopGoods> m_ShopGoodsData;
    Row<DBC_ItemData> m_ItemData;  // may be null
    eVtIndicatorOption IndicatorOption{};
    bool SetParentWidgetSize = false;  // whether SetBlockSize has been called
};

struct ShopNpcSlotData : GoodsSlotData {
    ShopNpcSlotData(std::shared_ptr<CDShopNpcItem> entry, Row<DBC_ShopGoods> goods, int32_t cellsPerLine);
    std::shared_ptr<CDShopNpcItem> m_ShopNpcItem;
};

struct ShopSetMainSlotData : VtUILayoutItem::DrawData {
    explicit ShopSetMainSlotData(const UserShopSetInfo& set);
    UserShopSetInfo m_ShopSetInfo;
    Row<DBC_ItemData> m_BonusItemData = nullptr;
};

// A piece of a set, or the set's bonus.
struct ShopSetItemSlotData : VtUILayoutItem::DrawData {
    explicit ShopSetItemSlotData(const UserShopSetItem& piece);
    UserShopSetItem m_ShopSetItem;
    std::optional<UserShopSetInfo> m_ShopSetInfo;
    Row<DBC_ItemData> m_ItemData = nullptr;  // null if the shop doesn't offer the set
};

struct ShopSeasonOffMainSlotData : VtUILayoutItem::DrawData {
    explicit ShopSeasonOffMainSlotData(const SeasonOffShopInfo& set) : m_SeasonShopSetInfo(set) {}
    SeasonOffShopInfo m_SeasonShopSetInfo;
};

struct ShopGuildSetMainSlotData : VtUILayoutItem::DrawData {
    ShopGuildSetMainSlotData(const GuildSetInfo& set, bool isLocked) : m_GuildSetInfo(set), m_IsLocked(isLocked) {}
    GuildSetInfo m_GuildSetInfo;
    bool m_IsLocked;
};

// A piece of a season set or a guild set. The player can tick the piece.
struct SetPieceSlotData : VtUILayoutItem::DrawData {
    bool IsToggle = false;
    Row<DBC_ItemData> m_ItemData = nullptr;
    int32_t SetItemIndex = 0;
    int32_t OrignPrice = 0;
    int32_t CurrentPrice = 0;    // after the set's discount
    bool m_isPurchased = false;  // the guild already has this piece, and can't buy another
};

struct ShopSeasonOffItemSlotData : SetPieceSlotData {
    ShopSeasonOffItemSlotData(Row<DBC_SeasonShopSetItem> piece, int32_t saleRate);
    Row<DBC_SeasonShopSetItem> m_SeasonShopSetItem;
};

struct ShopGuildSetItemSlotData : SetPieceSlotData {
    ShopGuildSetItemSlotData(Row<DBC_GuildShopSetItem> piece, int32_t saleRate, bool isPurchased);
    Row<DBC_GuildShopSetItem> m_GuildSetItem;
};

struct GiftShopSlotData : VtUILayoutItem::DrawData {
    Row<DBC_PresentShopInfo> m_PresentData = nullptr;
    Ref<UIRect> Rect;  // clips the icon to the list
};

struct GiftHistorySlotData : VtUILayoutItem::DrawData {
    UserPresentHistory m_history;
    Box<UserBriefProfile> m_receiverProfileInfo;
    Ref<UIRect> Rect;
};
