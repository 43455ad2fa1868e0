// Villagers who are invited to the player's dishes.
#include "core/time/VtTimeSystem.h"
#include "data/text/VtString.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/characters/VtNPCManager.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/grid/VtFieldDepthChecker.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/items/CDInventory.h"
#include "game/items/VtUIWindowItemInfo.h"
#include "game/player/CDGFInfo.h"
#include "game/player/CDHome.h"
#include "game/player/Wallets.h"
#include "game/quest/board/CDInviteNPC.h"
#include "game/server/IsLive.h"
#include "game/server/OnSuccess.h"
#include "game/server/VtDisplayResultInfo.h"
#include "game/social/food/VtRequestFood.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/data/DBC_NpcInviteScriptTable.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/farming.h"
#include "generated/net/localhome.h"
#include "generated/net/packets.h"
#include "generated/net/player.h"
#include "ui/window/VtUIMode.h"

namespace {

using Plate = std::shared_ptr<CDFieldObject>;
using Display = std::shared_ptr<VtDisplayResultInfo>;

// Binds the dish's data again to the object on the field that has its unique key, then renews the
// balloons. In a friend's home the balloons are left alone, because they would be built from the
// player's own current field and not from the one on the screen.
void ShowServings(CDUser& me, const Plate& plate) {
    ObjectManager* objects = ObjectManager::instance.Get();
    if (!objects) return;
    objects->ApplyContextDataByFieldObjectUniqueKey(plate->FieldObject_UniqueKey(), plate);
    VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get();
    if (balloons && !objects->isFriendHome())
        balloons->SettingFieldObjectBalloon(me.Home->CurrentField(), false, false);
}

// Shows the invited villager at the dish. On leaving, the villager gives the player the rewards.
void ReceiveGuest(const CDUser& me, int32_t npcId, const Plate& plate, Display thanks) {
    // The line depends on the villager's GF level, so the reply's GF changes have to be in GFInfo
    // before this call. Both callers see to that.
    const Row<DBC_NpcInviteScriptTable> line =
        CDInviteNPC::GetNpcInviteScripte(npcId, me.GFInfo->GetGFLevelByNPCId(npcId));
    const ObjectManager* objects = ObjectManager::instance.Get();
    VtPlacementObject* place = objects ? objects->GetFurnitureByClientKey(plate->FieldObject_ClientKey) : nullptr;
    // npcs stays null if there is no line for the villager or the dish has no object on the field.
    // Then no guest appears, but the rewards are already stored, since the callers did that first.
    VtNPCManager* npcs = line && place ? VtNPCManager::Get() : nullptr;
    if (!npcs) return;
    // The callback holds its own reference to the rewards, because they are played only when the
    // villager leaves, after the response handler has returned.
    npcs->SpawnNPC(npcId, line->AnimName, VtString::GetWithFormat(line->GetNpcScript()), *place,
                   {[thanks](const glm::vec3& from) { thanks->Play(true, from); }});
    using Depth = VtFieldDepthChecker;
    Depth::SettingDepth(Depth::Field | Depth::CalculateLayerKind);
}

// Applies a successful reply of the live service: first the player's money, items and GF records,
// then the dish, and last the guest, whose line depends on those records.
void TakeMeal(CDUser& me, const InviteNpcFoodRes& res, const Plate& plate) {
    TallyPlayManager::Instance().TPStashWarehouse_InviteNPCFood(res);
    const auto thanks = std::make_shared<VtDisplayResultInfo>();
    thanks->SetReward(res);
    SetWallet(me, res.money);
    me.Inventory->SetByModifiedInfo(res.modifiedInventoryStackItems.Get());
    me.GFInfo->SetByNimbo(res.modifiedNpcGfInfos);
    me.LateUpdateInfo();
    // With a new piece and a remainCount of 2, the dish gets the eater and the count 2. With only
    // an invitation record, the count becomes 2 and the eaters stay. With neither, the dish is
    // left as it was.
    if (res.newAtePiece)
        plate->SetFoodInfo(res.newAtePiece->eaterId, "", "", res.remainCount);
    else if (res.userInviteNpcFood)  // an empty reply must not reset the count
        plate->RemainCount = res.remainCount;
    // Has to follow the change of the count, so that the field and the balloons are given the new
    // number of servings.
    ShowServings(me, plate);
    if (!res.userInviteNpcFood) return;
    CDInviteNPC::Get()->SetByDB(*res.userInviteNpcFood);
    ReceiveGuest(me, res.userInviteNpcFood->npcId, plate, thanks);
}

// Returns PassThrough for the results that are dealt with here, and NextExecute for the others and
// when there is no user to apply the reply to.
eCommonResponse OnResInviteNPCFood_Nimbo(Ref_CmdResult cmdResult, const InviteNpcFoodRes& res, const Plate& plate) {
    CDUser* me = CDUser::Mine();
    if (!me) return eCommonResponse::NextExecute;
    if (cmdResult == Ref_CmdResult::SUCCESS) {
        TakeMeal(*me, res, plate);
        return eCommonResponse::PassThrough;
    }
    // Both results say that nothing is left on the dish, so the count held here was out of date.
    // It is set to 0 and shown, or the dish would go on offering servings.
    if (cmdResult != Ref_CmdResult::NOT_REMAINED_COUNT && cmdResult != Ref_CmdResult::NO_REMAINED_FOOD)
        return eCommonResponse::NextExecute;
    VtString::MsgBox(Ref_MessageBox::InviteNpcFood_Invite_Failed);
    plate->RemainCount = 0;
    ShowServings(*me, plate);
    return eCommonResponse::PassThrough;
}

// Does the work of TakeMeal when IsLive() is false. This reply brings the GF gain as an amount to
// add, whereas the live one brings the changed records.
void OnResInviteNPCFood_Client(CDUser& me, const RES_INVITENPCFOOD& res, Plate plate) {
    const auto thanks = std::make_shared<VtDisplayResultInfo>();
    thanks->SetReward(res);
    me.Inventory->SetByModifiedInfo(res.m_modifiedInfo.Get(), me.PostBox.get());
    me.GFInfo->AddGFExp(res.m_npcID, res.m_gfExp);
    // The reply knows the guest by number, but the dish records eaters by player id, so the id is
    // looked up. A guest without a row is recorded with an empty id.
    const Row<DBC_NpcData> guest = DBC_NpcData::GetData(res.m_npcID, true);
    plate->SetFoodInfo(guest ? guest->NpcPlayerId : "", "", "", res.m_remainCount);
    ShowServings(me, plate);
    CDInviteNPC::Get()->SetByDB(UserInviteNpcFood{.npcId = res.m_npcID, .releaseCoolTime = res.m_releaseTime});
    // A negative number means that there is no guest to show; 0 is still a valid one. Everything
    // else in the reply has been stored by now.
    if (res.m_npcID >= 0) ReceiveGuest(me, res.m_npcID, plate, thanks);
}

void OnResBuyInviteNpcFoodCoolTime_Nimbo(CDUser& me, const BuyInviteNpcFoodCoolTimeRes& res) {
    // SetWallet stores the new money and returns the difference, which the tally needs.
    const UserMoney change = SetWallet(me, res.money);
    TallyPlayManager::Instance().TPStashWarehouse_ClearFoodCooltime(res, change);
    if (res.userInviteNpcFood) CDInviteNPC::Get()->SetByDB(*res.userInviteNpcFood);
    // Comes after the new invitation record is stored, so that an open window can pick its state
    // from it.
    if (VtUIWindowItemInfo* info = VtUIMode::WindowItemInfo().IfShown()) info->SetSubState();
}

}  // namespace

