#include "game/dress/CDAvatar.h"

#include "engine/base/Members.h"
#include "generated/data/DBC_AvatarInventoryExpandData.h"
#include "generated/net/dbplayer.h"
#include "generated/net/items.h"

DESCRIBE(CDAvatar, Context, FIELD(AvatarId), FIELD(CharacterId), FIELD(EyeColorId), FIELD(HairSkinId),
         FIELD(HairColorId), FIELD(ClothSkinId), FIELD(BodyColorId), FIELD(FaceSkinId), FIELD(IsUse),
         OBSERVED(AvatarName))

void CDAvatar::SetByDB(const UserAvatar* userAvatar) {
    if (userAvatar) {
        AvatarId = userAvatar->avatarId;
        CharacterId = userAvatar->characterId;
        EyeColorId = userAvatar->eyeColorId;
        HairSkinId = userAvatar->hairSkinId;
        HairColorId = userAvatar->hairColorId;
        ClothSkinId = userAvatar->clothSkinId;
        BodyColorId = userAvatar->bodyColorId;
        FaceSkinId = userAvatar->faceSkinId;
        IsUse = userAvatar->isUse;
        SetAvatarName(userAvatar->avatarName);
    }
    if (!AvatarName().empty()) return;
    if (const auto slot = DBC_AvatarInventoryExpandData::GetData(AvatarId, false)) SetAvatarName(slot->SlotDefaultName);
}

void CDAvatar::SetByDB(const VtDBAvatar& record) { ::CopyTo(*this, record); }
