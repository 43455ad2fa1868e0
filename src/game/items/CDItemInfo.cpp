/*
 * Turns one item's data row and the opener's options into the values that the item information
 * window displays. ShowItemInfo finds the row, remembers it and runs one setter for each section.
 * The order matters in two places: the food section reads a flag that the growing time has just
 * set, and the flags of the enclosing widgets are worked out last from the flags of their
 * sections. Afterwards the item count and the remaining buff time can be refreshed on their own,
 * the count with the help of the remembered row.
 */
#include "game/items/CDItemInfo.h"

#include "core/time/VtTimeSystem.h"
#include "core/time/VtUtilTime.h"
#include "data/indexes/VtNetGameData.h"
#include "data/indexes/VtUtilColorList.h"
#include "data/rules/ItemSelling.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/base/Flags.h"
#include "engine/base/Format.h"
#include "game/craft/CDCraftingDetailSlot.h"
#include "game/dress/dye/DyeColorCycle.h"
#include "game/items/slots/CDOutGameItemSlot.h"
#include "game/items/slots/ItemTexts.h"
#include "game/items/slots/VtUIBuffInfo.h"
#include "game/items/VtGetItemMgr.h"
#include "game/items/VtUtilItem.h"
#include "game/pet/house/CDPet.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/player/CDUser.h"
#include "game/server/IsLive.h"
#include "game/shop/CDShop.h"
#include "game/shop/VtUtilPrice.h"
#include "game/social/food/VtUIFoodEmptyBonusSlot.h"
#include "generated/data/DBC_BuffDesc.h"
#include "generated/data/DBC_ColorListData.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_GameFeed.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_PriceType.h"
#include "generated/data/DBC_ReformItemData.h"
#include "generated/enums/eItemState.h"
#include "generated/enums/eQuickMove.h"
#include "generated/enums/Ref_BuffDesc.h"
#include "generated/enums/Ref_CharData.h"
#include "generated/enums/Ref_GameFeed.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/enums/Type_AtlasType.h"
#include "generated/enums/Type_ItemPlaceType.h"
#include "generated/enums/Type_ItemUseAloneType.h"
#include "generated/enums/Type_PetBuffType.h"

DESCRIBE(CDItemInfoBuffSlot, Context, OBSERVED(BuffName), OBSERVED(BuffValue), OBSERVED(BuffIcon),
         OBSERVED(BuffIconAtlas), OBSERVED(IsShow))