// The plate is taken by value and copied into the response handler, so it stays alive during the
// wait even if the home drops it.
Routine VtRequest::_InviteNpcFood(int32_t npcId, std::shared_ptr<CDFieldObject> plate) {
    PacketWait wait(eVtLock::_InviteNPCFood);
    if (IsLive()) {
        InviteNpcFoodReq req;
        req.npcId = npcId;
        req.fieldObjectId = plate->FieldObject_UniqueKey();
        co_await VtNetwork::RequestNimbo(req, [plate](Ref_CmdResult cmdResult, InviteNpcFoodRes& res) {
            return OnResInviteNPCFood_Nimbo(cmdResult, res, plate);
        });
    } else {
        REQ_INVITENPCFOOD req;
        req.m_npcID = npcId;
        req.m_fieldObject_UniqueKey = plate->FieldObject_UniqueKey();
        co_await VtNetwork::Request(req, OnSuccessOrOffline(OnResInviteNPCFood_Client, plate));
    }
}

Routine VtRequest::_BuyInviteNpcFoodCoolTime() {
    PacketWait wait(eVtLock::_BuyInviteNPCFood);
    BuyInviteNpcFoodCoolTimeReq req;
    req.clientCurrentTime = VtTimeSystem::UtcNow().ToUnixMilliseconds();
    if (RequireServer()) co_await VtNetwork::RequestNimbo(req, OnSuccess(OnResBuyInviteNpcFoodCoolTime_Nimbo));
}
