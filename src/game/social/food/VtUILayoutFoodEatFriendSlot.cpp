#include "game/social/food/VtUILayoutFoodEatFriendSlot.h"

#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/skeleton/SkeletonData.h"
#include "engine/ui/Label.h"
#include "game/NotBuilt.h"
#include "game/social/profile/CDProfileImageSlot.h"
#include "game/timeline/images/VtUIUrlImageLoader.h"
#include "game/timeline/images/VtUtilPicture.h"
#include "ui/layout/VtUILayoutItem.h"
#include "ui/widgets/VtUtilForeignText.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUILayoutFoodEatFriendSlot, VtUILayoutDrawItem, FIELD(ImageLoader), FIELD(m_friendNameLabel))
HANDLERS(VtUILayoutFoodEatFriendSlot, HANDLER(OnClick_ShowProfile))

eVtLayoutSpawnResult VtUILayoutFoodEatFriendSlot::OnSpawnedDrawItem(VtUILayoutItem& ownerItem) {
    VtUILayoutDrawItem::OnSpawnedDrawItem(ownerItem);
    if (const SlotData* data = GetDrawData<SlotData>()) {
        VtUtil::SetLabelText(m_friendNameLabel.Get(), VtUtil::AsWritten(data->eater->PlayerNickName()));
        VtUtil::SetProfileImage(data->eater->ProfileUrl(), ImageLoader.Get(), nullptr);
    }
    return eVtLayoutSpawnResult::None;
}

void VtUILayoutFoodEatFriendSlot::OnClick_ShowProfile() { NotBuilt(); }

void VtUILayoutFoodEatFriendSlot::ReleaseLoadedTexture() {
    if (ImageLoader) ImageLoader->ReleaseLoadedTexture();
}