DESCRIBE(CDItemInfo, Context, FIELD(TopItemInfo), OBSERVED_AS(IsShowGetItemWidget, IsShowGetItemProperty),
         OBSERVED(IsShowTopInfoWidget), OBSERVED(IsShowParentWidget), OBSERVED(IsShowPreviewButton),
         OBSERVED(IsShowListeningButton), OBSERVED(IsSoldOut_LuckyBox), OBSERVED(IsShowDecoWidget),
         OBSERVED(ItemDecoPoint), OBSERVED(ItemDecoColor), OBSERVED(IsShowCountWidget), OBSERVED(ItemCountText),
         OBSERVED(IsShowBuffWidget), OBSERVED(BuffTimeText), OBSERVED(IsShowCraftingWidget),
         OBSERVED(IsShowColorWidget), OBSERVED(IsCustomColor), OBSERVED(IsDyeingHair), OBSERVED(IsDyeingCloth),
         OBSERVED(IsDyeingEye), OBSERVED(IsAbleDyePreview), OBSERVED(IsShowSkinColorWidget), OBSERVED(IsShowSkinColorA),
         OBSERVED(IsShowSkinColorB), OBSERVED(SkinColorA), OBSERVED(SkinColorB), OBSERVED(IsPossibleDye),
         OBSERVED(IsShowGenderWidget), OBSERVED(IsUseBoy), OBSERVED(IsUseGirl), OBSERVED(IsPossibleWear),
         OBSERVED(IsShowProductTime), OBSERVED(IsShowProductBuffTime), OBSERVED(ProductTimeText), OBSERVED(IsShowExp),
         OBSERVED(ExpText), OBSERVED(IsShowBuffExp), OBSERVED(BuffExpText), OBSERVED(IsShowFood),
         OBSERVED(FoodCountText), OBSERVED(IsShowEat), OBSERVED(EatCountText), OBSERVED(RemainFoodCount),
         OBSERVED(MaxFoodCount), OBSERVED(IsShowFoodBonusWidget), OBSERVED(IsShowEatingUserWidget),
         OBSERVED(IsShowFoodButton), OBSERVED(IsLockFood), OBSERVED(IsUnlockFood), OBSERVED(SharePriceType),
         OBSERVED(SharePriceIconName), OBSERVED(SharePriceValue), OBSERVED(IsShowGetItemShop),
         OBSERVED(IsShowGetItemFarm), OBSERVED(IsShowGetItemMarket), OBSERVED(IsShowGetItemRequest),
         OBSERVED(IsShowGetItemCrafting), OBSERVED(IsShowGetItemShopNpc), OBSERVED(IsShowGetItemFriendVisit),
         OBSERVED(IsShowGetItemInven), OBSERVED(IsShowGetItemLuckyBox), OBSERVED(IsShowBuyingWidget),
         OBSERVED(SmallIconName), OBSERVED(PriceValue), OBSERVED(IsShowButtonWidget), OBSERVED(IsShowButtonCenterSell),
         OBSERVED(IsShowButtonSmallSell), OBSERVED(IsEnableSellButton), OBSERVED(IsShowButtonUsing),
         OBSERVED(IsShowButtonCenterUsing), OBSERVED(IsEnableButtonUsing), OBSERVED(ButtonUsingText))

namespace {

// Without a player this gives 0, so the growing time and the experience come out as if there were
// no buffs.
int32_t GetBuffValue(Ref_BuffDesc buff) {
    const CDUser* player = CDUser::Mine();
    return player ? player->GetBuffValue(buff) : 0;
}

// Finds the crop that a placed item produces. Returns null for items that produce nothing.
Row<DBC_FarmData> FindCrop(const DBC_ItemData& item) {
    const bool isProducer = item.ItemType == Ref_ItemType::PLACEITEM &&
                            item.PlaceType == Type_ItemPlaceType::PRODUCETYPE && item.FarmId != 0;
    return isProducer ? DBC_FarmData::GetData(item.FarmId, true) : nullptr;
}

// Takes the fixed number of seconds off first and the percentage from what is left. With a growth
// time of 3600, 600 seconds off and 20 percent, the result is 80 * 3000 / 100 = 2400. Both steps
// stop at 0, so large buffs can't give a negative time.
int64_t GetShortenedGrowthTime(const DBC_FarmData& farm) {
    int64_t percent = GetBuffValue(Ref_BuffDesc::BN_FARMTIME_PERCENTAGE);
    // The pet's percentage is added to the player's, not multiplied with it: 20 and 10 make 30. An
    // angry pet contributes nothing.
    if (const CDUser* player = CDUser::Mine())
        if (const auto pet = player->PetHouse->GetEquipPet(); pet && !pet->IsAngry())
            percent += player->GetBuffValueByPet(Type_PetBuffType::PET_FARMTIME_PERCENTAGE);
    const int64_t seconds = std::max<int64_t>(0, int64_t(farm.GrowthTime) - GetBuffValue(Ref_BuffDesc::BN_FARMTIME));
    return std::max<int64_t>(0, (100 - percent) * seconds / 100);
}

// The caption of the use button; none for items that have no use.
std::optional<Ref_UIString> FindUse(const DBC_ItemData& item, eItemState state) {
    switch (item.ItemType) {
        case Ref_ItemType::USEITEM:
            // Plain consumables can only be used in the developer mode.
            if (item.UseAloneType == Type_ItemUseAloneType::EAT && IsLive()) return {};
            return item.UseAloneType == Type_ItemUseAloneType::COLORPOTION ? Ref_UIString::Btn_Item_Dye
                                                                           : Ref_UIString::Btn_Item_Use;
        case Ref_ItemType::PLACEITEM:
            return Ref_UIString::Btn_Item_Place;
        case Ref_ItemType::CLOTHITEM:
            // The state decides between the two captions, so the same button puts clothes on and
            // takes them off.
            return HasFlag(state, eItemState::IsEquip) ? Ref_UIString::Btn_Item_Takeoff : Ref_UIString::Btn_Item_Equip;
        default:
            return {};
    }
}

}  // namespace

