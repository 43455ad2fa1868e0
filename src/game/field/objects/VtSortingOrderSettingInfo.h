// A part of a field object: a sprite, a skeleton, a particle system, or an action spot with its character. The object
// uses the same functions to show, sort and tint all kinds of parts.
#pragma once

#include "engine/physics/Physics.h"
#include "engine/scene/Component.h"

class ParticleSystem;
class SkeletonAnimation;
class SpriteRenderer;
class VtFieldActionCtrl;
class VtFieldColor;
class VtFieldDepthChecker;
enum class eVtRayCastKind : int32_t;
enum class SortingLayer : uint8_t;

// Says when a part is shown: always, only in the object's normal state, or only when the food on the object is eaten
// up.
enum class eVtFieldObjectDrawKind : int32_t { AlwaysDraw = 0, Normal = 1, FoodEmpty = 2 };

class VtSortingOrderSettingInfo {
public:
    // Uses the components of the node itself, not those of its children. The node may be null.
    VtSortingOrderSettingInfo(Node* object, eVtFieldObjectDrawKind kind);

    void SetSpriteActive(bool active, eVtFieldObjectDrawKind kind) const;
    // Gives the part the sorting order `depth`, and sets `depth` to the next free order. If isPutonChild is false,
    // shadows and lights are drawn on the ground.
    void SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth, bool isPutonChild) const;
    // All components of the part get the same sorting order.
    void SetSpriteZPos(const std::string& sortinglayerName, int32_t depth, glm::vec3& zPos) const;
    Color GetSpriteVisibleColor() const;
    void SetSpriteVisibleColor(const Color& color) const;
    VtFieldDepthChecker* RayCastOver(eVtRayCastKind kind, const Ray& ray, Physics::Hit& hit) const;

    eVtFieldObjectDrawKind CurrentKind = eVtFieldObjectDrawKind::AlwaysDraw;
    Ref<Node> gameObj;
    Ref<SpriteRenderer> sprite;
    Ref<VtFieldActionCtrl> actionCtrl;
    Ref<VtFieldColor> fieldColor;
    Ref<SkeletonAnimation> skelAnim;
    Ref<ParticleSystem> particle;

private:
    bool MoveSpriteToGround(SortingLayer layer) const;

    enum class eGroundSprite : uint8_t { No, Shadow, Light };
    eGroundSprite groundSprite = eGroundSprite::No;
};
