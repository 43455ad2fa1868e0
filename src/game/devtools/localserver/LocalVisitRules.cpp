// The local server's answers about a home's hearts, dishes, guests, music and car.
#include "core/settings/VtServerConstants.h"
#include "core/time/VtTimeSystem.h"
#include "data/rules/GuestTerms.h"
#include "data/rules/PlateRewards.h"
#include "game/devtools/localdb/LocalFieldObjects.h"
#include "game/devtools/localdb/LocalFriends.h"
#include "game/devtools/localdb/LocalGoodFeeling.h"
#include "game/devtools/localdb/LocalHome.h"
#include "game/devtools/localdb/LocalInventory.h"
#include "game/devtools/localdb/LocalWallet.h"
#include "game/devtools/localserver/LocalAnswer.h"
#include "game/devtools/localserver/LocalRules.h"
#include "generated/data/DBC_FarmData.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/net/farming.h"
#include "generated/net/localaccount.h"
#include "generated/net/localhome.h"
#include "net/VtNetConstants.h"

using namespace LocalDB;

namespace {

using enum Ref_CmdResult;

// The wait is shared by all guests, because the player has a single ReleaseCoolTime: after an
// invitation at 10:00, nobody can be invited before 14:00.
constexpr std::chrono::hours WaitForNextGuest{4};

// Both pointers lead into the owner's record, so they last only as long as that record and the
// object in it. A non-null object implies a non-null field.
struct Found {
    VtDBField* field = nullptr;
    VtDBFieldObject* object = nullptr;
};
// The field is looked up first, then the object within it. The owner is const, yet callers change
// the record through the returned pointers, as Eat and LockDishes do.
Found FindObject(const VtDBUser& owner, int64_t objectKey) {
    VtDBField* field = GetFieldByFieldObjectUniqueKey(*owner.Home, objectKey);
    return {field, field ? field->FieldObjectDic.Find(objectKey) : nullptr};
}

// The placed dish with this key. Null if the object can't be eaten.
VtDBFieldObject* FindDish(const VtDBUser& owner, int64_t objectKey) {
    // A key that matches no object and an item id without a table row both end in null, so callers
    // need just one check.
    VtDBFieldObject* object = FindObject(owner, objectKey).object;
    const Row<DBC_ItemData> item = object ? DBC_ItemData::GetData(object->Item_ID, false) : nullptr;
    return item && item->Eatable ? object : nullptr;
}

// The host whom the player visits; nullopt if the player is in their own home.
std::optional<VtDBUser> FindHost(const Req_Base& req, const Text& hostId) {
    // The host is a copy, so changes to it are lost unless the caller saves it. In their own home,
    // players get nullopt, which TakeHeart and Eat refuse as a wrong object: nobody collects from
    // themselves.
    return hostId == req.userId ? std::nullopt : VtNetFunction::GetUserInfo(hostId, false);
}

// Only the player's record changes: the hearts taken from each friend are kept there, and the host
// is just read.
VtCmdResult TakeHeart(const REQ_VISIT_HEART_ACQUIRE& req) {
    return AnswerPlayer<RES_VISIT_HEART_ACQUIRE>(req, [&](VtDBUser& user, RES_VISIT_HEART_ACQUIRE& res) {
        const std::optional<VtDBUser> host = FindHost(req, req.FriendID);
        const VtDBFieldObject* object = host ? FindObject(*host, req.FieldObject_UniqueKey).object : nullptr;
        const Row<DBC_FarmData> crop =
            object && object->FarmInfo ? DBC_FarmData::GetData(object->FarmInfo->Farm_ID, false) : nullptr;
        // The object must carry a crop, and the crop's row must be marked as a heart balloon.
        // Without a host, object or crop, the row is null and the request ends here too.
        if (!crop || !crop->IsHeartBalloon) return INVALID_FIELD_OBJECT;
        // Counted before the new heart is added. If the limit were 5, a player with 4 hearts from
        // this friend could take one more, and a player with 5 would be refused.
        const auto taken = int32_t(GetAcquireHeartInfo(*user.Friend, req.FriendID).size());
        if (taken >= VtServerConstants::Get().DAILY_HEART_BALLOON_MAX_PER_FRIEND()) return FRIEND_NO_MORE_HEART;
        res.FriendID = req.FriendID;
        res.FieldObject_UniqueKey = req.FieldObject_UniqueKey;
        res.bAcquireSuccess = AddAcquireHeartInfo(*user.Friend, req.FriendID, req.FieldObject_UniqueKey);
        // Read after the attempt to add, so that the list in the reply is up to date whether or
        // not the heart was taken.
        res.AcquireObjectUniqueKeyList = GetAcquireHeartInfo(*user.Friend, req.FriendID);
        // A heart that could not be added is still answered with SUCCESS. The game sees
        // bAcquireSuccess as false, and the player gets neither a heart nor a noted deed.
        if (!res.bAcquireSuccess) return SUCCESS;
        AddHeart(*user.Profile, 1);
        res.RewHeartDic.Set(VtNetConstants::FRIEND_VISIT_REW_HEARTID, 1);
        NoteDeed(user, res, Ref_StepType::GET_HEART);
        return SUCCESS;
    });
}

// Lets the player eat from a host's dish. A refusal changes neither the player nor the host.
VtCmdResult Eat(const REQ_EATFOOD& req) {
    return AnswerPlayer<RES_EATFOOD>(req, [&](VtDBUser& user, RES_EATFOOD& res) {
        using enum RES_EATFOOD_eResult;
        // Not const, because the dish inside this copy is changed below and the copy is then
        // saved.
        std::optional<VtDBUser> host = FindHost(req, req.OwnerId);
        VtDBFieldObject* dish = host ? FindObject(*host, req.FieldObject_UniqueKey).object : nullptr;
        const Row<DBC_ItemData> item = dish ? DBC_ItemData::GetData(dish->Item_ID, false) : nullptr;
        if (!item) return WrongFieldObjectUnqiueKey;
        if (!item->Eatable) return IsNotFood;
        if (dish->RemainCount < 1) return RemainCountZeroFood;
        // This check comes last because it also writes to the player's record. Made earlier, it
        // would note a meal from an empty dish or from something that is not food.
        if (AddEatFoodInfo(*user.Friend, req.OwnerId, req.FieldObject_UniqueKey) != VtDBFriend_eEatFoodResult::Success)
            return AlreadyEatFood;
        // Ids and counts are parallel lists. The shorter one sets the limit, so 3 ids with 2
        // counts give two rewards.
        for (size_t i = 0; i < std::min(item->EatFriendRewIdArray.size(), item->EatFriendRewCntArray.size()); ++i) {
            AddItemToInventory(user, item->EatFriendRewIdArray[i], item->EatFriendRewCntArray[i]);
            // Adding instead of setting keeps the total right if the same id is listed twice: 2
            // and 3 are reported as 5.
            res.RewardDic[item->EatFriendRewIdArray[i]] += item->EatFriendRewCntArray[i];
        }
        AddHeart(*user.Profile, item->EatFriendRewHeartCnt);
        if (item->EatFriendRewHeartCnt > 0)
            res.RewardDic.Set(VtNetConstants::FRIEND_VISIT_REW_HEARTID, item->EatFriendRewHeartCnt);
        // The new value is both stored and sent: a dish with 3 portions becomes 2. The check above
        // for at least one portion keeps it from going below zero.
        res.RemainCount = --dish->RemainCount;
        // ClearPlate later counts these entries to work out the owner's hearts.
        VtDBEater& guest = dish->EaterList.emplace_back();
        guest.UserID = user.Profile->UserID;
        guest.ProfileUrl = user.Profile->ProfileUrl;
        // FindHost gave a copy, so without this call the eaten portion and the new eater would be
        // lost.
        VtNetFunction::SaveUserInfo(*host, false);
        return Success;
    });
}

// Clears a plate. The player gets hearts for each guest who has eaten. If the dish was eaten up, the player also gets
// its bonus.
VtCmdResult ClearPlate(const REQ_PUTAWAYPLATE& req) {
    return AnswerPlayer<RES_PUTAWAYPLATE>(req, [&](VtDBUser& user, RES_PUTAWAYPLATE& res) {
        using enum RES_PUTAWAYPLATE_eResult;
        // If an item is found below, the dish exists, and so does its field. That is why the rest
        // uses both pointers without further checks.
        const auto [field, dish] = FindObject(user, req.FieldObject_UniqueKey);
        const Row<DBC_ItemData> item = dish ? DBC_ItemData::GetData(dish->Item_ID, false) : nullptr;
        if (!item) return WrongFieldObjectUniqueKey;
        if (!item->Eatable) return IsNotFood;
        // Portions are left, so the hearts depend on the eaters: with 3 eaters and a constant of
        // 5, the player gets 15. If nobody has eaten, the player gets 0.
        if (dish->RemainCount > 0) {
            AddHeart(*user.Profile,
                     int32_t(dish->EaterList.size()) * VtServerConstants::Get().FOOD_BALLOON_HEART_REWARD_COUNT());
        } else {
            // For an empty dish the hearts come from the item itself, and the list of eaters is
            // not used.
            AddHeart(*user.Profile, GetPlateHearts(*item));
            for (size_t i = 0; i < std::min(item->EFBonusItemIdArray.size(), item->EFBounsCntArray.size()); ++i)
                AddItemToInventory(user, item->EFBonusItemIdArray[i], item->EFBounsCntArray[i]);
        }
        // The field's change record has to exist before the removal, and it goes into the reply
        // after it.
        field->ModifiedInfo.Make();
        // The dish pointer must not be used after this line. The field itself stays, and the reply
        // is filled from it.
        RemoveFieldObject(*field, req.FieldObject_UniqueKey);
        res.FieldUniqueKey = field->Field_UniqueKey;
        res.FieldModifiedInfo = field->ModifiedInfo;
        res.FieldModifiedInfo->Field_UniqueKey = field->Field_UniqueKey;
        res.FieldModifiedInfo->Field_ID = field->Field_ID;
        return Success;
    });
}

// Sets passwords for dishes. Refuses empty passwords.
VtCmdResult LockDishes(const REQ_SETFOODPASSWORD& req) {
    return AnswerPlayer<RES_SETFOODPASSWORD>(req, [&](VtDBUser& user, RES_SETFOODPASSWORD& res) {
        // The first entry that is not a dish, or has an empty password, ends the whole request
        // with an error, and later entries are not looked at.
        for (const SetPasswordFoodObject& lock : req.m_foodObjects) {
            VtDBFieldObject* dish = FindDish(user, lock.fieldObjectId);
            if (!dish || lock.password.empty()) return INVALID_FIELD_OBJECT;
            dish->IsHavePassword = true;
            dish->FoodPassword = lock.password;
            dish->FoodPasswordColor = lock.passwordColor;
            // Stored after the three changes, so the reply shows the dish as locked.
            res.m_foodObjects.Set(lock.fieldObjectId, *dish);
        }
        return SUCCESS;
    });
}

// The counterpart of LockDishes. A dish that has no password is accepted as well, and is reported
// back like the others.
VtCmdResult UnlockDishes(const REQ_RELEASEFOODPASSWORD& req) {
    return AnswerPlayer<RES_RELEASEFOODPASSWORD>(req, [&](VtDBUser& user, RES_RELEASEFOODPASSWORD& res) {
        for (const int64_t key : req.m_foodUniqueKeys) {
            VtDBFieldObject* dish = FindDish(user, key);
            if (!dish) return INVALID_FIELD_OBJECT;
            dish->IsHavePassword = false;
            dish->FoodPassword.clear();
            res.m_foodObjects.Set(key, *dish);
        }
        return SUCCESS;
    });
}

// Returns the guest's terms only if the player meets both minimums, which are inclusive. With
// NpcGFMinLv 3 and ReqLevel 10, a player at 3 and 10 gets the row, and one at 3 and 9 gets null.
Row<DBC_NpcInviteRewTable> FindGuest(const VtDBUser& user, int32_t npcId) {
    const Row<DBC_NpcInviteRewTable> terms = GetGuestTerms(npcId);
    const bool comes = terms && GetGFLevelByNPCId(*user.GFInfo, npcId) >= terms->NpcGFMinLv &&
                       user.LevelInfo->UserLevel >= terms->ReqLevel;
    return comes ? terms : nullptr;
}

// All checks come before the first change. An invitation uses up one portion of the player's own
// dish, and starts the wait for the next guest.
VtCmdResult InviteGuest(const REQ_INVITENPCFOOD& req) {
    return AnswerPlayer<RES_INVITENPCFOOD>(req, [&](VtDBUser& user, RES_INVITENPCFOOD& res) {
        const Row<DBC_NpcData> guest = DBC_NpcData::GetData(req.m_npcID, false);
        const Row<DBC_NpcInviteRewTable> terms = FindGuest(user, req.m_npcID);
        VtDBFieldObject* dish = FindDish(user, req.m_fieldObject_UniqueKey);
        if (!guest || !terms || !dish) return INVALID_INVITE_NPC_FOOD;
        if (dish->RemainCount < 1) return NO_REMAINED_FOOD;
        // A reference into the player's record, in Unix milliseconds, so the assignment below also
        // stores the new time.
        int64_t& nextGuest = user.InviteNPCFood->ReleaseCoolTime;
        const Date now = VtTimeSystem::UtcNow();
        // The wait is over at the very millisecond that was stored, since only a later time is
        // refused.
        if (nextGuest > now.ToUnixMilliseconds()) return NOT_YET_INVITE_NPC_FOOD_COOL_TIME;
        nextGuest = (now + WaitForNextGuest).ToUnixMilliseconds();
        AddItemToInventory(user, terms->RewItemId, terms->RewItemValue);
        AddGFExp(*user.GFInfo, req.m_npcID, terms->RewGFValue);
        // The guest becomes an eater like any visiting player, so ClearPlate counts them too.
        dish->EaterList.emplace_back().UserID = guest->NpcPlayerId;
        res.m_npcID = req.m_npcID;
        res.m_gfExp = terms->RewGFValue;  // affection points; the game adds them to the guest's total
        res.m_remainCount = --dish->RemainCount;
        res.m_releaseTime = nextGuest;
        // Taken after the reward was added to the inventory, so that the game learns of the new
        // item.
        res.m_modifiedInfo = user.Inventory->ModifiedInfo;
        NoteDeed(user, res, Ref_StepType::INVITE_NPC, req.m_npcID);
        return SUCCESS;
    });
}

VtCmdResult ChooseMusic(const REQ_CHANGE_MUSIC_OBJECT& req) {
    return AnswerPlayer<RES_CHANGE_MUSIC_OBJECT>(req, [&](VtDBUser& user, RES_CHANGE_MUSIC_OBJECT&) {
        // Key 0 clears the choice and needs no object. Any other key must belong to an object in
        // the player's own home.
        if (req.bgmObjectId != 0 && !FindObject(user, req.bgmObjectId).object) return INVALID_FIELD_OBJECT;
        user.Profile->MusicObjectKey = req.bgmObjectId;
        return SUCCESS;
    });
}

VtCmdResult ChooseCar(const REQ_PARKING_CHANGE& req) {
    return AnswerPlayer<RES_PARKING_CHANGE>(req, [&](VtDBUser& user, RES_PARKING_CHANGE& res) {
        // As with music, 0 clears the choice, and other keys must exist in the player's home.
        if (req.FieldObject_UniqueKey != 0 && !FindObject(user, req.FieldObject_UniqueKey).object)
            return INVALID_FIELD_OBJECT;
        user.Profile->ParkingObjectUniqueKey = req.FieldObject_UniqueKey;
        // Assigned after the change, so the game receives the profile with the new car.
        res.dbProfile = user.Profile;
        return SUCCESS;
    });
}

// The handlers are local to this file, so this list is the only way for others to reach them. A
// new handler has to be added here.
const LocalRules rules{TakeHeart, Eat, ClearPlate, LockDishes, UnlockDishes, InviteGuest, ChooseMusic, ChooseCar};

}  // namespace