// Does not touch the icon or its atlas. SetBuffInfo sets those separately for the slots that it
// shows, and a hidden slot keeps its old ones.
void CDItemInfoBuffSlot::SetItemBuffInfo(bool isShow, const std::string& name, const std::string& value) {
    SetIsShow(isShow);
    SetBuffName(name);
    SetBuffValue(value);
}

// The top slot is created once and refilled for each item, so the window can hold on to it.
CDItemInfo::CDItemInfo() : TopItemInfo(std::make_shared<CDOutGameItemSlot>()) {}

// Defined here because the header only declares CDFoodEmptyBonusSlot, and a vector needs the
// complete type to destroy its elements.
CDItemInfo::~CDItemInfo() = default;

bool CDItemInfo::ShowItemInfo(BuffSlots buffSlots, ItemInfoOptions options) {
    const Row<DBC_ItemData> item = options.Item_ID != 0 ? DBC_ItemData::GetData(options.Item_ID, true) : nullptr;
    if (!item) return false;
    currentItemData = item;
    // A reform level found through the item number takes precedence over the row in the options,
    // which is used only when there is no such level.
    const Row<DBC_ReformItemData> reformData = ItemTexts::GetReformLevel(options.Item_ID) > 0
                                                   ? ItemTexts::FindReformData(options.Item_ID)
                                                   : options.dbcReformdata;
    const bool isServed = options.IsFieldObject && item->Eatable;

    SetBaseItemInfo(item, options.Item_Count, options.SkinColorAId, options.SkinColorBId, reformData);
    SetBuffInfo(buffSlots, *item, isServed);
    // The reform row serves as a plain yes or no here: with any row, the item counts as reformed.
    SetCraftGrid(*item, isServed, reformData);
    SetColorInfo(*item, options.SkinColorAId, options.SkinColorBId);
    SetDecoInfo(*item, reformData);
    SetCountInfo(*item);
    // For a reformed item the state is withheld, so it has no influence on the links.
    SetGetItem(*item, reformData ? eItemState::None : options.Item_State);
    SetPreviewInfo(*item);
    SetTimeFoodInfo(*item, options);
    SetExpInfo(*item);
    SetButton(*item, options);
    SetBuying(*item, options.GoodsId, options.Item_Count);

    SetIsSoldOut_LuckyBox(HasFlag(options.Item_State, eItemState::IsSoldOut_LuckyBox));
    // The flags read from here on are set by the calls above, so a new section must be filled in
    // before this point to be counted.
    SetIsShowTopInfoWidget(IsShowDecoWidget() || IsShowCountWidget() || TopItemInfo->IsShowSizeInfo());
    SetIsShowParentWidget(IsShowBuffWidget() || IsShowCraftingWidget() || IsShowColorWidget() ||
                          IsShowFoodBonusWidget() || IsShowEatingUserWidget());
    return true;
}

void CDItemInfo::SetBaseItemInfo(Row<DBC_ItemData> item, int32_t count, int32_t colorIdA, int32_t colorIdB,
                                 Row<DBC_ReformItemData> reformData) {
    TopItemInfo->InitItemSlot(item, count, colorIdA, colorIdB, reformData);
}

// Refreshes only what depends on the number held. Before the first ShowItemInfo there is no
// remembered row and no recipe, so only the top slot changes.
void CDItemInfo::UpdateItemSlotCount(int32_t Item_Count) {
    TopItemInfo->UpdateItemSlotCount(Item_Count);
    if (currentItemData) SetCountInfo(*currentItemData);
    for (const auto& recipe : ItemCraftingSlotList) recipe->UpdateCraftingDetailSlotInfo();
}

