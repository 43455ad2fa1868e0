// The sign over an open zone while zones are edited. A tap selects the zone in VtUIWindowZoneEdit.
#pragma once

#include "game/field/balloons/VtUIFieldBalloon.h"

class Label;
class VtUISubState;

class VtUIZoneEditFieldBalloon final : public VtUIFieldBalloon {
    CLASS_TYPE(VtUIZoneEditFieldBalloon)

public:
    void Prepare(Ref_BalloonIconType kind, int64_t key) override;
    void SetData(int32_t zoneId, const std::string& name, bool isSelected);

    // Mark the zone and its objects as selected or not. With ResetOther, no other zone stays marked.
    void SetStateSelect(bool ResetOther) { SetState(true, ResetOther); }
    void SetStateNormal(bool ResetOther) { SetState(false, ResetOther); }
    void SetZoneColor() const;
    void OnClick_EditBallon();

    int32_t ZoneId = 0;
    std::string ZoneName;
    bool isSelect = false;
    Ref<Node> ZoneObject;  // a tap moves the camera to this node

    // Set by Button_EditZone.template.
    Ref<Sprite> Icon_On, Icon_Off;
    Ref<Label> Label_ZoneName;
    Ref<VtUISubState> Substate;

private:
    void SetState(bool selected, bool resetOther);
    void ShowSelected(bool selected) const;
};
