// An item that has been placed on the field, such as a chair or a plot. SetContextData tells the object which
// CDFieldObject to show. ObjectPoolManager::Spawn creates these objects.
#pragma once

#include "data/store/Row.h"
#include "game/farm/CDFarm.h"
#include "game/field/objects/VtFieldObject.h"
#include "game/field/objects/VtPlacementAnimInfo.h"
#include "game/field/skeletons/ePlayType.h"

class CDFieldObject;
class Collider;
class FlatTileCtrl;
class OutlineCtrl;
class VtFieldArea;
class VtIndicatorCharMove;
class VtInputManager;
class VtMusicboxAnimation;
class VtObjectChar;
class VtSkelAnimWanderInfo;
struct DBC_ItemData;
enum class eBundleNameType : int32_t;
enum class Ref_AnimationLists : int32_t;
enum class TCompleteType : int32_t;
enum class Type_GatherFarmType : int32_t;
enum class Type_ItemPlaceLocateType : int32_t;
enum class Type_ItemPlaceType : int32_t;
enum class ViewModeType : int32_t;

enum class eVtPlacementOption : int32_t {
    IgnorePerformenceOption = 1,    // the object stays active while a window covers the field
    IngameVisibleColorIsWhite = 2,  // the object is never tinted
    UIDirISFlip = 4,                // the object is flipped when a UI window shows it
    ForceFurnitureCarpetLayer = 8
};
ENUM_TYPE(eVtPlacementOption)

class VtPlacementObject : public VtFieldObject {
    CLASS_TYPE(VtPlacementObject)

public:
    using Record = std::shared_ptr<CDFieldObject>;

    VtPlacementObject();

    void OnSpawned() override;
    void OnDespawned() override;
    // Starts the skeletons' initial animations.
    void InitAnimation();

    // Binds the object to a record, and listens for changes of the record's crop. Null removes the binding.
    void SetContextData(Record data);
    void ClearContextData();
    // For tools. Sets the item of the object's record, and creates the record if it is missing.
    void SetContextDataByEditor(int32_t itemID);
    // Takes size, flip, parent and place from the record.
    void LoadData();
    // Takes the size from the item's row.
    void init();
    // Whether the record names a parent that isn't there or can't carry the object. The object then stands on the
    // ground, but its record keeps the parent until the player moves the object.
    bool IsParentMissing() const;
    // Writes the tile, flip and zone of this object, and of the objects stacked on it, into their records.
    void GetSaveData();
    void UpdateCoordData();  // updates the zone in this object's record
    // The id of the zone in which the first or the last tile of an object lies, or 0.
    int32_t GetZoneByFirstTileCoord(TileCoord coord, TileCoord::eWallKind wallKind) const;
    int32_t GetZoneByLastTileCoord(TileCoord coord, TileCoord::eWallKind wallKind, int32_t startZoneID) const;

    // Values from the object's record. After ClearContextData, only the two keys are known.
    int64_t FieldObject_UniqueKey() const;
    int64_t FieldObject_ClientKey() const;
    Row<DBC_ItemData> dbcItemData() const;
    CDFarm* CurrentFarm() const;
    bool isMove() const;
    bool isSell() const;
    bool isKeep() const;
    bool IsFarmingActionRowStand() const;
    // Whether an upgrade is running or waits to be collected.
    bool CheckUpgradeStatus() const;
    // Whether this is the parked car or the greenhouse, which can be exchanged but not lifted.
    bool IsOnItsSpot() const { return IsParkingSpot() || IsGreenHouseSpot(); }
    // Whether the given record needs the same template as this object; the second function also compares the tiles.
    bool IsSameResourceName(const CDFieldObject& cdFieldObject) const;
    bool IsSameResourceNameWithPos(const CDFieldObject& cdFieldObject) const;

    // The object's place (VtPlacementObjectPlace.cpp).
    eVtPlaceOption PlaceOption() const override;
    eVtWalkableKind MyWalkableKind() const override;
    // Moves the object to a tile of the field, or of the object that it stands on.
    void MoveTo(TileCoord tile);
    // Moves the object to the tile that is stored in its record.
    void SetPositionByMyCoord();
    // Updates the object's tile from its position, unless the object is stacked.
    void SetMyCoordByPosition();
    // Moves the object back to where the player picked it up.
    void RevertPosition();
    bool CheckFieldObjectMove(TileCoord coord, bool includeInActive);
    // Returns `firstCoord` or a nearby tile on which the object fits. Searches up to `maxFindSide` tiles away.
    std::optional<TileCoord> GetNearPlacementTileCoord(TileCoord firstCoord, int32_t maxFindSide);
    // Called during a drag. Stacks the object on the furniture below it. Unstacks the object if no furniture has space.
    void CheckPutOnParent();
    // Puts this object beside `other` on the same piece of furniture. Returns false if that isn't possible.
    bool StandBeside(const VtPlacementObject& other);
    VtFieldObject* GetPutonFieldObject(const glm::vec3& checkputOnRayPos, TileCoord& checkPutonTileCoord) const;
    bool ObjectFlip(bool setArrow);
    // The corners of the footprint, and the middles of its sides.
    const std::array<glm::vec3, 4>& GetPositionForFlatTile();
    std::array<glm::vec3, 4> GetPositionForArrow();
    // The first area that holds the object's tile, or null.
    VtFieldArea* GetCurrentFieldArea() const;
    // The arrows around a moved object are already in the right places, so these two functions change nothing.
    static glm::vec3 CorrectPosition(const glm::vec3& midPoint) { return midPoint; }
    void UpdateArrowTransformPosition() {}
    glm::vec3 GetColliderCenter() const;
    float GetHeight() const;

