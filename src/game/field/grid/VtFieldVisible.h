// A part of a field that is shown, hidden or tinted depending on the states of zones, such as the fence round a closed
// zone. The tile manager refreshes it.
#pragma once

#include "engine/base/Geometry.h"
#include "engine/scene/Component.h"
#include "generated/enums/eVtZoneState.h"

class VtFieldZone;

// A field's zones by id, in the order of its .template file.
using VtFieldZoneMap = Dict<int32_t, Ref<VtFieldZone>>;

// A condition that is met while the zone exists and is in one of the given states.
struct VtFieldConditionZoneState {
    int32_t ZoneID = 0;
    eVtZoneState ZoneState = eVtZoneState::Opened;  // a mask of the accepted states
    RECORD_TYPE(VtFieldConditionZoneState)

    bool IsConditionOk(const VtFieldZoneMap& zoneDic) const;
};

// A condition that is met while all its entries are met.
struct VtFieldConditionData {
    List<VtFieldConditionZoneState> ZoneStateList;
    RECORD_TYPE(VtFieldConditionData)

    bool IsConditionOk(const VtFieldZoneMap& zoneDic) const;
    bool IsHaveZoneIDInCondition(int32_t zoneID) const;
};

class VtFieldVisible final : public Component {
    CLASS_TYPE(VtFieldVisible)

public:
    enum class eKind : int32_t { ToggleActive = 0, ColorTint = 1 };

    // Shows, hides or tints this part of the field, depending on whether the conditions in ConditionList are met.
    // `bAssociation` means that the field is the guild hall.
    void SettingVisible(const VtFieldZoneMap& zoneDic, bool bAssociation);
    bool IsConditionOk(const VtFieldZoneMap& zoneDic) const;
    bool IsHaveZoneIDInCondition(int32_t zoneID) const;
    int32_t ConditionZoneCount() const;
    // If the only condition is that a certain zone is open, returns this zone's id. Otherwise returns -1.
    int32_t GetUniqueZoneID() const;

    // The .template file sets these members.
    eKind DisplayKind = eKind::ToggleActive;
    Color ColorTrue{1}, ColorFalse{0.5f, 0.5f, 0.5f, 1};
    List<VtFieldConditionData> ConditionList;

    bool IsVisible = false;  // whether the conditions were met when they were last checked
};
using VtFieldVisible_eKind = VtFieldVisible::eKind;
ENUM_TYPE(VtFieldVisible_eKind)
