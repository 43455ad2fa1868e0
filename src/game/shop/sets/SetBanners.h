// The list rows that show sets of goods in the main shop and the guild's shop, and the components of these rows.
#pragma once

#include "ui/layout/VtUILayoutDrawItem.h"

class Label;
class Sprite;
class UIRect;
class VtObjectHandler;
class VtUIBuffInfo;
class VtUIChildWidgetAlign;
class VtUIItemIcon;
class VtUIUrlImageLoader;
enum class Ref_IconTagType : int32_t;
struct DBC_ShopSetInfo;
struct UserShopSetInfo;
struct UserShopSetItem;
template <class SetRow>
struct SetOffer;

// The pieces of a set that is sold as a whole. The list keeps the server's order. It is empty if the shop doesn't sell
// the set now.
const List<UserShopSetItem>& GetSetPieces(int32_t setId);
bool IsBonusPiece(const UserShopSetItem& piece);

// Shows the tag, the discount and the price of a set of goods. A layout needn't fill in all member variables.
class VtUIShopSetPriceInfo final : public Component {
    CLASS_TYPE(VtUIShopSetPriceInfo)

public:
    void Show(const UserShopSetInfo& set);
    void ShowTag(Ref_IconTagType tag, int32_t saleRate);

    Ref<Sprite> m_SaleIconSprite, m_TagIconSprite, m_PriceTypeIconSprite, m_SaleLineSprite;
    Ref<Label> m_SaleValueLabel, m_TagIconNameLabel, m_PriceValueLabel, m_SalePriceValueLabel;
    Ref<VtUIChildWidgetAlign> m_PriceAlign;
};

// The details on a set's banner: the days of the sale, the decoration points of furniture, and the buffs of clothes.
class VtUIShopSetBannerInfo final : public Component {
    CLASS_TYPE(VtUIShopSetBannerInfo)

public:
    void SettingSetBannerInfo(const UserShopSetInfo& set, UIRect* panelRect);
    // The decoration points of all pieces except the free bonuses.
    static int32_t GetTotalDecoPoint(int32_t setId);
    static bool IsAbleHairAccDye(int32_t setId);

    Ref<Node> m_BuffWidget, m_DecoWidget, m_SalesDayWidget, m_HairAccDyeWidget, m_NullWidget;
    List<Ref<VtUIBuffInfo>> m_BuffSlots;
    Ref<VtObjectHandler> m_ObjectHandler;
    Ref<Label> m_DecoLabel, m_DateUpperLabel, m_DateUnderLabel;

private:
    // Shows what the set's buffs do. False if the set has none.
    bool SettingBuff(int32_t setId);
    void SettingCharacter(const DBC_ShopSetInfo& set, UIRect* panelRect);
};

class VtUILayoutShopSetMainSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutShopSetMainSlot)

public:
    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    void OnDrawItemClick();
    // Whether a buyer of the whole set also gets a free item.
    static bool hasBonusItem(int32_t setId);

    Ref<Label> m_NameLabel;
    Ref<VtUIShopSetPriceInfo> m_PriceInfo;
    Ref<VtUIUrlImageLoader> m_UrlLoader;
    Ref<VtUIShopSetBannerInfo> m_BannerInfo;
    Ref<Node> m_RewardWidget;
    Ref<VtUIItemIcon> m_RewardIcon;
};

// A list row that shows a past season's set or a guild's set. A tap opens a window with the set's pieces, and the
// player chooses which of them to buy.
class VtUILayoutShopOfferSlot : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutShopOfferSlot)

public:
    Ref<Label> m_NameLabel;
    Ref<VtUIShopSetPriceInfo> m_PriceInfo;
    Ref<Sprite> m_IconSprite;
    Ref<Node> m_FurnitureWidget, m_AvatarWidget;

protected:
    template <class SetRow>
    void ShowOffer(const SetOffer<SetRow>& set);
};

class VtUILayoutShopSeasonOffMainSlot final : public VtUILayoutShopOfferSlot {
    CLASS_TYPE(VtUILayoutShopSeasonOffMainSlot)

public:
    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDrawItemClick();
};

class VtUILayoutShopGuildSetMainSlot final : public VtUILayoutShopOfferSlot {
    CLASS_TYPE(VtUILayoutShopGuildSetMainSlot)

public:
    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDrawItemClick();

    Ref<Label> m_PriceLabel;  // the price of all pieces together
    Ref<Node> m_LockWidget;
};
