/*
 * Sends the request that starts an upgrade and the one that ends it, each in one of two protocols,
 * chosen by IsLive(). A coroutine first takes a snapshot of the object with its present and next
 * grade, sends the request and waits. OnUpgraded wraps the reply: on success it calls the matching
 * Res_ function with the same snapshot, otherwise it decides how the failure is handled. The Res_
 * functions write the reply into the player's data first, and only then touch balloons and
 * windows.
 */
#include "game/craft/upgrade/VtRequestUpgrade.h"

#include "game/analytics/TallyPlayManager.h"
#include "game/analytics/TPRecords.h"
#include "game/craft/upgrade/VtUIWindowItemUpgradeResult.h"
#include "game/craft/Workbench.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/player/Me.h"
#include "game/server/IsLive.h"
#include "game/server/RequestRules.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/net/field.h"
#include "generated/net/localhome.h"
#include "generated/net/player.h"
#include "net/PacketWait.h"
#include "net/VtNetwork.h"
#include "ui/window/VtUIMode.h"

namespace {

// The grades as they were when the request was made. Once a reply is applied, the object's
// ItemData() may return the new row, so `from` and `to` must not be read from the object again.
struct Upgrade {
    Workbench::Record object;
    Row<DBC_ItemData> from, to;
    Ref_CraftType craftType{};
};

// `to` is null if there is no next grade; callers must test it before they send anything. The
// start request leaves craftType at zero, since only ShowResult reads it.
Upgrade UpgradeOf(Workbench::Record object, Ref_CraftType craftType = {}) {
    // Read before `object` is moved from: the braces below are evaluated from left to right, so
    // the move comes first there.
    const Row<DBC_ItemData> item = object->ItemData();
    return {std::move(object), item, Workbench::GetNextGrade(item), craftType};
}

// Returns a handler for the server's reply. If the request has succeeded, the handler calls `apply`.
template <class RES>
VtNimboEvent<RES> OnUpgraded(void (*apply)(CDUser&, const RES&, const Upgrade&), const Upgrade& upgrade) {
    // The handler captures copies of `apply` and the snapshot, because the reply comes after
    // OnUpgraded has returned.
    return [=](Ref_CmdResult cmdResult, RES& res) {
        // NOT_ENOUGH_PRICE gets its own message only in the live reply that completes an upgrade,
        // where the price is that of the pass. For the other reply types it is an ordinary
        // failure. When not live, a connection failure passes through just as a success does.
        CDUser* me = CDUser::Mine();
        if (cmdResult == Ref_CmdResult::SUCCESS && me)
            apply(*me, res, upgrade);
        else if (std::is_same_v<RES, CompleteUpgradeFieldObjectRes> && cmdResult == Ref_CmdResult::NOT_ENOUGH_PRICE)
            VtUtil::ShowNotEnoughValueMsgBox(upgrade.to->PassPriceType);
        else if (IsLive() || !VtRequest::IsConnectionFailure(cmdResult))
            return eCommonResponse::NextExecute;
        return eCommonResponse::PassThrough;
    };
}

// The balloon panel may be missing; the switch to the Room mode happens all the same.
void ShowProgress(const Upgrade& upgrade) {
    if (VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get())
        balloons->SettingUpgradeProgressBalloon(upgrade.object, false, true);
    VtUIMode::Begin(eVtUIMode::Room, VtUIMode::useWindowTask);
}

void Res_ItemUpgrade_Nimbo(CDUser& me, const BeginUpgradeFieldObjectRes& res, const Upgrade& upgrade) {
    me.UpdateByItemUpgrade(res);
    const DBC_ItemData& next = *upgrade.to;
    TPCraftInfo report;
    report.itemId = report.craftObjItemId = next.ItemId;
    report.itemCount = 1;
    // Stops at the shorter of the two arrays. A material that is listed twice is added up: 2 and 3
    // pieces of one item are reported as 5.
    for (size_t i = 0; i < std::min(next.ReqItemIdArray.size(), next.ReqItemValueArray.size()); ++i)
        report.materialItemID_CountDic[next.ReqItemIdArray[i]] += next.ReqItemValueArray[i];
    TallyPlayManager::Instance().TPStashWork_UpgradeStart(report, next.BuyPriceValue, next.BuyPriceType);
    ShowProgress(upgrade);
}

void Res_ItemUpgrade_Client(CDUser& me, const RES_ITEM_UPGRADE& res, const Upgrade& upgrade) {
    me.UpdateByItemUpgrade(res);
    // Must come before ShowProgress, since the progress balloon counts down to the object's end
    // time.
    upgrade.object->SetUpgradeEndTime(res.GrowthTime);
    ShowProgress(upgrade);
}

// Closes the object's finish balloon by its client key and opens the result window for the new
// grade. Either may be missing without stopping the other.
void ShowResult(const Upgrade& upgrade) {
    if (VtUIPanelFieldBalloon* balloons = VtUIPanelFieldBalloon::instance.Get())
        balloons->CloseBalloon(Ref_BalloonIconType::UPGRADEFINISH, upgrade.object->FieldObject_ClientKey);
    if (VtUIWindowItemUpgradeResult* window = VtUIMode::WindowItemUpgradeResult())
        window->ShowResult(*upgrade.to, upgrade.craftType);
}

// Works out what the player paid from the change in the wallet, where a negative value is money
// spent. The first currency that fell wins, in the order gold, cash, heart. If none fell, the
// table's pass price is reported as cash.
void ReportPass(const DBC_ItemData& item, const UserMoney& change) {
    // Free and paid cash count as one currency: changes of -3 and -2 are reported as 5 cash.
    const int64_t cash = int64_t(change.cashFree) + change.cashPay;
    using Paid = std::pair<Ref_PriceType, int64_t>;
    const auto [currency, amount] = change.gold < 0    ? Paid(Ref_PriceType::GOLD, -change.gold)
                                    : cash < 0         ? Paid(Ref_PriceType::CASH, -cash)
                                    : change.heart < 0 ? Paid(Ref_PriceType::HEART, -int64_t(change.heart))
                                                       : Paid(Ref_PriceType::CASH, item.PassPriceValue);
    TallyPlayManager::Instance().TPStashWork_UpgradePass(item.ItemId, amount, currency);
}

void Res_ItemUpgradeResult_Nimbo(CDUser& me, const CompleteUpgradeFieldObjectRes& res, const Upgrade& upgrade) {
    // Taken before the update below, while the profile still holds the balance from before the
    // payment.
    const UserMoney change = me.Profile->GetAdjustValue(res.money);
    me.UpdateByItemUpgradeResult(res);
    if (res.isPass) ReportPass(*upgrade.from, change);
    TallyPlayManager::Instance().TPStashWork_UpgradeComplete(upgrade.from->ItemId, upgrade.to->ItemId);
    ShowResult(upgrade);
}

void Res_ItemUpgradeResult_Client(CDUser& me, const RES_ITEM_UPGRADE_RESULT& res, const Upgrade& upgrade) {
    me.UpdateByItemUpgradeResult(res);
    ShowResult(upgrade);
}

}  // namespace

