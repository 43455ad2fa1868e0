// The balloons over the objects of the field: ripe crops, new mail, empty plates.
#pragma once

#include "engine/scene/Component.h"

class CDField;
class VtPlacementObject;
class VtUIFieldBalloonInfo;
enum class Ref_BalloonIconType : int32_t;

class CDFieldObject;
class VtFieldTileMgr;

class VtUIPanelFieldBalloon final : public Component {
    CLASS_TYPE(VtUIPanelFieldBalloon)

public:
    static inline Ref<VtUIPanelFieldBalloon> instance;  // null outside the field's scene

    bool AddDefaultBalloon(Ref_BalloonIconType kind, VtPlacementObject& object, bool showAction);
    bool AddCleanFoodBalloon(VtPlacementObject& object, bool showAction);
    // Each makes the balloons of its kind for a whole field. Music boxes: of the player's field unless one is given.
    void SettingUILinkBalloon(const std::shared_ptr<CDField>& cdField, bool IsEditMode);
    void SettingSummonNPCBalloon(const std::shared_ptr<CDField>& cdField, bool IsEditMode);
    void SettingUpgradeObjectBalloon(const std::shared_ptr<CDField>& cdField, bool IsEditMode, bool IsNpcVisit = false);
    void SettingMusicBoxBalloons(bool isEditMode, const std::shared_ptr<CDField>& friendField = nullptr);
    // Brings the balloons over summoning objects in line with the NPCs that are out.
    void UpdateSummonNPCBalloon();
    // Removes all balloons of a kind.
    bool RemoveBalloon(Ref_BalloonIconType kind);
    // The same in two steps; a balloon that is added again in between stays.
    void SetRemoveFlagAll(Ref_BalloonIconType kind);
    void DoRemoveByFlag(Ref_BalloonIconType kind);
    // Lets one balloon play its hide animation.
    bool CloseBalloon(VtUIFieldBalloonInfo& entry);
    void AddFarmingBalloon(VtPlacementObject& placementObject, bool showAction);
    void RemoveAmpouleBalloon(VtPlacementObject& placementObject);

    // Destroys the pool's idle balloons, on devices with little memory.
    void DestroyAllDespawned();
    static inline bool IsDestroyAllDespawned = false;

    void SetActiveBalloonAll(Ref_BalloonIconType kind, bool active);
    void SettingZoneOpenBalloon(VtFieldTileMgr* tileMgr, const std::shared_ptr<CDField>& cdField, bool IsEditMode);
    void SettingFarmingBalloon(const std::shared_ptr<CDField>& cdField, bool IsEditMode);
    void SettingFieldObjectBalloon(const std::shared_ptr<CDField>& cdField, bool IsVisitMode, bool isEditField);
    void SettingMarketBalloon(const std::shared_ptr<CDField>& cdField, bool IsVisitMode);
    void SettingAmpouleBalloon(const std::shared_ptr<CDField>& cdField, bool IsEditMode);
    void SettingHottimeEventBalloon(bool IsEditMode);
    void SettingExploreBalloons(bool isEditMode);
    void SettingInvenFreeBalloon(bool IsForceHideFree);
    void SettingNoTargetUseItemBalloon(const std::vector<std::shared_ptr<CDFieldObject>>& fieldObjects);
    void SettingUpgradeProgressBalloon(const std::shared_ptr<CDFieldObject>& fieldObject, bool IsRemoveOnly,
                                       bool IsForceAdd);
    void ChangeUpgradeProgressToFinish(const std::shared_ptr<CDFieldObject>& fieldObject);

private:
    void OnCreated() override { instance = this; }
};
