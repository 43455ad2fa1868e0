// Two markers on the field. One shows where the player's avatar is going, and the other shows a place that the avatar
// can't reach. Only one marker is visible at a time.
#pragma once

#include "game/field/grid/VtFieldDepthChecker.h"

class SpriteRenderer;
class VtFieldActionCtrl;
class VtPlacementObject;

// One marker: an arrow or cross above an object, or above a plate on the ground.
class VtIndicatorCharMove final : public VtFieldDepthChecker {
    CLASS_TYPE(VtIndicatorCharMove)

public:
    void Show(const glm::vec3& position);
    // Shows the marker above the object to which `actionCtrl` belongs.
    void Show(VtFieldActionCtrl* actionCtrl);
    void Hide();
    void SetActive(bool state);
    bool IsShown() const;

    eLayerKind GetRoomLayerKind() override { return eLayerKind::Furniture_Floor; }
    bool RayCast(eVtRayCastKind kind, const Ray& ray, Physics::Hit& hit) override { return false; }
    void SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth) override;
    void SetSpriteZPos(const std::string& sortinglayerName, int32_t depth, glm::vec3& zPos) override;

    // The .template file sets these members.
    Ref<SpriteRenderer> spritePointer, spritePlate;
    bool UseAutoHide = false;
    float AutoHideTime = 3;

private:
    void Unlink();

    Ref<VtPlacementObject> m_target;
    bool m_hasTarget = false;
};

class VtIndicatorCharMoveMgr final : public Component {
    CLASS_TYPE(VtIndicatorCharMoveMgr)

public:
    enum class ShowType : int32_t { MoveSuccess = 0, MoveFail = 1 };

    // Returns the manager of the markers, and creates it on first use. Null while the application quits.
    static VtIndicatorCharMoveMgr* Get();
    static bool IsInstancing() { return bool(m_Instance); }

    // Show the marker for success or failure, and hide the other one. For a tile off the grid, hide both markers.
    void Show(const glm::vec3& position, bool isSuccess);
    void Show(VtFieldActionCtrl* actionCtrl, bool isSuccess);
    void Show(TileCoord tileCoord, bool isSuccess);
    // Show the given marker, without hiding the other one.
    void Show(VtIndicatorCharMove* marker, const glm::vec3& position);
    void Show(VtIndicatorCharMove* marker, VtFieldActionCtrl* actionCtrl);
    void SetAutoHide(const VtIndicatorCharMove* marker);
    void Hide();

    Ref<VtIndicatorCharMove> m_MoveSuccess, m_MoveFail;  // set by the .template file

private:
    void OnLateFrame() override;
    void OnDestroyed() override { Hide(); }
    VtIndicatorCharMove* MarkerOf(bool isSuccess) const { return (isSuccess ? m_MoveSuccess : m_MoveFail).Get(); }

    static inline Ref<VtIndicatorCharMoveMgr> m_Instance;
    bool m_bAutoHide = false;
    float m_timer = 0;  // seconds until the marker is hidden
};
