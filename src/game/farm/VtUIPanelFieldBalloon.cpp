#include "game/farm/VtUIPanelFieldBalloon.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(VtUIPanelFieldBalloon, Component)

bool VtUIPanelFieldBalloon::AddDefaultBalloon(Ref_BalloonIconType kind, VtPlacementObject& object, bool showAction) {
    return NotBuilt(false);
}

bool VtUIPanelFieldBalloon::AddCleanFoodBalloon(VtPlacementObject& object, bool showAction) { return NotBuilt(false); }

void VtUIPanelFieldBalloon::SettingUILinkBalloon(const std::shared_ptr<CDField>& cdField, bool IsEditMode) {
    NotBuilt();
}

void VtUIPanelFieldBalloon::SettingSummonNPCBalloon(const std::shared_ptr<CDField>& cdField, bool IsEditMode) {
    NotBuilt();
}

void VtUIPanelFieldBalloon::SettingUpgradeObjectBalloon(const std::shared_ptr<CDField>& cdField, bool IsEditMode,
                                                        bool IsNpcVisit) {
    NotBuilt();
}

void VtUIPanelFieldBalloon::SettingMusicBoxBalloons(bool isEditMode, const std::shared_ptr<CDField>& friendField) {
    NotBuilt();
}

bool VtUIPanelFieldBalloon::RemoveBalloon(Ref_BalloonIconType kind) { return NotBuilt(false); }

void VtUIPanelFieldBalloon::DestroyAllDespawned() { NotBuilt(); }

void VtUIPanelFieldBalloon::SetActiveBalloonAll(Ref_BalloonIconType kind, bool active) { NotBuilt(); }

void VtUIPanelFieldBalloon::UpdateSummonNPCBalloon() { NotBuilt(); }
