// The owner of a VtSkelAnimControl: a character, a field object or a figure of the prologue.
#pragma once

#include <string>

#include "engine/base/Geometry.h"

class Component;
class Node;
class VtSkelAnimControl;

enum class eSkelAnimEvent : int32_t {
    WithRandom = 0,   // a random variation starts
    CompleteNext = 1  // a state has completed and the next one starts
};

class ISkelAnimOwner {
public:
    virtual ~ISkelAnimOwner() = default;

    virtual VtSkelAnimControl& GetSkelAnimControl() = 0;
    // The owner's node. Animations can be changed only while the node is active. Effects get the node's pose and layer.
    virtual Node& MyObject() = 0;
    // The component on which the VtSkelAnimControl starts its routines.
    virtual Component& MyComponent() = 0;

    virtual glm::vec3 GetLossyScale() const = 0;
    virtual glm::vec3 GetLocalScale() const = 0;
    virtual void SetLocalScale(const glm::vec3& scale, bool isDirLeft) = 0;

    // Whether an animation can be requested while the owner is inactive. The animation then starts when the owner is
    // enabled.
    virtual bool IsAllowWaitState() const = 0;
    // Called before the VtSkelAnimControl starts another animation on its own.
    virtual void OnSkelAnimEvent(eSkelAnimEvent animEvent, const std::string& prevStateName,
                                 const std::string& nextStateName) {}

    // The owner's settings for VtSkeletonMeshCashingMgr.
    virtual bool IsCashingMode() const { return false; }
    virtual bool IsCashingClearAtReset() const { return false; }
    virtual int32_t CashingKind() const { return 0; }
    virtual int32_t CashingInstID() const { return 0; }
};
