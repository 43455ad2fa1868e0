// The data that the exchange machine's windows show: the chosen items, the fee, the rewards and the last result.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"
#include "game/shop/exchange/VtExchangeData.h"

struct DBC_ItemData;
struct ExchangeItemRes;
enum class Ref_PriceType : int32_t;

// An item in the exchange machine, with the number of units to exchange. CDExchangeItem changes that number.
class CDExchangeItemData final : public Context {
    CLASS_TYPE(CDExchangeItemData)

public:
    CDExchangeItemData() = default;
    explicit CDExchangeItemData(std::shared_ptr<const VtExchangeData> data);

    int64_t TotalPriceValue() const { return PriceValue * SelectedItemCount(); }
    int32_t GetRewardItemTotalValue(int32_t rewardItemID) const;

    OBSERVABLE(bool, IsEmptyItem, true)  // the machine doesn't accept this item
    OBSERVABLE(bool, HasRareReward, false)
    OBSERVABLE(int32_t, MinItemCount, 0)
    OBSERVABLE(int32_t, MaxItemCount, 0)
    OBSERVABLE(int32_t, SelectedItemCount, 0)
    OBSERVABLE(bool, IsMinCount, true)
    OBSERVABLE(bool, IsMaxCount, true)
    OBSERVABLE(Text, SelectedItemName, "")

    std::shared_ptr<const VtExchangeData> ExchangeData;
    Dict<int32_t, int32_t> RewardItemIDToAmount;  // the rewards for exchanging one unit
    Ref_PriceType PriceType{};                    // the currency of the fee
    int64_t PriceValue = 0;                       // for one unit
};

// An item that the exchange will bring, and the amount.
class CDExchangeReward final : public Context {
    CLASS_TYPE(CDExchangeReward)

public:
    OBSERVABLE(int32_t, ItemId, 0)
    OBSERVABLE(int32_t, RewardValue, 0)
};

// One kind of item that came out of the exchange machine.
struct VtExchangeResultData {
    int32_t m_itemId = 0;
    int32_t m_count = 0;
    bool m_isRare = false;    // at least one unit is a rare reward
    bool hasArrived = false;  // in the bag or the wardrobe; false for money, and for items that come by mail
    Row<DBC_ItemData> m_ItemData = nullptr;
};

class CDExchangeItem final : public Context, public SharedContext<CDExchangeItem> {
    CLASS_TYPE(CDExchangeItem)

public:
    using Entry = std::shared_ptr<CDExchangeItemData>;

    void SetEmpty();
    // Empties the machine, and then puts in one unit of each of these items.
    void SetExchangeItemData(const std::vector<std::shared_ptr<VtExchangeData>>& chosen);
    void RemoveExchangeItemData(const CDExchangeItemData& entry);
    // Sets the entry's number of units, clamped to the range from MinItemCount to MaxItemCount.
    void ChangeExchangeItemDataCount(CDExchangeItemData& entry, int32_t itemCount);
    // Checks whether the player can pay the fee.
    void CheckEnoughPrice();
    void SetLoading(bool isLoading);
    // Lists the items that the player received, rare rewards first.
    void SetResult(const ExchangeItemRes& res);

    OBSERVABLE(bool, IsSelectedItem, false)
    OBSERVABLE(int64_t, TotalPriceValue, 0)  // the fee in gold
    OBSERVABLE(int32_t, TotalCashValue, 0)   // the fee in gems
    OBSERVABLE(bool, IsEnoughPrice, true)
    OBSERVABLE(bool, IsExchangeLoading, false)
    OBSERVABLE(float, ExchangeLoadingRate, 0)  // 1 while IsExchangeLoading, otherwise 0
    OBSERVABLE(bool, EnableExchangeButton, false)

    std::vector<Entry> ExchangeItemDataList;
    Dict<int32_t, std::shared_ptr<CDExchangeReward>> ItemIDToRewardDic;
    std::vector<VtExchangeResultData> ExchangeResultList;
    bool hasRareResult = false;

private:
    void Recount();
    void UpdateAllPriceValue();
    void UpdateRewards();
    void UpdateButtonEnable() { SetEnableExchangeButton(IsSelectedItem() && !IsExchangeLoading()); }
};
