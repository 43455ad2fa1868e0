// The platform's popup for coupons. It lies over the game, which waits for it and takes no touches meanwhile. It says
// what is wrong with a code, and stays until one is accepted or the player closes it.
#pragma once

#include "engine/device/Services.h"
#include "ui/window/VtUIWindow.h"

class Label;
class UIInput;
class VtUIButton;

class CouponPopup final : public VtUIWindow {
    CLASS_TYPE(CouponPopup)

public:
    // Sends a code to the platform. A refusal's result code is the id of its text (Ref_FreeBundleString).
    using Redeem = std::function<void(const std::string& code, PzAnswer answer)>;

    CouponPopup() { ApplyShowHideBatchProcessing = false; }

    // Calls back once the popup is gone: with success if a code was accepted.
    static void Open(Redeem redeem, PzAnswer closed);

    void OnButtonUse();

    Ref<UIInput> Code;
    Ref<VtUIButton> Use;
    Ref<Label> Message;

    void OnShowActionFinish() override;
    void OnUpdateUI() override;
    void OnHideAfter() override;

private:
    Routine SendCode();
    void Say(const std::string& text);
    void LeaveWithScene(const std::string&) { ForceCloseWindow(); }
    void OnDestroyUI() override;

    Redeem redeem;
    PzAnswer closed;
    bool isAccepted = false;
};