// Converts milliseconds to whole seconds and drops the rest: with 90500 ms left, the label is made
// for 90 seconds. Once the end has passed, it stays at 0. IsUseBuff is not tested here, so that is
// up to the caller.
void CDItemInfo::UpdateBuffTimeLabel() {
    SetBuffTimeText(VtUtil::GetLabelTime(
        std::max<int64_t>(0, (BuffEndTime.ToUnixMilliseconds() - VtTimeSystem::UtcNow().ToUnixMilliseconds()) / 1000)));
}

void CDItemInfo::SetBuffInfo(BuffSlots buffSlots, const DBC_ItemData& item, bool isServed) {
    std::vector<BuffWords> lines;
    // The two arrays belong together by index, and the shorter one sets the limit. Unknown buffs
    // are left out without a gap: if the second of three is unknown, the first and third fill
    // slots 0 and 1.
    for (size_t i = 0; i < std::min(item.BuffDescArray.size(), item.BuffDescValueArray.size()); ++i)
        if (const Row<DBC_BuffDesc> buff = DBC_BuffDesc::GetData(item.BuffDescArray[i], true))
            lines.emplace_back(*buff, buff->GetDesc(), item.BuffDescValueArray[i]);
    // For a served dish only the section is hidden; the slots below are filled in all the same.
    SetIsShowBuffWidget(!lines.empty() && !isServed);
    for (size_t i = 0; i < buffSlots.size(); ++i) {
        // Slots without a line must be emptied, or they would still show a buff of the item
        // before. Lines beyond the last slot are not shown.
        if (i >= lines.size()) {
            buffSlots[i]->SetItemBuffInfo(false, "", "");
            continue;
        }
        buffSlots[i]->SetItemBuffInfo(true, lines[i].name, lines[i].value);
        buffSlots[i]->SetBuffIconAtlas(lines[i].iconAtlas);
        buffSlots[i]->SetBuffIcon(lines[i].icon);
    }
    // A negative time stands for buffs without an end, and 0 leaves the text empty.
    if (item.BuffTime < 0)
        SetBuffTimeText(VtString::Get(Ref_GameString::Buff_Time_Unlimit));
    else
        SetBuffTimeText(item.BuffTime > 0 ? VtUtil::GetLabelTime(item.BuffTime) : "");
}

void CDItemInfo::SetCraftGrid(const DBC_ItemData& item, bool isServed, bool isReformed) {
    // Cleared before the early return, so that an item without recipes doesn't keep those of the
    // item before.
    ItemCraftingSlotList.clear();
    // A reformed item gets no recipes at all, even if its base item is used in some.
    const RowList<DBC_CraftingData> recipes =
        isReformed ? nullptr : VtNetGameData::Get().GetCraftItemIDList(item.ItemId);
    SetIsShowCraftingWidget(recipes && !isServed);
    if (!recipes) return;
    for (Row<DBC_CraftingData> recipe : *recipes)
        ItemCraftingSlotList.push_back(std::make_shared<CDCraftingDetailSlot>(recipe));
}

void CDItemInfo::SetColorInfo(const DBC_ItemData& item, int32_t colorIdA, int32_t colorIdB) {
    const bool isDye = item.UseAloneType == Type_ItemUseAloneType::COLORPOTION;
    SetIsShowColorWidget(isDye);
    SetIsAbleDyePreview(isDye);
    if (isDye) SetDyeColors(item);
    SetIsDyeingHair(item.IsDyeingHair);
    SetIsDyeingCloth(item.IsDyeingCloth);
    SetIsDyeingEye(item.IsDyeingEye);

    SetIsUseGirl(item.ReqBodyTypeArray.Contains(Ref_CharData::GIRL01));
    SetIsUseBoy(item.ReqBodyTypeArray.Contains(Ref_CharData::BOY01));
    // Shown only if exactly one of the two bodies is listed. An item that lists both or neither
    // has nothing to point out.
    SetIsShowGenderWidget(IsUseGirl() != IsUseBoy());
    SetIsPossibleWear(VtUtil::IsCanWearItem(&item));
    SetIsPossibleDye(item.IsSkinColorA || item.IsSkinColorB);
    SetIsShowSkinColorWidget(item.ItemType == Ref_ItemType::CLOTHITEM && !isDye);
    // A colour of 0 means that the caller gave none, and the item's own colour is used. This is
    // decided for each colour separately, so a given second colour can be combined with the
    // default first one.
    if (item.ItemType == Ref_ItemType::CLOTHITEM)
        SetClothColors(colorIdA != 0 ? colorIdA : item.SkinColorAId, colorIdB != 0 ? colorIdB : item.SkinColorBId);
}

