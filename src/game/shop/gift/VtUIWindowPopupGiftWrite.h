// The popup in which the player writes a short message and sends the chosen present to the visited player.
#pragma once

#include "data/store/Row.h"
#include "ui/widgets/TextDraft.h"
#include "ui/window/VtUIWindow.h"

class Label;
class Sprite;
class UIInput;
class VtUIItemIcon;
struct DBC_PresentShopInfo;

class VtUIWindowPopupGiftWrite final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPopupGiftWrite)

public:
    Ref<UIInput> InputContent;
    Ref<VtUIItemIcon> ItemIcon;
    Ref<Label> MsgLength;  // how many characters may still be typed
    Ref<Label> m_Name, m_Price;
    Ref<Sprite> m_PriceIcon;

    // Shows the popup for a present.
    void SetGiftItem(Row<DBC_PresentShopInfo> data);
    void OnShowAfter() override;

    void OnChange_Input();
    void OnClickPresent();
    // Called after the present has been sent.
    void OnSent() { message.Finish(); }

private:
    TextDraft message;
    Row<DBC_PresentShopInfo> m_dbcPresent = nullptr;
};
