// The context of the item information window: everything that it shows about one item, and which buttons it offers.
// Hidden sections keep the values of an earlier item, so check their IsShow flags first.
#pragma once

#include <span>

#include "engine/base/Date.h"
#include "engine/base/Geometry.h"
#include "engine/bind/Context.h"
#include "game/items/ItemInfoOptions.h"
#include "game/player/SharedContext.h"
#include "generated/enums/Ref_PriceType.h"

class CDCraftingDetailSlot;
class CDOutGameItemSlot;
enum class Goods_BuyPlaceType : int32_t;
enum class Type_AtlasType : int32_t;
struct CDFoodEmptyBonusSlot;
struct DBC_ColorListData;
struct DBC_ItemData;
struct DBC_PriceType;

// One of the buff lines in the item information window.
class CDItemInfoBuffSlot final : public Context {
    CLASS_TYPE(CDItemInfoBuffSlot)

public:
    void SetItemBuffInfo(bool isShow, const std::string& name, const std::string& value);

    OBSERVABLE(std::string, BuffName, "")
    OBSERVABLE(std::string, BuffValue, "")
    OBSERVABLE(std::string, BuffIcon, "")
    OBSERVABLE(Type_AtlasType, BuffIconAtlas, Type_AtlasType())
    OBSERVABLE(bool, IsShow, false)
};

class CDItemInfo final : public Context, public SharedContext<CDItemInfo> {
    CLASS_TYPE(CDItemInfo)

public:
    using BuffSlots = std::span<const std::shared_ptr<CDItemInfoBuffSlot>>;

    CDItemInfo();
    ~CDItemInfo() override;

    // Fills in everything for an item. For an unknown item, changes nothing and returns false.
    bool ShowItemInfo(BuffSlots buffSlots, ItemInfoOptions options);
    Row<DBC_ItemData> CurrentItemData() const { return currentItemData; }
    // Each of these fills in one section. A dish on the field (isServed) shows neither buffs nor recipes.
    void SetBaseItemInfo(Row<DBC_ItemData> item, int32_t count, int32_t colorIdA, int32_t colorIdB,
                         Row<DBC_ReformItemData> reformData);
    void SetBuffInfo(BuffSlots buffSlots, const DBC_ItemData& item, bool isServed);
    void SetCraftGrid(const DBC_ItemData& item, bool isServed, bool isReformed);
    void SetColorInfo(const DBC_ItemData& item, int32_t colorIdA, int32_t colorIdB);
    void SetDecoInfo(const DBC_ItemData& item, Row<DBC_ReformItemData> reformData);
    void SetCountInfo(const DBC_ItemData& item);
    void SetGetItem(const DBC_ItemData& item, eItemState state);
    void SetPreviewInfo(const DBC_ItemData& item);
    void SetTimeFoodInfo(const DBC_ItemData& item, const ItemInfoOptions& options);
    void SetExpInfo(const DBC_ItemData& item);
    void SetButton(const DBC_ItemData& item, const ItemInfoOptions& options);
    // Shows the new count after the player has sold or used some of the items.
    void UpdateItemSlotCount(int32_t Item_Count);
    void UpdateBuffTimeLabel();

    std::shared_ptr<CDOutGameItemSlot> TopItemInfo;
    OBSERVABLE(bool, IsShowTopInfoWidget, false)  // the decoration points, the item limit or the footprint is shown
    OBSERVABLE(bool, IsShowParentWidget, false)   // at least one section with a list is shown
    OBSERVABLE(bool, IsShowPreviewButton, false)
    OBSERVABLE(bool, IsShowListeningButton, false)
    OBSERVABLE(bool, IsSoldOut_LuckyBox, false)

    OBSERVABLE(bool, IsShowDecoWidget, false)
    OBSERVABLE(std::string, ItemDecoPoint, "")
    OBSERVABLE(Color, ItemDecoColor, Color(1))
    OBSERVABLE(bool, IsShowCountWidget, false)
    OBSERVABLE(std::string, ItemCountText, "")  // "held/limit"

    OBSERVABLE(bool, IsShowBuffWidget, false)
    // How long the buffs last. While IsUseBuff is true, BuffTimeText counts down to BuffEndTime.
    OBSERVABLE(std::string, BuffTimeText, "")
    Date BuffEndTime;
    bool IsUseBuff = false;

    // The recipes that need the item.
    OBSERVABLE(bool, IsShowCraftingWidget, false)
    std::vector<std::shared_ptr<CDCraftingDetailSlot>> ItemCraftingSlotList;

    // A dye: its plain colours or its palette, and what it can dye.
    OBSERVABLE(bool, IsShowColorWidget, false)
    OBSERVABLE(bool, IsCustomColor, false)
    std::vector<Row<DBC_ColorListData>> ItemColorSlotList;
    Row<DBC_ColorListData> DyeCustomColorListData = nullptr;
    OBSERVABLE(bool, IsDyeingHair, false)
    OBSERVABLE(bool, IsDyeingCloth, false)
    OBSERVABLE(bool, IsDyeingEye, false)
    OBSERVABLE(bool, IsAbleDyePreview, false)

