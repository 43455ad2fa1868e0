// Avatars: what they wear, their bodies and names, and which one is in use.
//
// An item's avatarId says who wears it. In the login's reply, userAvatar, profile and equipedDressroomItems describe
// the avatar in use.
#include <set>

#include "data/rules/Discount.h"
#include "engine/base/Utf16.h"
#include "generated/data/DBC_AvatarInventoryExpandData.h"
#include "generated/data/DBC_CharChangeData.h"
#include "generated/data/DBC_CharData.h"
#include "generated/data/DBC_CharPartData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_CharChangeData.h"
#include "generated/enums/Ref_CharData.h"
#include "generated/enums/Type_CharPartType.h"
#include "generated/enums/Type_ItemCharSkinType.h"
#include "generated/net/expedition.h"
#include "generated/net/field.h"
#include "generated/net/items.h"
#include "generated/net/player.h"
#include "net/ModifiedInfo.h"
#include "standin/game/Checks.h"
#include "standin/game/goals/Goals.h"
#include "standin/game/homes/Decoration.h"
#include "standin/game/player/DressRoom.h"
#include "standin/game/player/PlayerState.h"
#include "standin/game/player/Wallet.h"
#include "standin/game/Rules.h"

struct AvatarRecord {
    Dict<int32_t, UserAvatar> resting;  // all of the player's avatars except the one in use
    RECORD_TYPE(AvatarRecord)
};
DESCRIBE(AvatarRecord, void, FIELD(resting))