// Shows the dye's palette. If the dye has no palette, shows all its plain colours.
void CDItemInfo::SetDyeColors(const DBC_ItemData& dye) {
    const DyeColorCycle colors(dye);
    DyeCustomColorListData = colors.Palette();
    ItemColorSlotList.clear();
    // The list was emptied above and is filled only without a palette, so a dye never has both.
    if (!DyeCustomColorListData)
        for (const int32_t colorId : colors.ColorIds())
            ItemColorSlotList.push_back(DBC_ColorListData::GetData(colorId, true));
    SetIsCustomColor(DyeCustomColorListData);
}

// Shows the two colours of a piece of clothing as swatches. If one of them is a palette of several colours, the palette
// is shown in place of the first swatch. If both are palettes, only colorIdB is shown.
void CDItemInfo::SetClothColors(int32_t colorIdA, int32_t colorIdB) {
    // Brings a palette into the first place. With a plain colour 5 and a palette 90, the pair
    // becomes 90 and 5: the palette replaces the first swatch, and the second swatch shows colour
    // 5. With two plain colours nothing is swapped.
    if (VtUtil::IsCustomColorId(colorIdB)) std::swap(colorIdA, colorIdB);
    const bool isPalette = VtUtil::IsCustomColorId(colorIdA);
    ClothCustomColorListData = isPalette ? DBC_ColorListData::GetData(colorIdA, true) : nullptr;
    SetIsShowSkinColorA(colorIdA != 0 && !isPalette);
    // The second colour can still be a palette if both were. Its swatch is then hidden, as it is
    // for the colour 0.
    SetIsShowSkinColorB(colorIdB != 0 && !VtUtil::IsCustomColorId(colorIdB));
    SetSkinColorA(VtUtil::GetColorById(colorIdA));
    SetSkinColorB(VtUtil::GetColorById(colorIdB));
}

void CDItemInfo::SetDecoInfo(const DBC_ItemData& item, Row<DBC_ReformItemData> reformData) {
    const int32_t points = ItemTexts::GetDecoPoint(item, reformData);
    // Only 0 hides the section, so an item with negative points still shows them.
    SetIsShowDecoWidget(points != 0);
    SetItemDecoPoint(ItemTexts::GetSigned(points));
    SetItemDecoColor(ItemTexts::GetDecoColor(item, true));
}

void CDItemInfo::SetCountInfo(const DBC_ItemData& item) {
    // Only limited items have this section. For the others the text is left as it was, since it is
    // hidden.
    SetIsShowCountWidget(item.IsLimit);
    if (const CDUser* player = CDUser::Mine(); player && item.IsLimit)
        SetItemCountText(player->GetItemCountText(&item, 0));
}

