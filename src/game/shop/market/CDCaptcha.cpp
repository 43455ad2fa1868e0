/*
 * Decides when a purchase needs a code, creates that code and compares the player's input with it.
 * TryUseCaptcha must run before InitCaptcha, which does nothing unless a code is required. After
 * the purchase, PassCaptcha or ResetPassed updates the counter on which the next decision rests.
 */
#include "game/shop/market/CDCaptcha.h"

#include "engine/base/Format.h"
#include "net/VtNetRandom.h"

DESCRIBE(CDCaptcha, Context, OBSERVED(IsCheckCaptcha), OBSERVED(IsSuccessCaptcha), OBSERVED(CaptchaValue1),
         OBSERVED(CaptchaValue2), OBSERVED(CaptchaValue3), OBSERVED(CaptchaValue4), OBSERVED(CaptchaRotate1),
         OBSERVED(CaptchaRotate2), OBSERVED(CaptchaRotate3), OBSERVED(CaptchaRotate4), OBSERVED(CaptchaValue))

void CDCaptcha::TryUseCaptcha(int32_t minBeginCount, bool isForceUse) {
    if (isForceUse) {
        m_nPassedCount = 0;
        return SetIsCheckCaptcha(true);
    }
    // The first call starts with the minimum already reached, so even the first purchase can ask
    // for a code.
    if (m_nPassedCount < 0) m_nPassedCount = minBeginCount;
    const bool isDrawn = VtNetRandom::CreateRandomNumber(0, INT32_MAX) % 3 == 0;
    if (m_nPassedCount < minBeginCount || !isRefreshRandomCheck)
        SetIsCheckCaptcha(false);
    else if (isDrawn)
        SetIsCheckCaptcha(true);
    else
        isRefreshRandomCheck = false;
}

void CDCaptcha::InitCaptcha(int32_t randomMaxValue) {
    if (!IsCheckCaptcha()) return;
    constexpr int32_t maxTilt = 55;
    for (auto* digit : {&CaptchaValue1Property, &CaptchaValue2Property, &CaptchaValue3Property, &CaptchaValue4Property})
        digit->Set(VtNetRandom::CreateRandomNumber(0, randomMaxValue + 1));
    // Joins the digits in order, so 4, 0, 7 and 1 become "4071".
    SetCaptchaValue(Format("{0}{1}{2}{3}", CaptchaValue1(), CaptchaValue2(), CaptchaValue3(), CaptchaValue4()));
    for (auto* tilt :
         {&CaptchaRotate1Property, &CaptchaRotate2Property, &CaptchaRotate3Property, &CaptchaRotate4Property})
        tilt->Set(VtNetRandom::CreateRandomNumber(-maxTilt, maxTilt + 1));
    SetIsSuccessCaptcha(false);
    m_nPassedCount = 0;
}

bool CDCaptcha::IsEquals(const std::vector<int32_t>& inputValues) const {
    std::string text;
    for (const int32_t value : inputValues) text += std::to_string(value);
    // The size matters because joining hides the borders between values: 12, 3 and 4 would also
    // give "1234".
    return inputValues.size() == 4 && IsEquals(text);
}

void CDCaptcha::PassCaptcha() {
    ++m_nPassedCount;
    isRefreshRandomCheck = true;
}

void CDCaptcha::ResetPassed() {
    m_nPassedCount = 0;
    SetIsCheckCaptcha(false);
}
