/*
 * Decides whether a room and the home can trade furnishings, and what the trade does to the home's
 * decoration points and crowding. CheckRoomSwap stores the room, the home and the verdict: it
 * first looks for objects that can't move, then totals the values as they would be after the swap,
 * and publishes them to the window only on success. The error message, the swap request and the
 * music box lookup all work from these stored members, so they reflect the latest check.
 */
#include "game/edit/rooms/CDRoomSwap.h"

#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "data/indexes/VtNetGameData.h"
#include "data/rules/DecoMath.h"
#include "engine/base/Format.h"
#include "game/edit/CDRoomInfo.h"
#include "game/edit/CDSkinItem.h"
#include "game/edit/rooms/VtRequestRoom.h"
#include "game/field/change/VtRequestField.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDFieldObject.h"
#include "game/field/model/CDZone.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtPlacementObject.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/sound/CDMusicBox.h"
#include "generated/data/DBC_FieldList.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/data/DBC_UserPreset.h"
#include "generated/enums/Ref_BuffDesc.h"
#include "generated/enums/Ref_MessageBox.h"
#include "generated/net/field.h"
#include "ui/common/MessageBoxAnswers.h"

DESCRIBE(CDRoomSwap, Context, OBSERVED(RoomIconAtlas), OBSERVED(RoomIconName), OBSERVED(RoomName), OBSERVED(RoomLevel),
         OBSERVED(PrevDecoPenalty), OBSERVED(NextDecoPenalty), OBSERVED(ChangeDecoPenalty),
         OBSERVED(IsChangedDecoPenalty), OBSERVED(ChangeDecoPenaltyText), OBSERVED(PrevDecoPoint),
         OBSERVED(NextDecoPoint), OBSERVED(ChangeDecoPoint), OBSERVED(IsChangedDecoPoint),
         OBSERVED(ChangeDecoPointText))

namespace {

using ResultType = CDRoomSwap::ResultType;

// Also keeps the cast to int32_t in ShowErrorMsgBox within range.
constexpr float MostExcessShown = 999;  // percent

// The cap comes before the cast, since converting a float that is too large for int32_t is
// undefined. Below the cap, 87.4 gives 87 and 87.5 gives 88.
int32_t Round(float rate) { return int32_t(std::min(rate, PenaltyWithoutTiles) + 0.5f); }

// The second value of each pair is the ID of a zone group in the home, so a match means that this
// part of the home takes part in the swap.
bool HasGroup(const CDRoomInfo& room, int32_t groupId) {
    return std::ranges::any_of(room.OpenZoneGroupIds, [&](const auto& zone) { return zone.second == groupId; });
}

// The order of the tests decides which message the player gets if several apply. An upgradeable
// item of a group that also crosses the border gives Error_Craft. An object without item data can
// still fail because of the border or its position.
ResultType FindObstacle(const CDFieldObject& object, bool isAcrossBorder) {
    const Row<DBC_ItemData> item = object.ItemData();
    if (item && item->ItemGroupId > 0 && item->Upgradeable) return ResultType::Error_Craft;
    if (item && item->Eatable) return ResultType::Error_Food;
    if (isAcrossBorder) return ResultType::Error_CrossFuniture;
    return object.IsWrongPosition() ? ResultType::Error_WorngPosition : ResultType::Success;
}

// From inside a room, the key goes along with the request to leave. Otherwise the object is looked
// up and edited at once, and nothing happens if it no longer exists.
void GoToObstacle(int64_t clientKey) {
    const ObjectManager* objects = ObjectManager::instance.Get();
    if (objects && objects->InRoom())
        VtTask::Request(VtRequest::_Room_Leave(clientKey));
    else if (VtPlacementObject* object = objects ? objects->GetFurnitureByClientKey(clientKey) : nullptr)
        object->EditModeOn();
}

}  // namespace

