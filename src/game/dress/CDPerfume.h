// The player can wear three perfumes. Each perfume gives buffs, mostly for a limited time. When a perfume runs out, the
// client reports this to the server. After the server's reply, the top bar shows a notice.
#pragma once

#include <array>

#include "game/dress/CDPerfumeSlot.h"
#include "game/player/CDCompleteCallbackTimer.h"

enum class Ref_BuffDesc : int32_t;
struct VtDBPerfume;

class CDPerfume final : public Context {
    CLASS_TYPE(CDPerfume)

public:
    static constexpr int32_t PERFUME_SLOT_MAX = 3;
    using Slot = std::shared_ptr<CDPerfumeSlot>;
    struct ExpiredPerfumeItem {
        int32_t ItemId, SlotIndex;
    };

    CDPerfume();

    // Fill the slots. A perfume that is already worn keeps its slot. An expired one gets no slot, only a notice.
    void SetByDB(const Dict<int32_t, UserItemConsumingBuff>& itemConsumingBuffInfo);
    void SetByDB(const VtDBPerfume& dbPerfume);
    // Starts to report perfumes that have run out. Called at the start of play, after the login bonuses.
    void Init();

    void AddExpiredPerfumeItem(int32_t itemId, int32_t slotIndex);
    // Reports the expired perfumes to the server, if there are any.
    void CheckExpired();
    // Hands the expired perfumes to the top bar, and forgets them.
    void NoticeExpired();
    const std::vector<ExpiredPerfumeItem>& ExpiredPerfumeItems() const { return m_ExpiredPerfumeItems; }
    // Shows the slots in the top bar while a perfume is in use or a notice is shown.
    void UpdateShowPerfume(bool isUpdateNotice);

    std::array<Slot, PERFUME_SLOT_MAX> PerfumeSlots() const { return {Slot1, Slot2, Slot3}; }
    // These three functions return null if there is no such slot.
    Slot GetPerfumeSlot(int32_t index) const;
    Slot FindPerfume(int32_t itemId) const;
    Slot IsSameGroup(int32_t groupId) const;
    int32_t GetEmptySlot() const;  // the slot's index, or -1
    bool IsFullSlot() const;

    // GetBuffValues lists what each perfume adds to a buff. GetBuffValue returns the sum.
    std::vector<int32_t> GetBuffValues(Ref_BuffDesc buffDesc) const;
    int32_t GetBuffValue(Ref_BuffDesc buffDesc) const;
    // The ids of the perfumes in use.
    List<int32_t> GetItemIDList() const;
    // Appends the ids of the perfumes in use that have a visible effect on the avatar.
    void GetEffectBuffItemIDList(List<int32_t>& effectBuffIDList) const;

    // These members choose and describe the slot that VtUIWindowPerfumeRemove shows.
    void SelectSlot(int32_t index);
    Slot GetCurrentSlot() const { return GetPerfumeSlot(SelectedIndex); }
    void UpdateTimeText();
    int32_t SelectedIndex = -1;
    OBSERVABLE(Text, SelectedPerfumeName, "")
    OBSERVABLE(Text, SelectedPerfumeTimeText, "")

    OBSERVABLE(bool, IsEmptyPerfume, true)
    OBSERVABLE(bool, IsShowPerfume, false)
    Slot Slot1, Slot2, Slot3;  // never null

private:
    template <class Record>
    void Fill(const Dict<int32_t, Record>& records, int32_t Record::* itemId, bool Record::* isExpired);

    bool EnableCheckExpired = false;
    CDCompleteCallbackTimer reportDelay;
    std::weak_ptr<bool> reportInQueue;  // expires when the request has ended
    std::vector<ExpiredPerfumeItem> m_ExpiredPerfumeItems;
};
