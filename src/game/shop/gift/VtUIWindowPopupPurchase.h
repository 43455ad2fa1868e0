// Asks the player to confirm a payment. Call SetPurchaseInfo before showing the window.
#pragma once

#include "game/player/SharedContext.h"
#include "ui/window/VtUIWindow.h"

class CDPopupPurchase final : public Context, public SharedContext<CDPopupPurchase> {
    CLASS_TYPE(CDPopupPurchase)

public:
    OBSERVABLE(Text, Title, "")
    OBSERVABLE(Text, Contents, "")
    OBSERVABLE(int32_t, Value, 0)  // the price
};

class VtUIWindowPopupPurchase final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPopupPurchase)

public:
    // May be called again while the popup is open.
    void SetPurchaseInfo(const Text& title, const Text& contents, int32_t price, Callback<> okfunc);
    void OnShowAfter() override;
    // Calls the function given to SetPurchaseInfo, but doesn't close the popup.
    void OnClickOK();

private:
    Callback<> OnButtonOk;
};
