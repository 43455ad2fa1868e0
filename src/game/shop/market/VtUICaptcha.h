// The part of the purchase popup that shows CDCaptcha's digits and checks whether the player types them correctly.
#pragma once

#include "engine/ui/Binding.h"

class UIInput;

class VtUICaptcha final : public ContextHolder {
    CLASS_TYPE(VtUICaptcha)

public:
    // Returns whether the player must type a captcha code for the next purchase.
    bool TryUseCaptcha();
    // Shows a new code.
    void SettingCaptcha();
    void OnChange_InputCaptcha();
    // Clears the text field after a wrong code, so that the player can try again.
    void Retry();
    void OnCloseUI();

    // Set by the layout.
    int32_t m_nRandomMaxValue = 9;
    int32_t m_nMinPassCount = 5;
    Ref<UIInput> m_inputCaptcha;
    List<Ref<Node>> m_Digits;  // from left to right; each is shown tilted
};
