// The local server's answers about clothes and saved avatars.
#include "game/devtools/localdb/LocalAvatars.h"
#include "game/devtools/localdb/LocalInventory.h"
#include "game/devtools/localdb/LocalQuests.h"
#include "game/devtools/localserver/LocalAnswer.h"
#include "game/devtools/localserver/LocalRules.h"
#include "generated/enums/Ref_StepType.h"

using namespace LocalDB;

namespace {

// Gives the player the looks and the clothes of the avatar in use.
void WearAvatar(VtDBUser& user) {
    // CurAvatarId must name a saved avatar here, because the result of Find is dereferenced
    // directly.
    const VtDBAvatar& avatar = *user.AvatarStorage->AvatarDic.Find(user.AvatarStorage->CurAvatarId);
    // Goes through the parts by number, from 0 up to but not including Max, so a part added to the
    // enum before Max is copied too.
    for (int32_t part = 0; part < int32_t(Type_CharPartType::Max); ++part)
        SetCharPartID(*user.Char, Type_CharPartType(part), GetPartId(avatar, Type_CharPartType(part)));
    // The outfit is rebuilt from the bag, where each piece's AvatarId tells which avatar wears it.
    // Without the clear, the previous avatar's clothes would stay on the character.
    user.Char->EquipItemDic.clear();
    for (auto& [key, item] : user.Inventory->m_InventoryBuffItemDict)
        if (item.AvatarId == avatar.AvatarId) AddEquipItem(*user.Char, item);
}

VtCmdResult ListAvatars(const REQ_GET_AVATAR_LIST& req) {
    return AnswerPlayer<RES_GET_AVATAR_LIST>(req, [](VtDBUser& user, RES_GET_AVATAR_LIST& res) {
        res.userAvatarList = GetListSortById(*user.AvatarStorage);
        return RES_GET_AVATAR_LIST_eResult::Success;
    });
}

VtCmdResult RenameAvatar(const REQ_AVATAR_NAME_CHANGE& req) {
    return AnswerPlayer<RES_AVATAR_NAME_CHANGE>(req, [&](VtDBUser& user, RES_AVATAR_NAME_CHANGE& res) {
        const auto result = AvatarNameChange(*user.AvatarStorage, req.avatarId, req.avatarName);
        // Looked up after the change, so that the reply shows the avatar as it is now. With an
        // unknown id, the reply's userAvatar is left alone.
        if (const VtDBAvatar* avatar = user.AvatarStorage->AvatarDic.Find(req.avatarId)) res.userAvatar = *avatar;
        return result;
    });
}

VtCmdResult BuyAvatar(const REQ_AVATAR_SLOT_EXPAND& req) {
    return AnswerPlayer<RES_AVATAR_SLOT_EXPAND>(req, [&](VtDBUser& user, RES_AVATAR_SLOT_EXPAND& res) {
        // Has to come first, since the avatar is dereferenced below. AvatarSlotExpand then works
        // on the reply's own field, so what it changes there also reaches the client.
        if (!req.userAvatar) return RES_AVATAR_SLOT_EXPAND_eResult::UnDefinedError;
        res.userAvatar = req.userAvatar;
        return AvatarSlotExpand(user, *res.userAvatar);
    });
}

VtCmdResult UseAvatar(const REQ_CHAR_CHANGE& req) {
    return AnswerPlayer<RES_CHAR_CHANGE>(req, [&](VtDBUser& user, RES_CHAR_CHANGE& res) {
        const auto result = CharChange(*user.AvatarStorage, req.avatarId, res.modifiedUserAvatarInfo);
        if (result != RES_CHAR_CHANGE_eResult::Success) return result;
        // WearAvatar reads CurAvatarId, so it has to run after CharChange has dealt with the
        // storage, and only if that succeeded.
        WearAvatar(user);
        NoteDeed(user, res, Ref_StepType::CHANGE_CHAR);
        return result;
    });
}

VtCmdResult UndressAvatar(const REQ_UNEQUIP_ALL_AVATAR_EQUIPED_ITEM& req) {
    using RES = RES_UNEQUIP_ALL_AVATAR_EQUIPED_ITEM;
    return AnswerPlayer<RES>(req, [&](VtDBUser& user, RES& res) {
        if (!user.AvatarStorage->AvatarDic.Contains(req.avatarId))
            return RES_UNEQUIP_ALL_AVATAR_EQUIPED_ITEM_eResult::NotFoundAvatar;
        // The keys are collected before UnequipByAvatarId, because the loop recognises the clothes
        // by the AvatarId that this call resets.
        for (const auto& [key, item] : user.Inventory->m_InventoryBuffItemDict)
            if (item.AvatarId == req.avatarId) res.changedItemUniqueKeys.push_back(key);
        UnequipByAvatarId(*user.Inventory, req.avatarId);
        // The character shows only the avatar in use. For another avatar, releasing the clothes in
        // the bag is enough.
        if (req.avatarId == user.AvatarStorage->CurAvatarId) user.Char->EquipItemDic.clear();
        return RES_UNEQUIP_ALL_AVATAR_EQUIPED_ITEM_eResult::Success;
    });
}

void TakeOffAllBut(const List<int64_t>& kept, VtDBChar& look) {
    // Walks over a copy, since removing entries from the dictionary during its own loop would
    // invalidate the iteration.
    const auto worn = look.EquipItemDic;
    for (const auto& [slot, item] : worn)
        if (!kept.Contains(item.Item_UniqueKey)) look.EquipItemDic.Remove(slot);
}

// Changes the whole outfit at once. Clothes that another avatar wears are refused.
VtCmdResult ChangeClothes(const Req_CharEquipChange& req) {
    return AnswerPlayer<Res_CharEquipChange>(req, [&](VtDBUser& user, Res_CharEquipChange& res) {
        const int32_t avatarId = user.AvatarStorage->CurAvatarId;
        // Releases the whole outfit first, so that clothes which stay on pass the AvatarId test
        // below. With avatar 3 in use, a kept hat goes from 3 to 0 and back to 3, while a hat with
        // AvatarId 5 is refused.
        UnequipByAvatarId(*user.Inventory, avatarId);
        TakeOffAllBut(req.charEquipChangeList, *user.Char);
        // Without places, clothes that stay on keep their slots. With places, the outfit is put
        // together from nothing, so that old slots can't get in the way of the named ones.
        if (!req.places.empty()) user.Char->EquipItemDic.clear();
        for (size_t i = 0; i < req.charEquipChangeList.size(); ++i) {
            VtDBUniqItem* item = user.Inventory->m_InventoryBuffItemDict.Find(req.charEquipChangeList[i]);
            if (!item || item->AvatarId != 0) return Ref_CmdResult::NOT_ENOUGH_ITEM;
            item->AvatarId = avatarId;
            // The list of places may be shorter than the list of clothes. With three clothes and
            // two places, the third piece gets Max, which names no place.
            AddEquipItem(*user.Char, *item, i < req.places.size() ? req.places[i] : VtDBChar_eEquip::Max);
            NoteDeed(user, res, Ref_StepType::WARE_ITEM, item->Item_ID);
        }
        // SellCloth only tells whether it worked, so the proceeds are worked out from this copy:
        // 500 gold before and 620 after give an addGold of 120.
        const VtDBProfile before = *user.Profile;
        // Sales come after dressing, because SellCloth refuses clothes that are worn. A piece
        // taken off by this request can therefore be sold in it, but not one just put on. The
        // count isn't read, as a key stands for a single piece.
        for (const auto& [key, count] : req.sellUniqItems)
            if (!SellCloth(user, res, key)) return Ref_CmdResult::NOT_ENOUGH_ITEM;
        res.addGold = user.Profile->Gold - before.Gold;
        res.addCashFree = user.Profile->Cash_Free - before.Cash_Free;
        res.addHeart = user.Profile->Heart - before.Heart;
        res.charEquipChangeList = req.charEquipChangeList;
        res.sellUniqItems = req.sellUniqItems;
        UpdateProgressState(user, res.ChangeQuestDict);
        return Ref_CmdResult::SUCCESS;
    });
}

// The handlers are local to this namespace, so this list is how the server gets to them. A new
// handler has to be added here.
const LocalRules rules{ListAvatars, RenameAvatar, BuyAvatar, UseAvatar, UndressAvatar, ChangeClothes};

}  // namespace