void CDItemInfo::SetGetItem(const DBC_ItemData& item, eItemState state) {
    // One lookup gives both the links and the item that the bag should highlight, so the two fit
    // together.
    const QuickMoves links = VtGetItemMgr::GetItemQuickMove(item.ItemId, state);
    const auto has = [links](eQuickMove link) { return links.Has(link); };
    InvenFocusItemId = links.InvenFocusItemId;
    SetIsShowGetItemShop(has(eQuickMove::Shop));
    SetIsShowGetItemFarm(has(eQuickMove::Farm));
    SetIsShowGetItemMarket(has(eQuickMove::Market));
    SetIsShowGetItemRequest(has(eQuickMove::Request));
    SetIsShowGetItemCrafting(has(eQuickMove::Crafting));
    SetIsShowGetItemShopNpc(has(eQuickMove::ShopNpc));
    SetIsShowGetItemFriendVisit(has(eQuickMove::FriendVisit));
    SetIsShowGetItemInven(has(eQuickMove::Inven));
    SetIsShowGetItemLuckyBox(has(eQuickMove::LuckyBox));
    // Hide the widget if it shows none of the links.
    SetIsShowGetItemWidget(IsShowGetItemShop() || IsShowGetItemFarm() || IsShowGetItemMarket() ||
                           IsShowGetItemRequest() || IsShowGetItemCrafting() || IsShowGetItemShopNpc() ||
                           IsShowGetItemFriendVisit() || IsShowGetItemInven() || IsShowGetItemLuckyBox());
}

void CDItemInfo::SetPreviewInfo(const DBC_ItemData& item) {
    // Dyes are not included here, because SetColorInfo gives them a preview flag of their own.
    SetIsShowPreviewButton(item.ItemType == Ref_ItemType::PLACEITEM || item.ItemType == Ref_ItemType::CLOTHITEM);
}

void CDItemInfo::SetTimeFoodInfo(const DBC_ItemData& item, const ItemInfoOptions& options) {
    const Row<DBC_FarmData> farm = FindCrop(item);
    // Capped at the plain time, so a buff that lengthens the growth is not shown. With 3600
    // seconds and -10 percent, the shortened time would be 3960, and 3600 is used.
    const int64_t seconds = farm ? std::min<int64_t>(GetShortenedGrowthTime(*farm), farm->GrowthTime) : 0;
    // With a crop, exactly one of these two flags is set: this one if the buffs save no time, the
    // next one if they do. Without a crop both are off.
    SetIsShowProductTime(farm && seconds == farm->GrowthTime);
    SetIsShowProductBuffTime(farm && seconds < farm->GrowthTime);
    SetProductTimeText(VtUtil::GetLabelTime(seconds));
    // Has to come after the flags above, because SetFoodInfo reads IsShowProductTime.
    SetFoodInfo(item, options);
}

void CDItemInfo::SetExpInfo(const DBC_ItemData& item) {
    const Row<DBC_FarmData> farm = FindCrop(item);
    const int64_t exp = farm ? farm->UserExp : 0;
    // Whole numbers only, so a small bonus can vanish: 250 with 10 percent gives 25, but 9 with 10
    // percent gives 0 and the bonus is hidden. A negative buff counts as 0. The main text keeps
    // the plain experience, and the bonus stands beside it as "(+25)".
    const int64_t bonus = exp * std::max(0, GetBuffValue(Ref_BuffDesc::BN_FARMEXP)) / 100;
    SetIsShowExp(exp > 0);
    SetExpText(ItemTexts::GetSigned(exp));
    SetIsShowBuffExp(bonus > 0);
    SetBuffExpText(Format(bonus > 0 ? "(+{0})" : "{0}", bonus));
}

void CDItemInfo::SetFoodInfo(const DBC_ItemData& item, const ItemInfoOptions& options) {
    // Relies on the growing-time flag for this item, so calling this before SetTimeFoodInfo has
    // set it would use the flag of the item before.
    const bool isDish = item.Eatable && !IsShowProductTime();
    SetIsShowEat(isDish && options.IsFieldObject);
    SetIsShowFood(isDish && !options.IsFieldObject);
    SetIsShowFoodBonusWidget(isDish);
    // Follows the option alone, whether or not the item counts as a dish.
    SetIsShowEatingUserWidget(options.haveEatingUser);
    SetRemainFoodCount(options.remainFoodCount);
    SetMaxFoodCount(item.EatableCnt);
    // The portions left out of the total, such as "3/5". The text for a dish in the bag, below,
    // gives just the total.
    SetEatCountText(Format("{0}/{1}", options.remainFoodCount, item.EatableCnt));
    SetFoodCountText(std::to_string(item.EatableCnt));
    FoodEmptyBonusSlotList = CDFoodEmptyBonusSlot::ListOf(item);

    const Row<DBC_GameFeed> post = DBC_GameFeed::GetData(Ref_GameFeed::FOOD, false);
    // Without a row for the food post, the price falls back to 0 hearts.
    SetSharePriceType(post ? post->SharePriceType : Ref_PriceType::HEART);
    SetSharePriceValue(post ? post->SharePriceValue : 0);
    const Row<DBC_PriceType> currency = DBC_PriceType::GetData(SharePriceType(), false);
    SetSharePriceIconName(currency ? currency->MediumIcon : Text(""));
}

