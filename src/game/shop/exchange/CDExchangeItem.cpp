/*
 * Computes what the exchange machine's windows are bound to. SetExchangeItemData turns the chosen
 * items into entries, and changes to the list or to a count end in Recount, which derives the fee,
 * the rewards and the button state from ExchangeItemDataList. SetLoading locks the button during
 * an exchange, and SetResult turns the server's reply into a sorted list without touching the
 * entries.
 */
#include "game/shop/exchange/CDExchangeItem.h"

#include "data/rules/ExchangeTerms.h"
#include "game/hud/RewardFlight.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "generated/data/DBC_ExchangeItemData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/net/items.h"

DESCRIBE(CDExchangeItemData, Context, OBSERVED(IsEmptyItem), OBSERVED(HasRareReward), OBSERVED(MinItemCount),
         OBSERVED(MaxItemCount), OBSERVED(SelectedItemCount), OBSERVED(IsMinCount), OBSERVED(IsMaxCount),
         OBSERVED(SelectedItemName))
DESCRIBE(CDExchangeReward, Context, OBSERVED(ItemId), OBSERVED(RewardValue))
DESCRIBE(CDExchangeItem, Context, OBSERVED(IsSelectedItem), OBSERVED(TotalPriceValue), OBSERVED(TotalCashValue),
         OBSERVED(IsEnoughPrice), OBSERVED(IsExchangeLoading), OBSERVED(ExchangeLoadingRate),
         OBSERVED(EnableExchangeButton))

CDExchangeItemData::CDExchangeItemData(std::shared_ptr<const VtExchangeData> data) {
    const Row<DBC_ExchangeItemData> row = ExchangeTerms::FindForMachine(data->m_itemId);
    // An item without a row keeps the default IsEmptyItem of true and a null ExchangeData.
    // SetExchangeItemData drops such entries, so those in the list have both a row and their data.
    if (!row) return;
    SetIsEmptyItem(false);
    SetHasRareReward(!row->RareItemIdArray.empty());
    RewardItemIDToAmount = ExchangeTerms::GetRewards(*row);
    PriceType = row->ExchangePriceType;
    PriceValue = row->ExchangePriceValue;
    SetMinItemCount(1);
    // A piece of clothing has a key of its own and counts as one unit. For a stack of 30, a
    // MostOfAStack of 20 would allow 20 units.
    SetMaxItemCount(data->m_UniqueKey != 0 ? 1 : std::min(data->m_count, ExchangeTerms::MostOfAStack));
    if (const Row<DBC_ItemData> item = data->ItemData()) SetSelectedItemName(item->GetName());
    ExchangeData = std::move(data);
}

// Returns 0 for an item that isn't among the entry's rewards. With 5 pieces per unit and 3 units
// selected, the result is 15.
int32_t CDExchangeItemData::GetRewardItemTotalValue(int32_t rewardItemID) const {
    const int32_t* amount = RewardItemIDToAmount.Find(rewardItemID);
    return amount ? *amount * SelectedItemCount() : 0;
}

void CDExchangeItem::SetEmpty() { SetExchangeItemData({}); }

void CDExchangeItem::SetExchangeItemData(const std::vector<std::shared_ptr<VtExchangeData>>& chosen) {
    ExchangeItemDataList.clear();
    for (const std::shared_ptr<VtExchangeData>& data : chosen) {
        const Entry entry = std::make_shared<CDExchangeItemData>(data);
        if (entry->IsEmptyItem()) continue;
        entry->SetSelectedItemCount(1);
        // The count starts at the minimum, so IsMinCount can keep its default of true. IsMaxCount
        // is true as well if there is just one unit to exchange.
        entry->SetIsMaxCount(entry->MaxItemCount() <= 1);
        ExchangeItemDataList.push_back(entry);
    }
    Recount();
}

void CDExchangeItem::RemoveExchangeItemData(const CDExchangeItemData& entry) {
    // Compares addresses, not item ids, so that a second garment of the same kind stays in the
    // machine.
    std::erase_if(ExchangeItemDataList, [&](const Entry& other) { return other.get() == &entry; });
    Recount();
}

void CDExchangeItem::ChangeExchangeItemDataCount(CDExchangeItemData& entry, int32_t itemCount) {
    if (entry.IsEmptyItem()) return;
    // In a range from 1 to 5, a request for 7 gives 5 and one for 0 gives 1. If the range is 1 to
    // 1, both flags below are true.
    entry.SetSelectedItemCount(std::clamp(itemCount, entry.MinItemCount(), entry.MaxItemCount()));
    entry.SetIsMinCount(entry.SelectedItemCount() == entry.MinItemCount());
    entry.SetIsMaxCount(entry.SelectedItemCount() == entry.MaxItemCount());
    Recount();
}

