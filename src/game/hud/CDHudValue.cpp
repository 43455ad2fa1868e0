/*
 * Runs the state machine of one HUD number. SettingBegin takes it out of ForceUpdate, and it
 * returns there once the holders are gone and the shown number agrees with the real value.
 * FrameStep moves the number in every status but ForceUpdate.
 */
#include "game/hud/CDHudValue.h"

#include "engine/base/Format.h"
#include "engine/scene/Clock.h"

DESCRIBE(CDHudValue, Context, OBSERVED(DisplayValue))

using enum eVtHudStatus;

bool CDHudValue::SetValue(int64_t value) {
    if (mStatus != ForceUpdate) return false;
    StartValue = TargetValue = value;
    SetDisplayValue(value);
    SettingInfo();
    return true;
}

void CDHudValue::SettingBegin() {
    ++holders;
    // If icons already fly, the status stays. The raised `holders` then makes OnResultObjectIsZero
    // go back to WaitResultObj.
    if (mStatus == ForceUpdate || mStatus == ZeroResultObj) SetStatus(WaitResultObj);
}

void CDHudValue::SettingEnd() {
    if (holders == 0 || --holders > 0 || mStatus != WaitResultObj) return;
    if (DisplayValue() != TargetValue) return SetStatus(ZeroResultObj);  // the number hasn't reached its target yet
    // The status must change first, because SetValue refuses every status but ForceUpdate.
    SetStatus(ForceUpdate);
    SetValue(GetOriginalValue());
}

bool CDHudValue::SetTargetValue(int64_t value) {
    if (mStatus == ForceUpdate) return false;
    TargetValue = value;
    // Starts from the shown number, so that a new target in the middle of a count causes no jump.
    StartValue = DisplayValue();
    Target_ElapsedSeconds = 0;
    SettingInfo();
    return true;
}

void CDHudValue::SetTargetByOriginal() {
    if (mStatus == WaitResultObj) SetStatus(ZeroResultObj);
    SetTargetValue(GetOriginalValue());
}

void CDHudValue::OnResultObjectIsZero() {
    if (mStatus == ForceUpdate) SetValue(GetOriginalValue());
    if (mStatus == HaveResultObj) SetStatus(holders > 0 ? WaitResultObj : ZeroResultObj);
}

void CDHudValue::FrameStep() {
    // UpdateValue returns false in the frame that reaches the target, so the check below runs in
    // that same frame. If the real value has changed meanwhile, another count begins.
    if (mStatus == ForceUpdate || UpdateValue() || mStatus != ZeroResultObj) return;
    const int64_t original = GetOriginalValue();
    if (original == DisplayValue()) {
        SetStatus(ForceUpdate);
        SetValue(original);
    } else {
        SetTargetValue(original);
    }
}

bool CDHudValue::UpdateValue() {
    if (DisplayValue() == TargetValue) return false;
    Target_ElapsedSeconds += Clock::FrameTime();
    const bool goesOn = Target_ElapsedSeconds < ChangeSeconds;
    const double progress = Target_ElapsedSeconds / ChangeSeconds;
    // Counting from 100 to 200, the number is 150 after 0.25 seconds. The last step sets the
    // target itself, so no rounding error remains.
    SetDisplayValue(goesOn ? StartValue + int64_t(std::floor(progress * double(TargetValue - StartValue)))
                           : TargetValue);
    SettingInfo();
    return goesOn;
}

void CDHudValue::SetStatus(eVtHudStatus status) {
    mStatus = status;
    OnStatusChange();
}

const char* CDHudValue::StatusName() const {
    constexpr const char* names[] = {"ForceUpdate", "WaitResultObj", "HaveResultObj", "ZeroResultObj"};
    return names[size_t(mStatus)];
}

std::string CDHudValue::ToString() const {
    return Format("Status = {0}, Display = {1}, Start = {2}, Target = {3}, ElapsedSeconds = {4}", StatusName(),
                  DisplayValue(), StartValue, TargetValue, Target_ElapsedSeconds);
}
