#include "game/social/food/VtUILayoutFoodEatFriendSlot.h"

#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/skeleton/SkeletonData.h"
#include "engine/ui/Label.h"
#include "game/NotBuilt.h"
#include "game/social/profile/CDProfileImageSlot.h"
#include "game/social/profile/VtUIFace.h"
#include "ui/layout/VtUILayoutItem.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUILayoutFoodEatFriendSlot, VtUILayoutDrawItem, FIELD(m_Face), FIELD(m_friendNameLabel))
HANDLERS(VtUILayoutFoodEatFriendSlot, HANDLER(OnClick_ShowProfile))

eVtLayoutSpawnResult VtUILayoutFoodEatFriendSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    if (const SlotData* data = GetDrawData<SlotData>()) {
        VtUtil::SetLabelText(m_friendNameLabel.Get(), data->eater->PlayerNickName());
        if (m_Face)
            m_Face->Show({.playerId = data->eater->PlayerID(),
                          .nickname = data->eater->PlayerNickName(),
                          .photo = data->eater->ProfileUrl()});
    }
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutFoodEatFriendSlot::OnClick_ShowProfile() { NotBuilt(); }

void VtUILayoutFoodEatFriendSlot::ReleaseLoadedTexture() {
    if (m_Face) m_Face->Clear();
}
