// One avatar preset of the player: a named body with its parts. The items that it wears name it in their AvatarId.
#pragma once

#include "engine/bind/Context.h"

struct UserAvatar;
struct VtDBAvatar;
enum class Type_CharPartType : int32_t;

class CDAvatar final : public Context {
    CLASS_TYPE(CDAvatar)

public:
    // A preset without a name gets the default name of its slot, also when there is no record.
    void SetByDB(const UserAvatar* userAvatar);
    void SetByDB(const VtDBAvatar& record);
    UserAvatar Clone_Nimbo() const;
    VtDBAvatar Clone_Client() const;
    // Takes all values of another.
    void CopyTo(const CDAvatar& avatar);
    // BODYTYPE is CharacterId. Other types than the seven change nothing.
    void SetPartId(Type_CharPartType partType, int32_t partId);

    int32_t AvatarId = 0;
    int32_t CharacterId = 0;
    int32_t EyeColorId = 0;
    int32_t HairSkinId = 0;
    int32_t HairColorId = 0;
    int32_t ClothSkinId = 0;
    int32_t BodyColorId = 0;
    int32_t FaceSkinId = 0;
    bool IsUse = false;  // the player wears this one
    OBSERVABLE(Text, AvatarName, "")
};
