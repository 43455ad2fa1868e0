// The windows in which the player ticks pieces of a set and buys them together. A past season's set costs gems, and a
// guild's set costs star jewels.
#pragma once

#include "game/shop/sets/SetOffers.h"
#include "game/shop/sets/VtRequestSets.h"
#include "ui/layout/VtUILayoutDrawItem.h"
#include "ui/window/VtUIWindow.h"

class Label;
class Sprite;
class Toggle;
class VtUIItemIcon;
class VtUILayoutScrollView;
enum class eVtUIMode : int32_t;
enum class Ref_PriceType : int32_t;
struct SetPieceSlotData;

// Shows the banner of a season's or a guild's set.
void ShowSetBanner(Sprite* sprite, Type_SetItemType kind, const std::string& bannerResName);

// The base of the windows for a past season's set and for a guild's set.
class VtUIWindowSetPieces : public VtUIWindow {
    CLASS_TYPE(VtUIWindowSetPieces)

public:
    // Ticks a piece, or unticks it.
    void OnToggleSeasonOffItem(SetPieceSlotData& piece);
    void OnToggleSelectAll();
    void OnButton_BuySelectItems();
    void OnHideAfter() override;

    // Set by the layout.
    Ref<VtUILayoutScrollView> ItemLayout;
    Ref<Sprite> m_IconSprite;
    Ref<Toggle> m_SelectAllToggle;

protected:
    using Pieces = std::vector<std::shared_ptr<SetPieceSlotData>>;

    template <class SetRow>
    void ShowSet(const SetOffer<SetRow>& set) {
        selection.setId = set.SetId;
        SaleRate = set.SaleRate;
        ShowSetBanner(m_IconSprite.Get(), set.SetItemType, set.BannerResName());
        ShowSet(set.Name(), set.Desc());
    }
    // Lists the pieces again, none of them ticked.
    void RefreshLayoutItem();

    Pieces pieces;
    SetSelection selection;
    int32_t SaleRate = 0;

private:
    virtual Pieces MakePieces() const = 0;
    virtual Ref_PriceType Currency() const = 0;
    virtual eVtUIMode ShopMode() const = 0;
    virtual void _BuySelectItems() = 0;

    void ShowSet(const Text& name, const Text& desc);
    void CheckChangeToggleSelectAll();
};

class VtUIWindowShopSeasonOffInfo final : public VtUIWindowSetPieces {
    CLASS_TYPE(VtUIWindowShopSeasonOffInfo)

public:
    void ShowSeasonOffInfo(const SeasonOffShopInfo& set) { ShowSet(set); }
    // Tells the player what was bought.
    static void MsgBuySelectItem(const SetSelection& bought);

private:
    Pieces MakePieces() const override;
    Ref_PriceType Currency() const override;
    eVtUIMode ShopMode() const override;
    void _BuySelectItems() override;
};

class VtUIWindowShopGuildSetInfo final : public VtUIWindowSetPieces {
    CLASS_TYPE(VtUIWindowShopGuildSetInfo)

public:
    void ShowGuildSetInfo(const GuildSetInfo& set) { ShowSet(set); }
    // Whether a ticked greenhouse is among the items that the guild has in its stock or on its field.
    bool CheckExistingGreenHouse(const List<int32_t>& guildItemIds) const;
    // Buys the ticked pieces. For greenhouses, call CheckExistingGreenHouse first.
    void ResponseBuySelectedGreenHouse();
    static void MsgBuySelectItem(const SetSelection& bought);

private:
    Pieces MakePieces() const override;
    Ref_PriceType Currency() const override;
    eVtUIMode ShopMode() const override;
    void _BuySelectItems() override;
    bool CheckPurchased(int32_t itemId) const;
};

// A piece of a past season's set. A tap outside its tick box shows the item.
class VtUILayoutShopSeasonOffItemSlot : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutShopSeasonOffItemSlot)

public:
    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    void OnToggleSeasonOffItem();
    void ShowTick();
    virtual void OnDrawItemClick();

    Ref<VtUIItemIcon> m_ItemIcon;
    Ref<Label> m_NameLabel, m_PriceLabel;
    Ref<Toggle> m_Toggle;
};

// A piece of a guild's set. A greenhouse that the guild already owns can't be bought again.
class VtUILayoutShopGuildSetItemSlot final : public VtUILayoutShopSeasonOffItemSlot {
    CLASS_TYPE(VtUILayoutShopGuildSetItemSlot)

public:
    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDrawItemClick() override;

    Ref<Node> m_PurchasedMark;  // shown instead of the tick box if the guild has this piece already
};
