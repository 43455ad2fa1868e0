/*
 * Sends the two requests that open a box and handles both replies with one template. On success
 * the box windows close before the reward window gets the contents. Each routine holds its
 * PacketWait until it ends, and sends nothing if RequireServer() returns false.
 */
#include "game/items/boxes/VtRequestBox.h"

#include "game/items/boxes/VtUIWindowTreasureBoxSelect.h"
#include "game/server/IsLive.h"
#include "game/server/RequestRules.h"
#include "game/tutorial/VtUIWindowTutorialReward.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/net/items.h"
#include "net/PacketWait.h"
#include "net/VtNetwork.h"
#include "ui/window/VtUIMode.h"

namespace {

// If the server refuses to open a treasure box, the game shows no message. The common handler deals with all other
// failures.
bool IsKeptSilent(Ref_CmdResult cmdResult) {
    // A session failure isn't kept silent, even if it also counts as a refusal.
    return VtRequest::IsRefusal(cmdResult) && !VtRequest::IsSessionFailure(cmdResult);
}

template <class RES>
eCommonResponse OnRes_OpenBox_Nimbo(Ref_CmdResult cmdResult, RES& res) {
    // Any failure returns here, so the box windows stay open.
    if (cmdResult != Ref_CmdResult::SUCCESS)
        return IsKeptSilent(cmdResult) ? eCommonResponse::PassThrough : eCommonResponse::NextExecute;
    VtUIWindow::CloseWindow(VtUIMode::WindowTreaseurSelectConfirm().IfShown());
    VtUIWindow::CloseWindow(VtUIMode::WindowTreaseurSelectBox().IfShown());
    VtUIWindow::CloseWindow(VtUIMode::WindowTreaseurBox().IfShown());
    // The response type alone tells the reward window whether the player chose the items: the last
    // argument is true for SelectBoxRes and false for OpenRandomBoxRes.
    if (VtUIWindowTutorialReward* window = VtUIMode::WindowTutorialReward())
        window->ShowTreasureBoxReward(res.givenRewards, res.modifiedStackItems.Get(),
                                      res.modifiedUserDressroomItems.Get(), std::is_same_v<RES, SelectBoxRes>);
    return eCommonResponse::PassThrough;
}

}  // namespace

Routine VtRequest::OpenRandomBox(int32_t boxItemId) {
    PacketWait wait(eVtLock::_GetSaleGroup);
    OpenRandomBoxReq req;
    req.boxItemId = boxItemId;
    if (RequireServer()) co_await VtNetwork::RequestNimbo(req, OnRes_OpenBox_Nimbo<OpenRandomBoxRes>);
}

Routine VtRequest::OpenSelectBox(int32_t boxItemId, List<int32_t> selectItemIdList) {
    PacketWait wait(eVtLock::_GetSaleGroup);
    SelectBoxReq req;
    req.boxItemId = boxItemId;
    req.selectItemIdList = selectItemIdList;
    if (RequireServer()) co_await VtNetwork::RequestNimbo(req, OnRes_OpenBox_Nimbo<SelectBoxRes>);
}
