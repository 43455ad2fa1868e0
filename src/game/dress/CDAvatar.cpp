#include "game/dress/CDAvatar.h"

#include "engine/base/Members.h"
#include "generated/data/DBC_AvatarInventoryExpandData.h"
#include "generated/enums/Type_CharPartType.h"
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

UserAvatar CDAvatar::Clone_Nimbo() const {
    UserAvatar record;
    record.avatarId = AvatarId;
    record.avatarName = AvatarName();
    record.characterId = CharacterId;
    record.eyeColorId = EyeColorId;
    record.hairSkinId = HairSkinId;
    record.hairColorId = HairColorId;
    record.clothSkinId = ClothSkinId;
    record.bodyColorId = BodyColorId;
    record.faceSkinId = FaceSkinId;
    record.isUse = IsUse;
    return record;
}

VtDBAvatar CDAvatar::Clone_Client() const {
    VtDBAvatar record;
    ::CopyTo(record, *this);
    return record;
}

void CDAvatar::CopyTo(const CDAvatar& avatar) { ::CopyTo(*this, avatar); }

void CDAvatar::SetPartId(Type_CharPartType partType, int32_t partId) {
    // In the order of the part types.
    int32_t* const parts[] = {&EyeColorId,  &HairSkinId, &HairColorId, &ClothSkinId,
                              &BodyColorId, &FaceSkinId, &CharacterId};
    if (size_t(partType) < std::size(parts)) *parts[size_t(partType)] = partId;
}
