/*
 * Works out prices, checks that the player can pay and asks before currency is spent, and turns
 * prices, tags and rewards into what the windows show. A purchase runs from CheckShopItemPrice
 * through the total and the balance to the caller's callback, with a question in between if one is
 * wanted. A failed balance check leads to ShowNotEnoughValueMsgBox, which leaves a tab in
 * MoveTabType for _MoveStore to open. The functions for display change nothing and accept unknown
 * currencies.
 */
#include "game/shop/VtUtilPrice.h"

#include "core/diagnostics/VtDebug.h"
#include "data/rules/Discount.h"
#include "data/rules/ItemTerms.h"
#include "data/text/VtString.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/shop/CDShop.h"
#include "game/shop/VtUIWindowShopCash.h"
#include "generated/data/DBC_ColorListData.h"
#include "generated/data/DBC_IconTagType.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_PriceType.h"
#include "generated/data/DBC_ShopGoods.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_IconTagType.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/enums/Type_MessageBoxResult.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/common/VtUIMessageBox.h"
#include "ui/widgets/ClickSound.h"
#include "ui/window/VtUIMode.h"

namespace VtUtil {

int32_t GetPriceValue(int32_t price, int32_t saleRate) { return DiscountedPrice(price, saleRate); }

// Takes 64-bit inputs but returns a 32-bit total, or nothing if DiscountedTotal gives none.
// Callers must test the result before they use it.
std::optional<int32_t> GetTotalPrice(int64_t count, int64_t unitPrice, int32_t saleRate) {
    return DiscountedTotal(count, unitPrice, saleRate);
}

// Shows the message about the missing currency itself, so a caller only has to stop on false.
// Without a player, the check fails in the same way.
bool CheckBalance(Ref_PriceType priceType, int64_t price) {
    const CDUser* me = CDUser::Mine();
    if (me && me->Profile->PaymentPriceForInt64(priceType, price, true)) return true;
    ShowNotEnoughValueMsgBox(priceType);
    return false;
}

// False means that nothing was started. True doesn't prove that the goods are paid: if a question
// was asked, onComplete runs only after the player agrees.
bool CheckShopItemPrice(Row<DBC_ShopGoods> goods, int32_t count, bool askBeforeCash, const Callback<>& onComplete) {
    const Row<DBC_ItemData> item = goods ? DBC_ItemData::GetData(goods->ItemId, true) : nullptr;
    const std::optional<ItemTerms> unit = item ? ItemTerms::Of(*item) : std::nullopt;
    if (!unit) return false;
    // The price is per unit, and one row of goods holds ItemValue units: 2 bundles of 5 at a price
    // of 10 make 10 units, or 100 before the sale. The cast comes before the product, because 3 x
    // 1,000,000,000 doesn't fit in 32 bits.
    const std::optional<int32_t> total = GetTotalPrice(int64_t(count) * goods->ItemValue, unit->BuyPriceValue,
                                                       CDShop::Get()->GetDisCountByItemId(item->ItemId));
    if (!total) {
        VtDebug::LogError(eVtDebug::GameData, "No price for {0} x {1} of item {2}", count, goods->ItemValue,
                          item->ItemId);
        return false;
    }
    if (askBeforeCash) return ConfirmPayment(unit->BuyPriceType, *total, onComplete);
    if (!CheckBalance(unit->BuyPriceType, *total)) return false;
    onComplete();
    return true;
}

// Asks only for CASH. For other currencies, onConfirmed runs before this returns, and isWaiting
// isn't used.
bool ConfirmPayment(Ref_PriceType priceType, int64_t price, const Callback<>& onConfirmed,
                    std::function<bool()> isWaiting) {
    if (priceType == Ref_PriceType::CASH) return AskToPay(priceType, price, onConfirmed, std::move(isWaiting));
    if (!CheckBalance(priceType, price)) return false;
    onConfirmed();
    return true;
}

bool AskToPay(Ref_PriceType priceType, int64_t price, const Callback<>& onConfirmed, std::function<bool()> isWaiting) {
    const Row<DBC_PriceType> currency = DBC_PriceType::GetData(priceType, true);
    if (!currency || !CheckBalance(priceType, price)) return false;
    // Captures copies, since the answer comes after this function has returned and its parameters
    // are gone.
    const auto pay = [onConfirmed, isWaiting] {
        // The caller's situation may have changed while the box was open, so it is tested again
        // before the payment. An empty isWaiting skips the test.
        if (isWaiting && !isWaiting()) return;
        ClickSound::SayPaid();
        onConfirmed();
    };
    VtUIMessageBox* question = VtString::MsgBox(Ref_MessageBox::Cash_Pay_Ask, OnOkYes(pay), price, currency->GetName());
    // Moving isWaiting is possible only now, after pay has taken its own copy.
    if (question) question->KeepWhile(std::move(isWaiting));
    return true;
}

void ShowNotEnoughValueMsgBox(Ref_PriceType priceType) {
    if (priceType == Ref_PriceType::DBADGE)  // badges aren't sold, so the message box doesn't offer to open a shop
        return void(VtString::MsgBox(Ref_MessageBox::NotEnough_GameMoney));
    // ACTIONPOINT leads to the CASH tab, as it has no tab of its own here. A currency that isn't
    // in the table shows no message.
    static constexpr struct {
        Ref_PriceType type;
        Ref_MessageBox box;
        Type_ShopTapType tab;
    } WAYS[] = {{Ref_PriceType::GOLD, Ref_MessageBox::NotEnough_Gold, Type_ShopTapType::GOLD},
                {Ref_PriceType::CASH, Ref_MessageBox::NotEnough_Cash, Type_ShopTapType::CASH},
                {Ref_PriceType::HEART, Ref_MessageBox::NotEnough_Heart, Type_ShopTapType::HEART},
                {Ref_PriceType::ACTIONPOINT, Ref_MessageBox::NotEnough_Energy, Type_ShopTapType::CASH},
                {Ref_PriceType::STARJEWEL, Ref_MessageBox::NotEnough_StarJewel, Type_ShopTapType::STARJEWEL}};
    for (const auto& way : WAYS) {
        if (way.type != priceType) continue;
        // _MoveStore receives only the box and the answer, so the tab travels in this shared
        // variable. A later message overwrites it.
        MoveTabType = way.tab;
        VtString::MsgBox(way.box, _MoveStore);
    }
}

void _MoveStore(VtUIMessageBox*, Type_MessageBoxResult answer) {
    if (answer != Type_MessageBoxResult::OkYes) return;
    VtUIWindowShopCash* window = VtUIMode::WindowShopCash();
    if (!window) return;
    // Comes before the window opens: a hidden window just stores the tab and shows it in
    // OnShowAfter.
    window->SetCashShopTab(MoveTabType);
    if (window->IsShowWindow())
        CloseAllBut(eVtUIMode::Shop_Cash);  // other windows may cover the shop
    else
        VtUIMode::Begin(eVtUIMode::Shop_Cash, VtUIMode::useWindowTask);
}

int32_t GetResetCoolTimePrice(float remainSeconds) {
    // One unit for each hour begun, and at least one: 0 and 3600 seconds give 1, and 3601 give 2.
    // The upper bound keeps the cast within 32 bits.
    return int32_t(std::clamp(std::ceil(double(remainSeconds) / 3600), 1.0, double(INT32_MAX)));
}

// Maps a price to 0 to 1: 150 between 100 and 300 gives 0.25. After the two tests, the price lies
// strictly between the bounds, so the divisor can't be 0 even if a caller passes equal bounds. The
// doubles prevent an overflow in the subtraction.
float GetPriceSliderValueByPrice(int32_t price, int32_t minimum, int32_t maximum) {
    if (price <= minimum) return 0;
    if (price >= maximum) return 1;
    return float((double(price) - minimum) / (double(maximum) - minimum));
}

Ref_PriceType GetPriceTypeByRewardType(Ref_RewardType rewardType) {
    switch (rewardType) {
        case Ref_RewardType::GOLD:
            return Ref_PriceType::GOLD;
        case Ref_RewardType::HEART:
            return Ref_PriceType::HEART;
        case Ref_RewardType::CASH:
            return Ref_PriceType::CASH;
        default:
            return Ref_PriceType::DEFAULT;
    }
}

Ref_RewardType GetRewardTypeByItemID(int32_t itemId) {
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true);
    if (!item) return Ref_RewardType::NONE;
    switch (item->ItemType) {
        case Ref_ItemType::MONEYITEM:
            // An item of this type that also gives a pet counts as an item, not as gold.
            return item->GetPetId > 0 ? Ref_RewardType::ITEM : Ref_RewardType::GOLD;
        case Ref_ItemType::GETGOLDITEM:
            return Ref_RewardType::GOLD;
        case Ref_ItemType::GETCASHITEM:
            return Ref_RewardType::CASH;
        case Ref_ItemType::GETHEARTITEM:
            return Ref_RewardType::HEART;
        case Ref_ItemType::GETGFITEM:
            return Ref_RewardType::GOODFEELING;
        default:
            return Ref_RewardType::ITEM;
    }
}

