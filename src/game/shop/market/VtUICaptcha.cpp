/*
 * Connects the captcha widgets to the shared CDCaptcha, which holds the digits, their tilts and
 * the result. TryUseCaptcha finds out whether a code is needed, SettingCaptcha then draws a new
 * one, and each edit of the text field writes a fresh result back.
 */
#include "game/shop/market/VtUICaptcha.h"

#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/ui/UIInput.h"
#include "game/shop/market/CDCaptcha.h"

DESCRIBE(VtUICaptcha, ContextHolder, FIELD(m_nRandomMaxValue), FIELD(m_nMinPassCount), FIELD(m_inputCaptcha),
         FIELD(m_Digits))
HANDLERS(VtUICaptcha, HANDLER(OnChange_InputCaptcha))

bool VtUICaptcha::TryUseCaptcha() {
    const std::shared_ptr<CDCaptcha>& captcha = CDCaptcha::Get();
    // A check that is already pending stays as it is.
    if (!captcha->IsCheckCaptcha()) captcha->TryUseCaptcha(m_nMinPassCount, false);
    SetContext(captcha);  // if the player needn't type a code, the layout's bindings hide the digits
    return captcha->IsCheckCaptcha();
}

void VtUICaptcha::SettingCaptcha() {
    const std::shared_ptr<CDCaptcha>& captcha = CDCaptcha::Get();
    captcha->InitCaptcha(m_nRandomMaxValue);
    SetContext(captcha);
    const int32_t tilts[] = {captcha->CaptchaRotate1(), captcha->CaptchaRotate2(), captcha->CaptchaRotate3(),
                             captcha->CaptchaRotate4()};
    // The shorter list sets the limit: with three digit nodes, the fourth tilt is unused.
    for (size_t i = 0; i < std::min(m_Digits.size(), std::size(tilts)); ++i)
        if (m_Digits[i]) m_Digits[i]->SetLocalAngles({0, 0, float(tilts[i])});
}

void VtUICaptcha::OnChange_InputCaptcha() {
    CDCaptcha& captcha = *CDCaptcha::Get();
    // Editing a correct code into a wrong one takes the success back.
    if (m_inputCaptcha) captcha.SetIsSuccessCaptcha(captcha.IsEquals(m_inputCaptcha->GetValue()));
}

void VtUICaptcha::Retry() {
    if (!m_inputCaptcha) return;
    m_inputCaptcha->SetValue("");
    m_inputCaptcha->Select(true);
}

void VtUICaptcha::OnCloseUI() {
    if (m_inputCaptcha) m_inputCaptcha->SetValue("");
}