bool CDRoomSwap::CheckRoomSwap(std::shared_ptr<CDRoomInfo> roominfo) {
    m_Roominfo = std::move(roominfo);
    // Clears the previous results, so an early return leaves Unknown, for which ShowErrorMsgBox
    // shows nothing.
    m_VelmoraField = nullptr;
    m_Result = ResultType::Unknown;
    m_ErrorObjectClientKey = 0;
    isHaveActiveMusicBox = false;
    const CDUser* me = CDUser::Mine();
    if (!me || !m_Roominfo || !m_Roominfo->FieldData()) return false;
    const int32_t mainId = VtNetGameData::Get().GetMainFieldID(m_Roominfo->Field_ID);
    // If the room's ID is itself the main ID, there is no other field to swap with. The home then
    // stays null and the check fails.
    if (mainId != m_Roominfo->Field_ID) m_VelmoraField = me->Home->GetFieldByFieldID(mainId);
    if (!m_VelmoraField) return false;

    m_Result = CheckRoomSwap_FieldObjects();
    // Replaces the Success of the object check with its own result, so the next test covers both
    // checks.
    if (IsSuccess()) m_Result = CheckRoomSwap_DecoPenalty();
    if (IsSuccess()) ShowValues();
    return IsSuccess();
}

ResultType CDRoomSwap::CheckRoomSwap_FieldObjects() {
    const CDMusicBox& music = *CDMusicBox::Get();
    for (const auto& [key, object] : m_VelmoraField->FieldObjectDic()) {
        const bool startsInside = HasGroup(*m_Roominfo, object->startZone_GroupID);
        const bool endsInside = HasGroup(*m_Roominfo, object->endZone_GroupID);
        if (!startsInside && !endsInside) continue;
        // If only one end of the object lies in the swapped zones, the swap would split it. A
        // start inside and an end outside give true != false, so the object crosses the border.
        if (const ResultType result = FindObstacle(*object, startsInside != endsInside);
            result != ResultType::Success) {
            m_ErrorObjectClientKey = key;
            return result;
        }
        // A playing music box doesn't prevent the swap, so the search goes on. An obstacle found
        // later overwrites the key but not the flag, which is why GetActiveMusicBoxActionCtrl
        // compares the key again.
        if (!music.IsBGMOff() && music.GetCurrentMusicboxClientKey() == key) {
            isHaveActiveMusicBox = true;
            m_ErrorObjectClientKey = key;
        }
    }
    return ResultType::Success;
}

// The client keys of the objects and skins that would move from the home into the room.
List<int64_t> CDRoomSwap::GetLeavingKeys() const {
    // Objects and skins refer to a zone by its unique key, so the group IDs are translated first.
    // Groups without a zone in the home are skipped.
    std::set<int32_t> zoneKeys;
    for (const auto& [roomZoneKey, groupId] : m_Roominfo->OpenZoneGroupIds)
        if (const CDField::Zone zone = m_VelmoraField->GetZoneByGroupID(groupId)) zoneKeys.insert(zone->Zone_UniqueKey);
    List<int64_t> keys;
    for (const auto& [key, object] : m_VelmoraField->FieldObjectDic())
        if (zoneKeys.contains(object->Zone_UniqueKey)) keys.push_back(key);
    // Takes the skin's Item_ClientKey and not the key of the dictionary, so that the list holds
    // client keys throughout.
    for (const auto& [key, skin] : m_VelmoraField->SkinObjectDic)
        if (zoneKeys.contains(skin->Zone_UniqueKey)) keys.push_back(skin->Item_ClientKey);
    return keys;
}

