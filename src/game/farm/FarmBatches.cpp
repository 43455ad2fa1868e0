/*
 * Rolls crops back when the server refuses a change, and holds small helpers that the farming
 * requests share. A KeptFarm snapshots an object's crop, tile and placement flag before the
 * change. Restoring writes the records first, redraws the matching objects, and refreshes balloons
 * and depth once for the whole batch. The remaining functions look up a field's key, queue scene
 * updates and hand production orders to an object's crop.
 */
#include "game/farm/FarmBatches.h"

#include "core/state/VtNetworkState.h"
#include "game/characters/VtNPCManager.h"
#include "game/farm/FarmDisplay.h"
#include "game/farm/mine/VtUIWindowMineMultiSlot.h"
#include "game/field/balloons/VtUIPanelFieldBalloon.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/field/setting/QueueSettingField.h"
#include "game/player/CDHome.h"
#include "game/player/CDUser.h"
#include "game/player/Me.h"
#include "generated/enums/Type_SummonNpcActionType.h"
#include "generated/net/field.h"
#include "net/ModifiedInfo.h"
#include "ui/window/VtUIMode.h"

constexpr auto NeedsTile = CDFieldObject::eStatus::CollectFarm_Need_PosSetting;

// The record must have a crop, because its CurrentFarm() is dereferenced here and again in
// Restore. The other members read `record`, not `kept`, which has been moved from; this works
// because `record` is declared first in the class.
KeptFarm::KeptFarm(std::shared_ptr<CDFieldObject> kept)
    : record(std::move(kept)),
      farm(record->CurrentFarm()->Clone()),
      tile(record->baseTileCoord_X, record->baseTileCoord_Y),
      needsTile(record->HasStatus(NeedsTile)) {}

void KeptFarm::Restore(const std::vector<KeptFarm>& farms) {
    for (const KeptFarm& kept : farms) kept.Restore();
    const CDUser* me = CDUser::Mine();
    const ObjectManager* objects = ObjectManager::instance.Get();
    // If the player, the object manager or the balloon panel is missing, `balloons` is null and
    // this step is skipped. The crops are restored by then.
    if (VtUIPanelFieldBalloon* balloons = me && objects ? VtUIPanelFieldBalloon::instance.Get() : nullptr) {
        const bool isQuiet = objects->isEditMode || objects->isFriendHome();
        balloons->SettingFarmingBalloon(me->Home->CurrentField(), isQuiet);
        balloons->SettingAmpouleBalloon(me->Home->CurrentField(), isQuiet);
    }
    VtFieldDepthChecker::SettingDepth(VtFieldDepthChecker::Field, "KeptFarm::Restore");
}

void KeptFarm::Restore() const {
    CDFarm& current = *record->CurrentFarm();
    const bool isGathered = record->FarmingKind() == CDFieldObject::eFarmingKind::CollectFarming;
    // Harvesting a gathering spot moves its record to another tile and sets the NeedsTile flag, so
    // both have to go back along with the crop.
    if (isGathered) {
        record->SetBaseTileCoord({tile.x, tile.y});
        record->SetStatus(NeedsTile, needsTile);
    }
    // Prefers the server's record, which can be newer than the copy in `farm`.
    if (current.ServerRecord()) {
        current.SetByDB(UserFarmData(*current.ServerRecord()));
    } else {
        current.SetCurrentStatus(CDFarm::eStatus::Ready);
        current.SetByOther(*farm);
    }
    if (current.IsGrowing()) current.InitTimer(VtNetworkState::CalculateServerUtcNow(), current.CompleteTime);

    ObjectManager* objects = ObjectManager::instance.Get();
    const std::shared_ptr<CDField> field = MyField();
    // The record is complete at this point. What follows only updates the object on the screen, so
    // leaving early loses no data.
    if (!objects || !objects->IsVelmora() || !field) return;
    // The current field may hold another record under this key, or none. Then nothing on the
    // screen belongs to this crop.
    if (field->GetFieldObjectByClientKey(record->FieldObject_ClientKey) != record) return;
    VtPlacementObject* object = objects->GetFurnitureByClientKey(record->FieldObject_ClientKey);
    if (!object) return objects->AddFurniture(record, false, true);
    // MatchTemplate can replace the object, so its result must be used from here on. Null means
    // that no replacement could be spawned.
    if (object->contextData != record || !(object = FarmDisplay::MatchTemplate(*object))) return;
    object->SetContextData(record);
    if (isGathered) object->LoadData();
    object->UpdateByFarmingInfo();
    object->SetViewMode();
}

int32_t VtRequest::FieldSeqOf(int32_t fieldId) {
    const CDUser* me = CDUser::Mine();
    const std::shared_ptr<CDField> field = me ? me->Home->GetFieldByFieldID(fieldId) : nullptr;
    return field ? field->Field_UniqueKey : 0;
}

void VtRequest::ShowChangedObjects(const CDUser& me, const Dict<int64_t, UserFieldObject>& updated) {
    ModifiedInfo<int64_t, UserFieldObject> changes;
    changes.updated = updated;
    QueueSettingField(me.Home->CurrentField(), nullptr, &changes);
}

void VtRequest::ShowChangedObjects(const CDUser& me, const VtPacketFieldModifiedInfo* changes) {
    QueueSettingField(me.Home->CurrentField(), changes, nullptr);
}

void VtRequest::LetSummonNPCWatchFarming() {
    VtNPCManager* npcs = VtNPCManager::Get();
    if (!npcs) return;
    npcs->SetSummonNPCActive(true, false);
    npcs->SetRandomSummonNPCAction(Type_SummonNpcActionType::FARMING, 0.5f);
}

void VtRequest::SetReservedFarms(const CDUser& me, int64_t userFieldObjectId, const List<UserFarmData>& orders) {
    const std::shared_ptr<CDFieldObject> object = me.Home->GetFieldObjectByFieldObjectUniqueKey(userFieldObjectId);
    const std::shared_ptr<CDFarm> current = object ? object->CurrentFarm() : nullptr;
    if (!current) return;
    for (const UserFarmData& order : orders) {
        // A RegTime of 0 lets the order fill the current crop. For example, if the current RegTime
        // is 100, an order with regTime 100 updates that crop, and one with 200 is reserved.
        // RegTime is read again for each order, so the sequence of the list matters.
        if (current->RegTime() == 0 || current->RegTime() == order.regTime)
            current->SetByDB(order);
        else
            object->SetReservedFarmDataToCDFarm(order);
    }
}

void VtRequest::RefreshMineSlots() {
    if (VtUIWindowMineMultiSlot* slots = VtUIMode::WindowMineMultiSlot().IfShown()) slots->UpdateSlot(false);
}
