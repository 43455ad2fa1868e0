/*
 * Wraps one node of a field object and passes showing, sorting and tinting on to the components
 * that the node has. The constructor looks the components up once, and the other functions skip
 * those that are null. Shadows and lights are recognised by the node's name, and
 * MoveSpriteToGround can give them a fixed layer and order instead of the requested ones.
 */
#include "game/field/objects/VtSortingOrderSettingInfo.h"

#include "core/scene/VtSortingLayer.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/gfx/SpriteRenderer.h"
#include "engine/scene/Node.h"
#include "game/field/objects/VtFieldActionCtrl.h"
#include "game/field/objects/VtFieldColor.h"
#include "game/field/skeletons/SkeletonAnimation.h"

namespace {

// Finds `word` anywhere in the name, so "Tree_Shadow01" matches "shadow". Only the name is put in
// lower case, so `word` must already be lower case.
bool IsNamed(const Node& part, std::string_view word) {
    return !std::ranges::search(part.name, word, {}, [](unsigned char letter) { return std::tolower(letter); }).empty();
}

SortingLayer LayerNamed(const std::string& name) {
    if (name == VtSortingLayer::Field) return SortingLayer::Field;
    // An unknown name gives the layer with the value 0.
    return SortingLayer(TypeOf<SortingLayer>().ValueOf(name).value_or(0));
}

void Sort(Renderer& renderer, SortingLayer layer, int32_t order) {
    renderer.SetSortingLayer(layer);
    renderer.SetOrder(order);
}

}  // namespace

VtSortingOrderSettingInfo::VtSortingOrderSettingInfo(Node* object, eVtFieldObjectDrawKind kind) {
    // For a null node all members keep their defaults, and the other functions then have nothing
    // to act on.
    if (!object) return;
    CurrentKind = kind;
    gameObj = object;
    sprite = object->Get<SpriteRenderer>();
    actionCtrl = object->Get<VtFieldActionCtrl>();
    fieldColor = object->Get<VtFieldColor>();
    skelAnim = object->Get<SkeletonAnimation>();
    particle = object->Get<ParticleSystem>();
    // The shadow test comes first, so a name with both words counts as a shadow.
    if (IsNamed(*object, "shadow"))
        groundSprite = eGroundSprite::Shadow;
    else if (IsNamed(*object, "light"))
        groundSprite = eGroundSprite::Light;
}

void VtSortingOrderSettingInfo::SetSpriteActive(bool active, eVtFieldObjectDrawKind kind) const {
    // A part of kind Normal is hidden by a call with true and FoodEmpty, while an AlwaysDraw part
    // is shown. A call with false hides both.
    if (gameObj)
        gameObj->SetActive(active && (CurrentKind == eVtFieldObjectDrawKind::AlwaysDraw || CurrentKind == kind));
}

void VtSortingOrderSettingInfo::SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth,
                                               bool isPutonChild) const {
    const SortingLayer layer = LayerNamed(sortinglayerName);
    // A sprite moved to the ground uses up no order. With a depth of 5, a plain sprite gets 5 and
    // a particle system on the same node gets 6, which leaves 7.
    if (sprite && (isPutonChild || !MoveSpriteToGround(layer))) Sort(*sprite, layer, depth++);
    if (actionCtrl) actionCtrl->SetSpriteDepth(sortinglayerName, depth);
    if (skelAnim) skelAnim->SetSpriteDepth(sortinglayerName, depth++);
    if (particle) Sort(*particle, layer, depth++);
}

void VtSortingOrderSettingInfo::SetSpriteZPos(const std::string& sortinglayerName, int32_t depth, glm::vec3&) const {
    const SortingLayer layer = LayerNamed(sortinglayerName);
    // Only the Field layer sends shadows and lights to the ground here. On other layers they get
    // the given order.
    if (sprite && (layer != SortingLayer::Field || !MoveSpriteToGround(layer))) Sort(*sprite, layer, depth);
    if (actionCtrl) actionCtrl->SetSpriteDepth(sortinglayerName, depth);
    if (skelAnim) skelAnim->SetSpriteDepth(sortinglayerName, depth);
    if (particle) Sort(*particle, layer, depth);
}

// Puts a shadow or a light into a shadow layer, and returns true. For any other sprite, or if `layer` isn't Field or
// Carpet, does nothing and returns false.
bool VtSortingOrderSettingInfo::MoveSpriteToGround(SortingLayer layer) const {
    // The callers test `sprite` first, because it is used below without a check.
    if (groundSprite == eGroundSprite::No || (layer != SortingLayer::Field && layer != SortingLayer::Carpet))
        return false;
    // A light gets order 1, so it is drawn over the shadows, which have order 0 in the same layer.
    if (groundSprite == eGroundSprite::Light)
        Sort(*sprite, SortingLayer::Shadow, 1);
    else
        Sort(*sprite, layer == SortingLayer::Field ? SortingLayer::Shadow : SortingLayer::CarpetShadow, 0);
    return true;
}

Color VtSortingOrderSettingInfo::GetSpriteVisibleColor() const {
    if (fieldColor) return fieldColor->GetSpriteVisibleColor();
    if (sprite) return sprite->GetColor();
    return skelAnim ? skelAnim->TintColor : Color(1);
}

// A VtFieldColor takes the colour alone. Without it, both the sprite and the skeleton are tinted.
void VtSortingOrderSettingInfo::SetSpriteVisibleColor(const Color& color) const {
    if (fieldColor) return fieldColor->SetSpriteVisibleColor(color);
    if (sprite) sprite->SetColor(color);
    if (skelAnim) skelAnim->TintColor = color;
}

VtFieldDepthChecker* VtSortingOrderSettingInfo::RayCastOver(eVtRayCastKind kind, const Ray& ray,
                                                            Physics::Hit& hit) const {
    // Only an action spot can be hit. For other parts, `hit` stays unchanged.
    return actionCtrl ? actionCtrl->RayCastOver(kind, ray, hit) : nullptr;
}
