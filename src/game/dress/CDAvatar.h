// One of the player's avatars: a name, a body and its parts. It wears the items in CDInventory that have its AvatarId.
#pragma once

#include "engine/bind/Context.h"

struct UserAvatar;
struct VtDBAvatar;
enum class Type_CharPartType : int32_t;

class CDAvatar final : public Context {
    CLASS_TYPE(CDAvatar)

public:
    // Copy a record into this avatar. The first function accepts null, and gives a nameless avatar a default name.
    void SetByDB(const UserAvatar* userAvatar);
    void SetByDB(const VtDBAvatar& record);
    UserAvatar Clone_Nimbo() const;
    VtDBAvatar Clone_Client() const;
    // Despite the name, copies all values from the given avatar into this one.
    void CopyTo(const CDAvatar& avatar);
    // Sets the id that belongs to a part type. BODYTYPE sets CharacterId; an unknown type changes nothing.
    void SetPartId(Type_CharPartType partType, int32_t partId);

    int32_t AvatarId = 0;
    int32_t CharacterId = 0;
    int32_t EyeColorId = 0;
    int32_t HairSkinId = 0;
    int32_t HairColorId = 0;
    int32_t ClothSkinId = 0;
    int32_t BodyColorId = 0;
    int32_t FaceSkinId = 0;
    bool IsUse = false;  // whether this is the avatar in use
    OBSERVABLE(Text, AvatarName, "")
};
