// The platform's popup for coupons. While the popup is open, the game waits and takes no touches. If a code is refused,
// the popup shows the reason and stays open.
#pragma once

#include "engine/device/Services.h"
#include "ui/window/VtUIWindow.h"

class Label;
class UIInput;
class VtUIButton;

class CouponPopup final : public VtUIWindow {
    CLASS_TYPE(CouponPopup)

public:
    // Sends a code to the platform. If the code is refused, PzResult::code is the Ref_FreeBundleString with the reason.
    using Redeem = std::function<void(const std::string& code, PzAnswer answer)>;

    CouponPopup() { ApplyShowHideBatchProcessing = false; }

    // Shows the popup. When the popup has closed, `closed` is told whether a code was accepted.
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
