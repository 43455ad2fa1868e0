// The four digits that the player must sometimes type before a market purchase. They stop scripts that buy goods.
// After some purchases without digits, each further purchase asks for them with a chance of one in three.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDCaptcha final : public Context, public SharedContext<CDCaptcha> {
    CLASS_TYPE(CDCaptcha)

public:
    // Decides whether the next purchase needs the code.
    void TryUseCaptcha(int32_t minBeginCount, bool isForceUse);
    // Chooses a new random code, if the next purchase needs a code.
    void InitCaptcha(int32_t randomMaxValue);
    bool IsEquals(const std::string& inputValue) const { return CaptchaValue() == inputValue; }
    bool IsEquals(const std::vector<int32_t>& inputValues) const;

    // Counts a purchase that needed no code.
    void PassCaptcha();
    // Resets the number of purchases that needed no code. Call this after each attempt to buy with a code.
    void ResetPassed();

    OBSERVABLE(bool, IsCheckCaptcha, false)
    OBSERVABLE(bool, IsSuccessCaptcha, false)
    OBSERVABLE(int32_t, CaptchaValue1, 0)
    OBSERVABLE(int32_t, CaptchaValue2, 0)
    OBSERVABLE(int32_t, CaptchaValue3, 0)
    OBSERVABLE(int32_t, CaptchaValue4, 0)
    OBSERVABLE(int32_t, CaptchaRotate1, 0)  // degrees
    OBSERVABLE(int32_t, CaptchaRotate2, 0)
    OBSERVABLE(int32_t, CaptchaRotate3, 0)
    OBSERVABLE(int32_t, CaptchaRotate4, 0)
    OBSERVABLE(Text, CaptchaValue, "")

private:
    int32_t m_nPassedCount = -1;       // the purchases since the last code; -1 at the start
    bool isRefreshRandomCheck = true;  // if false, the next purchase needs no code
};
