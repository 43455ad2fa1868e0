/*
 * Sends craft and reform requests, and holds back their replies until the progress bar has run.
 * _MakeItem and _Request_Reform choose the request type, and _Work sends it with a handler from
 * KeepIn. The handler and _Work share a KeptReply: the handler fills it on success, and _Work
 * reads it after the wait and passes it to the `apply` function of the caller. Each `apply` fills
 * the result window first and then updates the player's data.
 */
#include "game/craft/VtRequestCraft.h"

#include "game/analytics/TallyPlayManager.h"
#include "game/characters/VtNPCManager.h"
#include "game/craft/reform/CDReformDetailSlot.h"
#include "game/craft/VtUIWindowCraftingDetail.h"
#include "game/craft/VtUIWindowCraftingLoading.h"
#include "game/craft/VtUIWindowCraftingResult.h"
#include "game/field/objects/ObjectManager.h"
#include "game/hud/CDLevelUpResult.h"
#include "game/items/ItemsChanged.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/server/IsLive.h"
#include "game/server/RequestRules.h"
#include "generated/data/DBC_CraftingData.h"
#include "generated/data/DBC_ReformItemData.h"
#include "generated/net/dbplayer.h"
#include "generated/net/developer.h"
#include "generated/net/field.h"
#include "generated/net/guild.h"
#include "generated/net/localitems.h"
#include "generated/net/player.h"
#include "generated/net/reward.h"
#include "net/VtNetFunction.h"
#include "net/VtNetwork.h"
#include "ui/window/VtUIMode.h"

namespace {

// Stores the server's reply until the progress bar is full. Level-ups are stored, too, and shown after the result.
template <class RES>
struct KeptReply {
    // Stays empty unless the request succeeds; _Work uses this to tell success from failure.
    std::optional<RES> res;
    List<LevelUpInfo> levelUps;
    // Filled only from reply types that have a LevelUpInfo member; otherwise it keeps its initial
    // value.
    Box<ResLevelUpInfo> developerLevelUp;
};

// Makes a handler that stores the server's reply in `kept`. CopyTo converts the reply if `kept` has another type.
template <class RES, class Kept>
VtNimboEvent<RES> KeepIn(std::shared_ptr<KeptReply<Kept>> kept) {
    // The handler holds its own share of `kept`, so the storage lives as long as either the
    // handler or the routine needs it.
    return [kept](Ref_CmdResult cmdResult, RES& res, const Res_NimboSubInfo* subInfo) {
        // Both early returns leave `kept->res` empty, so _Work shows no result.
        if (VtRequest::IsConnectionFailure(cmdResult)) return eCommonResponse::PassThrough;
        if (cmdResult != Ref_CmdResult::SUCCESS) return eCommonResponse::NextExecute;
        kept->levelUps = CDLevelUpResult::Take(subInfo);
        // Moves the level-up out of the reply, so code that reads `res` after this handler finds
        // none there.
        if constexpr (requires { res.LevelUpInfo; }) kept->developerLevelUp = std::exchange(res.LevelUpInfo, {});
        VtNetFunction::CopyTo(kept->res.emplace(), res);
        // Set as soon as the reply arrives, without waiting for the progress bar.
        if (VtNPCManager::IsInstancing()) VtNPCManager::Get()->hasCraftComplete = true;
        return eCommonResponse::PassThrough;
    };
}

// Shows the progress window during a request. Calls `apply` with the reply when the bar is full.
template <class Kept, class REQ, class Apply>
Routine _Work(Row<DBC_CraftingData> recipe, REQ req, Apply apply) {
    // The parameters are taken by value because the routine is suspended during the request, and
    // references to a caller's locals could dangle by the time it resumes.
    const auto kept = std::make_shared<KeptReply<Kept>>();
    if (VtUIWindowCraftingLoading* progress = VtUIMode::WindowCraftingLoading())
        progress->ShowCraftingLoadingWindow(recipe);
    // Requests derived from Req_Nimbo go through a different network call. The choice is made at
    // compile time from the type of the request.
    if constexpr (std::is_base_of_v<Req_Nimbo, REQ>)
        co_await VtNetwork::RequestNimbo(req, KeepIn<typename REQ::Reply>(kept));
    else
        co_await VtNetwork::Request(req, KeepIn<typename REQ::Reply>(kept));
    // After a failure there is nothing to show, so the bar isn't waited for.
    if (kept->res) co_await VtUIWindowCraftingLoading::_Finish();

    // Looked up after the waits rather than before, since the user could have changed or gone in
    // the meantime.
    CDUser* me = CDUser::Mine();
    VtUIWindowCraftingResult* result = kept->res ? VtUIMode::WindowCraftingResult().Get() : nullptr;
    // A failed request ends here, because `result` is null without a reply.
    if (!me || !result) co_return VtUIWindowCraftingLoading::Close();
    apply(*me, *result, *kept);
    // Has to follow `apply`, which changes the player's data that the UI shows.
    VtUtil::UpdateUIByChange();
    // Updates the crafting list. After a reform, the result window does this when it closes.
    if (VtUIWindowCraftingDetail* list = recipe->IsReform ? nullptr : VtUIMode::WindowCraftingDetail().Get())
        list->UpdateCraftingDetailList();
}

// Fills the result window before the player's experience changes, since the window shows how much is gained.
void Res_MakeItemProcess(CDUser& me, VtUIWindowCraftingResult& result, const KeptReply<CraftItemRes>& reply,
                         const CraftOrder& order) {
    // Worked out before the player is updated below, while the profile still has the old amounts.
    // Only the report uses it.
    const UserMoney change = me.Profile->GetAdjustValue(reply.res->money);
    result.SetCraftingResultWindow(*reply.res, reply.levelUps, order.count);
    me.UpdateByCraftingMakeItem_Nimbo(*reply.res);
    // Crafts on a Square field are reported through a separate call; all other fields share the
    // second one.
    if (ObjectManager::GetCurFieldType() == FieldType::Square)
        TallyPlayManager::Instance().TPStashSquare_ItemMake(order.report, change);
    else
        TallyPlayManager::Instance().TPStashWork_Crafting(order.report, change);
}

// Used when IsLive() is false. It returns the routine of _Work without waiting itself; that is
// fine for the local `req`, because _Work keeps its own copy. Level-ups come from developerLevelUp
// here, not from the `levelUps` list.
Routine _MakeItem_Client(Row<DBC_CraftingData> recipe, int32_t count) {
    REQ_CRAFTING_MAKEITEM req;
    req.MakeCraftingID = recipe->CraftId;
    req.MakeItemCount = count;
    return _Work<RES_CRAFTING_MAKEITEM>(
        recipe, req, [count](CDUser& me, VtUIWindowCraftingResult& result, const auto& reply) {
            result.SetCraftingResultWindow(*reply.res, reply.developerLevelUp.Get(), count);
            me.UpdateByCraftingMakeItem_Client(*reply.res);
        });
}

}  // namespace

