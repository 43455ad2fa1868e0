#include "standin/world/CouponPopup.h"

#include "data/text/VtString.h"
#include "engine/asset/Assets.h"
#include "engine/asset/Fields.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Touch.h"
#include "engine/ui/UIInput.h"
#include "generated/enums/Ref_FreeBundleString.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/widgets/VtUIButton.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIWindowPrefab.h"

DESCRIBE(CouponPopup, VtUIWindow, FIELD(Code), FIELD(Use), FIELD(Message))
HANDLERS(CouponPopup, HANDLER(OnButtonUse))

namespace {

constexpr double longestWait = 10;  // seconds for the platform's answer

std::string Describe(const PzResult& refusal) {
    if (refusal.code == PzResultCode::ServerTimeout)  // nobody knows whether the coupon was accepted
        return VtString::Get(Ref_FreeBundleString::Nimbo_Error_CouponInProgressingStatic);
    const Ref_FreeBundleString text = Ref_FreeBundleString(refusal.code);
    // When a coupon is refused, the error code is also the number of the text that explains why. Other error codes, for
    // example for a lost connection, could be the number of an unrelated text.
    const bool isAboutCoupons = text >= Ref_FreeBundleString::Nimbo_Error_Coupon_Invalid &&
                                text <= Ref_FreeBundleString::Nimbo_Error_CouponServerError &&
                                TypeOf<Ref_FreeBundleString>().NameOf(refusal.code);
    return VtString::Get(isAboutCoupons ? text : Ref_FreeBundleString::Nimbo_Error_CouponTemporaryError);
}

}  // namespace

void CouponPopup::Open(Redeem redeem, PzAnswer closed) {
    VtUIGlobalCommon* common = VtUIGlobalCommon::Get();
    VtUIWindowPrefab layout;
    layout.PrefabObject = Assets::Load<Template>("Prefabs_Platform/CouponPopup");
    CouponPopup* popup = common ? layout.GetWindow<CouponPopup>(common->MyCamera()) : nullptr;
    if (!popup) return closed(PzResultCode::Failure);
    popup->redeem = std::move(redeem);
    popup->closed = std::move(closed);
    Engine::OnSceneLoaded().Add({popup, &CouponPopup::LeaveWithScene});
    popup->ShowWindow();
}

// Selects the input, so that the player can type the code at once.
void CouponPopup::OnShowActionFinish() {
    VtUIWindow::OnShowActionFinish();
    Code->Select(true);
}

// Handles the back key itself, because the game doesn't pass this key to any window while the popup is open.
void CouponPopup::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    if (Touch::WentDown(Key::Back) && VtUIGlobalCommon::Get() && VtUIGlobalCommon::Get()->GetMsgBox().empty())
        CloseWindow();
}

void CouponPopup::Say(const std::string& text) { VtUtil::SetLabelText(Message.Get(), text); }

void CouponPopup::OnButtonUse() {
    if (Code->GetValue().empty()) return Say(VtString::Get(Ref_UIString::Dsc_Why_Wordless));
    if (Use->GetUsable()) Start(SendCode());  // the return key calls OnButtonUse even if the button is disabled
}

Routine CouponPopup::SendCode() {
    const auto answer = std::make_shared<std::optional<PzResult>>();
    Use->SetUsable(false);
    Say(VtString::Get(Ref_FreeBundleString::Nimbo_Error_CouponInProgressing));
    redeem(Code->GetValue(), [answer](const PzResult& result) { *answer = result; });
    const double end = Clock::RealTime() + longestWait;
    while (!*answer && Clock::RealTime() < end) co_await NextFrame();
    Use->SetUsable(true);
    isAccepted = *answer && (*answer)->isSuccess;
    if (isAccepted)
        CloseWindow();
    else
        Say(Describe(answer->value_or(PzResultCode::ServerTimeout)));
}

void CouponPopup::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    if (closed) std::exchange(closed, {})(isAccepted ? PzResultCode::Success : PzResultCode::UserCanceled);
    GetNode().Destroy();
}

void CouponPopup::OnDestroyUI() {
    VtUIWindow::OnDestroyUI();
    Engine::OnSceneLoaded().Remove({this, &CouponPopup::LeaveWithScene});
}
