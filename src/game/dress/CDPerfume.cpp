/*
 * Keeps three perfume slots in step with the server's records and carries each expired perfume to
 * a notice. When a slot's countdown ends, it calls AddExpiredPerfumeItem and then CheckExpired,
 * which schedules a delayed request. NoticeExpired later empties the list of expired perfumes into
 * the top bar. Reports and notices wait until Init has set EnableCheckExpired.
 */
#include "game/dress/CDPerfume.h"

#include <numeric>

#include "core/tasks/VtTask.h"
#include "data/rules/VtUtilBuff.h"
#include "data/text/VtString.h"
#include "game/dress/VtRequestPerfume.h"
#include "game/hud/VtUIWindowRoomTop.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/net/dbitems.h"
#include "generated/net/items.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(CDPerfume, Context, OBSERVED(SelectedPerfumeName), OBSERVED(SelectedPerfumeTimeText), OBSERVED(IsEmptyPerfume),
         OBSERVED(IsShowPerfume), FIELD(Slot1), FIELD(Slot2), FIELD(Slot3))

using eStatus = CDPerfumeSlot::eStatus;

// Gives the slots the indexes 0 to 2 and their callbacks. The callbacks must be set before Fill,
// because filling a slot with a perfume whose time is over calls them at once.
CDPerfume::CDPerfume() {
    for (int32_t index = 0; Slot * slot : {&Slot1, &Slot2, &Slot3}) {
        *slot = std::make_shared<CDPerfumeSlot>();
        (*slot)->SlotIndex = index++;
        (*slot)->AddExpiredFunc = {this, &CDPerfume::AddExpiredPerfumeItem};
        (*slot)->CheckExpiredFunc = {this, &CDPerfume::CheckExpired};
    }
}

// Sorts the records into worn, new and expired ones, then places the new ones, then empties the
// slots that got nothing. New ones wait until all worn ones are known, so they can't take the slot
// of a perfume listed later. For example, if A, B and C are worn and the records are D, B and C,
// then B and C keep slots 1 and 2, and D takes slot 0.
template <class Record>
void CDPerfume::Fill(const Dict<int32_t, Record>& records, int32_t Record::* itemId, bool Record::* isExpired) {
    // Cleared before the slots are filled, because filling can add entries to this list.
    m_ExpiredPerfumeItems.clear();
    if (records.IsNone()) return CheckExpired();

    std::vector<int32_t> expiredIds;
    std::vector<const Record*> newcomers;
    std::array<bool, PERFUME_SLOT_MAX> isFilled{};
    const auto fill = [&isFilled](const Slot& slot, const Record& record) {
        slot->SetByDB(record);
        isFilled[size_t(slot->SlotIndex)] = true;
    };
    for (const auto& [key, record] : records) {
        if (record.*isExpired)
            expiredIds.push_back(record.*itemId);
        else if (const Slot worn = FindPerfume(record.*itemId))
            fill(worn, record);
        else
            newcomers.push_back(&record);
    }
    for (const Record* record : newcomers) {
        // If no slot is empty, the new perfume replaces one that the server no longer lists.
        const int32_t empty = GetEmptySlot();
        // The first slot that no record has filled yet. With {true, false, true} this is 1. If all
        // three are filled it is 3, for which GetPerfumeSlot returns null, so a fourth perfume is
        // left out.
        const auto stale = std::ranges::find(isFilled, false) - isFilled.begin();
        if (const Slot slot = GetPerfumeSlot(empty >= 0 ? empty : int32_t(stale))) fill(slot, *record);
    }
    for (const Slot& slot : PerfumeSlots())
        if (!isFilled[size_t(slot->SlotIndex)]) slot->Init();
    // The notice about an expired perfume points at a slot. The perfume no longer has a slot, so use an empty one.
    for (int32_t index = GetEmptySlot(); const int32_t id : expiredIds) AddExpiredPerfumeItem(id, index++);
    // Must be set before CheckExpired, which uses it through UpdateShowPerfume.
    SetIsEmptyPerfume(std::ranges::count(isFilled, true) == 0);
    CheckExpired();
}

void CDPerfume::SetByDB(const Dict<int32_t, UserItemConsumingBuff>& itemConsumingBuffInfo) {
    Fill(itemConsumingBuffInfo, &UserItemConsumingBuff::itemId, &UserItemConsumingBuff::isDisplayExpired);
}

void CDPerfume::SetByDB(const VtDBPerfume& dbPerfume) {
    Fill(dbPerfume.Slots, &VtDBPerfumeSlot::ItemId, &VtDBPerfumeSlot::IsExpired);
}

void CDPerfume::Init() {
    // Perfumes that ran out earlier are already in the list but weren't reported, so check again
    // now.
    EnableCheckExpired = true;
    CheckExpired();
}

void CDPerfume::AddExpiredPerfumeItem(int32_t itemId, int32_t slotIndex) {
    // An item is listed once and keeps its first slot index, so a second report of the same
    // perfume adds no second notice.
    if (std::ranges::count(m_ExpiredPerfumeItems, itemId, &ExpiredPerfumeItem::ItemId) == 0)
        m_ExpiredPerfumeItems.push_back({itemId, slotIndex});
}

// The parameter matters just for its lifetime. The coroutine holds it until its frame is
// destroyed, and then reportInQueue expires and a new report can start.
static Routine _ReportExpired(std::shared_ptr<bool> heldUntilTheEnd) { co_await VtRequest::_ExpiredPerfume(); }