    // How the object looks (VtPlacementObjectView.cpp). The first two functions apply the object manager's view mode.
    void initViewMode();
    void SetViewMode();
    void SetNormalMode();
    void SetCarpetMode();
    void SetFlatMode();
    void SetAlpha(float a);
    // The flat tile is a coloured shape that covers the object's footprint. Objects in a friend's home have no flat
    // tile.
    void SetFlatTileActive(bool isShow);
    void SetFlatTileLayerKind(eLayerKind kind);
    void UpdateFlatTilePosition();
    void initFlatTile();
    // Shows the footprint's outline, for edit mode.
    void initOutLine();
    void SetOutLineActive(bool flag);
    void RemoveOutline();
    void SetSpriteActive(bool active) override;
    void SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth) override;
    void SetSpriteZPos(const std::string& sortinglayerName, int32_t depth, glm::vec3& zPos) override;
    void SetSpriteVisibleColor(eVisibleColor kind, const Color& newVisibleColor) override;
    eLayerKind GetRoomLayerKind() override;
    // Farming characters are drawn directly in front of the object. So is the move indicator.
    void AddFarmingActionChar(VtObjectChar& charObj);
    void RemoveFarmingActionChar(VtObjectChar& charObj);
    VtIndicatorCharMove* IndicatorCharMove() const { return mIndicatorCharMove.Get(); }
    void SetIndicatorCharMove(VtIndicatorCharMove* indicator);

    // Touch handling (VtPlacementObjectTouch.cpp). DownObject and ReleaseObject return whether the object has reacted.
    bool CheckRayCastKind(eVtRayCastKind kind) override;
    bool RayCast(eVtRayCastKind kind, const Ray& ray, Physics::Hit& hit) override;
    bool OnDownObject() override { return DownObject(); }
    bool DownObject();
    // Calls ReleaseObject, unless the tutorial, the garage or the greenhouse prevents it.
    bool OnReleaseObject(bool isCancel) override;
    bool ReleaseObject(bool isCancel);
    bool isHoldThisItem();
    void SetHoldThisItem(bool hold);
    // Moves the camera when a widget that represents the object is dragged.
    void FurnitureDragHandler(glm::vec2 delta);
    // EditModeOn lifts the object into the player's hand. ObjectManager calls EditModeOff when the object is put down.
    void EditModeOn();
    void EditModeOff();
    // Whether the villagers that the object summons are present, and whether they are still arriving or leaving.
    bool isSpawnedSummonNPC() const;
    bool LockSummonNPC() const;
    void ClearLockSummonNPC() { summonLockEnd = 0; }

    // Animations and farming (VtPlacementObjectFarming.cpp). States named Char_... animate the player's character.
    void SetAniState(eVtPlacementAnimState state, bool force, ePlayType playType = ePlayType::AutoSetting);
    void SetAniState(Ref_AnimationLists aniState, ePlayType playType = ePlayType::AutoSetting, bool force = false);
    void SetAniState(const std::string& aniStateName, ePlayType playType, bool force);
    float GetAniDuration(eVtPlacementAnimState state);
    void SetAniStateByFarmingStatus(CDFarm::eStatus farmStatus, bool isSelect, bool isWalk, bool force, bool reset);
    void OnFarmStatusChanged(CDFarm::eStatus prevStatus, CDFarm::eStatus currentStatus);
    // Shows a gathering spot and the balloon above it while there is something to gather.
    void UpdateByFarmingInfo();
    // Opens the list of usable potions, or the farm's progress if there are none.
    void ShowFarmingInfo();
    Routine ShowFarmingInfo(float delay);  // also calls PlaySelectAnimations
    void OnClicked_UIBalloon() override;
    // These two play an animation only if the crop is ripe.
    void PlayFarmingCompleteIdleAnimation();
    void PlayFarmingCompleteAnimation(Ref_AnimationLists ani);
    std::string StandAnimation() const override;
    std::string WalkAnimation() const override;
    // Start and stop the strolls of a growing animal.
    void StartWandering(bool isAniStateChanged);
    void StopWandering();
    // Stops or starts the animal's strolls after ObjectManager has locked or unlocked wandering.
    void UpdateWandering(bool isAniStateChanged);
    std::optional<int32_t> GetFarmId() const;
    bool IsEqualFarm(const VtPlacementObject* placementObject) const;
    bool IsEqualFarm(int32_t farmId) const { return GetFarmId() == farmId; }
    // Whether a growth potion works on the current crop, on a given crop, or on any of the current and waiting crops.
    bool IsPossibleUseAmpoule(int32_t ampouleItemId) const;
    bool IsPossibleUseAmpouleByCDFarm(int32_t ampouleItemId, const CDFarm* cdFarm) const;
    bool IsPossibleUseAmpouleWithReservedFarm(int32_t ampouleItemId) const;

    // Set in the .template file.
    eVtPlacementOption CustomPlacementOption{};
    bool HasOption(eVtPlacementOption option) const { return int32_t(CustomPlacementOption) & int32_t(option); }

    Record contextData;  // null while unbound; change it with SetContextData
    // Set by the code that spawns the object.
    eBundleNameType LoadedBundleNameType{};
    std::string LoadedTemplateName;
    // Copied from the item's row.
    Type_ItemPlaceType ItemPlaceType;
    Type_ItemPlaceLocateType placeLocate{};

    // The object's parts. Any may be null.
    Ref<VtPlacementAnimInfo> AnimInfo;
    Ref<VtSkelAnimWanderInfo> WanderInfo;
    Ref<VtMusicboxAnimation> MusicboxAnim;
    Ref<FlatTileCtrl> flatTile;
    Ref<OutlineCtrl> outLine;
    Ref<Collider> col, parentColl;  // `col` may be on a child node, `parentColl` is on the object's own node

    ViewModeType CurrentObjectViewMode{};
    eVtPlacementAnimState LastPlacementAnimState = eVtPlacementAnimState::None;
    bool IsWanderingMode = false;       // the object wanders while ObjectManager allows it
    bool isClickThisItem = false;       // the current press began on the object
    bool isSelectFromFlatTile = false;  // the current press hit the object's FlatTileCtrl

