// The numbers that the HUD shows: copies of the wallet, the experience and the used slots. A copy follows the player at
// once, unless it is held until the icons of a reward have flown to it.
#pragma once

#include "engine/bind/Context.h"

class CDInventory;
class CDLevelInfo;
class CDProfile;

enum class eVtHudStatus : int32_t { ForceUpdate = 0, WaitResultObj = 1, HaveResultObj = 2, ZeroResultObj = 3 };

class CDHudValue : public Context {
    CLASS_TYPE(CDHudValue)

public:
    eVtHudStatus Status() const { return mStatus; }
    void SetStatus(eVtHudStatus status) { mStatus = status; }
    // No icon of this value flies any more.
    void OnResultObjectIsZero();
    // Shows a value of the player at once. False, and nothing changes, while this one is held.
    bool SetValue(int64_t value);

    OBSERVABLE(int64_t, DisplayValue, 0)

private:
    eVtHudStatus mStatus = eVtHudStatus::ForceUpdate;
};

class CDHudDisplay final : public Context {
    CLASS_TYPE(CDHudDisplay)

public:
    // Links itself to the three sources, weakly in both directions.
    CDHudDisplay(CDProfile& profile, CDLevelInfo& lvInfo, CDInventory& inventory);
    // The player's display, or null.
    static CDHudDisplay* Get() { return current.Get(); }

    // Holds the chosen values; SettingEnd releases those for which no icon flies.
    static void SettingBegin(bool exp, bool gold, bool cash, bool heart, bool starjewel, bool item);
    static void SettingEnd();
    // Makes the values that are not held show the player's at once.
    void UpdateForce();
    // Advances the counting values; once a frame.
    void FrameStep();

    std::shared_ptr<CDHudValue> Gold = std::make_shared<CDHudValue>(), Cash = std::make_shared<CDHudValue>(),
                                Heart = std::make_shared<CDHudValue>(), StarJewel = std::make_shared<CDHudValue>(),
                                LevelInfo = std::make_shared<CDHudValue>(),
                                InventoryGageInfo = std::make_shared<CDHudValue>();

private:
    static inline Ref<CDHudDisplay> current;

    Ref<CDProfile> OriginalProfile;
    Ref<CDLevelInfo> OriginalLevelInfo;
    Ref<CDInventory> OriginalInventory;
};
