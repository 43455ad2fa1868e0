// The base class of characters and field objects. It makes them walk on the grid, and controls the animations of their
// skeletons. If a VtObjectHandler shows the object, OwnerHandler is this handler.
#pragma once

#include "core/scene/VtSortingLayer.h"
#include "game/field/grid/VtFieldDepthChecker.h"
#include "game/field/grid/VtPathfinder2D.h"
#include "game/field/skeletons/ISkelAnimOwner.h"

class SkeletonAnimation;
class VtFieldActionCtrl;
class VtObjectHandler;

class VtFieldDepthTrigger : public VtFieldDepthChecker, public ISkelAnimOwner {
    CLASS_TYPE(VtFieldDepthTrigger)

public:
    enum class eStatus : int32_t { None = 0, Stand = 1, Move = 2, FurnitureAction = 3, FarmingAction = 4, RoomOut = 5 };

    VtFieldDepthTrigger();
    ~VtFieldDepthTrigger() override;

    // OnSpawned runs when the object is made or taken from a pool. OnDespawned runs when the object is destroyed or
    // returned to the pool.
    virtual void OnSpawned() { initBalloonPos = false; }
    virtual void OnDespawned();

    // Controls the object's animations. Made on first use; null for an object without skeletons.
    VtSkelAnimControl* SkelAnimControl();
    // Lets objects of the same kind share the meshes of their skeletons.
    void SetMeshCashingInfo(bool useCashing, bool isCashingClearAtReset, int32_t kind, int32_t instID);

    eStatus CurrentStatus() const { return mCurrentStatus; }
    // Sets the status. Notifies OwnerHandler before the status changes.
    void SetCurrentStatus(eStatus status);

    // Moving this node moves the object. If OwnerHandler is set, this is the handler's node.
    Node& MoveTransform() const;
    glm::vec3 GetPosition() const;
    void SetPosition(const glm::vec3& pos);
    // The world position of the object's own node. While the object stands on a tile, this is the tile's bottom corner.
    // GridCenterPosition is the centre of all the object's tiles.
    glm::vec3 RayPosition() const;
    void SetRayPosition(const glm::vec3& pos);
    glm::vec3 GridCenterPosition() const { return RayPosition() + CenterAddPos; }
    // The positions of the object's balloon, of its progress bar and of a character who works at the object.
    glm::vec3 BalloonPosition();
    void SetBalloonPosition(const glm::vec3& position);  // BalloonPosition() returns it until the object moves
    glm::vec3 ProgressPosition() const { return RayPosition() + ProgressTargetPosition; }
    glm::vec3 CharPosition() const { return RayPosition() + CharTargetPosition; }

    // These functions change MyCoord, but don't move the object. They return whether MyCoord has changed.
    bool SetCoordinateByTileInfo(const VtFieldTileInfo* tileInfo);
    bool SetCoordinateByTileCoord(TileCoord coord);
    bool SetTileCoordByPosition();
    // Put the object on a tile. Nothing happens for a tile that is not on the grid.
    void SetPositionByTileInfo(const VtFieldTileInfo* tileInfo);
    void SetPositionByTileCoord(TileCoord coord, bool withDirLook);
    void SetPositionByNodeID(int32_t id);
    void CalculateAreaInfo() override;

