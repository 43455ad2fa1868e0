/*
 * Fills a list cell with one invitation reward: the invitations needed, the amount, a done mark,
 * and either a picture from a URL or an item icon. Everything is set when the cell is spawned, and
 * the icon's object is released when it is despawned.
 */
#include "game/items/rewards/VtUILayoutInviteRewardSlot.h"

#include "core/text/ReadNumber.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/items/slots/VtUIItemIcon.h"
#include "game/pictures/VtUIUrlImageLoader.h"
#include "game/pictures/VtUtilPicture.h"
#include "generated/net/reward.h"
#include "ui/layout/VtUILayoutItem.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUILayoutInviteRewardSlot, VtUILayoutDrawItem, FIELD(m_ImageLoader), FIELD(m_ItemIcon),
         FIELD(m_RewardCountLabel), FIELD(m_InviteCountLabel), FIELD(m_DoneMark))

eVtLayoutSpawnResult VtUILayoutInviteRewardSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    const InviteRewardData* data = GetDrawData<InviteRewardData>();
    if (!data || !data->promotionReward) return eVtLayoutSpawnResult::None;
    const PromotionReward& reward = *data->promotionReward;

    VtUtil::SetLabelText(m_InviteCountLabel.Get(), reward.rewardCondition);
    VtUtil::SetLabelText(m_RewardCountLabel.Get(), std::to_string(reward.rewardAmount));
    // The amount is hidden when it is 1 or less.
    VtUtil::SetActive(m_RewardCountLabel.Get(), reward.rewardAmount > 1);
    // The condition arrives as text. For "5" the mark appears from 5 invitations on; text that
    // can't be read as a number counts as 0, so a count of 0 is already enough.
    VtUtil::SetActive(m_DoneMark.Get(),
                      data->CurrentInviteCount >= ReadNumber<int32_t>(reward.rewardCondition).value_or(0));

    const bool hasPicture = !reward.imageUrl.empty();
    VtUtil::SetActive(m_ImageLoader.Get(), hasPicture);
    if (hasPicture) VtUtil::SetProfileImage(reward.imageUrl, m_ImageLoader.Get(), nullptr, false);
    // The icon is emptied explicitly so that an item set earlier doesn't remain beside the
    // picture.
    if (m_ItemIcon && hasPicture) m_ItemIcon->EmptySlot();
    if (m_ItemIcon && !hasPicture) m_ItemIcon->SetItem(reward.rewardItemId, GetListRect(*this));
    EventExecuteUpdateInfo();
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutInviteRewardSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (m_ItemIcon) m_ItemIcon->DespawnObject();
}
