// Something on the grid that can walk and animate: the base of characters and field objects. It owns the animation
// control of its skeletons, and knows the handler that shows it.
#pragma once

#include "game/field/grid/TileCoord.h"
#include "game/field/grid/VtFieldDepthChecker.h"
#include "game/field/render/ISkelAnimOwner.h"

class SkeletonAnimation;
class VtObjectHandler;

class VtFieldDepthTrigger : public VtFieldDepthChecker, public ISkelAnimOwner {
    CLASS_TYPE(VtFieldDepthTrigger)

public:
    enum class eStatus : int32_t { None = 0, Stand = 1, Move = 2, FurnitureAction = 3, FarmingAction = 4, RoomOut = 5 };

    VtFieldDepthTrigger();
    ~VtFieldDepthTrigger() override;

    // Sent by the pool, or by whoever makes or destroys a copy.
    virtual void OnSpawned() {}
    virtual void OnDespawned();

    // Made on first use. Null for an object without skeletons.
    VtSkelAnimControl* SkelAnimControl();
    // Lets figures of one kind share their meshes.
    void SetMeshCashingInfo(bool useCashing, bool isCashingClearAtReset, int32_t kind, int32_t instID);

    eStatus CurrentStatus() const { return mCurrentStatus; }
    // The handler is told of a change before it is stored.
    void SetCurrentStatus(eStatus status);
    void SetPositionByTileCoord(TileCoord coord, bool withDirLook);
    bool SetTileCoordByPosition();
    // Ends a walk where it is.
    void StopMoveRoutine();

    void SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth) override;
    bool IsSameSpriteDepth(std::string_view sortinglayerName, int32_t depth) const {
        return SortingLayerName == sortinglayerName && SortingOrder == depth;
    }
    void SetLayerRecursively(int layer) override;

    // Set by the template. Either may be null.
    Ref<SkeletonAnimation> SkelFront, SkelBack;

    Ref<VtObjectHandler> OwnerHandler;
    bool IsMoveRoutine = false;  // a walk is running
    std::string SortingLayerName = "Default";
    int32_t SortingOrder = -1;

protected:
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

    std::unique_ptr<VtSkelAnimControl> mSkelAnimControl;
    eStatus mCurrentStatus = eStatus::None;
    bool m_IsCashingMode = false, m_IsCashingClearAtReset = false;
    int32_t m_CashingKind = 0, m_CashingInstID = 0;
};
