/*
 * Turns the chosen entry into the data that the reform window shows. SetProduct keeps the entry's
 * reform row, and SetValues reads that row, so SetProduct has to run first.
 */
#include "game/craft/reform/CDReformMake.h"

#include "game/craft/reform/CDReformDetailSlot.h"
#include "game/craft/VtUIWindowMakeBase.h"
#include "game/items/slots/VtUICommonItemInfo.h"
#include "generated/data/DBC_ReformItemData.h"

DESCRIBE(CDReformMake, CDMakeBase, OBSERVED(DecoPoint))

void CDReformMake::SetProduct(VtUIWindowMakeBase& window, const CDCraftEntry& entry) {
    m_CurrentReformData = static_cast<const CDReformDetailSlot&>(entry).dbcReformData;
    const DBC_ReformItemData& reform = *m_CurrentReformData;
    TopItemInfo->SetItemDataInfo(*window.m_TopDataInfo, entry.GetItem(), 1, reform.ItemId, &reform);
    SetMaterials(window, reform.ReqItemIdArray, reform.ReqItemValueArray);
    SetBuyPriceIconName(reform.PriceType);
}

// The count is ignored, so price and points are those of a single reform.
void CDReformMake::SetValues(int32_t) {
    SetPrice(m_CurrentReformData->PriceValue);
    SetDecoPoint(m_CurrentReformData->DecoPoint);
    // The field for experience carries the gain in decoration points here.
    SetGetUserExpValue(CDReformDetailSlot::GetDecoGain(*m_CurrentReformData));
}
