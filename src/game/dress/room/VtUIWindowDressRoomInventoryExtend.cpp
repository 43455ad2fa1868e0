/*
 * Offers the player the next enlargement of the dress room through one shared context.
 * SetInventoryExtendWindow copies a data row into the context, the window displays it, and the
 * button asks the player to confirm the price held there. The context has to be filled before the
 * show animation ends, because a window whose context was never filled then closes itself.
 */
#include "game/dress/room/VtUIWindowDressRoomInventoryExtend.h"

#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "game/items/CDInventory.h"
#include "game/items/VtRequestInventory.h"
#include "game/player/CDUser.h"
#include "game/shop/PriceIcons.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_DressroomExpandData.h"
#include "generated/enums/Ref_GameString.h"

DESCRIBE(CDDressRoomInventoryExtend, Context, OBSERVED(TitleName), OBSERVED(NoticeMessage), OBSERVED(ExtendCount),
         OBSERVED(ExtendPrice), FIELD(CurrPriceType), OBSERVED(LargeIconName), OBSERVED(MediumIconName),
         OBSERVED(SmallIconName), OBSERVED(IsSetExtend))
DESCRIBE_EMPTY(VtUIWindowDressRoomInventoryExtend, VtUIWindow)
HANDLERS(VtUIWindowDressRoomInventoryExtend, HANDLER(OnButton_DressRoomInventoryExtend))

bool CDDressRoomInventoryExtend::SetDressRoomExtendContext(int32_t ExpandDataID, const Text& noticeMessage) {
    const Row<DBC_DressroomExpandData> step = DBC_DressroomExpandData::GetData(ExpandDataID, true);
    // The row is checked before the first setter runs, so an ID without a row leaves the context
    // as it was.
    if (!step) return false;
    SetNoticeMessage(noticeMessage.empty() ? VtString::Get(Ref_GameString::Expand_Dressroom_Ask) : noticeMessage);
    SetExtendCount(step->AddCnt);
    SetExtendPrice(step->BuyPriceValue);
    CurrPriceType = step->BuyPriceType;
    SetBuyPriceIconName(step->BuyPriceType);
    SetIsSetExtend(true);
    return true;
}

void CDDressRoomInventoryExtend::SetBuyPriceIconName(Ref_PriceType BuyPriceType) { SetPriceIcons(*this, BuyPriceType); }

void VtUIWindowDressRoomInventoryExtend::SetInventoryExtendWindow() {
    // The next offer is the row after the player's current one: with the current ID 3, the context
    // takes row 4.
    if (const CDUser* me = CDUser::Mine())
        CDDressRoomInventoryExtend::Get()->SetDressRoomExtendContext(me->Inventory->DressRoomExpandDataID() + 1);
}

void VtUIWindowDressRoomInventoryExtend::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    SetContext(CDDressRoomInventoryExtend::Get());
}

void VtUIWindowDressRoomInventoryExtend::OnShowActionFinish() {
    VtUIWindow::OnShowActionFinish();
    // SetInventoryExtendWindow reports no failure to its caller, so an unfilled context is noticed
    // only here, by its flag.
    if (!CDDressRoomInventoryExtend::Get()->IsSetExtend()) CloseWindow();
}

// The request takes no arguments, since it always buys the next enlargement.
void VtUIWindowDressRoomInventoryExtend::OnButton_DressRoomInventoryExtend() {
    const CDDressRoomInventoryExtend& offer = *CDDressRoomInventoryExtend::Get();
    VtUtil::ConfirmPayment(offer.CurrPriceType, offer.ExtendPrice(),
                           {this, [] { VtTask::Request(VtRequest::_DressRoom_Inven_Extend()); }});
}
