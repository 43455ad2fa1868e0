// One number of the HUD. It follows the player at once, unless a feature holds it for a reward: then it keeps its old
// number, counts up with each icon that lands, counts to the player's value after the last one, and is free again.
#pragma once

#include "engine/bind/Context.h"

enum class eVtHudStatus : int32_t {
    ForceUpdate = 0,    // free
    WaitResultObj = 1,  // held; no icon flies yet
    HaveResultObj = 2,  // held; icons fly or are expected
    ZeroResultObj = 3   // the last icon has landed
};

class CDHudValue : public Context {
    CLASS_TYPE(CDHudValue)

public:
    static constexpr float ChangeSeconds = 0.5f;  // of one count, however far it goes

    // Shows a value of the player at once. False, and nothing changes, while held.
    bool SetValue(int64_t value);
    // Holds the value, if it is free.
    virtual void SettingBegin();
    // Frees it, unless icons were announced for it.
    void SettingEnd();
    // Starts a count from the number that is shown. False, and nothing changes, while free.
    bool SetTargetValue(int64_t value);
    // Counts to the player's value without waiting for icons.
    void SetTargetByOriginal();
    // No icon of this value flies any more.
    void OnResultObjectIsZero();
    void FrameStep();

    eVtHudStatus Status() const { return mStatus; }
    void SetStatus(eVtHudStatus status);
    virtual std::string ToString() const;

    OBSERVABLE(int64_t, DisplayValue, 0)
    std::function<int64_t()> GetOriginalValue;  // the player's value; set by the owner
    Callback<> OnStatusChange;

protected:
    // Derives further fields from DisplayValue.
    virtual void SettingInfo() {}
    const char* StatusName() const;

    float Target_ElapsedSeconds = 0;
    int64_t StartValue = 0, TargetValue = 0;

private:
    // One step of the count. True while it goes on.
    bool UpdateValue();

    eVtHudStatus mStatus = eVtHudStatus::ForceUpdate;
};