// Picks one of three requests: the client one if IsLive() is false, CraftItemReq on a Velmora
// field, and CraftItemVisitedReq on any other field. Only CraftItemReq carries the key of the
// workbench, so workbenchKey has no effect in the other two cases.
Routine VtRequest::_MakeItem(CraftOrder order) {
    // Copies the order, since this runs only after the reply has come and the bar is full.
    const auto apply = [order](CDUser& me, VtUIWindowCraftingResult& result, const KeptReply<CraftItemRes>& reply) {
        Res_MakeItemProcess(me, result, reply, order);
    };
    if (!IsLive()) {
        co_await _MakeItem_Client(order.recipe, order.count);
    } else if (ObjectManager::GetCurFieldType() == FieldType::Velmora) {
        CraftItemReq req;
        req.fieldObjectId = order.workbenchKey;
        req.craftingId = order.recipe->CraftId;
        req.count = order.count;
        co_await _Work<CraftItemRes>(order.recipe, req, apply);
    } else {
        CraftItemVisitedReq req;
        req.craftingId = order.recipe->CraftId;
        req.count = order.count;
        // The reply is stored as a CraftItemRes here, too, with CopyTo bridging the types, so both
        // live requests can share `apply`.
        co_await _Work<CraftItemRes>(order.recipe, req, apply);
    }
}

Routine VtRequest::_Request_Reform(std::shared_ptr<CDReformDetailSlot> entry) {
    // Capturing the shared pointer keeps the entry alive until the result is shown, even if the
    // list it came from is rebuilt during the wait.
    const auto apply = [entry](CDUser& me, VtUIWindowCraftingResult& result, const KeptReply<ReformItemRes>& reply) {
        result.SetReformResultWindow(*reply.res, reply.levelUps, *entry);
        me.UpdateByReformMakeItem_Nimbo(*reply.res);
    };
    if (!IsLive()) {
        // Without a live server, a reform is sent as one ordinary craft of the entry's recipe.
        REQ_CRAFTING_MAKEITEM req;
        req.MakeCraftingID = entry->dbcCraftingData->CraftId;
        req.MakeItemCount = 1;
        co_await _Work<RES_CRAFTING_MAKEITEM>(entry->dbcCraftingData, req,
                                              [entry](CDUser& me, VtUIWindowCraftingResult& result, const auto& reply) {
                                                  // This reply is of the crafting type, so the reform
                                                  // result for the window is built by hand. Only the
                                                  // new item's id is filled in, from the entry's
                                                  // reform data, and the list of level-ups is empty.
                                                  ReformItemRes reformed;
                                                  reformed.newItemId = entry->dbcReformData->ItemId;
                                                  result.SetReformResultWindow(reformed, {}, *entry);
                                                  me.UpdateByCraftingMakeItem_Client(*reply.res);
                                              });
    } else {
        // The live request names the entry by its list id and sends no recipe id. The recipe
        // passed to _Work serves the progress window and the check for a reform.
        ReformItemReq req;
        req.itemId = entry->GetListId();
        co_await _Work<ReformItemRes>(entry->dbcCraftingData, req, apply);
    }
}