// Has to run after each change to the list or to a count. The button comes last, because it
// depends on the IsSelectedItem set just before.
void CDExchangeItem::Recount() {
    UpdateAllPriceValue();
    UpdateRewards();
    SetIsSelectedItem(!ExchangeItemDataList.empty());
    UpdateButtonEnable();
}

void CDExchangeItem::UpdateAllPriceValue() {
    int64_t gold = 0, cash = 0;
    for (const Entry& entry : ExchangeItemDataList) {
        // The two currencies are never mixed. An entry with some other price type adds to neither
        // total.
        if (entry->PriceType == Ref_PriceType::GOLD) gold += entry->TotalPriceValue();
        if (entry->PriceType == Ref_PriceType::CASH) cash += entry->TotalPriceValue();
    }
    SetTotalPriceValue(gold);
    SetTotalCashValue(int32_t(cash));
    CheckEnoughPrice();
}

void CDExchangeItem::CheckEnoughPrice() {
    const CDUser* me = CDUser::Mine();
    // Without a player the fee counts as payable; otherwise both currencies must suffice. The
    // result doesn't affect EnableExchangeButton.
    SetIsEnoughPrice(!me || (me->Profile->PaymentPriceForInt64(Ref_PriceType::GOLD, TotalPriceValue(), true) &&
                             me->Profile->PaymentPriceForInt64(Ref_PriceType::CASH, TotalCashValue(), true)));
}

// Adds up the rewards of all items. Reuses CDExchangeReward objects, because the window's rows are bound to them.
void CDExchangeItem::UpdateRewards() {
    // If one entry gives 2 of an item per unit for 3 units, and another gives 1 per unit for 4
    // units, they share one line with 6 + 4 = 10.
    Dict<int32_t, int32_t> rewards;
    for (const Entry& entry : ExchangeItemDataList)
        for (const auto& [itemId, amount] : entry->RewardItemIDToAmount)
            rewards[itemId] += entry->GetRewardItemTotalValue(itemId);
    // Starting from an empty dictionary removes the lines of items that are no longer rewards,
    // while the others get their old object back.
    const auto before = std::exchange(ItemIDToRewardDic, {});
    for (const auto& [itemId, total] : rewards) {
        const auto* known = before.Find(itemId);
        const auto& line = ItemIDToRewardDic.Set(itemId, known ? *known : std::make_shared<CDExchangeReward>());
        line->SetItemId(itemId);
        line->SetRewardValue(total);
    }
}

void CDExchangeItem::SetLoading(bool isLoading) {
    SetIsExchangeLoading(isLoading);
    SetExchangeLoadingRate(isLoading);
    UpdateButtonEnable();
}

void CDExchangeItem::SetResult(const ExchangeItemRes& res) {
    // Normal and rare rewards of the same item share a line: 2 normal and 1 rare units give a
    // count of 3, marked as rare.
    Dict<int32_t, VtExchangeResultData> lines;
    const auto add = [&](const Box<ItemEntry>& items, bool isRare) {
        if (!items) return;
        for (const auto& [itemId, count] : items->itemEntryMap) {
            VtExchangeResultData& line = lines[itemId];
            line.m_itemId = itemId;
            line.m_count += count;
            line.m_isRare |= isRare;
            line.hasArrived = HasArrived(itemId, res.stackItemInfo.Get(), res.dressroomItemInfo.Get());
            line.m_ItemData = DBC_ItemData::GetData(itemId, true);
        }
    };
    add(res.rewardItems, false);
    add(res.rareRewardItems, true);
    hasRareResult = res.rareRewardItems && !res.rareRewardItems->itemEntryMap.empty();
    ExchangeResultList.clear();
    // Unknown items must be dropped here, because the sort dereferences m_ItemData.
    for (const auto& [itemId, line] : lines)
        if (line.m_ItemData) ExchangeResultList.push_back(line);
    std::ranges::stable_sort(ExchangeResultList, {}, [](const VtExchangeResultData& line) {
        // False sorts before true, so the negation puts rare lines first. Within each group
        // SortIndex decides.
        return std::pair(!line.m_isRare, line.m_ItemData->SortIndex);
    });
}