namespace {

using Clothes = Dict<int64_t, UserDressroomItem>;

constexpr size_t longestName = 12;  // in UTF-16 units
constexpr int32_t accessorySlots = 4;
// The members that hold an avatar's parts, in the order of Type_CharPartType.
constexpr int32_t UserAvatar::* partIds[] = {
    &UserAvatar::eyeColorId,  &UserAvatar::hairSkinId, &UserAvatar::hairColorId, &UserAvatar::clothSkinId,
    &UserAvatar::bodyColorId, &UserAvatar::faceSkinId, &UserAvatar::characterId};

UserInfo& GetInfo(RequestContext& context) {
    if (!context.player.info || !context.player.info->userAvatar) throw Refusal{Ref_CmdResult::UNKNOWN_USER};
    return *context.player.info;
}

UserAvatar& GetAvatar(RequestContext& context, int32_t avatarId) {
    UserAvatar& inUse = *GetInfo(context).userAvatar;
    UserAvatar* avatar =
        inUse.avatarId == avatarId ? &inUse : context.player.Own<AvatarRecord>().resting.Find(avatarId);
    if (!avatar) throw Refusal{Ref_CmdResult::INVALID_AVATAR};
    return *avatar;
}

void FollowAvatarInUse(UserInfo& info) {
    const UserAvatar& avatar = *info.userAvatar;
    UserProfile& profile = info.profile.Make();
    profile.characterId = avatar.characterId;
    profile.eyeColorId = avatar.eyeColorId;
    profile.hairSkinId = avatar.hairSkinId;
    profile.hairColorId = avatar.hairColorId;
    profile.clothSkinId = avatar.clothSkinId;
    profile.bodyColorId = avatar.bodyColorId;
    profile.faceSkinId = avatar.faceSkinId;
    info.equipedDressroomItems = Clothes::Empty();
    for (const auto& [key, item] : info.dressroomItems)
        if (item.avatarId == avatar.avatarId) info.equipedDressroomItems.Set(key, item);
}

// Gives an item to an avatar. If `avatarId` is 0, puts the item into the dress room.
void GiveTo(UserDressroomItem& item, int32_t avatarId, int32_t slot = 0) {
    item.avatarId = avatarId;
    item.isEquip = avatarId != 0;
    item.slot = slot;
}

// Takes off everything that an avatar wears, and returns the items that came off.
Clothes Undress(Clothes& clothes, int32_t avatarId) {
    Clothes changed = Clothes::Empty();
    for (auto& [key, item] : clothes) {
        if (item.avatarId != avatarId) continue;
        GiveTo(item, 0);
        changed.Set(key, item);
    }
    return changed;
}

const DBC_ItemData& GetRow(const UserDressroomItem& item) { return RequireItem(item.itemId); }

// Checks that the clothes fit into the dress room. An overfull dress room may stay as it is, but not get fuller.
void CheckSpace(const UserInfo& info, const Clothes& after) {
    const auto countSlots = [](const Clothes& clothes) {
        int32_t used = 0;
        for (const auto& [key, item] : clothes) used += item.avatarId == 0 && GetRow(item).UseSlot;
        return used;
    };
    if (countSlots(after) > std::max(info.currentSlotCountOfDressroom, countSlots(info.dressroomItems)))
        throw Refusal{Ref_CmdResult::MARKET_DRESSROOM_IS_FULL};
}

// Checks that an avatar wears one item at most in each slot, and one accessory on each part of the body.
void CheckOutfit(const Clothes& clothes, int32_t avatarId) {
    std::set<std::pair<Type_ItemCharSkinType, int32_t>> slots;
    std::set<Ref_AccPartType> parts;
    for (const auto& [key, item] : clothes) {
        if (item.avatarId != avatarId) continue;
        const DBC_ItemData& row = GetRow(item);
        if (!slots.emplace(row.SkinType, item.slot).second) throw Refusal{Ref_CmdResult::ALREADY_EXIST_EQUIPPED_ITEM};
        if (row.SkinType == Type_ItemCharSkinType::ZACC && !parts.insert(row.AccPartType).second)
            throw Refusal{Ref_CmdResult::ALREADY_EXIST_EQUIPPED_ACC_PARTTYPE};
    }
}

UserDressroomItem& GetItem(Clothes& clothes, int64_t key, int32_t avatarId) {
    UserDressroomItem* item = clothes.Find(key);
    if (!item || item->avatarId != avatarId) throw Refusal{Ref_CmdResult::INVALID_ITEM};
    return *item;
}

// Changes what the avatar wears. Works on copies, so that a refusal changes nothing.
CharChangeEquipRes ChangeEquipment(RequestContext& context, const CharChangeEquipReq& req) {
    UserInfo& info = GetInfo(context);
    const UserAvatar& avatar = *info.userAvatar;
    Clothes clothes = info.dressroomItems;
    for (const ChangingEquipmentInfo& change : req.chagedEquipments)
        if (change.oldItemId != 0) GiveTo(GetItem(clothes, change.oldItemId, avatar.avatarId), 0);
    for (const ChangingEquipmentInfo& change : req.chagedEquipments) {
        if (change.newItemId == 0) continue;
        UserDressroomItem& item = GetItem(clothes, change.newItemId, 0);
        const DBC_ItemData& row = GetRow(item);
        Require(row.ReqBodyTypeArray.Contains(Ref_CharData(avatar.characterId)));
        Require(row.SkinType == Type_ItemCharSkinType::ZACC ? change.newSlot >= 1 && change.newSlot <= accessorySlots
                                                            : change.newSlot == 0);
        GiveTo(item, avatar.avatarId, change.newSlot);
    }
    UserGameData wallet = info.gameData.Make();
    List<int32_t> soldItemIds;
    for (const int64_t key : req.sellDressroomItemIds) {
        const DBC_ItemData& row = GetRow(GetItem(clothes, key, 0));
        soldItemIds.push_back(row.ItemId);
        Earn(wallet, row.SellPriceType, row.SellPriceValue);
        clothes.Remove(key);
    }
    CheckOutfit(clothes, avatar.avatarId);
    CheckSpace(info, clothes);

    info.dressroomItems = std::move(clothes);
    info.gameData = wallet;
    FollowAvatarInUse(info);
    CharChangeEquipRes res;
    if (context.player.fields) res.decoInfo = CalculateDecoInfo(info, *context.player.fields);
    res.money = GetMoney(wallet);
    res.chagedEquipments = req.chagedEquipments;
    res.sellDressroomItemIds = req.sellDressroomItemIds;
    for (const int32_t itemId : soldItemIds) Note(context, Ref_StepType::SELL_ITEM, itemId);
    for (const ChangingEquipmentInfo& change : req.chagedEquipments)
        if (const UserDressroomItem* worn = info.dressroomItems.Find(change.newItemId))
            Note(context, Ref_StepType::WARE_ITEM, worn->itemId);
    return res;
}

// Every part must be made for the avatar's body. It must also be one of the body's default parts, one that the avatar
// had before, or one that the dress room offers.
void CheckLook(const UserAvatar& avatar, const UserAvatar& before) {
    const Row<DBC_CharData> body = DBC_CharData::GetData(avatar.characterId, false);
    Require(body);
    for (int32_t type = 0; const auto member : partIds) {
        const int32_t partId = avatar.*member;
        const Row<DBC_CharPartData> part = DBC_CharPartData::GetData(partId, false);
        Require(part && part->CharPartType == Type_CharPartType(type++) && int32_t(part->ReqBodyType) == body->CharId);
        const bool isDefault = std::ranges::count(
            std::array{body->DefaultEyeColorPartId, body->DefaultHairSkinPartId, body->DefaultHairColorPartId,
                       body->DefaultClothSkinPartId, body->DefaultBodyColorPartId, body->DefaultFaceSkinPartId},
            partId);
        Require(part->IsDressroom || isDefault || partId == before.*member);
    }
}

// Changes the body or the parts of the avatar in use. With a new body, the avatar's clothes go back to the dress room,
// even if there are no free slots.
CharChangePartRes ChangeParts(RequestContext& context, const CharChangePartReq& req) {
    UserInfo& info = GetInfo(context);
    const UserAvatar before = *info.userAvatar;
    UserAvatar avatar = before;
    Require(!req.charPartChangeInfos.empty());
    for (const auto& [type, partId] : req.charPartChangeInfos) {
        Require(size_t(type) < std::size(partIds) && avatar.*partIds[type] != partId);
        avatar.*partIds[type] = partId;
    }
    CheckLook(avatar, before);
    const Row<DBC_CharChangeData> row = DBC_CharChangeData::GetData(Ref_CharChangeData::DRESSROOM, false);
    if (!row) throw Refusal{Ref_CmdResult::NIMBO_NOTEXISTDATA};
    Charge(info.gameData.Make(), row->BuyPriceType,
           row->BuyPriceValue - BodyDiscount(row->BuyPriceValue, row->SaleValue));

    if (avatar.characterId != before.characterId) Undress(info.dressroomItems, avatar.avatarId);
    info.userAvatar = avatar;
    FollowAvatarInUse(info);
    CharChangePartRes res;
    res.money = GetMoney(*info.gameData);
    res.charPartChangeInfos = req.charPartChangeInfos;
    Note(context, Ref_StepType::CHANGE_CHAR);
    return res;
}

GetAvatarListRes GetAvatarList(RequestContext& context, const GetAvatarListReq&) {
    GetAvatarListRes res;
    res.userAvatarList.push_back(*GetInfo(context).userAvatar);
    for (const auto& [id, avatar] : context.player.Own<AvatarRecord>().resting) res.userAvatarList.push_back(avatar);
    return res;
}

// An avatar on a voyage can't be chosen or undressed.
void RequireAshore(const UserInfo& info, int32_t avatarId) {
    if (info.userVoyExpedition && info.userVoyExpedition->memberList.Contains(avatarId))
        throw Refusal{Ref_CmdResult::INVALID_AVATAR};
}

CharChangeRes ChangeAvatar(RequestContext& context, const CharChangeReq& req) {
    UserInfo& info = GetInfo(context);
    UserAvatar chosen = GetAvatar(context, req.avatarId), left = *info.userAvatar;
    RequireAshore(info, req.avatarId);
    left.isUse = false;
    chosen.isUse = true;
    Dict<int32_t, UserAvatar>& resting = context.player.Own<AvatarRecord>().resting;
    resting.Set(left.avatarId, left);
    resting.Remove(chosen.avatarId);
    info.userAvatar = chosen;
    FollowAvatarInUse(info);

    CharChangeRes res;
    Dict<int32_t, UserAvatar>& updated = res.modifiedUserAvatarInfo.Make().updated;
    updated.Set(left.avatarId, left);
    updated.Set(chosen.avatarId, chosen);
    Note(context, Ref_StepType::CHANGE_CHAR);
    for (const auto& [key, worn] : info.equipedDressroomItems) Note(context, Ref_StepType::WARE_ITEM, worn.itemId);
    return res;
}

// Checks an avatar's name. Like a room's name, it is seen only by the player, so banned words are allowed.
void CheckName(const std::string& name) {
    Require(name.find_first_not_of(' ') != std::string::npos && Utf16Length(name) <= longestName);
}

AvatarNameChangeRes RenameAvatar(RequestContext& context, const AvatarNameChangeReq& req) {
    UserAvatar& avatar = GetAvatar(context, req.avatarId);
    CheckName(req.avatarName);
    avatar.avatarName = req.avatarName;
    AvatarNameChangeRes res;
    res.userAvatar = avatar;
    return res;
}

// Buys the player's next avatar. The player already has the avatars in `resting` and the one in use. So the next avatar
// has the id resting.size() + 2.
AvatarSlotExpandRes AddAvatar(RequestContext& context, const AvatarSlotExpandReq& req) {
    UserGameData& wallet = GetInfo(context).gameData.Make();
    Dict<int32_t, UserAvatar>& resting = context.player.Own<AvatarRecord>().resting;
    const Row<DBC_AvatarInventoryExpandData> step =
        DBC_AvatarInventoryExpandData::GetData(int32_t(resting.size()) + 2, false);
    if (!step) throw Refusal{Ref_CmdResult::INVALID_CHAR_SLOT};
    Require(bool(req.userAvatar));
    UserAvatar avatar = *req.userAvatar;
    CheckName(avatar.avatarName);
    CheckLook(avatar, UserAvatar());
    Charge(wallet, step->BuyPriceType, step->BuyPriceValue);

    avatar.avatarId = step->AvatarId;
    avatar.isUse = false;
    resting.Set(avatar.avatarId, avatar);
    AvatarSlotExpandRes res;
    res.userAvatar = avatar;
    res.userMoney = GetMoney(wallet);
    return res;
}

UnequipAllAvatarEquipedItemRes UndressAvatar(RequestContext& context, const UnequipAllAvatarEquipedItemReq& req) {
    UserInfo& info = GetInfo(context);
    RequireAshore(info, req.avatarId);
    Clothes clothes = info.dressroomItems;
    UnequipAllAvatarEquipedItemRes res;
    res.modifiedUserDressroomItemInfo.Make().updated = Undress(clothes, GetAvatar(context, req.avatarId).avatarId);
    CheckSpace(info, clothes);
    info.dressroomItems = std::move(clothes);
    FollowAvatarInUse(info);
    return res;
}

const Rules rules{ChangeEquipment, ChangeParts, GetAvatarList, ChangeAvatar, RenameAvatar, AddAvatar, UndressAvatar};

}  // namespace

const Dict<int32_t, UserAvatar>& ListRestingAvatars(const PlayerState& player) {
    return player.Own<AvatarRecord>().resting;
}
