/*
 * Shows a reward's count in one of two places: beside a currency icon for money, or in a plain
 * label for other rewards. Both places are set on each call, so a reused widget hides the one that
 * its previous reward used.
 */
#include "game/items/slots/VtUIItemAmount.h"

#include "core/text/VtUtilText.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/shop/VtUtilPrice.h"
#include "game/shop/VtUtilShopDisplay.h"
#include "generated/enums/Ref_RewardType.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIItemAmount, Component, FIELD(m_PriceRootObj), FIELD(m_PriceIcon), FIELD(m_PriceLabel),
         FIELD(m_AmountRootObj), FIELD(m_AmountLabel))

void VtUIItemAmount::SetAmount(int32_t itemId, int32_t count) {
    SetAmount(VtUtil::GetRewardTypeByItemID(itemId), count);
}

void VtUIItemAmount::SetAmount(Ref_RewardType type, int32_t count) {
    const bool isMoney = IsMoney(type);
    if (isMoney) VtUtil::SetRewardIcon(m_PriceIcon.Get(), type, true);
    // At most one of the two calls shows its root. For GOLD, a count of 500 shows the price part
    // only, and a count of 1 hides both.
    ShowNumber(m_PriceRootObj.Get(), m_PriceLabel.Get(), isMoney && count > 1, count);
    ShowNumber(m_AmountRootObj.Get(), m_AmountLabel.Get(), !isMoney && count > 1, count);
}

bool VtUIItemAmount::IsMoney(Ref_RewardType type) {
    return type == Ref_RewardType::GOLD || type == Ref_RewardType::HEART || type == Ref_RewardType::CASH;
}

void VtUIItemAmount::ShowNumber(Node* root, Label* label, bool isShown, int32_t number) {
    VtUtil::SetActive(root, isShown);
    if (!isShown) return;
    VtUtil::SetLabelText(label, VtUtil::GetComma(number));
    // The root is lined up last, after its label has the new text.
    ReAlign(root);
}

void VtUIItemAmount::ReAlign(Node* object) {
    if (VtUIChildWidgetAlign* align = object ? object->Get<VtUIChildWidgetAlign>() : nullptr) align->ReAlign();
}