protected:
    void OnCreated() override;
    void OnDestroyed() override;
    void OnChangeSpawnType(eVtSpawnType spawnType) override;
    void OnChanged_UIBalloonInfo(VtUIFieldBalloonInfo* balloonInfo) override;
    bool UpdateFrame() override;

private:
    void LoadPlace();
    VtFieldObject* FindRecordedParent() const;
    void SetParentKeys(int64_t clientKey, int64_t uniqueKey);
    void MoveToTile();
    void StandOn(VtPlacementObject& parent, TileCoord tile);
    void PlaceEditArrows();

    void ShowAsHeld();
    void SetCollidersEnabled(bool enabled);
    void ReapplySpriteDepth();

    bool IsTouchable(bool isPress) const;
    void CheckLongTouch();
    void LongTouchProcess(VtInputManager& touch);
    void OnLongPress(VtInputManager& touch);
    void RestartHold();
    void EndHold();
    void UpdateHeldFeedback();
    bool ReleaseInEditMode();
    bool IsParkingSpot() const;
    bool IsGreenHouseSpot() const;
    static bool IsTutorialWaitingFor(TCompleteType type);

    // Reactions to a tap (VtPlacementObjectClick.cpp).
    enum class eClick { NotUsed, Used, Refused };
    bool Click();
    eClick ClickByFarmingKind();
    eClick ClickFarm();
    void WalkHereInSquare(bool isCollectFarm);
    void OnGathererArrived();
    bool TakeNewGatherTile(Type_GatherFarmType kind);
    bool DriveAway();
    void SendCharactersHere(VtObjectHandler& player);
    void ToggleSummonNPC(const DBC_ItemData& item);

    void PlayCharacterState(eVtPlacementAnimState state);
    void PlaySelectAnimations();
    void OnAniStateChanged(const std::string& prevStateName, const std::string& nextStateName);
    bool CanWander() const;
    void OnFarmRipened(const CDFarm& farm);
    void UpdateCollectFarmVisible(const CDFarm& farm);

    int64_t m_FieldObject_UniqueKey = 0, m_FieldObject_ClientKey = 0;
    std::vector<Ref<VtObjectChar>> mFarmingActionCharList;
    Ref<VtIndicatorCharMove> mIndicatorCharMove;
    std::array<glm::vec3, 4> flatTilePosArray{};
    bool mIsHoldThisItem = false, newTouch = false, longPressDetected = false;
    bool isStoppingWander = false;
    double summonLockEnd = 0;  // game time
};