void CDItemInfo::SetButton(const DBC_ItemData& item, const ItemInfoOptions& options) {
    const eItemState state = options.Item_State;
    // The player's own dish on the field gets the food button instead of the usual buttons, which
    // are hidden below.
    const bool isOwnDish = options.IsMine && options.IsFieldObject && item.Eatable;
    SetIsShowFoodButton(isOwnDish && options.showFoodButton);

    const bool isInPost = HasFlag(state, eItemState::IsPost);
    // The post takes precedence: an item in the post is not treated as a guild item, even if the
    // option says so.
    const bool isInGuild = options.isInGuild && !isInPost;
    const std::optional<Ref_UIString> use = isInPost ? std::nullopt : FindUse(item, state);
    // An item in the guild is never offered for use or sale, only for placing, and that needs the
    // right to edit. An item already marked as used loses the use button but can still be sold.
    const bool offersUse = use && options.showUseButton && !isInGuild && !HasFlag(state, eItemState::IsUseItem);
    const bool offersSale = options.showSellButton && !isInGuild;
    const bool offersPlacing = isInGuild && options.haveAuthorityEditing;
    // The buttons' area is hidden if it would be empty.
    SetIsShowButtonWidget(options.IsMine && !isOwnDish && (offersUse || offersSale || offersPlacing));
    // Placing in the guild takes over the caption, even if the item has a use of its own. With
    // neither, the old caption stays, as no button shows it.
    if (offersPlacing || use) SetButtonUsingText(VtString::Get(offersPlacing ? Ref_UIString::Btn_Item_Place : *use));
    SetIsShowButtonUsing(offersUse);
    // The sell button has two places: small beside the use button, or in the centre when it stands
    // alone. At most one of them is shown.
    SetIsShowButtonSmallSell(offersSale && offersUse);
    SetIsShowButtonCenterSell(offersSale && !offersUse);
    SetIsShowButtonCenterUsing(offersPlacing);
    // Outside the guild, clothes with a use need the IsWear flag for the button to work. Other
    // items are not restricted by it.
    SetIsEnableButtonUsing(!isInGuild &&
                           (!use || item.ItemType != Ref_ItemType::CLOTHITEM || HasFlag(state, eItemState::IsWear)));
    // For an item in the post the button is enabled without asking whether the item can be sold.
    SetIsEnableSellButton(isInPost || IsSellable(item));
}

void CDItemInfo::SetBuying(const DBC_ItemData& item, int32_t goodsId, int32_t count) {
    // Multiplied in 64 bits, because the total can exceed 32 bits: 3000 items at 1000000 each make
    // 3000000000, which is above INT32_MAX. The check below then treats the item as having no
    // price, and the buying section is hidden.
    const int64_t price = int64_t(count) * item.BuyPriceValue;
    const bool hasPrice = goodsId != 0 && price >= 0 && price <= INT32_MAX;
    PriceTypeData = hasPrice ? DBC_PriceType::GetData(item.BuyPriceType, true) : nullptr;
    CurrentGoodsId = goodsId;
    SetIsShowBuyingWidget(PriceTypeData);
    // The icon and the price keep their old values while the section is hidden.
    if (!PriceTypeData) return;
    SetSmallIconName(PriceTypeData->SmallIcon);
    // The range check above guarantees that the total fits into 32 bits here. The discount is
    // looked up by the item, not by the goods number.
    SetPriceValue(VtUtil::GetPriceValue(int32_t(price), CDShop::Get()->GetDisCountByItemId(item.ItemId)));
}
