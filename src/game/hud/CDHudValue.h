// One number of the HUD. Usually, it follows the player's value at once. While reward icons fly to it (RewardFlight),
// it counts up with each icon that lands, and reaches the player's value after the last icon.
#pragma once

#include "engine/bind/Context.h"

enum class eVtHudStatus : int32_t {
    ForceUpdate = 0,    // the number follows the player's value at once
    WaitResultObj = 1,  // the number waits for reward icons
    HaveResultObj = 2,  // reward icons fly
    ZeroResultObj = 3   // the last icon has landed, and the number moves towards the player's value
};

class CDHudValue : public Context {
    CLASS_TYPE(CDHudValue)

public:
    static constexpr float ChangeSeconds = 0.5f;  // counting to a new value always takes this long

    // Shows `value` at once. This works only in the status ForceUpdate. Otherwise, returns false.
    bool SetValue(int64_t value);
    // Between SettingBegin and SettingEnd, SetValue does nothing. Several pairs of SettingBegin and SettingEnd may
    // overlap.
    virtual void SettingBegin();
    void SettingEnd();
    // Starts counting from the shown number to `value`. In the status ForceUpdate, does nothing and returns false.
    bool SetTargetValue(int64_t value);
    // Starts counting to the player's value at once, without waiting for the flying reward icons.
    void SetTargetByOriginal();
    // Call this when the last reward icon for this number has landed.
    void OnResultObjectIsZero();
    void FrameStep();

    eVtHudStatus Status() const { return mStatus; }
    void SetStatus(eVtHudStatus status);
    virtual std::string ToString() const;

    OBSERVABLE(int64_t, DisplayValue, 0)
    std::function<int64_t()> GetOriginalValue;  // reads the player's value; set by CDHudDisplay
    Callback<> OnStatusChange;

protected:
    // Subclasses override this to update the values that depend on DisplayValue.
    virtual void SettingInfo() {}
    const char* StatusName() const;

    float Target_ElapsedSeconds = 0;
    int64_t StartValue = 0, TargetValue = 0;

private:
    // Moves DisplayValue towards TargetValue in each frame. Returns false when the two are equal.
    bool UpdateValue();

    eVtHudStatus mStatus = eVtHudStatus::ForceUpdate;
    int32_t holders = 0;
};
