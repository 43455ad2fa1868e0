// The local server's answers about pets.
#include "game/devtools/localdb/LocalInventory.h"
#include "game/devtools/localdb/LocalMails.h"
#include "game/devtools/localdb/LocalPets.h"
#include "game/devtools/localserver/LocalAnswer.h"
#include "game/devtools/localserver/LocalRules.h"
#include "generated/data/DBC_PetData.h"
#include "generated/enums/Ref_MailBox.h"
#include "generated/enums/Ref_StepType.h"

using namespace LocalDB;

namespace {

// Puts the pet's changed record into the reply, if there is such a pet.
template <class RES>
void Show(const VtDBUser& user, int64_t petUid, RES& res) {
    // The handlers call this after their action and whatever its result, so the reply shows the
    // pet as it is then. For an unknown pet, the field isn't touched.
    if (const VtDBPet* pet = user.PetHouse->PetDic.Find(petUid)) res.changedUserPetInfo = *pet;
}

VtCmdResult LureWithFood(const REQ_PUT_FOOD& req) {
    return AnswerPlayer<RES_PUT_FOOD>(req, [&](VtDBUser& user, RES_PUT_FOOD& res) {
        // The food is used up before PutFood runs, and isn't given back here if PutFood reports a
        // failure. Without the food, the pet house isn't touched.
        if (!SubtractItem(*user.Inventory, req.foodItemId)) return RES_PUT_FOOD_eResult::NotFoundPetFoodItemData;
        const auto result = PutFood(*user.PetHouse, req.foodItemId);
        // Read after PutFood, so that the reply describes the guest as that call left it.
        const VtDBTammingPet& guest = *user.PetHouse->TammingPetInfo;
        res.foodItemId = req.foodItemId;
        res.grade = guest.PetGrade;
        res.petId = guest.PetId;
        res.buffId = guest.PetBuffId;
        res.isSuccess = guest.isSucces;
        return result;
    });
}

VtCmdResult Catch(const REQ_CATCH_PET& req) {
    return AnswerPlayer<RES_CATCH_PET>(req, [&](VtDBUser& user, RES_CATCH_PET& res) {
        VtDBPetHouse& house = *user.PetHouse;
        const auto result = CatchPet(house, req.petId, req.buffId);
        // A failed catch returns early, with no pet in the reply and no deed.
        if (result != RES_CATCH_PET_eResult::Success) return result;
        // Relies on a successful CatchPet having stored the pet in PetDic under TempPetUid, since
        // the result of Find isn't tested.
        res.tempUserPetInfo = *house.PetDic.Find(house.TempPetUid);
        NoteDeed(user, res, Ref_StepType::PET_CATCH, req.petId);
        // Counts the same catch a second time by grade, which is possible only if the pet has a
        // data row.
        if (const Row<DBC_PetData> pet = DBC_PetData::GetData(req.petId, false))
            NoteDeed(user, res, Ref_StepType::PET_CATCH_BY_GRADE, pet->PetGrade);
        return result;
    });
}

// KeepPet fills a map, because one request can report changes to more than one pet. Equip answers
// in the same way.
VtCmdResult Keep(const REQ_KEEP_PET& req) {
    return AnswerPlayer<RES_KEEP_PET>(req, [&](VtDBUser& user, RES_KEEP_PET& res) {
        return KeepPet(*user.PetHouse, req.petUid, req.isEquip, res.changedUserPetInfoMap);
    });
}

// Releases a pet, and mails the player the items that the pet leaves behind.
VtCmdResult Release(const REQ_RELEASE_PET& req) {
    return AnswerPlayer<RES_RELEASE_PET>(req, [&](VtDBUser& user, RES_RELEASE_PET& res) {
        // Both maps start out empty before ReleasePet gets them to fill, so they are set in the
        // reply even if the release is refused.
        res.defaultRewardItemMap = res.rewardRareItemMap = ItemCounts::Empty();
        res.removedPetUid = req.petUid;
        const auto result =
            ReleasePet(*user.PetHouse, req.petUid, res.removedPetId, res.defaultRewardItemMap, res.rewardRareItemMap);
        // Nothing is mailed unless the pet was really released.
        if (result != RES_RELEASE_PET_eResult::Success) return result;
        // Adds one post per item id, with the whole count in it. Two default items and one rare
        // item make three posts, and the reason tells the two kinds apart.
        const auto mail = [&user](const ItemCounts& rewards, Ref_MailBox reason) {
            for (const auto& [itemId, count] : rewards) {
                VtDBItem stack;
                stack.Item_ID = itemId;
                AddPost(*user.PostBox, reason, stack, count);
            }
        };
        mail(res.defaultRewardItemMap, Ref_MailBox::PetReward_DefaultItem);
        mail(res.rewardRareItemMap, Ref_MailBox::PetReward_RareItem);
        return result;
    });
}

VtCmdResult Stroke(const REQ_DO_DEFAULT_ACTION& req) {
    return AnswerPlayer<RES_DO_DEFAULT_ACTION>(req, [&](VtDBUser& user, RES_DO_DEFAULT_ACTION& res) {
        const auto result = DoDefaultAction(*user.PetHouse, req.petUid, req.foodPresetId);
        Show(user, req.petUid, res);
        return result;
    });
}

VtCmdResult Feed(const REQ_GIVE_FOOD& req) {
    return AnswerPlayer<RES_GIVE_FOOD>(req, [&](VtDBUser& user, RES_GIVE_FOOD& res) {
        // The food is taken first, so without it GiveFood isn't called and the pet stays as it
        // was.
        if (!SubtractItem(*user.Inventory, req.foodItemId)) return RES_GIVE_FOOD_eResult::InvalidFoodItemId;
        const auto result = GiveFood(*user.PetHouse, req.petUid, req.foodItemId);
        res.foodItemId = req.foodItemId;
        Show(user, req.petUid, res);
        NoteDeed(user, res, Ref_StepType::PET_FOOD_COUNT, req.foodItemId);
        return result;
    });
}

VtCmdResult FeedSeveral(const REQ_GIVE_FOODS& req) {
    return AnswerPlayer<RES_GIVE_FOODS>(req, [&](VtDBUser& user, RES_GIVE_FOODS& res) {
        // Each pet needs one portion, and all are taken in one step: three pets need 3. If the bag
        // has fewer, the request is refused before any pet is fed. An empty list is refused too,
        // so SubtractItem is never called with 0.
        const auto count = int32_t(req.petUids.size());
        if (count < 1 || !SubtractItem(*user.Inventory, req.foodItemId, count))
            return RES_GIVE_FOODS_eResult::InvalidFoodItemId;
        const auto result = GiveFoods(*user.PetHouse, req.petUids, req.foodItemId);
        res.foodItemId = req.foodItemId;
        // Ids without a pet are left out, so this list can be shorter than the request's.
        for (const int64_t petUid : req.petUids)
            if (const VtDBPet* pet = user.PetHouse->PetDic.Find(petUid)) res.changedUserPetInfoList.push_back(*pet);
        NoteDeed(user, res, Ref_StepType::PET_FOOD_COUNT, req.foodItemId, count);
        return result;
    });
}

VtCmdResult EndAppetite(const REQ_PASS_PET_FOOD_COOL_TIME& req) {
    return AnswerPlayer<RES_PASS_PET_FOOD_COOL_TIME>(req, [&](VtDBUser& user, RES_PASS_PET_FOOD_COOL_TIME& res) {
        // Gets the whole user and not just the pet house, as do the calls in Evolve, Rename and
        // Expand.
        const auto result = PassPetFoodCoolTime(user, req.petUid);
        Show(user, req.petUid, res);
        return result;
    });
}

VtCmdResult Evolve(const REQ_EVOLVE_PET& req) {
    return AnswerPlayer<RES_EVOLVE_PET>(req, [&](VtDBUser& user, RES_EVOLVE_PET& res) {
        const auto result = EvolvePet(user, req.petUid, req.nextEvId);
        Show(user, req.petUid, res);
        return result;
    });
}

VtCmdResult Rename(const REQ_CHANGE_PET_NAME& req) {
    return AnswerPlayer<RES_CHANGE_PET_NAME>(req, [&](VtDBUser& user, RES_CHANGE_PET_NAME& res) {
        const auto result = ChangePetName(user, req.petUid, req.isFree, req.petName);
        Show(user, req.petUid, res);
        return result;
    });
}

VtCmdResult Expand(const REQ_EXPEND_PET_HOUSE& req) {
    return AnswerPlayer<RES_EXPEND_PET_HOUSE>(req, [&](VtDBUser& user, RES_EXPEND_PET_HOUSE& res) {
        // Has to be read before ExpendPetHouse, which may change it. If that call changes nothing,
        // the reply has the same id before and after.
        res.beforePetHouseId = user.PetHouse->PetHouseId;
        const auto result = ExpendPetHouse(user, req.nextPetHouseId);
        res.afterPetHouseId = user.PetHouse->PetHouseId;
        return result;
    });
}

VtCmdResult Equip(const REQ_EQUIP_PET& req) {
    return AnswerPlayer<RES_EQUIP_PET>(req, [&](VtDBUser& user, RES_EQUIP_PET& res) {
        return EquipPet(*user.PetHouse, req.petUid, req.isEquip, res.changedUserPetInfoMap);
    });
}

// Lock and Unlock are separate requests that each set one direction, so the client says which
// state it wants and doesn't toggle.
VtCmdResult Lock(const REQ_LOCK_PET& req) {
    return AnswerPlayer<RES_LOCK_PET>(req, [&](VtDBUser& user, RES_LOCK_PET& res) {
        const auto result = LockPet(*user.PetHouse, req.petUid);
        Show(user, req.petUid, res);
        return result;
    });
}

VtCmdResult Unlock(const REQ_UN_LOCK_PET& req) {
    return AnswerPlayer<RES_UN_LOCK_PET>(req, [&](VtDBUser& user, RES_UN_LOCK_PET& res) {
        const auto result = UnLockPet(*user.PetHouse, req.petUid);
        Show(user, req.petUid, res);
        return result;
    });
}

VtCmdResult TakeFinds(const REQ_CONFIRM_EXPLORE_PET& req) {
    return AnswerPlayer<RES_CONFIRM_EXPLORE_PET>(req, [&](VtDBUser& user, RES_CONFIRM_EXPLORE_PET& res) {
        // Starts out empty, so that the reply has a map, and the loop below has nothing to add, if
        // ConfirmExplorePet finds nothing.
        res.rewardItemInfo = ItemCounts::Empty();
        const auto result = ConfirmExplorePet(*user.PetHouse, req.petUid, res.rewardItemInfo);
        // The finds go straight into the bag, unlike the items from Release, which are mailed.
        for (const auto& [itemId, count] : res.rewardItemInfo) AddItemToInventory(user, itemId, count);
        Show(user, req.petUid, res);
        return result;
    });
}

// Built at program start. The handlers are local to this file, so one that is missing from this
// list can't be reached by any request.
const LocalRules rules{LureWithFood, Catch,  Keep,   Release, Stroke, Feed,   FeedSeveral, EndAppetite,
                       Evolve,       Rename, Expand, Equip,   Lock,   Unlock, TakeFinds};

}  // namespace
