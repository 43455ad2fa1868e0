/*
 * Each method here calls NotBuilt and reads none of its arguments. The methods that return a bool
 * give back the result of NotBuilt(false), so a caller has to cope with being told that no balloon
 * was added, removed or closed. Callers reach the panel through the static instance, which
 * OnCreated points at the component just created; a later panel therefore takes over from an
 * earlier one. Since instance can be null, it has to be tested before use.
 */
#include "game/farm/VtUIPanelFieldBalloon.h"

#include "game/NotBuilt.h"

// The description lists no fields, so the layout has nothing to set on this component.
DESCRIBE_EMPTY(VtUIPanelFieldBalloon, Component)

bool VtUIPanelFieldBalloon::AddDefaultBalloon(Ref_BalloonIconType kind, VtPlacementObject& object, bool showAction) {
    return NotBuilt(false);
}

// Takes no kind, unlike AddDefaultBalloon; otherwise the two share their arguments and their bool
// result.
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

// friendField may be null, and is by default; any code here has to test it before following it.
void VtUIPanelFieldBalloon::SettingMusicBoxBalloons(bool isEditMode, const std::shared_ptr<CDField>& friendField) {
    NotBuilt();
}

bool VtUIPanelFieldBalloon::RemoveBalloon(Ref_BalloonIconType kind) { return NotBuilt(false); }

void VtUIPanelFieldBalloon::DestroyAllDespawned() { NotBuilt(); }

void VtUIPanelFieldBalloon::SetActiveBalloonAll(Ref_BalloonIconType kind, bool active) { NotBuilt(); }

void VtUIPanelFieldBalloon::UpdateSummonNPCBalloon() { NotBuilt(); }

void VtUIPanelFieldBalloon::SettingZoneOpenBalloon(VtFieldTileMgr* tileMgr, const std::shared_ptr<CDField>& cdField,
                                                   bool IsEditMode) {
    NotBuilt();
}

void VtUIPanelFieldBalloon::SettingFarmingBalloon(const std::shared_ptr<CDField>& cdField, bool IsEditMode) {
    NotBuilt();
}

void VtUIPanelFieldBalloon::SettingFieldObjectBalloon(const std::shared_ptr<CDField>& cdField, bool IsVisitMode,
                                                      bool isEditField) {
    NotBuilt();
}

void VtUIPanelFieldBalloon::SettingMarketBalloon(const std::shared_ptr<CDField>& cdField, bool IsVisitMode) {
    NotBuilt();
}

void VtUIPanelFieldBalloon::SettingAmpouleBalloon(const std::shared_ptr<CDField>& cdField, bool IsEditMode) {
    NotBuilt();
}

void VtUIPanelFieldBalloon::SettingHottimeEventBalloon(bool IsEditMode) { NotBuilt(); }

void VtUIPanelFieldBalloon::SettingInvenFreeBalloon(bool IsForceHideFree) { NotBuilt(); }

void VtUIPanelFieldBalloon::SettingExploreBalloons(bool isEditMode) { NotBuilt(); }

void VtUIPanelFieldBalloon::SettingNoTargetUseItemBalloon(
    const std::vector<std::shared_ptr<CDFieldObject>>& fieldObjects) {
    NotBuilt();
}

void VtUIPanelFieldBalloon::SettingUpgradeProgressBalloon(const std::shared_ptr<CDFieldObject>& fieldObject,
                                                          bool IsRemoveOnly, bool IsForceAdd) {
    NotBuilt();
}

void VtUIPanelFieldBalloon::ChangeUpgradeProgressToFinish(const std::shared_ptr<CDFieldObject>& fieldObject) {
    NotBuilt();
}

void VtUIPanelFieldBalloon::SetRemoveFlagAll(Ref_BalloonIconType kind) { NotBuilt(); }

void VtUIPanelFieldBalloon::DoRemoveByFlag(Ref_BalloonIconType kind) { NotBuilt(); }

void VtUIPanelFieldBalloon::AddFarmingBalloon(VtPlacementObject& placementObject, bool showAction) { NotBuilt(); }

void VtUIPanelFieldBalloon::RemoveAmpouleBalloon(VtPlacementObject& placementObject) { NotBuilt(); }

// The entry comes by reference, so the caller needs a balloon that still exists.
bool VtUIPanelFieldBalloon::CloseBalloon(VtUIFieldBalloonInfo& entry) { return NotBuilt(false); }
