// Shows the balloons over the field, for example over ripe crops, workbenches and closed zones. The class stores an
// entry for each balloon, spawns the balloon's widget from a template in UI/Balloons, and handles taps. It belongs to
// the scene that all fields share.
//
// Balloons keep their size when the camera zooms, except in the photo mode. All balloons lie in one panel, which moves
// with the field. So a pan moves only the panel, and a zoom places every balloon again. Balloons far outside the view
// are hidden.
#pragma once

#include "game/field/balloons/VtUIFieldBalloon.h"
#include "ui/widgets/VtUIPool.h"

class CDField;
class CDFieldObject;
class Panel;
class VtFieldTileMgr;
class VtPetAICtrl;
class VtPlacementObject;
class VtUIZoneEditFieldBalloon;

class VtUIPanelFieldBalloon final : public Component {
    CLASS_TYPE(VtUIPanelFieldBalloon)

public:
    using Kind = Ref_BalloonIconType;
    using Field = std::shared_ptr<CDField>;
    using Record = std::shared_ptr<CDFieldObject>;

    static inline Ref<VtUIPanelFieldBalloon> instance;  // null outside the scene MainRoom
    static inline bool IsDestroyAllDespawned = false;   // set on devices with little memory

    // Shows or hides all balloons above objects. Even if `isShown` is true, balloons stay hidden during pet care, while
    // the player places shop goods, and in the view modes CARPET and FLAT.
    static void ShowOverlay(bool isShown);

    // Adds a balloon, or moves the one that has this kind and key, and plays an animation on it.
    VtUIFieldBalloonInfo& AddBalloon(Kind kind, int64_t key, const glm::vec3& worldPos, eTweenSelfState tweenSelfState,
                                     const VtBalloonCallbacks& callbacks);
    // A balloon's entry and its widget, or null.
    VtUIFieldBalloonInfo* GetBalloonInfo(Kind kind, int64_t key) const;
    VtUIFieldBalloon* GetBallon(Kind kind, int64_t key) const;
    std::vector<int64_t> GetKeys(Kind kind) const;
    // Keeps the balloons above their objects when the camera has moved. Runs late in every frame of play.
    void FollowCamera();
    // Moves a balloon's widget to the balloon's point on the field.
    void UpdateBalloonTransform(VtUIFieldBalloonInfo& entry);
    // Shows or hides all balloons of a kind, without removing them.
    void SetActiveBalloonAll(Kind kind, bool active);

    // CloseBalloon plays the balloon's hide animation if the balloon has the callback OnTweenDisabled. Otherwise, it
    // removes the balloon at once, as RemoveBalloon always does.
    bool CloseBalloon(Kind kind, int64_t key);
    bool CloseBalloon(VtUIFieldBalloonInfo& entry);
    void CloseBalloonAll(Kind kind);
    bool RemoveBalloon(Kind kind, int64_t key);
    bool RemoveBalloon(Kind kind);
    // SetRemoveFlagAll marks all balloons of a kind. DoRemoveByFlag removes the marked balloons.
    // Adding a balloon again clears the balloon's mark.
    void SetRemoveFlagAll(Kind kind);
    void DoRemoveByFlag(Kind kind);
    // Destroys the pool's idle widgets, if IsDestroyAllDespawned allows it.
    void DestroyAllDespawned();
    // The screen areas of objects and balloons that the player may want to tap. All coordinates are fractions of the
    // screen's size. The markers at the screen's edge avoid these areas. While the view moves, the list is empty, so
    // that the markers don't jump.
    const std::vector<Rect>& GetTapAreas();
    // True while the camera pans or zooms, and for a moment afterwards.
    bool IsViewMoving() const;

    // The callbacks that most balloons use (VtUIPanelFieldBalloonTaps.cpp).
    void OnClick_DefaultBalloonIcon(Kind kind, int64_t key);
    void OnClick_OpenZone(Kind kind, int64_t key);
    void OnTweenDisable_DefaultBalloonIcon(Kind kind, int64_t key) { RemoveBalloon(kind, key); }
    void OpenItemUpgradeUI(const Record& fieldObject);

    // These functions decide which objects get a balloon (VtUIPanelFieldBalloonRules.cpp). A function whose name begins
    // with "Setting" replaces all balloons of its kinds. If IsEditMode is true, most functions only remove balloons.
    // Callers also pass true during visits. If showAction is true, a new balloon appears with an animation.

    // Add a balloon with the icon for `kind`. In edit mode, AddDefaultBalloon adds none.
    bool AddBasicBalloon(Kind kind, VtPlacementObject& object, bool showAction);
    bool AddDefaultBalloon(Kind kind, VtPlacementObject& object, bool showAction);

    // Balloons over ripe crops (Farming), and over growing crops that have had a potion (Ampoule). Up to eight
    // adjoining beds with the same ripe crop share one balloon.
    void SettingFarmingBalloon(const Field& cdField, bool IsEditMode);
    void AddFarmingBalloon(VtPlacementObject& object, bool showAction);
    void CloseFarmingBalloon(VtPlacementObject& object);
    void RemoveFarmingBalloon(VtPlacementObject& object);
    void SettingAmpouleBalloon(const Field& cdField, bool IsEditMode);
    void AddAmpouleBalloon(VtPlacementObject& object, bool showAction, bool forceAdd);
    void RemoveAmpouleBalloon(VtPlacementObject& object);
    // Marks the objects on which the chosen potion can't be used.
    void SettingNoTargetUseItemBalloon(const std::vector<Record>& fieldObjects);
    void AddNoTargetUseItemBalloon(VtPlacementObject& object, bool showAction);

