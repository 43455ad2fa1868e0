/*
 * Turns a server record into a perfume with a running countdown, and reports when that ends. Both
 * SetByDB overloads go through Fill, which stores the times, starts the timer and then refreshes
 * the displayed data and the status. When the timer completes, the slot passes its item to
 * CDPerfume through the callbacks.
 */
#include "game/dress/CDPerfumeSlot.h"

#include "core/state/VtNetworkState.h"
#include "game/items/VtUtilItem.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/net/dbitems.h"
#include "generated/net/items.h"

DESCRIBE(CDPerfumeSlot, CDTimer, FIELD(ItemId), FIELD(GroupId), FIELD(BuffTime), FIELD(StartTime), FIELD(EndTime),
         FIELD(SlotIndex), OBSERVED(IsEnable), OBSERVED(Name), OBSERVED(IconId))

void CDPerfumeSlot::Init() {
    // SlotIndex and the callbacks stay, because they belong to the slot and not to the perfume.
    SetRealRemainTime(0);
    ItemId = GroupId = BuffTime = 0;
    StartTime = EndTime = VtTimeSystem::MinValue;
    SetIsEnable(false);
    SetName("");
    SetIconId("");
    CurrentStatus = eStatus::Empty;
}

void CDPerfumeSlot::SetByDB(const UserItemConsumingBuff& record) {
    Fill(record.itemId, Date::FromUnixMilliseconds(record.startTime), Date::FromUnixMilliseconds(record.endTime), 0, 0);
}

void CDPerfumeSlot::SetByDB(const VtDBPerfumeSlot& record) {
    // Matters just for an item without a row. Otherwise UpdateInfo replaces it with the row's
    // group.
    GroupId = record.GroupId;
    const std::chrono::duration<double> remaining = record.EndTime - VtTimeSystem::UtcNow();
    Fill(record.ItemId, record.StartTime, record.EndTime, record.BuffTime, remaining.count());
}

void CDPerfumeSlot::Fill(int32_t itemId, Date startTime, Date endTime, int32_t buffTime, double leastSeconds) {
    // Compared before the fields are overwritten. The same item with the same end is the same
    // perfume, so the player isn't told twice. A new end time allows a new notice.
    if (itemId != ItemId || endTime != EndTime) IsNoticed = false;
    ItemId = itemId;
    StartTime = startTime;
    EndTime = endTime;
    // ItemData() needs the new ItemId. The row's time takes precedence over the record's, and a
    // negative time, such as -1, means unlimited.
    BuffTime = ItemData() ? ItemData()->BuffTime : buffTime;
    IsPause = IsUnlimited();
    if (IsUnlimited())
        SetRealRemainTime(0);
    else
        InitTimer(VtNetworkState::PacketRecvServerTime, EndTime, leastSeconds);
    // From Empty, UpdateStatus can go to Used, whatever status the previous perfume left behind.
    CurrentStatus = eStatus::Empty;
    UpdateInfo();
    UpdateStatus();
}

void CDPerfumeSlot::UpdateInfo() {
    const Row<DBC_ItemData> item = ItemData();
    SetIsEnable(item != nullptr);
    if (!item) return;
    GroupId = item->BuffItemGroupId;
    SetName(item->GetName());
    SetIconId(item->IconId);
}

void CDPerfumeSlot::UpdateStatus() {
    // Takes at most one step per call, so a slot that has just become Used is tested for its end
    // at the next call.
    if (CurrentStatus == eStatus::Used && !IsUnlimited() && RealRemainSeconds() <= 0)
        CurrentStatus = eStatus::End;
    else if (CurrentStatus == eStatus::Empty && ItemId >= 1)
        CurrentStatus = eStatus::Used;
}

Row<DBC_ItemData> CDPerfumeSlot::ItemData() const {
    return ItemId >= 1 ? DBC_ItemData::GetData(ItemId, false) : nullptr;
}

bool CDPerfumeSlot::IsEffectBuff() const { return VtUtil::IsEffectBuffItem(ItemData()); }

void CDPerfumeSlot::OnCompleteTimer() {
    if (IsUnlimited()) return;
    UpdateStatus();
    // The perfume must be in the list before the check, because CheckExpired requests nothing for
    // an empty list.
    AddExpiredFunc(ItemId, SlotIndex);
    CheckExpiredFunc();
}
