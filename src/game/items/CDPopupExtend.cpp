/*
 * Fills the context behind the expansion popup for the bag, the dressroom, the market, the pet
 * house or a mine. Each setter first calls Begin, which writes the texts and clears the flags of
 * the previous offer, then finds the table row of the next step and hands its slot gain and price
 * to SetStep. A mine step with several price types fills one price per currency instead.
 * IsSetExtend is raised last, so after a false result the title and notice are new, but counts and
 * prices can still be those of an earlier offer.
 */
#include "game/items/CDPopupExtend.h"

#include "data/indexes/VtNetGameData.h"
#include "data/text/VtString.h"
#include "game/farm/mine/VtUIWindowMineMultiSlot.h"
#include "game/field/model/CDFieldObject.h"
#include "game/items/CDInventory.h"
#include "game/pet/house/CDPetHouse.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "game/shop/market/CDMarket.h"
#include "game/shop/PriceIcons.h"
#include "generated/data/DBC_DressroomExpandData.h"
#include "generated/data/DBC_FarmSlotData.h"
#include "generated/data/DBC_InventoryExpandData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_MarketExpandData.h"
#include "generated/data/DBC_PetHouseExpend.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_UIString.h"
#include "generated/net/farming.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(CDPopupExtend, Context, OBSERVED(ExtendCount), OBSERVED(ExtendPrice), OBSERVED(LargeIconName),
         OBSERVED(MediumIconName), OBSERVED(SmallIconName), OBSERVED(IsSetExtend), OBSERVED(NoticeMessage),
         OBSERVED(TitleMessage), OBSERVED(SubjectIconName), OBSERVED(IsMultiPriceType), OBSERVED(GoldPrice),
         OBSERVED(CashPrice), OBSERVED(HeartPrice), OBSERVED(IsUseGoldPriceType), OBSERVED(IsUseCashPriceType),
         OBSERVED(IsUseHeartPriceType))

namespace {

using MineStep = Row<DBC_FarmSlotData>;

// The current and the next expansion step of the mine on screen. If the mine can't be expanded, both are null.
std::pair<MineStep, MineStep> FindMineSteps() {
    const CDUser* player = CDUser::Mine();
    const VtUIWindowMineMultiSlot* window = VtUIMode::WindowMineMultiSlot();
    if (!player || !window) return {};
    // One unique key leads to both halves: the slot data tells which step the mine has reached,
    // and the field object's item tells which FarmSlotId its steps must have.
    const auto slots = player->Home->GetUserFarmSlotDataById(window->fieldObject_uniqueKey);
    const auto mine = player->Home->GetFieldObjectByFieldObjectUniqueKey(window->fieldObject_uniqueKey);
    const Row<DBC_ItemData> item = mine ? mine->ItemData() : nullptr;
    if (!slots || !item) return {};
    const MineStep present = DBC_FarmSlotData::GetData(slots->farmSlotIndex, false),
                   next = DBC_FarmSlotData::GetData(slots->farmSlotIndex + 1, false);
    // The next index can exist and still belong to another mine, so both rows must carry the
    // item's FarmSlotId. If rows 5 and 6 have FarmSlotId 1 and row 7 has 2, a mine at row 6 has no
    // step left.
    if (!present || !next || present->FarmSlotId != item->FarmSlotId || next->FarmSlotId != item->FarmSlotId) return {};
    return {present, next};
}

// The two arrays run in parallel: the type at a position is paid with the value at the same
// position. With types {A, B} and values {100, 20}, B is at 1 and costs 20. A type that isn't
// listed gets position 2, which is past the end, and so the price 0.
int32_t GetPrice(const DBC_FarmSlotData& step, Ref_PriceType priceType) {
    const size_t at = size_t(std::ranges::find(step.SlotOpenPriceTypeArray, int32_t(priceType)) -
                             step.SlotOpenPriceTypeArray.begin());
    return at < std::min(step.SlotOpenPriceTypeArray.size(), step.SlotOpenPriceValueArray.size())
               ? step.SlotOpenPriceValueArray[at]
               : 0;
}

}  // namespace

bool CDPopupExtend::SetInventoryExtendContext(int32_t currentStep, const Text& notice) {
    Begin("icon_bag", VtString::Get(Ref_UIString::Title_Inventory_Expand), notice,
          Ref_GameString::Expand_Inventory_Ask);
    // This is stored before the checks, so it changes even if the method then returns false, and
    // it is null for an unknown step.
    CurrExdata = DBC_InventoryExpandData::GetData(currentStep, false);
    const Row<DBC_InventoryExpandData> next = DBC_InventoryExpandData::GetData(currentStep + 1, false);
    // MaxCnt is the total size, so the gain is a difference: from 40 to 48 the popup offers 8
    // slots.
    return CurrExdata && next && VtNetGameData::Get().IsNextInventoryExpandData(currentStep) &&
           SetStep(next->MaxCnt - CurrExdata->MaxCnt, next->BuyPriceType, next->BuyPriceValue);
}

