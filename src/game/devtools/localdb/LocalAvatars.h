// The look of a local player, what they wear, and their saved looks.
#pragma once

#include "generated/enums/Type_CharPartType.h"
#include "generated/enums/VtDBChar_eEquip.h"
#include "generated/net/localitems.h"

struct VtDBAvatar;
struct VtDBAvatarStorage;
struct VtDBChar;
struct VtDBUniqItem;
struct VtDBUser;
enum class Ref_BuffDesc : int32_t;

namespace LocalDB {

// Get and set one part of a look. For part types that the record doesn't have, Get returns 0 and Set does nothing.
int32_t GetCharPartID(const VtDBChar& look, Type_CharPartType partType);
void SetCharPartID(VtDBChar& look, Type_CharPartType partType, int32_t partId);
int32_t GetPartId(const VtDBAvatar& avatar, Type_CharPartType partType);
void SetPartId(VtDBAvatar& avatar, Type_CharPartType partType, int32_t partId);
// Resets all parts of an avatar except its body.
void UnequipAll(VtDBAvatar& avatar);

// Whether the body is the girl's. Some goals and rewards differ by the body.
bool IsGirl(const VtDBChar& look);
// Sets the body, and the default face, hair, clothes and colours of this body.
void InitChar(VtDBChar& look, int32_t bodyId);
bool IsEquipItem(const VtDBChar& look, int64_t itemUniqueKey);
// Puts on the item, and takes off what was worn in its place. An accessory can be worn in four places. `wish` is the
// wanted place. If `wish` is Max, the function chooses the place.
void AddEquipItem(VtDBChar& look, VtDBUniqItem& item, VtDBChar_eEquip wish = VtDBChar_eEquip::Max);
int32_t GetBuffValue(const VtDBChar& look, Ref_BuffDesc buffDesc);

// Saves a new player's look as the first avatar.
void InitAvatars(VtDBUser& user);
RES_AVATAR_NAME_CHANGE_eResult AvatarNameChange(VtDBAvatarStorage& storage, int32_t avatarId, const Text& avatarName);
// Charges the player for one more avatar slot, and stores `avatar` under the next free id.
RES_AVATAR_SLOT_EXPAND_eResult AvatarSlotExpand(VtDBUser& user, VtDBAvatar& avatar);
// Switches to another avatar, and adds the old and the new one to `changed`.
RES_CHAR_CHANGE_eResult CharChange(VtDBAvatarStorage& storage, int32_t avatarId, List<VtDBAvatar>& changed);
List<VtDBAvatar> GetListSortById(const VtDBAvatarStorage& storage);

}  // namespace LocalDB
