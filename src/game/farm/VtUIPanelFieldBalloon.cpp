#include "game/farm/VtUIPanelFieldBalloon.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIPanelFieldBalloon, Component)

bool VtUIPanelFieldBalloon::AddDefaultBalloon(Ref_BalloonIconType kind, VtPlacementObject& object, bool showAction) {
    return NotBuilt(false);
}

bool VtUIPanelFieldBalloon::AddCleanFoodBalloon(VtPlacementObject& object, bool showAction) { return NotBuilt(false); }

bool VtUIPanelFieldBalloon::RemoveBalloon(Ref_BalloonIconType kind) { return NotBuilt(false); }

void VtUIPanelFieldBalloon::DestroyAllDespawned() { NotBuilt(); }

void VtUIPanelFieldBalloon::SetActiveBalloonAll(Ref_BalloonIconType kind, bool active) { NotBuilt(); }
