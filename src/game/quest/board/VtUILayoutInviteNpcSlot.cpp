/*
 * Shows one villager's icon and level from the slot's NpcSlotData, and on a tap passes the
 * villager's ID to InviteNpcFood of the item window. Both methods fetch the data through
 * GetDrawData and skip their work if it is null.
 */
#include "game/quest/board/VtUILayoutInviteNpcSlot.h"

#include "core/text/VtUtilText.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/quest/board/CDInviteNPC.h"
#include "generated/enums/Type_AtlasType.h"
#include "ui/layout/VtUILayoutItem.h"
#include "ui/render/VtUtilAtlas.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

// These names must match the members of the class, so rename them together.
DESCRIBE(VtUILayoutInviteNpcSlot, VtUILayoutDrawItem, FIELD(m_NpcIconSprite), FIELD(m_NpcGFLevel))
HANDLERS(VtUILayoutInviteNpcSlot, HANDLER(OnClickInviteNPC))

eVtLayoutSpawnResult VtUILayoutInviteNpcSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    if (const NpcSlotData* data = GetDrawData<NpcSlotData>()) {
        VtUtil::SetAtlasSprite(m_NpcIconSprite.Get(), Type_AtlasType::ICONATLAS, data->inviteNPCSlot->NpcIcon());
        VtUtil::SetLabelText(m_NpcGFLevel.Get(), VtUtil::GetComma(data->inviteNPCSlot->GFLevel()));
    }
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutInviteNpcSlot::OnClickInviteNPC() {
    const NpcSlotData* data = GetDrawData<NpcSlotData>();
    // Without data the window isn't even looked up, so the body can read `data` unchecked.
    if (VtUIWindowItemInfo* window = data ? VtUIMode::WindowItemInfo().Get() : nullptr)
        window->InviteNpcFood(data->inviteNPCSlot->NpcId());
}
