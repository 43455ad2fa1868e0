/*
 * Puts the title, the text and the price into the shared CDPopupPurchase, which becomes the
 * window's context once the window is shown. The function to run on OK stays in the window itself.
 */
#include "game/shop/gift/VtUIWindowPopupPurchase.h"

#include "engine/asset/Fields.h"

DESCRIBE(CDPopupPurchase, Context, OBSERVED(Title), OBSERVED(Contents), OBSERVED(Value))
DESCRIBE_EMPTY(VtUIWindowPopupPurchase, VtUIWindow)
HANDLERS(VtUIWindowPopupPurchase, HANDLER(OnClickOK))

void VtUIWindowPopupPurchase::SetPurchaseInfo(const Text& title, const Text& contents, int32_t price,
                                              Callback<> okfunc) {
    CDPopupPurchase& purchase = *CDPopupPurchase::Get();
    purchase.SetTitle(title);
    purchase.SetContents(contents);
    purchase.SetValue(price);
    // Replaces the function of an earlier call, so OK runs only the latest one.
    OnButtonOk = std::move(okfunc);
}

void VtUIWindowPopupPurchase::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    SetContext(CDPopupPurchase::Get());
}

void VtUIWindowPopupPurchase::OnClickOK() {
    const Callback<> action = OnButtonOk;  // a copy, because the function may replace OnButtonOk
    action();
}