    // Ends all routines of this component, and makes the object walk along the path. Then the object does the action
    // `actionCtrl`, if any.
    void MoveByPath(VtWaypointMap resultPaths, VtFieldActionCtrl* actionCtrl, float waitSeconds);
    // Makes the object walk along the path as if the walk had begun `PassSecond` seconds ago.
    void MoveByPath(VtWaypointMap resultPaths, float PassSecond);
    // The routine of a walk. Start the routine on this component. If `needSkipNode` is true, an object outside the view
    // first jumps ahead on the path, to the last waypoint before the view. Channels ignore `needSkipNode`.
    Routine _MoveByPath(Ref<VtFieldTileMgr> fieldTileMgr, VtWaypointMap resultPaths, Ref<VtFieldActionCtrl> actionCtrl,
                        bool completeIsStand, bool useCustomSpeed, float customSpeed, bool needSkipNode,
                        float waitSeconds);
    // Ends all routines of this component, and sets the status Stand. The animation doesn't change.
    void StopByPath();
    // Ends a walk, and with it all routines of this component. Does nothing if the object doesn't walk.
    void StopMoveRoutine();
    // Stops a walking object where it is. The object doesn't do the action planned for its arrival.
    void StopAndStand();
    virtual float CurrentSpeed() const { return 5; }  // world units a second
    virtual std::string WalkAnimation() const { return "walk01"; }
    virtual std::string StandAnimation() const { return "stand01"; }
    virtual eVtWalkableKind MyWalkableKind() const { return eVtWalkableKind::CharObject; }

    void SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth) override;
    bool IsSameSpriteDepth(std::string_view sortinglayerName, int32_t depth) const {
        return SortingLayerName == sortinglayerName && SortingOrder == depth;
    }
    void SetLayerRecursively(int layer) override;

    // Set by the .template file, if it has these parts.
    Ref<SkeletonAnimation> SkelFront, SkelBack;
    Ref<Node> BalloonTargetTrans;
    glm::vec3 BalloonTargetPosition{0}, ProgressTargetPosition{0}, CharTargetPosition{0};  // relative to RayPosition

    glm::vec3 CenterAddPos{0};
    bool initBalloonPos = false;  // whether lastBalloonPos is still valid

    Ref<VtObjectHandler> OwnerHandler;
    bool IsMoveRoutine = false;  // a walk is in progress
    std::string SortingLayerName = VtSortingLayer::Default;
    int32_t SortingOrder = -1;

protected:
    void OnEnabled() override;
    virtual void OnInitSkelAnimControl() {}
    virtual void SettingDirLeftByLocalScale(bool isDirLeft) {}
    void OnChangeSpawnType(eVtSpawnType spawnType) override;

private:
    VtSkelAnimControl& GetSkelAnimControl() override { return *mSkelAnimControl; }
    Node& MyObject() override { return GetNode(); }
    Component& MyComponent() override { return *this; }
    glm::vec3 GetLossyScale() const override;
    glm::vec3 GetLocalScale() const override;
    void SetLocalScale(const glm::vec3& scale, bool isDirLeft) override;
    bool IsAllowWaitState() const override { return SpawnType() != eVtSpawnType::Pool; }
    void OnSkelAnimEvent(eSkelAnimEvent animEvent, const std::string& prevStateName,
                         const std::string& nextStateName) override;
    bool IsCashingMode() const override { return m_IsCashingMode; }
    bool IsCashingClearAtReset() const override { return m_IsCashingClearAtReset; }
    int32_t CashingKind() const override { return m_CashingKind; }
    int32_t CashingInstID() const override { return m_CashingInstID; }

    void StopRoutines();
    void Stand();
    void AskForSort() const;
    void SkipToScreen(VtFieldTileMgr& field, VtWaypointMap& resultPaths);
    void ShowGoal(VtFieldTileMgr& field, const VtWaypointMap& resultPaths, VtFieldActionCtrl* actionCtrl) const;
    void SetCoordinateByCrossIDs(int32_t startID, int32_t goalID, std::span<const int32_t> crossIDs);
    bool IsMyChar() const;

    std::unique_ptr<VtSkelAnimControl> mSkelAnimControl;
    eStatus mCurrentStatus = eStatus::None;
    bool m_IsCashingMode = false, m_IsCashingClearAtReset = false;
    int32_t m_CashingKind = 0, m_CashingInstID = 0;
    glm::vec3 lastMyPoos{0}, lastBalloonPos{0};
    uint32_t stopCount = 0;  // how often walks were stopped; _MoveByPath ends when this number changes
    int64_t lastStep = 0;    // the last frame in which the object has walked
};
