/*
 * Checks a visible part's conditions against the current zone states and shows, hides or tints the
 * part accordingly. SettingVisible asks each condition, which in turn asks each of its zone
 * entries, and all of them must be met. The other methods tell which zones the conditions mention.
 */
#include "game/field/grid/VtFieldVisible.h"

#include "engine/asset/Fields.h"
#include "engine/scene/Node.h"
#include "game/field/grid/VtFieldArea.h"
#include "game/field/grid/VtFieldZone.h"

ENUM_VALUES(VtFieldVisible_eKind, {"ToggleActive", 0}, {"ColorTint", 1})
DESCRIBE(VtFieldConditionZoneState, void, FIELD(ZoneID), FIELD(ZoneState))
DESCRIBE(VtFieldConditionData, void, FIELD(ZoneStateList))
DESCRIBE(VtFieldVisible, Component, FIELD(DisplayKind), FIELD(ColorTrue), FIELD(ColorFalse), FIELD(ConditionList))

bool VtFieldConditionZoneState::IsConditionOk(const VtFieldZoneMap& zoneDic) const {
    const Ref<VtFieldZone>* zone = zoneDic.Find(ZoneID);
    // States are compared as bits, and one shared bit is enough: a mask of 3 accepts the states 1
    // and 2. An unknown zone fails the test.
    return zone && *zone && (int32_t((*zone)->CurrentState()) & int32_t(ZoneState)) != 0;
}

bool VtFieldConditionData::IsConditionOk(const VtFieldZoneMap& zoneDic) const {
    // An empty list counts as met.
    return std::ranges::all_of(ZoneStateList, [&](const auto& entry) { return entry.IsConditionOk(zoneDic); });
}

bool VtFieldConditionData::IsHaveZoneIDInCondition(int32_t zoneID) const {
    return std::ranges::any_of(ZoneStateList, [&](const auto& entry) { return entry.ZoneID == zoneID; });
}

void VtFieldVisible::SettingVisible(const VtFieldZoneMap& zoneDic, bool bAssociation) {
    IsVisible = IsConditionOk(zoneDic);
    if (DisplayKind == eKind::ColorTint) {
        for (VtFieldDepthChecker* part : GetNode().GetAllBelow<VtFieldDepthChecker>(true))
            part->SetSpriteVisibleColor(eVisibleColor::Field, IsVisible ? ColorTrue : ColorFalse);
        // A tinted part keeps its node's active state.
        return;
    }
    // In the guild hall, the doors of a hidden "DeactiveObj" node become floor.
    if (!IsVisible && bAssociation && GetNode().name.find("DeactiveObj") != std::string::npos)
        for (VtFieldArea* area : GetNode().GetAllBelow<VtFieldArea>())
            if (area->Info.AreaKind == eVtFieldAreaKind::Door) area->Info.AreaKind = eVtFieldAreaKind::Floor;
    GetNode().SetActive(IsVisible);
}

bool VtFieldVisible::IsConditionOk(const VtFieldZoneMap& zoneDic) const {
    // A part without conditions is always visible.
    return std::ranges::all_of(ConditionList, [&](const auto& condition) { return condition.IsConditionOk(zoneDic); });
}

bool VtFieldVisible::IsHaveZoneIDInCondition(int32_t zoneID) const {
    return std::ranges::any_of(ConditionList,
                               [&](const auto& condition) { return condition.IsHaveZoneIDInCondition(zoneID); });
}

int32_t VtFieldVisible::ConditionZoneCount() const {
    size_t count = 0;
    // Counts entries, so a zone that is named twice counts twice.
    for (const VtFieldConditionData& condition : ConditionList) count += condition.ZoneStateList.size();
    return int32_t(count);
}

int32_t VtFieldVisible::GetUniqueZoneID() const {
    // Both checks are needed: two conditions, one of them empty, also have one entry in total.
    // They also guarantee that the indexing below is valid.
    if (ConditionList.size() != 1 || ConditionZoneCount() != 1) return -1;
    const VtFieldConditionZoneState& only = ConditionList[0].ZoneStateList[0];
    // Compares the whole mask, so an entry that accepts Opened along with another state gives -1.
    return only.ZoneState == eVtZoneState::Opened ? only.ZoneID : -1;
}
