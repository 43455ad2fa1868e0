// The local server's answers about the request board.
#include "core/settings/VtServerConstants.h"
#include "data/rules/RequestTerms.h"
#include "game/devtools/localdb/LocalBoard.h"
#include "game/devtools/localdb/LocalFriends.h"
#include "game/devtools/localdb/LocalPlayer.h"
#include "game/devtools/localdb/LocalQuests.h"
#include "game/devtools/localdb/LocalWallet.h"
#include "game/devtools/localserver/LocalAnswer.h"
#include "game/devtools/localserver/LocalRules.h"
#include "game/player/Saturate.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eOtherRequestState.h"
#include "generated/enums/eRequestType.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_StepType.h"
#include "generated/net/localprogress.h"

using namespace LocalDB;

namespace {

using enum Ref_CmdResult;

// Tells the game of a request that is now on the board, and of the friend who has made it.
template <class RES>
void Show(VtDBUser& user, const VtDBRequestItem* request, RES& res) {
    // Lets callers pass on the result of FindRequest or AddNewRequest without testing it. The
    // reply then simply has no request to add.
    if (!request) return;
    res.AddRequestItem = *request;
    if (std::optional<VtFriendInfo> owner = GetFriendInfo(user, request->UserId)) res.AddFriendInfo = std::move(*owner);
}

VtCmdResult ListRequests(const REQ_REQUEST_LIST& req) {
    return AnswerPlayer<RES_REQUEST_LIST>(req, [](VtDBUser& user, RES_REQUEST_LIST& res) {
        // Comes before the board is put into the reply and the friends are looked up, so that both
        // show the board as this check leaves it.
        CheckRequestItems(user, false);
        res.dbRequest = user.Request;
        res.FriendInfoDict = GetRequestFriendInfo(user);
        return SUCCESS;
    });
}

VtCmdResult SignUpRequest(const REQ_REQUEST_SIGNUP& req) {
    return AnswerPlayer<RES_REQUEST_SIGNUP>(req, [&](VtDBUser& user, RES_REQUEST_SIGNUP& res) {
        const VtServerConstants& constants = VtServerConstants::Get();
        const Row<DBC_ItemData> item = DBC_ItemData::GetData(req.ItemId, false);
        // The lower limit also protects the division by ItemCount below, which relies on
        // REQUEST_MIN_COUNT being at least 1.
        if (!item || !item->IsTrade || !item->IsShow || req.ItemCount < constants.REQUEST_MIN_COUNT() ||
            req.ItemCount > constants.REQUEST_MAX_COUNT())
            return REQUEST_INVALID_CONTENTS;
        // The player can have only one request of their own on the board at a time.
        if (FindMyRequestItem(*user.Request)) return SOCIAL_OVER_MAX_SLOT_SIZE;
        // Integer division rounds down: a reward of 1000 for 3 items gives a unit price of 333.
        // The minimum and the fee go by this rounded price, but the player pays the full 1000.
        const int32_t unitPrice = req.RewardValue / req.ItemCount;
        if (unitPrice < RequestTerms::GetPriceRange(*item, req.ItemCount, user.Profile->Gold).minimum)
            return SOCIAL_INVALID_REQUEST_ITEM_PRICE;
        const int64_t fee = RequestTerms::GetFee(*item, req.ItemCount, unitPrice);
        // The fee is 64 bits wide, so the sum is too: 2,000,000,000 plus 200,000,000 doesn't wrap
        // around. It is narrowed only for the reply.
        if (!PayIfNotFree(*user.Profile, Ref_PriceType::GOLD, req.RewardValue + fee)) return NOT_ENOUGH_PRICE;
        const VtDBRequestItem* added =
            AddRequest(user, req.ItemId, req.ItemCount, req.RewardValue, SaturateToInt32(fee));
        // The gold has already been taken at this point. Returning an error gives it back, because
        // the changed record isn't saved.
        if (!added) return REQUEST_INVALID_CONTENTS;
        res.AddRequestItem = *added;
        res.PriceType = Ref_PriceType::GOLD;
        res.PriceValue = SaturateToInt32(req.RewardValue + fee);
        // The first deed counts the request once, the second counts the items asked for. A request
        // for 5 items counts as 1 and as 5.
        NoteDeed(user, res, Ref_StepType::REQUEST_ASK, req.ItemId);
        NoteDeed(user, res, Ref_StepType::REQUEST_ASK_ITEM, req.ItemId, req.ItemCount);
        return SUCCESS;
    });
}

// Fulfils a request, and puts another one in its place. If the request was no longer open, the reply has IsAlreadyDone.
VtCmdResult AcceptRequest(const REQ_REQUEST_ACCEPT& req) {
    // Goes through the steps of AnswerPlayer by hand, so a change to the order there has to be
    // repeated here. Unlike AnswerPlayer, it sets Profile and LevelInfo in the reply even if they
    // are already filled.
    std::optional<VtDBUser> user = VtNetFunction::GetUserInfo(req.userId, true);
    if (!user) return VtCmdResult(Ref_CmdResult::DB_USER_FIND_FAILED);
    user->Inventory->ModifiedInfo.Make();
    const int32_t levelBefore = user->LevelInfo->UserLevel;
    RES_REQUEST_ACCEPT res;
    // Has to be asked before RequestAccept and ForgetRequest, which can take the request off the
    // board. If there was no such request, no place has become free, and a repeated message
    // doesn't bring an additional request.
    const bool leavesPlace = FindRequest(*user->Request, req.RequestType, req.RequestUniqueKey);
    const bool isAccepted = RequestAccept(*user, req.RequestType, req.RequestUniqueKey, req.Friend_UserId, res);
    // Being too late is not an error: the stale request is dropped below and the client is told.
    // Only a refusal without IsAlreadyDone ends here, with nothing saved.
    if (!isAccepted && !res.IsAlreadyDone) return VtCmdResult(Ref_CmdResult::INVALID_PARAM);
    if (!isAccepted) ForgetRequest(*user->Request, req.RequestType, req.RequestUniqueKey);
    res.Remove_RequestType = req.RequestType;
    res.Remove_RequestUniqueKey = req.RequestUniqueKey;
    if (isAccepted) {
        const bool isNpc = req.RequestType == eRequestType::Npc;
        NoteDeed(*user, res, Ref_StepType::REQUEST_FINISH);
        // The same request counts a second time by its kind. For a villager's request, NpcId is
        // passed where NoteDeed takes an item id; a friend's request passes 0.
        NoteDeed(*user, res, isNpc ? Ref_StepType::REQUEST_FINISH_NPC : Ref_StepType::REQUEST_FINISH_FRIEND,
                 isNpc ? res.NpcId : 0);
    }
    if (leavesPlace) Show(*user, AddNewRequest(*user, req.RequestType), res);
    FinishAnswer(*user, res, levelBefore);
    // Copied after NoteDeed and FinishAnswer, so that changes they make to the bag are part of the
    // reply.
    res.InventoryModifiedInfo = user->Inventory->ModifiedInfo;
    VtNetFunction::SaveUserInfo(*user, true);
    res.Profile = user->Profile;
    res.LevelInfo = user->LevelInfo;
    return VtCmdResult(std::move(res));
}

// Withdraws the player's own request and refunds its reward, or declines somebody else's request.
VtCmdResult GiveRequestUp(const REQ_REQUEST_GIVEUP& req) {
    return AnswerPlayer<RES_REQUEST_GIVEUP>(req, [&](VtDBUser& user, RES_REQUEST_GIVEUP& res) {
        res.Remove_RequestType = req.RequestType;
        res.Remove_RequestUniqueKey = req.RequestUniqueKey;
        VtDBRequestItem* request = FindRequest(*user.Request, req.RequestType, req.RequestUniqueKey);
        // A request that is already gone counts as success, so that the client can still remove it
        // from its own board.
        res.IsAlreadyDone = !request;
        if (!request) return SUCCESS;
        if (req.RequestType == eRequestType::Me) {
            // Only the reward comes back, not the fee: of 1000 plus a fee of 50, the player gets
            // 1000. The refund comes before Remove, because request points into the dictionary.
            AddGold(*user.Profile, request->RewardValue);
            user.Request->RequestItems[eRequestType::Me].Remove(req.RequestUniqueKey);
            return SUCCESS;
        }
        if (req.RequestType == eRequestType::Npc) {
            // The new request is made before the old one is removed. If none can be made, the old
            // one stays and waits in its place.
            if (VtDBRequestItem* next = AddNewRequest(user, eRequestType::Npc)) {
                const int64_t nextKey = next->UniqueKey;
                // Doesn't call ForgetRequest, which would keep this request off the board for the rest of the day.
                user.Request->RequestItems[eRequestType::Npc].Remove(req.RequestUniqueKey);
                // Found again by its key, since adding and removing entries may leave older
                // pointers into the dictionary invalid.
                request = FindRequest(*user.Request, eRequestType::Npc, nextKey);
            } else {
                request = FindRequest(*user.Request, eRequestType::Npc, req.RequestUniqueKey);
            }
        }
        // The request that now holds the place has to wait: the new one, if a villager's request
        // was replaced, or else the declined one itself.
        request->RequestState = eOtherRequestState::Wait;
        SetWaitEndTime(*request);
        Show(user, request, res);
        return SUCCESS;
    });
}

// Lets the player pay to skip a request's waiting time.
VtCmdResult EndRequestWait(const REQ_REQUEST_PASS_WAIT_TIME& req) {
    return AnswerPlayer<RES_REQUEST_PASS_WAIT_TIME>(req, [&](VtDBUser& user, RES_REQUEST_PASS_WAIT_TIME& res) {
        VtDBRequestItem* request = FindRequest(*user.Request, req.RequestType, req.RequestUniqueKey);
        res.Update_RequestType = req.RequestType;
        res.Update_RequestUniqueKey = req.RequestUniqueKey;
        res.IsPassRequest = request != nullptr;
        // Nothing is charged if the request is gone or isn't waiting. In the second case, the
        // reply shows the request as it is and still says that it was passed.
        if (!request || request->RequestState != eOtherRequestState::Wait) {
            Show(user, request, res);
            return SUCCESS;
        }
        VtDBRequestItem* replacement = nullptr;
        // Checked before payment, so that the player doesn't pay for a friend's request that is
        // then dropped. The check may also supply a replacement.
        if (req.RequestType == eRequestType::Friend && !CheckFriendRequest(user, *request, replacement)) {
            res.IsPassRequest = false;
            ForgetRequest(*user.Request, req.RequestType, req.RequestUniqueKey);
            return SUCCESS;
        }
        if (!PayIfNotFree(*user.Profile, Ref_PriceType::CASH,
                          VtServerConstants::Get().REQUEST_PASS_WAIT_TIME_CASH_PRICE()))
            return NOT_ENOUGH_PRICE;
        if (replacement) {
            // The key is kept because ForgetRequest may invalidate both pointers. The old request
            // goes only once the payment has worked.
            const int64_t nextKey = replacement->UniqueKey;
            ForgetRequest(*user.Request, req.RequestType, req.RequestUniqueKey);
            request = FindRequest(*user.Request, req.RequestType, nextKey);
        }
        request->RequestState = eOtherRequestState::Normal;
        Show(user, request, res);
        return SUCCESS;
    });
}

// The player closes a fulfilled request. Its items have already come by mail, so the server has nothing left to do.
VtCmdResult CloseRequest(const REQ_REQUEST_RECEIVE& req) {
    return AnswerPlayer<RES_REQUEST_RECEIVE>(req, [&](VtDBUser& user, RES_REQUEST_RECEIVE& res) {
        // AcceptRequest takes a fulfilled request off the board, so one that can still be found
        // hasn't been fulfilled and can't be closed.
        if (FindRequest(*user.Request, req.RequestType, req.RequestUniqueKey)) return INVALID_PARAM;
        res.Remove_RequestType = req.RequestType;
        res.Remove_RequestUniqueKey = req.RequestUniqueKey;
        return SUCCESS;
    });
}

const LocalRules rules{ListRequests, SignUpRequest, AcceptRequest, GiveRequestUp, EndRequestWait, CloseRequest};

}  // namespace
