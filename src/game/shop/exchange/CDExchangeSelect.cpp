/*
 * Keeps the candidates for the exchange and the number of ticked ones. The ticks live in the
 * VtExchangeData objects themselves, so a change to them must be followed by UpdateSelectCount,
 * which counts them afresh for the bound values and for IsMaxSelect.
 */
#include "game/shop/exchange/CDExchangeSelect.h"

#include "data/rules/ExchangeTerms.h"
#include "generated/data/DBC_ItemData.h"

DESCRIBE(CDExchangeSelect, Context, OBSERVED(CurrentSelectCount), OBSERVED(MaxSelectCount), OBSERVED(IsSelectEmpty))

void CDExchangeSelect::UpdateExchangeDataListFromInventory() {
    ExchangeDataList = VtExchangeData::ListOwned(ExchangeTerms::FindForMachine);
    std::ranges::stable_sort(ExchangeDataList, {}, [](const auto& candidate) {
        const Row<DBC_ItemData> item = candidate->ItemData();
        // Both tuples need the same types. The leading 0 puts unknown items ahead of known ones.
        return item ? std::tuple(1, int32_t(item->ItemType), !item->UseSlot, item->SortIndex, item->ItemId)
                    : std::tuple(0, 0, false, 0, 0);
    });
    UpdateSelectCount();
}

bool CDExchangeSelect::Toggle(VtExchangeData& candidate) {
    // Unticking works even at the maximum. MaxSelectCount starts at 0, so nothing can be ticked
    // until it is set.
    if (!candidate.isSelect && IsMaxSelect()) return false;
    candidate.isSelect = !candidate.isSelect;
    UpdateSelectCount();
    return true;
}

void CDExchangeSelect::ResetAllSelectData() {
    for (const auto& candidate : ExchangeDataList) candidate->isSelect = false;
    UpdateSelectCount();
}

CDExchangeSelect::Candidates CDExchangeSelect::ListSelected() const {
    Candidates selected;
    std::ranges::copy_if(ExchangeDataList, std::back_inserter(selected), &VtExchangeData::isSelect);
    return selected;
}

void CDExchangeSelect::UpdateSelectCount() {
    SetCurrentSelectCount(int32_t(std::ranges::count_if(ExchangeDataList, &VtExchangeData::isSelect)));
    SetIsSelectEmpty(CurrentSelectCount() == 0);
}