bool CDPopupExtend::SetDressRoomExtendContext(const Text& notice) {
    Begin("icon_dress", VtString::Get(Ref_UIString::Title_Dressroom_Expand), notice,
          Ref_GameString::Expand_Dressroom_Ask);
    const CDUser* player = CDUser::Mine();
    // The step comes from the player's inventory and not from the caller. AddCnt is already the
    // gain, so the current row isn't needed.
    const Row<DBC_DressroomExpandData> next =
        player ? DBC_DressroomExpandData::GetData(player->Inventory->DressRoomExpandDataID() + 1, false) : nullptr;
    return next && SetStep(next->AddCnt, next->BuyPriceType, next->BuyPriceValue);
}

bool CDPopupExtend::SetMarketExtendContext(const Text& notice) {
    Begin("icon_shop", VtString::Get(Ref_UIString::Title_Market_Expand), notice, Ref_GameString::Expand_Market_Ask);
    const CDMarket& market = *CDMarket::Get();
    // The market supplies its own next row, which counts only while it allows another slot.
    const Row<DBC_MarketExpandData> next = market.IsPossibleAddSlot ? market.NextMarketExpandData : nullptr;
    return next && SetStep(next->AddCnt, next->BuyPriceType, next->BuyPriceValue);
}

bool CDPopupExtend::SetPetHouseExtendContext(const Text& notice) {
    Begin("icon_pet", VtString::Get(Ref_GameString::PetHouse_Expend_Title), notice,
          Ref_GameString::PetHouse_Expend_Desc);
    const CDUser* player = CDUser::Mine();
    if (!player) return false;
    const Row<DBC_PetHouseExpend> present = DBC_PetHouseExpend::GetData(player->PetHouse->mPetHouseId(), false),
                                  next = DBC_PetHouseExpend::GetData(player->PetHouse->mPetHouseId() + 1, false);
    // PetHouseSlotNum is a total as well. Going from 6 to 10 offers 4 slots, and a next row with
    // fewer slots shows 0 instead of a negative number.
    return present && next &&
           SetStep(std::max(0, next->PetHouseSlotNum - present->PetHouseSlotNum), next->PetHouseBuyPriceType,
                   next->PetHouseBuyPriceValue);
}

bool CDPopupExtend::SetMineSlotExtendContext(const Text& notice) {
    Begin("icon_clock", VtString::Get(Ref_GameString::Field01_Expend_Title), notice,
          Ref_GameString::Expand_Field01_Ask);
    const auto [present, next] = FindMineSteps();
    // Testing next is enough, because FindMineSteps returns both rows or neither. The empty checks
    // must come before the reads of element 0 below.
    if (!next || next->SlotOpenPriceTypeArray.empty() || next->SlotOpenPriceValueArray.empty()) return false;
    const int32_t addedSlots = next->FarmSlotCnt - present->FarmSlotCnt;
    if (next->SlotOpenPriceTypeArray.size() == 1)
        return SetStep(addedSlots, Ref_PriceType(next->SlotOpenPriceTypeArray[0]), next->SlotOpenPriceValueArray[0]);

    SetExtendCount(addedSlots);
    // On this path ExtendPrice, CurrPriceType and the price icons aren't written, so this flag
    // tells the reader to use the three prices below.
    SetIsMultiPriceType(true);
    SetGoldPrice(GetPrice(*next, Ref_PriceType::GOLD));
    SetCashPrice(GetPrice(*next, Ref_PriceType::CASH));
    SetHeartPrice(GetPrice(*next, Ref_PriceType::HEART));
    // A currency is offered only if its price is above 0, and GetPrice returns 0 for a currency
    // that the step doesn't list. These lines read the prices back, so they must follow the
    // setters above.
    SetIsUseGoldPriceType(GoldPrice() > 0);
    SetIsUseCashPriceType(CashPrice() > 0);
    SetIsUseHeartPriceType(HeartPrice() > 0);
    SetIsSetExtend(true);
    return true;
}

void CDPopupExtend::Begin(const char* icon, const std::string& title, const Text& notice,
                          Ref_GameString defaultNotice) {
    SetSubjectIconName(icon);
    SetTitleMessage(title);
    SetNoticeMessage(notice.empty() ? VtString::Get(defaultNotice) : notice);
    // SetStep doesn't touch this flag. Without the reset, a bag offer loaded after a mine offer
    // would still count as one with several price types.
    SetIsMultiPriceType(false);
    SetIsSetExtend(false);
}

// Returns true in every case, so that a setter can end its chain of checks with this call. The
// chain stops before it if a row is missing, which leaves IsSetExtend false.
bool CDPopupExtend::SetStep(int32_t addedSlots, Ref_PriceType priceType, int32_t price) {
    SetExtendCount(addedSlots);
    SetExtendPrice(price);
    CurrPriceType = priceType;
    SetBuyPriceIconName(priceType);
    SetIsSetExtend(true);
    return true;
}

void CDPopupExtend::SetBuyPriceIconName(Ref_PriceType priceType) { SetPriceIcons(*this, priceType); }
