/*
 * Do_OpenZone() has the payment confirmed, finds the field that owns the zone and starts
 * _OpenZone() as a routine. The routine sends one of two kinds of request, depending on IsLive(),
 * and waits for the reply behind a progress bar. The Apply() overloads then update the player's
 * data and reduce either reply to an Opening, so that the steps after them are the same for both.
 * Nothing of the player's is changed before a successful reply.
 */
#include "game/edit/zones/VtRequestZone.h"

#include "core/tasks/AsTask.h"
#include "core/tasks/VtTask.h"
#include "data/text/VtString.h"
#include "engine/base/Format.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/craft/VtUIWindowCraftingLoading.h"
#include "game/edit/WorkingBar.h"
#include "game/field/grid/VtRoomGridMaker.h"
#include "game/field/model/CDField.h"
#include "game/field/setting/VtTask_SettingField.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/player/Me.h"
#include "game/server/IsLive.h"
#include "game/shop/VtUtilPrice.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/net/dbhome.h"
#include "generated/net/field.h"
#include "generated/net/localhome.h"
#include "generated/net/player.h"
#include "ui/window/VtUIMode.h"

namespace {

// What ShowOpenedZone() needs from a reply, whichever kind it was.
struct Opening {
    int32_t fieldUniqueKey;
    List<int64_t> unlockedKeys;  // the keys of the objects that stood in the closed zone
};

Opening Apply(CDUser& me, const OpenZoneRes& res) {
    // Has to be taken before SetByDB() stores the new money, because it is worked out from the
    // profile's present state and the reply.
    const UserMoney adjustMoney = me.Profile->GetAdjustValue(res.money);
    me.Profile->SetByDB(res.money);
    TallyPlayManager::Instance().TPStashZone_OpenZone(res, adjustMoney);
    me.UpdateByOpenZone(res);
    Opening opening{res.fieldSeq, {}};
    if (!res.fieldObjects) return opening;
    // Objects can arrive as added or as updated, and the display needs the keys of both.
    for (const auto* objects : {&res.fieldObjects->added, &res.fieldObjects->updated})
        for (const auto& [key, object] : *objects) opening.unlockedKeys.push_back(key);
    return opening;
}

Opening Apply(CDUser& me, const RES_OPEN_ZONE& res) {
    me.UpdateByOpenZone(res);
    Opening opening{res.Field_UniqueKey, {}};
    for (const VtDBFieldObject& object : res.UnLockedFieldObjects)
        opening.unlockedKeys.push_back(object.FieldObject_UniqueKey);
    return opening;
}

// Whether the reply says that the zone wasn't opened. If so, tells the player why.
bool TellRefusal(const RES_OPEN_ZONE& res) {
    if (res.Result == RES_OPEN_ZONE::eResult::NotEnoughPayment)
        VtUtil::ShowNotEnoughValueMsgBox(res.PayPriceType);
    else if (res.Result != RES_OPEN_ZONE::eResult::Success)
        VtString::MsgBoxOk(Format("Zone Open Failed !!! ErrorCode = {0}", res.Result));
    return res.Result != RES_OPEN_ZONE::eResult::Success;
}

// The opened zone can belong to a field other than the one the player is in. Then the data is
// already updated, and there is nothing to redraw. Otherwise the objects' state is queued before
// the zone's grid; the grid task is left out if there is no grid maker.
void ShowOpenedZone(const Opening& opening, int32_t zoneId) {
    const std::shared_ptr<CDField> field = MyField();
    if (!field || field->Field_UniqueKey != opening.fieldUniqueKey) return;
    std::vector<VtTaskPtr> tasks{std::make_shared<VtTask_SettingZoneState>(field, opening.unlockedKeys)};
    if (VtRoomGridMaker* grid = VtRoomGridMaker::Get()) tasks.push_back(AsTask(grid->CreateGridTask(zoneId)));
    VtTask::AddTaskAtNextList(tasks);
}

}  // namespace

void VtRequest::Do_OpenZone(int32_t zoneID, Ref_PriceType priceType, int32_t priceValue) {
    // Captures ids instead of pointers and looks everything up again, because the player's answer
    // can come later. priceValue serves just the confirmation; the request carries the price type
    // without the amount.
    VtUtil::ConfirmPayment(priceType, priceValue, [zoneID, priceType] {
        const CDUser* me = CDUser::Mine();
        const Row<DBC_ZoneList> zone = DBC_ZoneList::GetData(zoneID, true);
        // Don't use the current field: a quest can offer a zone of the home while the player is at the villa.
        const auto field = me && zone ? me->Home->GetFieldByFieldID(zone->FieldId) : nullptr;
        if (field) VtTask::Request(_OpenZone(field->Field_UniqueKey, zoneID, priceType));
    });
}

Routine VtRequest::_OpenZone(int32_t fieldUniqueKey, int32_t zoneID, Ref_PriceType priceType) {
    const Row<DBC_ZoneList> zone = DBC_ZoneList::GetData(zoneID, true);
    // Leaves before the progress bar is shown, so there is nothing to close here.
    if (!zone || !CDUser::Mine() || !CDUser::Mine()->Home->GetFieldByUniqueKey(fieldUniqueKey)) co_return;
    if (VtUIWindowCraftingLoading* bar = VtUIMode::WindowCraftingLoading()) bar->ShowZoneOpenLoadingWindow(zone);

    // At most one of the boxes gets filled, and the code below tells from this which kind of reply
    // came. If both stay empty, there was no usable reply.
    const auto live = std::make_shared<Box<OpenZoneRes>>();
    const auto local = std::make_shared<Box<RES_OPEN_ZONE>>();
    if (IsLive()) {
        OpenZoneReq req;
        req.fieldSeq = fieldUniqueKey;
        req.zoneId = zoneID;
        req.priceType = int32_t(priceType);
        co_await VtNetwork::RequestNimbo(req, KeepReply(live));
    } else {
        REQ_OPEN_ZONE req;
        req.Field_UniqueKey = fieldUniqueKey;
        req.Zone_ID = zoneID;
        req.PayPriceType = priceType;
        co_await VtNetwork::Request(req, KeepReply(local));
    }
    // A filled `live` goes straight on. A filled `local` goes on if its result is Success; for any
    // other result TellRefusal() shows a message and the bar is closed.
    if (!*live && (!*local || TellRefusal(**local))) co_return VtUIWindowCraftingLoading::Close();

    co_await VtUIWindowCraftingLoading::_Finish();
    // The player was checked before the waits above, but can be gone by now, and Apply() needs a
    // valid reference.
    if (!CDUser::Mine()) co_return;
    const Opening opening = *live ? Apply(*CDUser::Mine(), **live) : Apply(*CDUser::Mine(), **local);
    ShowWorkResult();
    ShowOpenedZone(opening, zoneID);
}
