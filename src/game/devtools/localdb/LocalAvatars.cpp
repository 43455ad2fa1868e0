/*
 * Keeps the look, the worn items and the saved avatars of a local player. The look in VtDBChar and
 * each VtDBAvatar hold the same set of body parts under different field names, and one table of
 * member pointers links them, so the functions loop over it or search it instead of naming each
 * field. The functions change the given data in place. Those that answer a request return a result
 * code, and they make their checks before they change an avatar.
 */
#include "game/devtools/localdb/LocalAvatars.h"

#include "data/indexes/VtNetGameData.h"
#include "data/rules/VtUtilBuff.h"
#include "game/devtools/localdb/LocalWallet.h"
#include "game/dress/room/EquipSlots.h"
#include "game/items/VtUtilItem.h"
#include "generated/data/DBC_AvatarInventoryExpandData.h"
#include "generated/data/DBC_CharData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_CharData.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/VtDBChar_eEquip.h"
#include "generated/net/dbitems.h"
#include "generated/net/dbplayer.h"

namespace LocalDB {

namespace {

// One kind of body part, with the field that holds its id in the look, in an avatar and in the
// defaults of a body. byDefault is null for BODYTYPE, whose id is the body itself; check it before
// use.
struct Part {
    Type_CharPartType type;
    int32_t VtDBChar::* inLook;
    int32_t VtDBAvatar::* inAvatar;
    int32_t DBC_CharData::* byDefault;
};
constexpr Part parts[] = {{Type_CharPartType::EYECOLOR, &VtDBChar::EyeColorDataID, &VtDBAvatar::EyeColorId,
                           &DBC_CharData::DefaultEyeColorPartId},
                          {Type_CharPartType::HAIRSKIN, &VtDBChar::HairSkinDataID, &VtDBAvatar::HairSkinId,
                           &DBC_CharData::DefaultHairSkinPartId},
                          {Type_CharPartType::HAIRCOLOR, &VtDBChar::HairColorDataID, &VtDBAvatar::HairColorId,
                           &DBC_CharData::DefaultHairColorPartId},
                          {Type_CharPartType::CLOTHESSKIN, &VtDBChar::ClothSkinDataID, &VtDBAvatar::ClothSkinId,
                           &DBC_CharData::DefaultClothSkinPartId},
                          {Type_CharPartType::BODYCOLOR, &VtDBChar::BodyColorDataID, &VtDBAvatar::BodyColorId,
                           &DBC_CharData::DefaultBodyColorPartId},
                          {Type_CharPartType::FACESKIN, &VtDBChar::FaceSkinDataID, &VtDBAvatar::FaceSkinId,
                           &DBC_CharData::DefaultFaceSkinPartId},
                          {Type_CharPartType::BODYTYPE, &VtDBChar::Char_ID, &VtDBAvatar::CharacterId, nullptr}};

// Returns null for a type that the table lacks. The getters below then return 0, and the setters
// change nothing.
const Part* Find(Type_CharPartType type) {
    const auto found = std::ranges::find(parts, type, &Part::type);
    return found == std::end(parts) ? nullptr : found;
}

// Finds the place for an item. An accessory can be worn in four places. The function tries `wish`, then the place where
// the accessory is worn now, and then the free places. If no place is free, it returns the first.
VtDBChar_eEquip FindPlace(const VtDBChar& look, int64_t itemUniqueKey, Type_ItemCharSkinType part,
                          VtDBChar_eEquip wish) {
    // Accepts `wish` only if it is one of the places for this kind of item. It wins even when
    // another item is worn there.
    for (int32_t place = 1; place <= 4; ++place)
        if (VtUtil::ConvertEquipPart(part, place) == wish) return wish;
    // Comes before the search for a free place, so that an item already worn keeps its place and
    // doesn't take a second one.
    for (const auto& [slot, worn] : look.EquipItemDic)
        if (worn.Item_UniqueKey == itemUniqueKey) return slot;
    for (int32_t place = 1; place <= 4; ++place) {
        const VtDBChar_eEquip slot = VtUtil::ConvertEquipPart(part, place);
        if (!look.EquipItemDic.Contains(slot)) return slot;
    }
    return VtUtil::ConvertEquipPart(part, 1);
}

// The id of the DBC_AvatarInventoryExpandData row for a player who has this many avatars.
int32_t CurrentStep(int32_t avatarCount) {
    // Needs an exact match: with 3 avatars, the row whose MaxCnt is 3 gives its id. The result is
    // at least 1, also when no row matches.
    for (const Row<DBC_AvatarInventoryExpandData> step : DBC_AvatarInventoryExpandData::GetAll())
        if (step->MaxCnt == avatarCount) return std::max(1, step->AvatarId);
    return 1;
}

}  // namespace

int32_t GetCharPartID(const VtDBChar& look, Type_CharPartType partType) {
    const Part* part = Find(partType);
    return part ? look.*part->inLook : 0;
}
void SetCharPartID(VtDBChar& look, Type_CharPartType partType, int32_t partId) {
    if (const Part* part = Find(partType)) look.*part->inLook = partId;
}
int32_t GetPartId(const VtDBAvatar& avatar, Type_CharPartType partType) {
    const Part* part = Find(partType);
    return part ? avatar.*part->inAvatar : 0;
}
void SetPartId(VtDBAvatar& avatar, Type_CharPartType partType, int32_t partId) {
    if (const Part* part = Find(partType)) avatar.*part->inAvatar = partId;
}

// Sets the ids of the parts to 0 but keeps the body, as an avatar still needs its CharacterId.
void UnequipAll(VtDBAvatar& avatar) {
    for (const Part& part : parts)
        if (part.type != Type_CharPartType::BODYTYPE) avatar.*part.inAvatar = 0;
}

// Every id other than BOY01 counts as a girl, including 0.
bool IsGirl(const VtDBChar& look) { return look.Char_ID != int32_t(Ref_CharData::BOY01); }

void InitChar(VtDBChar& look, int32_t bodyId) {
    look.Char_ID = bodyId;
    // For an unknown body, Char_ID is set all the same and the other parts keep their ids.
    const Row<DBC_CharData> body = DBC_CharData::GetData(look.Char_ID, true);
    for (const Part& part : parts)
        if (body && part.byDefault) look.*part.inLook = body->*part.byDefault;
}

// Compares the unique key and not the Item_ID, so a second copy of the same item doesn't count as
// worn.
bool IsEquipItem(const VtDBChar& look, int64_t itemUniqueKey) {
    return std::ranges::any_of(look.EquipItemDic,
                               [&](const auto& worn) { return worn.second.Item_UniqueKey == itemUniqueKey; });
}

void AddEquipItem(VtDBChar& look, VtDBUniqItem& item, VtDBChar_eEquip wish) {
    const Row<DBC_ItemData> row = DBC_ItemData::GetData(item.Item_ID, false);
    if (!row) return;
    // Max stands for no wish. The item then asks for the accessory place that it had last.
    if (wish == VtDBChar_eEquip::Max) wish = VtUtil::ConvertEquipPart(row->SkinType, int32_t(item.AccessorySlot));
    const VtDBChar_eEquip slot = FindPlace(look, item.Item_UniqueKey, row->SkinType, wish);
    if (slot == VtDBChar_eEquip::Max) return;
    // Written before the copy below, so that the caller's item and the worn copy name the same
    // place.
    item.AccessorySlot = Type_AccessorySlot(EquipSlots::GetAccessoryNumber(slot));
    VtDBEquipItem worn;
    static_cast<VtDBUniqItem&>(worn) = item;
    look.EquipItemDic.Set(slot, std::move(worn));
}

// Adds up the values of everything worn: two items with 5 and 3 for this buff give 8.
int32_t GetBuffValue(const VtDBChar& look, Ref_BuffDesc buffDesc) {
    int32_t sum = 0;
    for (const auto& [slot, worn] : look.EquipItemDic)
        for (const int32_t value : VtUtil::GetItemBuffValues(DBC_ItemData::GetData(worn.Item_ID, false), buffDesc))
            sum += value;
    return sum;
}

// Makes avatar 1 from the present look, so the look and the worn items must be set up before this
// call.
void InitAvatars(VtDBUser& user) {
    VtDBAvatar avatar;
    avatar.AvatarId = user.AvatarStorage->CurAvatarId = 1;
    avatar.IsUse = true;
    const Row<DBC_AvatarInventoryExpandData> step = DBC_AvatarInventoryExpandData::GetData(1, false);
    avatar.AvatarName = step ? step->SlotDefaultName : Text("DefaultName");
    for (const Part& part : parts) avatar.*part.inAvatar = (*user.Char).*part.inLook;
    // Marks the worn items in the inventory as belonging to avatar 1. Items that aren't in the
    // buff item dictionary are skipped.
    for (const auto& [slot, worn] : user.Char->EquipItemDic)
        if (VtDBUniqItem* item = user.Inventory->m_InventoryBuffItemDict.Find(worn.Item_UniqueKey)) item->AvatarId = 1;
    user.AvatarStorage->AvatarDic.Set(1, avatar);
}

RES_AVATAR_NAME_CHANGE_eResult AvatarNameChange(VtDBAvatarStorage& storage, int32_t avatarId, const Text& avatarName) {
    using enum RES_AVATAR_NAME_CHANGE_eResult;
    VtDBAvatar* avatar = storage.AvatarDic.Find(avatarId);
    if (!avatar) return NotFoundAvatar;
    avatar->AvatarName = avatarName;
    return Success;
}

// Adds `avatar` under a new id; the caller fills in its other fields and can read the id
// afterwards. With 3 avatars and a current step of 3, row 4 sets the price and the id is 4, or the
// next free one if 4 is taken.
RES_AVATAR_SLOT_EXPAND_eResult AvatarSlotExpand(VtDBUser& user, VtDBAvatar& avatar) {
    using enum RES_AVATAR_SLOT_EXPAND_eResult;
    Dict<int32_t, VtDBAvatar>& avatars = user.AvatarStorage->AvatarDic;
    const int32_t step = CurrentStep(int32_t(avatars.size()));
    const Row<DBC_AvatarInventoryExpandData> next = DBC_AvatarInventoryExpandData::GetData(step + 1, false);
    if (!next || !VtNetGameData::Get().IsNextAvatarExpandData(step)) return NotFoundExpandData;
    // Payment comes after the checks of the table, so a player who can't expand any further isn't
    // charged.
    if (!PayIfNotFree(*user.Profile, next->BuyPriceType, next->BuyPriceValue)) return NotEnoughPayment;
    avatar.AvatarId = int32_t(avatars.size()) + 1;
    while (avatars.Contains(avatar.AvatarId)) ++avatar.AvatarId;
    avatar.IsUse = false;
    avatars.Set(avatar.AvatarId, avatar);
    return Success;
}

RES_CHAR_CHANGE_eResult CharChange(VtDBAvatarStorage& storage, int32_t avatarId, List<VtDBAvatar>& changed) {
    using enum RES_CHAR_CHANGE_eResult;
    VtDBAvatar* before = storage.AvatarDic.Find(storage.CurAvatarId);
    VtDBAvatar* next = storage.AvatarDic.Find(avatarId);
    if (!before || !next) return NotFoundAvatar;
    // The order matters when avatarId is already the current avatar: both pointers are then the
    // same, and setting false first leaves it in use. Each push follows its change, so `changed`
    // receives the new IsUse.
    before->IsUse = false;
    changed.push_back(*before);
    next->IsUse = true;
    changed.push_back(*next);
    storage.CurAvatarId = avatarId;
    return Success;
}

List<VtDBAvatar> GetListSortById(const VtDBAvatarStorage& storage) {
    auto avatars = List<VtDBAvatar>::Empty();
    for (const auto& [id, avatar] : storage.AvatarDic) avatars.push_back(avatar);
    // Sorts by the AvatarId field, so the result doesn't depend on the order of the dictionary.
    std::ranges::sort(avatars, {}, &VtDBAvatar::AvatarId);
    return avatars;
}

}  // namespace LocalDB