ResultType CDRoomSwap::CheckRoomSwap_DecoPenalty() {
    const CDUser& me = *CDUser::Mine();
    const List<int64_t> leaving = GetLeavingKeys();
    // The count starts with the tiles of the room's furnishings, since these would come into the
    // home. The calls below add to the totals field by field and get `leaving` for what would go.
    int32_t used = m_Roominfo->m_UseTileCount, total = 0, plus = 0, minus = 0, wrong = 0;
    for (const auto& [key, field] : me.Home->FieldDic()) {
        if (field->FieldType() != Type_FieldType::Field) continue;
        field->CalculateDecoPenalty(used, total, leaving);
        field->CalculateDecoPoint(plus, minus, wrong, leaving);
    }
    if (const Row<DBC_UserPreset> preset = VtNetGameData::Get().UserPreset()) plus += preset->DecoPoint;
    // The swapped room is left out here, because its new share is worked out below as `moved`.
    for (const auto& [key, room] : me.Home->RoomDic)
        if (room->FieldType() == Type_FieldType::Room && key != m_Roominfo->Field_UniqueKey)
            plus += room->m_LimitedDeco;
    // The difference between the home's points with and without the leaving things is what they
    // are worth. The room credits them only up to its maximum: with 500 as a whole, 380 staying
    // and a maximum of 100, `moved` is min(120, 100) = 100.
    int32_t whole = 0, staying = 0, ignored = 0;
    m_VelmoraField->CalculateDecoPoint(whole, ignored, ignored);
    m_VelmoraField->CalculateDecoPoint(staying, ignored, ignored, leaving);
    const int32_t moved = std::min(whole - staying, m_Roominfo->MaxDeco());
    // The room's present furnishings count with their full m_TotalDeco, since the room's maximum
    // no longer applies to them in the home. With plus 900, minus -50, wrong 20, a total of 300
    // and 100 moved, the result is 1230.
    m_NextDecoPoint = plus + minus - wrong + m_Roominfo->m_TotalDeco + moved;
    m_NextDecoPenalty = CalcDecoPenaltyRate(CalcDecoPenalty(used, total));

    // If the server's values are missing, use the new values as the previous ones, too.
    const DecoInfo* now = me.Profile->ServerDecoInfo.Get();
    // The penalty for wrong positions is subtracted here as well, so that both values are
    // comparable.
    m_PrevDecoPoint = now ? now->currentDecoPoint - me.Profile->WrongPositionPenaltyPoint() : m_NextDecoPoint;
    m_PrevDecoPenalty = now ? CalcDecoPenaltyRate(now->fieldComplexity) : m_NextDecoPenalty;
    // The negated comparison also rejects a rate that is not a number. Exactly 100 still passes.
    if (!(m_NextDecoPenalty <= 100)) return ResultType::Error_DecoPenalty;
    // A home that is already below 0 may be swapped as long as it doesn't get worse. With -30
    // before, -30 passes and -31 fails; with 200 before, the limit is 0.
    return m_NextDecoPoint < std::min(0, m_PrevDecoPoint) ? ResultType::Error_DecoPoint : ResultType::Success;
}

void CDRoomSwap::ShowValues() {
    SetRoomIconAtlas(m_Roominfo->FieldData()->FieldAtlasType);
    SetRoomIconName(m_Roominfo->FieldData()->FieldIcon);
    SetRoomName(m_Roominfo->RoomName());
    SetRoomLevel(m_Roominfo->m_Level);
    SetPrevDecoPenalty(Round(m_PrevDecoPenalty));
    SetNextDecoPenalty(Round(m_NextDecoPenalty));
    // Uses the rounded values, so the change matches the two numbers on screen. 49.6 and 50.4 both
    // show as 50, and the change is 0.
    SetChangeDecoPenalty(NextDecoPenalty() - PrevDecoPenalty());
    SetIsChangedDecoPenalty(ChangeDecoPenalty() != 0);
    SetChangeDecoPenaltyText(ChangeValueText(ChangeDecoPenalty()));
    SetPrevDecoPoint(m_PrevDecoPoint);
    SetNextDecoPoint(m_NextDecoPoint);
    SetChangeDecoPoint(m_NextDecoPoint - m_PrevDecoPoint);
    SetIsChangedDecoPoint(ChangeDecoPoint() != 0);
    SetChangeDecoPointText(ChangeValueText(ChangeDecoPoint()));
}

