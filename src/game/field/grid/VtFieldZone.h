// The scene's component for a zone. The areas of a zone are opened together. CDZone holds the zone's data.
#pragma once

#include "game/field/grid/VtFieldVisible.h"

class VtFieldArea;
class VtFieldObject;
enum class eVtFieldAreaKind : int32_t;

class VtFieldZone final : public Component {
    CLASS_TYPE(VtFieldZone)

public:
    // The zone's state: PresetState until another state is set. Only Opened unlocks the tiles.
    eVtZoneState CurrentState() const { return mCurrentState.value_or(PresetState); }
    void SetCurrentState(eVtZoneState state) { mCurrentState = state; }
    bool IsOpened() const { return CurrentState() == eVtZoneState::Opened; }

    // Hides or tints an object of the zone, as the state demands.
    void SettingVisible(VtFieldObject& fieldObject) const;
    // The first area of a kind, or null.
    VtFieldArea* GetFieldArea(eVtFieldAreaKind kind) const;

    // The .template file sets these members.
    int32_t ZoneID = 0;
    eVtZoneState PresetState = eVtZoneState::Closed;
    VtFieldVisible::eKind DefaultFieldObject_VisibleKind = VtFieldVisible::eKind::ToggleActive;
    Color DefaultFieldObject_VisibleColorTrue{1}, DefaultFieldObject_VisibleColorFalse{1, 1, 1, 0.5f};

    std::vector<Ref<VtFieldArea>> MyAreaList;  // filled by the tile manager

private:
    void OnCreated() override { mCurrentState = CurrentState(); }

    std::optional<eVtZoneState> mCurrentState;
};