Routine VtRequest::_UpgradeItem(std::shared_ptr<CDFieldObject> object) {
    const Upgrade upgrade = UpgradeOf(object);
    if (!upgrade.to) co_return;
    // A local of the coroutine, so it lasts across the co_await until the reply has been handled.
    // It comes after the test for a next grade, so a request that is never sent takes no lock.
    const PacketWait wait(eVtLock::CheckOnce);
    if (IsLive()) {
        BeginUpgradeFieldObjectReq req;
        req.fieldObjectId = object->FieldObject_UniqueKey();
        req.targetItemId = upgrade.to->ItemId;
        co_await VtNetwork::RequestNimbo(req, OnUpgraded(Res_ItemUpgrade_Nimbo, upgrade));
    } else {
        REQ_ITEM_UPGRADE req;
        req.FieldObject_Uniquekey = object->FieldObject_UniqueKey();
        if (const std::shared_ptr<CDField> field = MyField()) req.Field_ID = field->Field_ID;
        co_await VtNetwork::Request(req, OnUpgraded(Res_ItemUpgrade_Client, upgrade));
    }
}

// craftType isn't sent in either protocol. It travels in the snapshot to ShowResult, which needs
// it to pick the recipes.
Routine VtRequest::_UpgradeItemResult(std::shared_ptr<CDFieldObject> object, Ref_CraftType craftType, bool IsPass) {
    const Upgrade upgrade = UpgradeOf(object, craftType);
    if (!upgrade.to) co_return;
    const PacketWait wait(eVtLock::CheckOnce);
    if (IsLive()) {
        CompleteUpgradeFieldObjectReq req;
        req.fieldObjectId = object->FieldObject_UniqueKey();
        req.isPass = IsPass;
        req.targetItemId = upgrade.to->ItemId;
        co_await VtNetwork::RequestNimbo(req, OnUpgraded(Res_ItemUpgradeResult_Nimbo, upgrade));
    } else {
        REQ_ITEM_UPGRADE_RESULT req;
        req.FieldObject_Uniquekey = object->FieldObject_UniqueKey();
        req.Zone_UniqueKey = object->Zone_UniqueKey;
        req.IsPass = IsPass;
        co_await VtNetwork::Request(req, OnUpgraded(Res_ItemUpgradeResult_Client, upgrade));
    }
    // The payment closed the progress balloon. If the server has refused the upgrade, the workbench gets its usual
    // balloon back.
    if (object->ItemData() == upgrade.from) Workbench::RebuildBalloons();
}