void CDRoomSwap::ShowErrorMsgBox() const {
    // The answer comes later, so the handler keeps its own copy of the key. Another check could
    // have changed the member by then.
    const auto show = [this, key = m_ErrorObjectClientKey](Ref_MessageBox id) {
        const auto object = m_VelmoraField->GetFieldObjectByClientKey(key);
        const Row<DBC_ItemData> item = object ? object->ItemData() : nullptr;
        VtString::MsgBox(id, OnOkYes(ObjectManager::instance.Get(), [key] { GoToObstacle(key); }),
                         item ? item->GetName() : Text(""));
    };
    switch (m_Result) {
        case ResultType::Error_Craft:
            return show(Ref_MessageBox::BuyRoom_ApplyErrorByCraftObj);
        case ResultType::Error_Food:
            return show(Ref_MessageBox::BuyRoom_ApplyErrorByFood);
        case ResultType::Error_CrossFuniture:
            return show(Ref_MessageBox::BuyRoom_ApplyErrorByCrossFuniture);
        case ResultType::Error_WorngPosition:
            return show(Ref_MessageBox::BuyRoom_ApplyErrorByPosFail);
        case ResultType::Error_DecoPenalty:
            // Rounding up keeps a small excess from showing as 0: a rate of 100.2 is reported as
            // 1.
            VtString::MsgBox(Ref_MessageBox::BuyRoom_ApplyErrorByDecoPenalty, {},
                             int32_t(std::min(MostExcessShown, std::ceil(m_NextDecoPenalty - 100))));
            return;
        case ResultType::Error_DecoPoint:
            VtString::MsgBoxOk(VtString::Get(Ref_MessageBox::Room_Edit_Finish_Failed));
            return;
        case ResultType::Success:
        case ResultType::Unknown:
            return;
    }
}

// Doesn't look at m_Result. Both pointers can still be set after a failed check, so callers have
// to test IsSuccess first.
void CDRoomSwap::RoomSwap() const {
    if (m_Roominfo && m_VelmoraField) VtTask::Request(VtRequest::_Room_Swap(m_Roominfo, m_VelmoraField));
}

VtFieldActionCtrl* CDRoomSwap::GetActiveMusicBoxActionCtrl() const {
    // The music may have changed since the check, so the stored key must still be that of the
    // current box.
    const bool isPlaying = CDMusicBox::Get()->GetCurrentMusicboxClientKey() == m_ErrorObjectClientKey;
    const ObjectManager* objects = isHaveActiveMusicBox && isPlaying ? ObjectManager::instance.Get() : nullptr;
    return objects ? CDMusicBox::GetMusicBoxFieldAction(objects->GetFurnitureByClientKey(m_ErrorObjectClientKey))
                   : nullptr;
}

// The number keeps its sign next to the arrow: 5 becomes "▲ 5" and -3 becomes "▼ -3".
std::string CDRoomSwap::ChangeValueText(int32_t n) { return n == 0 ? "" : Format(n > 0 ? "▲ {0}" : "▼ {0}", n); }

float CDRoomSwap::CalcDecoPenalty(int32_t nUse, int32_t nTotal) {
    const CDUser* me = CDUser::Mine();
    return EditedCrowdingPenalty(nUse, nTotal, me ? me->GetBuffValue(Ref_BuffDesc::BN_DECOPENALTY) : 0);
}

// A penalty of 30 with a limit of 40 gives 75. Without a positive limit the result is 100, which
// avoids a division by 0 and still passes the check.
float CDRoomSwap::CalcDecoPenaltyRate(float decoPenalty) {
    const float limit = VtServerConstants::Get().DECO_PENALTY_LIMIT();
    return limit > 0 ? decoPenalty * 100 / limit : 100;
}