    // Clothes: their colours, and the bodies that they fit.
    OBSERVABLE(bool, IsShowSkinColorWidget, false)
    OBSERVABLE(bool, IsShowSkinColorA, false)
    OBSERVABLE(bool, IsShowSkinColorB, false)
    OBSERVABLE(Color, SkinColorA, Color(1))
    OBSERVABLE(Color, SkinColorB, Color(1))
    Row<DBC_ColorListData> ClothCustomColorListData = nullptr;
    OBSERVABLE(bool, IsPossibleDye, false)
    OBSERVABLE(bool, IsShowGenderWidget, false)  // the clothes fit only one of the two bodies
    OBSERVABLE(bool, IsUseBoy, false)
    OBSERVABLE(bool, IsUseGirl, false)
    OBSERVABLE(bool, IsPossibleWear, false)

    // For items that grow: the growing time, with or without buffs, and the experience for a harvest.
    OBSERVABLE(bool, IsShowProductTime, false)
    OBSERVABLE(bool, IsShowProductBuffTime, false)
    OBSERVABLE(std::string, ProductTimeText, "")
    OBSERVABLE(bool, IsShowExp, false)
    OBSERVABLE(std::string, ExpText, "")
    OBSERVABLE(bool, IsShowBuffExp, false)
    OBSERVABLE(std::string, BuffExpText, "")

    // For dishes. IsShowFood is set for a dish in the bag, and IsShowEat for a dish that is served on the field.
    OBSERVABLE(bool, IsShowFood, false)
    OBSERVABLE(std::string, FoodCountText, "")
    OBSERVABLE(bool, IsShowEat, false)
    OBSERVABLE(std::string, EatCountText, "")
    OBSERVABLE(int32_t, RemainFoodCount, 0)
    OBSERVABLE(int32_t, MaxFoodCount, 0)
    OBSERVABLE(bool, IsShowFoodBonusWidget, false)
    std::vector<CDFoodEmptyBonusSlot> FoodEmptyBonusSlotList;
    OBSERVABLE(bool, IsShowEatingUserWidget, false)
    OBSERVABLE(bool, IsShowFoodButton, false)
    OBSERVABLE(bool, IsLockFood, false)  // the food is protected by a password
    OBSERVABLE(bool, IsUnlockFood, false)
    OBSERVABLE(Ref_PriceType, SharePriceType, Ref_PriceType::HEART)  // posting about the dish costs this currency
    OBSERVABLE(std::string, SharePriceIconName, "")
    OBSERVABLE(int32_t, SharePriceValue, 0)

    // Where to get the item.
    OBSERVABLE_AS(bool, IsShowGetItemWidget, IsShowGetItemProperty, false)
    OBSERVABLE(bool, IsShowGetItemShop, false)
    OBSERVABLE(bool, IsShowGetItemFarm, false)
    OBSERVABLE(bool, IsShowGetItemMarket, false)
    OBSERVABLE(bool, IsShowGetItemRequest, false)
    OBSERVABLE(bool, IsShowGetItemCrafting, false)
    OBSERVABLE(bool, IsShowGetItemShopNpc, false)
    OBSERVABLE(bool, IsShowGetItemFriendVisit, false)
    OBSERVABLE(bool, IsShowGetItemInven, false)
    OBSERVABLE(bool, IsShowGetItemLuckyBox, false)

    // Buying.
    OBSERVABLE(bool, IsShowBuyingWidget, false)
    OBSERVABLE(std::string, SmallIconName, "")
    OBSERVABLE(int32_t, PriceValue, 0)           // after the discount
    Row<DBC_PriceType> PriceTypeData = nullptr;  // null if the item can't be bought
    int32_t CurrentGoodsId = 0;
    int32_t InvenFocusItemId = 0;              // the item to highlight when the window's link opens the bag
    Goods_BuyPlaceType CurrentBuyPlaceType{};  // set by the shop before the item's window opens

    // The buttons for selling and using an item that the player owns.
    OBSERVABLE(bool, IsShowButtonWidget, false)
    OBSERVABLE(bool, IsShowButtonCenterSell, false)
    OBSERVABLE(bool, IsShowButtonSmallSell, false)  // beside the use button
    OBSERVABLE(bool, IsEnableSellButton, false)
    OBSERVABLE(bool, IsShowButtonUsing, false)
    OBSERVABLE(bool, IsShowButtonCenterUsing, false)  // the button for placing an item in the guild hall
    OBSERVABLE(bool, IsEnableButtonUsing, false)
    OBSERVABLE(std::string, ButtonUsingText, "")

private:
    void SetDyeColors(const DBC_ItemData& dye);
    void SetClothColors(int32_t colorIdA, int32_t colorIdB);
    void SetFoodInfo(const DBC_ItemData& item, const ItemInfoOptions& options);
    void SetBuying(const DBC_ItemData& item, int32_t goodsId, int32_t count);

    Row<DBC_ItemData> currentItemData = nullptr;
};
