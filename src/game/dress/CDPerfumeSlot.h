// One slot of CDPerfume, with a perfume and the countdown until that perfume runs out.
#pragma once

#include "data/store/Row.h"
#include "game/player/CDTimer.h"

struct DBC_ItemData;
struct UserItemConsumingBuff;
struct VtDBPerfumeSlot;

class CDPerfumeSlot final : public CDTimer {
    CLASS_TYPE(CDPerfumeSlot)

public:
    // RemoveByClient: a request is replacing the perfume, so the reply may fill the slot with another one.
    enum class eStatus : int32_t { Empty = 0, Used = 1, End = 2, RemoveByClient = 3 };

    // Empties the slot and stops its countdown.
    void Init();
    // Fill the slot. If the perfume's time is already over, AddExpiredFunc and CheckExpiredFunc are called at once.
    void SetByDB(const UserItemConsumingBuff& itemConsumingBuff);
    void SetByDB(const VtDBPerfumeSlot& dbPerfumeSlot);
    // Takes the group, the name and the icon from the item's row.
    void UpdateInfo();
    // Changes the status from Empty to Used if there is a perfume, or from Used to End if its time is over.
    void UpdateStatus();

    Row<DBC_ItemData> ItemData() const;  // null for an empty slot
    bool IsUnlimited() const { return BuffTime < 0; }
    bool IsEffectBuff() const;

    int32_t ItemId = 0;
    int32_t GroupId = 0;
    int32_t BuffTime = 0;  // seconds
    Date StartTime = VtTimeSystem::MinValue, EndTime = VtTimeSystem::MinValue;
    eStatus CurrentStatus = eStatus::Empty;
    bool IsNoticed = false;  // the player has been told that the perfume has run out

    // Set by CDPerfume.
    int32_t SlotIndex = -1;
    Callback<int32_t, int32_t> AddExpiredFunc;  // the item's id and the slot's index
    Callback<> CheckExpiredFunc;

    OBSERVABLE(bool, IsEnable, false)  // whether ItemData() finds the slot's item
    OBSERVABLE(Text, Name, "")
    OBSERVABLE(Text, IconId, "")

private:
    void Fill(int32_t itemId, Date startTime, Date endTime, int32_t buffTime, double leastSeconds);
    void OnCompleteTimer() override;
};
