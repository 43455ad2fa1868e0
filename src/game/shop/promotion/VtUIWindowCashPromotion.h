// The popup of one promotion: its picture, and the button that buys its item or follows its link.
#pragma once

#include "game/shop/promotion/VtCashPromotionData.h"
#include "ui/window/VtUIWindow.h"

class Label;
class Picture;
class Sprite;

class VtUIWindowCashPromotion final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowCashPromotion)

public:
    Ref<Node> m_ExpireDateRoot, m_BtnBuy, m_BtnConfirm, m_BuyCount;
    Ref<Picture> m_Texture;
    bool m_TextureMakePixelPerfect = false;
    Ref<Label> m_LabelName, m_LabelPrice, m_ExpireDateLabel, m_BuyCountLabel;
    Ref<Sprite> m_SpritePrice;

    // Loads the picture and shows the popup. A promotion whose picture or item is missing is skipped.
    Routine ShowCashPromotion(CashPromotionPtr promotion);
    // Shows the price, the remaining time, and how often the player has bought the item.
    void ShowTerms();
    void RefreshBuyCount();
    void OnUpdateUI() override;
    void OnHideAfter() override;
    void OnDestroyUI() override;

    void OnClick_Buy();
    void OnClick_Close() { CloseWindow(); }

private:
    void RemoveLoadedTexture();

    CashPromotionPtr m_data;
    std::string m_ImageUrl;  // the picture that the image loader keeps for this window
};