    // Balloons for hearts and food in a friend's home, and for empty plates in the player's own.
    void SettingFieldObjectBalloon(const Field& cdField, bool IsVisitMode, bool isEditField);
    bool AddHeartBalloon(VtPlacementObject& object, bool showAction);
    bool AddFoodBalloon(VtPlacementObject& object, bool showAction);
    bool AddCleanFoodBalloon(VtPlacementObject& object, bool showAction);
    // Marks the player's market stands if goods have been sold, and a friend's stands if goods are for sale.
    void SettingMarketBalloon(const Field& cdField, bool IsVisitMode);
    void AddMarketBalloon(const std::vector<VtPlacementObject*>& stands, bool IsVisitFriend);

    // Balloons over objects that open a window, and over workbenches.
    void SettingUILinkBalloon(const Field& cdField, bool IsEditMode);
    VtUIFieldBalloonInfo* AddUILinkBalloon(VtPlacementObject& object, bool showAction);
    void SettingUpgradeObjectBalloon(const Field& cdField, bool IsEditMode, bool IsNpcVisit = false);
    void CheckUpgradeBalloon(const Record& fieldObject, bool IsNpcVisit);
    VtUIFieldBalloonInfo* AddCraftingBalloon(VtPlacementObject& object, bool showAction, bool IsNpcVisit);
    // Toggles the upgrade progress over `fieldObject`, and hides it over all other objects. With IsForceAdd, always
    // shows it. With IsRemoveOnly, always hides it.
    void SettingUpgradeProgressBalloon(const Record& fieldObject, bool IsRemoveOnly, bool IsForceAdd);
    void ChangeUpgradeProgressToFinish(const Record& fieldObject);

    // In edit mode, these balloons mark objects that need no slot in the inventory.
    void SettingInvenFreeBalloon(bool IsForceHideFree);
    VtUIFieldBalloonInfo* AddInvenFreeBalloon(VtPlacementObject& object, bool showAction);
    // The signs with which the player can open closed zones. Not shown in edit mode.
    void SettingZoneOpenBalloon(VtFieldTileMgr* tileMgr, const Field& cdField, bool IsEditMode);
    // The signs for editing the open zones. Shown only in edit mode.
    std::vector<Ref<VtUIZoneEditFieldBalloon>> SettingZoneEditBalloon(VtFieldTileMgr* tileMgr, const Field& cdField,
                                                                      bool IsEditMode);

    // Balloons over objects with which the player can call villagers or send them away.
    void SettingSummonNPCBalloon(const Field& cdField, bool IsEditMode);
    void AddSummonNPCBalloon(VtPlacementObject& object, bool showAction, Kind type);
    void UpdateSummonNPCBalloon();
    // Points at the objects from which an item can be obtained. Up to eight adjoining garden beds share one arrow.
    void SettingShortCutBalloon(const std::vector<Record>& fieldObjects);
    void AddShortCutBalloon(VtPlacementObject& object, bool showAction);
    // Balloons over request boards. Shown only while the request boards' event runs.
    void SettingHottimeEventBalloon(bool IsEditMode);
    void AddHottimeEventBalloon(VtPlacementObject& object, bool showAction);

    // Icon balloons over the hot-air balloon and the ship, from which expeditions start. They appear only in the
    // player's own home.
    void SettingExploreBalloons(bool isEditMode);
    void AddBalloonAirBalloon(VtPlacementObject& object, bool isComplete, bool showAction, bool isEditMode);
    void AddBalloonVoyage(VtPlacementObject& object, bool isComplete, bool showAction, bool isEditMode);
    // Balloons over the music boxes of the player's field, or of `friendField` if that is given.
    void SettingMusicBoxBalloons(bool isEditMode, const Field& friendField = nullptr);
    void UpdateMusicBoxBalloons();

    void AddPetBalloon(Kind kind, VtPetAICtrl* pet, int64_t petUid, bool showAction);
    // Shows what an object says. In edit mode, does nothing and returns null.
    VtUIFieldBalloonInfo* AddDialogBalloon(const Component& handler, const std::string& text);

    Ref<Panel> MyPanel;  // set by Balloons.template

private:
    class Rebuild;
    using Entries = Dict<int64_t, std::unique_ptr<VtUIFieldBalloonInfo>>;

    void OnCreated() override;
    void OnLateFrame() override;

    void SpawnBalloon(VtUIFieldBalloonInfo& entry);
    void FoldBeds(Kind kind);
    std::vector<Rect> FindTapAreas() const;
    void DoTap(Kind kind, int64_t key);

    VtBalloonCallbacks DefaultCallbacks();
    VtUIFieldBalloonInfo* AddOverObject(Kind kind, VtPlacementObject& object, bool showAction);
    void Attach(VtUIFieldBalloonInfo& entry, VtPlacementObject& object);
    VtUIFieldBalloon* AddOverZone(Kind kind, const VtFieldTileMgr& tileMgr, int32_t zoneId);
    void AddExploreBalloon(Kind readyKind, VtPlacementObject& object, bool isComplete, bool showAction,
                           bool isEditMode);

    VtUIPool BalloonPool;
    std::unordered_map<Kind, Entries> KindDic;
    glm::mat3x2 fieldToPanel{0};  // converts points of the field to points of the panel at the current zoom
    float balloonScale = 1;
    Rect surroundings;  // the view with a margin, in the panel's space; widgets outside are hidden
    bool isOrderStale = false, areBedsStale = false;
    double restsSince = 0, tapAreasEnd = 0;  // when the view last moved; when to update tapAreas
    std::vector<Rect> tapAreas;
};