// An unknown currency gives an empty name, as in GetPriceName.
std::string GetPriceIconName(Ref_PriceType priceType, bool isSmall) {
    const Row<DBC_PriceType> row = DBC_PriceType::GetData(priceType, true);
    return row ? (isSmall ? row->SmallIcon : row->LargeIcon) : "";
}

std::string GetPriceName(Ref_PriceType priceType) {
    const Row<DBC_PriceType> row = DBC_PriceType::GetData(priceType, true);
    return row ? row->GetName() : "";
}

ShopTagInfo GetShopTagInfo(Ref_IconTagType tag, int32_t saleRate, bool hasSaleBadge) {
    ShopTagInfo info;
    info.isSale = saleRate > 0;
    // Filled even without a sale, as "0%", so look at isSale before showing it.
    info.saleText = std::to_string(saleRate) + "%";
    // In a sale, the tag is shown only if no sale badge already says so. Without a sale, a SALE
    // tag is hidden: SALE with a rate of 0 gives false, and with a rate of 20 and no badge it
    // gives true.
    info.isTag = tag != Ref_IconTagType::NONE && (info.isSale ? !hasSaleBadge : tag != Ref_IconTagType::SALE);
    const Row<DBC_IconTagType> row = info.isTag ? DBC_IconTagType::GetData(tag, true) : nullptr;
    if (!row) return info;
    info.tagText = row->GetName();
    // The table's channels run from 0 to 255, and are scaled to 0 to 1.
    if (const Row<DBC_ColorListData> color = DBC_ColorListData::GetData(row->ColorId, true))
        info.tagColor = Color(color->ColorR, color->ColorG, color->ColorB, color->ColorA) / 255.0f;
    return info;
}

ShopPriceInfo GetShopPriceInfo(Ref_PriceType priceType, int32_t saleRate, double price) {
    static constexpr const char* FORMAT = "{0:#,0.##}";
    ShopPriceInfo info;
    info.isSale = saleRate > 0;
    info.price = Format(FORMAT, price);
    if (info.isSale) {
        info.priceBefore = std::move(info.price);
        // The discount works on 32-bit whole numbers, so the price is clamped before the cast,
        // which cuts off the fraction. For 99.5, priceBefore shows 99.5, but the sale price is
        // worked out from 99.
        const double whole = std::clamp(price, double(INT32_MIN), double(INT32_MAX));
        info.price = Format(FORMAT, GetPriceValue(int32_t(whole), saleRate));
    }
    if (const Row<DBC_PriceType> row = DBC_PriceType::GetData(priceType, true))
        info.icon = {row->AtlasType, row->SmallIcon};
    return info;
}

}  // namespace VtUtil
