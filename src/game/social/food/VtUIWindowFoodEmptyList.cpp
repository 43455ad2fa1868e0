/*
 * Lists the empty plates and clears them all with one request. UpdateScrollView copies the plates
 * from CDFoodEmpty into m_foodEmptySlots, and the rows, the heart total, the commission and the
 * request are all made from that copy. Misplaced plates are listed, but GetClearable leaves them
 * out of the sums and of the request. Clearing all can ask two questions first: one about too many
 * hearts, one about a full inventory.
 */
#include "game/social/food/VtUIWindowFoodEmptyList.h"

#include "core/settings/VtServerConstants.h"
#include "data/rules/PlateRewards.h"
#include "engine/asset/Fields.h"
#include "game/field/model/CDFieldObject.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/server/VtDisplayResultInfo.h"
#include "game/social/food/VtRequestFood.h"
#include "game/social/food/VtUILayoutFoodEmptySlot.h"
#include "generated/enums/Ref_MessageBox.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/layout/ListRows.h"

DESCRIBE(VtUIWindowFoodEmptyList, VtUIWindow, FIELD(m_emptyFoodLayout), FIELD(m_btnEmptyAll))
HANDLERS(VtUIWindowFoodEmptyList, HANDLER(OnClickAllClear), HANDLER(OnClickRenewList))

using SlotData = VtUILayoutFoodEmptySlot::SlotData;

// The window is shown before the list is filled, because UpdateScrollView closes it again if there
// are no plates.
void VtUIWindowFoodEmptyList::ShowFoodEmptyList(int64_t focusFieldObjUniqueKey) {
    SetContext(CDFoodEmpty::Get());
    CDFoodEmpty::Get()->SetIsAbleRefresh(false);
    ShowWindow();
    UpdateScrollView(focusFieldObjUniqueKey, false);
}

void VtUIWindowFoodEmptyList::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    m_foodEmptySlots.clear();
    if (m_emptyFoodLayout) m_emptyFoodLayout->ClearLayout();
}

void VtUIWindowFoodEmptyList::UpdateScrollView(int64_t focusFieldObjUniqueKey, bool keepPosition) {
    m_foodEmptySlots = CDFoodEmpty::Get()->GetFoodEmptySlotList();
    if (m_foodEmptySlots.empty()) return CloseWindow();
    FillList<SlotData>(m_emptyFoodLayout.Get(), keepPosition, m_foodEmptySlots);
    // Key 0 stands for no particular plate, as in OnClickRenewList, and leaves the scrolling to
    // keepPosition.
    if (focusFieldObjUniqueKey != 0)
        ScrollToFirst<SlotData>(m_emptyFoodLayout.Get(), [&](const SlotData& row) {
            return row.m_emptySlot.fieldObjectUniqueKey == focusFieldObjUniqueKey;
        });
    UpdateComission();
    EventExecuteUpdateInfo();
}

// The plates that can be cleared now. Misplaced plates have to be moved first.
std::vector<CDFoodEmptySlot> VtUIWindowFoodEmptyList::GetClearable() const {
    std::vector<CDFoodEmptySlot> plates = m_foodEmptySlots;
    std::erase_if(plates, [](const CDFoodEmptySlot& plate) { return plate.cdFieldObject->IsWrongPosition(); });
    return plates;
}

// Has to run after each change of m_foodEmptySlots, since OnClickAllClear relies on the total
// computed here. The price is set only for two or more clearable plates: of three plates with one
// misplaced, two count and a price is set; of two with one misplaced, IsPlura becomes false.
void VtUIWindowFoodEmptyList::UpdateComission() {
    const std::vector<CDFoodEmptySlot> plates = GetClearable();
    m_totalHeartCount = 0;
    for (const CDFoodEmptySlot& plate : plates) m_totalHeartCount += GetPlateHearts(*plate.cdFieldObject->ItemData());
    CDFoodEmpty::Get()->SetIsPlura(plates.size() > 1);
    if (plates.size() > 1)
        CDFoodEmpty::Get()->SetPriceValue(
            GetPlateCommission(m_totalHeartCount, VtServerConstants::Get().FOOD_PUTAWAY_EMPTY_PLATE_ALL_RATE()));
}

void VtUIWindowFoodEmptyList::OnClickAllClear() {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    // Added as 64-bit numbers, so that the sum cannot overflow. Reaching the maximum exactly is
    // allowed: with a maximum of 100 and 90 hearts held, 10 more go through and 11 bring up the
    // question.
    if (int64_t(me->Profile->Heart()) + m_totalHeartCount <= VtServerConstants::Get().USER_HEART_MAX())
        return RequestAllClear();
    VtString::MsgBox(Ref_MessageBox::EmptyFoodAllClear_OverHeartCnt, OnOkYes(this, [this] { RequestAllClear(); }));
}

// Can run as the answer to a message box, some time after the click, so the user and the list are
// checked again and the misplaced plates are sorted out anew.
void VtUIWindowFoodEmptyList::RequestAllClear() {
    const CDUser* me = CDUser::Mine();
    if (!me || m_foodEmptySlots.empty()) return;
    List<int64_t> keys;
    List<int32_t> itemIds, itemCounts;
    for (const CDFoodEmptySlot& plate : GetClearable()) {
        keys.push_back(plate.fieldObjectUniqueKey);
        // Collects only bonuses that are items, as the others need no inventory slot. The two
        // lists run in parallel: the count at an index belongs to the id at the same index.
        for (const CDFoodEmptyBonusSlot& bonus : plate.bonusSlotList)
            if (bonus.ItemID > 0) {
                itemIds.push_back(bonus.ItemID);
                itemCounts.push_back(bonus.ItemCount);
            }
    }
    if (keys.empty()) return void(VtString::MsgBox(Ref_MessageBox::EmptyFoodAllClear_Pos_Fail));
    // Holds its own copy of the keys, because the message box may call it after this function has
    // returned.
    const auto clear = [keys] { VtRequest::_PutAwayEmptyPlateList(keys); };
    // A result of 0 means that the items fit, so the request goes out at once. With any other
    // result the player has to agree first.
    if (me->IsEnoughItemSlotCount(itemIds, itemCounts) == 0) return clear();
    VtString::MsgBox(Ref_MessageBox::EmptyFoodAllClear_InvenFull, OnOkYes(this, clear));
}

void VtUIWindowFoodEmptyList::PlayRewardAction(VtDisplayResultInfo& rewards, const List<int64_t>& clearedKeys) {
    // A single plate's rewards start from its own row, if that row can be found. For several
    // plates, or without such a row, they start from the clear-all button, or from the window when
    // the button is not active.
    if (clearedKeys.size() == 1 && m_emptyFoodLayout)
        for (const VtUILayoutFoodEmptySlot* row :
             m_emptyFoodLayout->FindDrawItems<VtUILayoutFoodEmptySlot>(true, false))
            if (const SlotData* data = row->GetDrawData<SlotData>();
                data && data->m_emptySlot.fieldObjectUniqueKey == clearedKeys[0])
                return row->PlayRewardAction(rewards);
    const Node* start = m_btnEmptyAll && m_btnEmptyAll->IsActiveInScene() ? m_btnEmptyAll.Get() : &GetNode();
    rewards.Play(false, start->GetPosition());
}

void VtUIWindowFoodEmptyList::OnClickRenewList() {
    UpdateScrollView(0, true);
    CDFoodEmpty::Get()->SetIsAbleRefresh(false);
}
