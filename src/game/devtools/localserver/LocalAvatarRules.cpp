// The local server's answers about saved avatars.
#include "game/devtools/localdb/LocalAvatars.h"
#include "game/devtools/localdb/LocalInventory.h"
#include "game/devtools/localserver/LocalRules.h"
#include "game/devtools/localserver/LocalUsers.h"
#include "generated/net/dbhome.h"
#include "generated/net/dbitems.h"
#include "generated/net/dbplayer.h"
#include "generated/net/dbprogress.h"
#include "generated/net/mailbox.h"
#include "generated/net/packets.h"

using namespace LocalDB;

namespace {

// Lets the rule change the player and fill the reply. A refusal, which the rule returns, stores nothing.
template <class RES, class REQ, class Rule>
VtCmdResult Answer(const REQ& req, const Rule& rule) {
    std::optional<VtDBUser> user = VtNetFunction::GetUserInfo(req.userId, true);
    if (!user) return VtCmdResult(Ref_CmdResult::DB_USER_FIND_FAILED);
    RES res;
    res.Result = rule(*user, res);
    if (int32_t(res.Result) == 0) VtNetFunction::SaveUserInfo(*user, true);
    return VtCmdResult(std::move(res));
}

// The player looks like the avatar in use, and wears what belongs to it.
void WearAvatar(VtDBUser& user) {
    const VtDBAvatar& avatar = *user.AvatarStorage->AvatarDic.Find(user.AvatarStorage->CurAvatarId);
    for (int32_t part = 0; part < int32_t(Type_CharPartType::Max); ++part)
        SetCharPartID(*user.Char, Type_CharPartType(part), GetPartId(avatar, Type_CharPartType(part)));
    user.Char->EquipItemDic.clear();
    for (const auto& [key, item] : user.Inventory->m_InventoryBuffItemDict)
        if (item.AvatarId == avatar.AvatarId) AddEquipItem(*user.Char, item);
}

VtCmdResult ListAvatars(const REQ_GET_AVATAR_LIST& req) {
    return Answer<RES_GET_AVATAR_LIST>(req, [](VtDBUser& user, RES_GET_AVATAR_LIST& res) {
        res.userAvatarList = GetListSortById(*user.AvatarStorage);
        return RES_GET_AVATAR_LIST_eResult::Success;
    });
}

VtCmdResult RenameAvatar(const REQ_AVATAR_NAME_CHANGE& req) {
    return Answer<RES_AVATAR_NAME_CHANGE>(req, [&](VtDBUser& user, RES_AVATAR_NAME_CHANGE& res) {
        const auto result = AvatarNameChange(*user.AvatarStorage, req.avatarId, req.avatarName);
        if (const VtDBAvatar* avatar = user.AvatarStorage->AvatarDic.Find(req.avatarId)) res.userAvatar = *avatar;
        return result;
    });
}

VtCmdResult BuyAvatar(const REQ_AVATAR_SLOT_EXPAND& req) {
    return Answer<RES_AVATAR_SLOT_EXPAND>(req, [&](VtDBUser& user, RES_AVATAR_SLOT_EXPAND& res) {
        if (!req.userAvatar) return RES_AVATAR_SLOT_EXPAND_eResult::UnDefinedError;
        res.userAvatar = req.userAvatar;
        const auto result = AvatarSlotExpand(user, *res.userAvatar);
        res.Profile = user.Profile;
        return result;
    });
}

VtCmdResult UseAvatar(const REQ_CHAR_CHANGE& req) {
    return Answer<RES_CHAR_CHANGE>(req, [&](VtDBUser& user, RES_CHAR_CHANGE& res) {
        const auto result = CharChange(*user.AvatarStorage, req.avatarId, res.modifiedUserAvatarInfo);
        if (result == RES_CHAR_CHANGE_eResult::Success) WearAvatar(user);
        return result;
    });
}

VtCmdResult UndressAvatar(const REQ_UNEQUIP_ALL_AVATAR_EQUIPED_ITEM& req) {
    using RES = RES_UNEQUIP_ALL_AVATAR_EQUIPED_ITEM;
    return Answer<RES>(req, [&](VtDBUser& user, RES& res) {
        if (!user.AvatarStorage->AvatarDic.Contains(req.avatarId))
            return RES_UNEQUIP_ALL_AVATAR_EQUIPED_ITEM_eResult::NotFoundAvatar;
        for (const auto& [key, item] : user.Inventory->m_InventoryBuffItemDict)
            if (item.AvatarId == req.avatarId) res.changedItemUniqueKeys.push_back(key);
        UnequipByAvatarId(*user.Inventory, req.avatarId);
        if (req.avatarId == user.AvatarStorage->CurAvatarId) user.Char->EquipItemDic.clear();
        return RES_UNEQUIP_ALL_AVATAR_EQUIPED_ITEM_eResult::Success;
    });
}

const LocalRules rules{ListAvatars, RenameAvatar, BuyAvatar, UseAvatar, UndressAvatar};

}  // namespace