void CDPerfume::CheckExpired() {
    // Waits half a second, and then sends one request for all expired perfumes. By then, they have also expired on a
    // server whose clock is a little behind.
    const bool isUnderWay = reportDelay.RealRemainSeconds() > 0 || !reportInQueue.expired();
    // The timer covers the half second, and reportInQueue covers the time until the request has
    // ended. A perfume that runs out in between joins the list without starting another request.
    if (EnableCheckExpired && !m_ExpiredPerfumeItems.empty() && !isUnderWay)
        reportDelay.InitTimer(0.5, [this] {
            const auto report = std::make_shared<bool>();
            reportInQueue = report;
            VtTask::Request(_ReportExpired(report));
        });
    // A hidden top bar can also have notices, so use IfMade, not IfShown.
    const VtUIWindowRoomTop* top = VtUIMode::WindowRoomTop().IfMade();
    // Perfumes that wait for their notice count as a notice too, so the slots don't vanish between
    // the expiry and the server's reply.
    UpdateShowPerfume((top && top->IsUpdatePerfumeNotice()) || !m_ExpiredPerfumeItems.empty());
}

void CDPerfume::NoticeExpired() {
    if (!EnableCheckExpired) return;
    // The list is emptied before the loop, so an entry added meanwhile is kept for the next call.
    for (const auto& [itemId, slotIndex] : std::exchange(m_ExpiredPerfumeItems, {})) {
        // If the server's clock is behind, its reply can still list this perfume. Then the perfume runs out here again,
        // but the player has been told already.
        const Slot slot = FindPerfume(itemId);
        // Reads the old flag and sets it in one step. The first pass finds false and goes on, and
        // a repeat finds true and is skipped. A perfume without a slot has no flag, so it gets its
        // notice.
        if (slot && std::exchange(slot->IsNoticed, true)) continue;
        if (VtUIWindowRoomTop* top = VtUIMode::WindowRoomTop()) top->AddPerfumeNotice(itemId, slotIndex);
    }
}

void CDPerfume::UpdateShowPerfume(bool isUpdateNotice) { SetIsShowPerfume(!IsEmptyPerfume() || isUpdateNotice); }

CDPerfume::Slot CDPerfume::GetPerfumeSlot(int32_t index) const {
    return index >= 0 && index < PERFUME_SLOT_MAX ? PerfumeSlots()[size_t(index)] : nullptr;
}

CDPerfume::Slot CDPerfume::FindPerfume(int32_t itemId) const {
    for (const Slot& slot : PerfumeSlots())
        if (slot->ItemId == itemId) return slot;
    return nullptr;
}

CDPerfume::Slot CDPerfume::IsSameGroup(int32_t groupId) const {
    // An emptied slot has GroupId 0, so without IsEnable it would match a search for group 0.
    for (const Slot& slot : PerfumeSlots())
        if (slot->IsEnable() && slot->GroupId == groupId) return slot;
    return nullptr;
}

// A slot with status End is still taken until it is refilled or emptied, while RemoveByClient
// already counts as free.
int32_t CDPerfume::GetEmptySlot() const {
    for (const Slot& slot : PerfumeSlots())
        if (slot->CurrentStatus == eStatus::Empty || slot->CurrentStatus == eStatus::RemoveByClient)
            return slot->SlotIndex;
    return -1;
}

// Goes by IsEnable and not by the status, so a perfume that has ended still fills its slot.
bool CDPerfume::IsFullSlot() const { return std::ranges::all_of(PerfumeSlots(), &CDPerfumeSlot::IsEnable); }

std::vector<int32_t> CDPerfume::GetBuffValues(Ref_BuffDesc buffDesc) const {
    std::vector<int32_t> values;
    // ItemData() is null for an empty slot, so GetItemBuffValues has to accept null.
    for (const Slot& slot : PerfumeSlots())
        std::ranges::copy(VtUtil::GetItemBuffValues(slot->ItemData(), buffDesc), std::back_inserter(values));
    return values;
}

int32_t CDPerfume::GetBuffValue(Ref_BuffDesc buffDesc) const {
    const std::vector<int32_t> values = GetBuffValues(buffDesc);
    return std::accumulate(values.begin(), values.end(), 0);
}

List<int32_t> CDPerfume::GetItemIDList() const {
    auto itemIds = List<int32_t>::Empty();
    for (const Slot& slot : PerfumeSlots())
        if (slot->CurrentStatus == eStatus::Used) itemIds.push_back(slot->ItemId);
    return itemIds;
}

void CDPerfume::GetEffectBuffItemIDList(List<int32_t>& effectBuffIDList) const {
    for (const Slot& slot : PerfumeSlots())
        if (slot->CurrentStatus == eStatus::Used && slot->IsEffectBuff()) effectBuffIDList.push_back(slot->ItemId);
}

// An index without a slot, such as -1, is stored too, and the texts then stay as they were. For a
// limited perfume, the time text is left to UpdateTimeText.
void CDPerfume::SelectSlot(int32_t index) {
    SelectedIndex = index;
    const Slot slot = GetCurrentSlot();
    if (!slot) return;
    SetSelectedPerfumeName(slot->Name());
    if (slot->IsUnlimited()) SetSelectedPerfumeTimeText(VtString::Get(Ref_GameString::Buff_Time_Unlimit));
}

// Has to be called repeatedly while the countdown is on screen. An unlimited perfume keeps the
// text that SelectSlot set.
void CDPerfume::UpdateTimeText() {
    if (const Slot slot = GetCurrentSlot(); slot && !slot->IsUnlimited())
        SetSelectedPerfumeTimeText(slot->RemainTimeText());
}
