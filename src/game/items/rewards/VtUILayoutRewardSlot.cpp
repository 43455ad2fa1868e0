/*
 * Passes one reward to the icon widget, choosing the clipping area and the multiplier on the way.
 * A spawned list cell takes its data from the list, and both uses meet in SetData, which does
 * nothing without data or a widget.
 */
#include "game/items/rewards/VtUILayoutRewardSlot.h"

#include "core/settings/VtServerConstants.h"
#include "engine/asset/Fields.h"
#include "engine/ui/UIRect.h"
#include "game/items/rewards/VtUIRewardInfoSetter.h"
#include "game/items/slots/VtUIBaseItemSlotInfo.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"

DESCRIBE(VtUILayoutRewardSlot, VtUILayoutDrawItem, FIELD(ItemIcon))

eVtLayoutSpawnResult VtUILayoutRewardSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    SetData(GetDrawData<ItemSlotData>());
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutRewardSlot::OnDespawnedDrawItem() {
    VtUILayoutDrawItem::OnDespawnedDrawItem();
    if (ItemIcon) ItemIcon->DespawnObject();
}

void VtUILayoutRewardSlot::SetData(const ItemSlotData* data) {
    if (!data || !ItemIcon) return;
    const CDUser* player = CDUser::Mine();
    // The higher rate needs a daily reward, a loaded player and a RetentionType above 0; otherwise
    // the rate is 1, which leaves the amount unchanged.
    const bool isReturning = data->isDailyShow && player && player->Profile->RetentionType() > 0;
    ItemIcon->SetReward(data->reward, data->m_rect ? data->m_rect.Get() : GetListRect(*this),
                        isReturning ? VtServerConstants::Get().MISSIONBOARD_NEW_RETURN_REWARD_RATE() : 1);
}
