/*
 * Shows, tints and orders the drawing parts of a field object. InitSortingOrderInfos turns the
 * nodes named in the template into four lists, and the other functions walk these lists from back
 * to front. SetSpriteDepth passes one running depth by reference through the object's parts, its
 * stacked children and its front effects, so each step continues where the previous one stopped.
 * Visibility and colours are stored in the object, so that a change to one of them can be combined
 * with the others.
 */
#include "core/scene/VtSortingLayer.h"
#include "engine/gfx/SpriteRenderer.h"
#include "engine/scene/Node.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/objects/VtFieldObject.h"
#include "game/field/skeletons/VtSkelAnimControl.h"

void VtFieldObject::InitSortingOrderInfos() {
    // The lists are filled once, on first use. Nodes that are added to the template's fields later
    // don't become parts.
    if (std::exchange(areDrawPartsListed, true)) return;
    using enum eVtFieldObjectDrawKind;
    const auto list = [](DrawParts& parts, const List<Ref<Node>>& nodes) {
        for (const Ref<Node>& node : nodes) parts.emplace_back(node.Get(), AlwaysDraw);
    };
    list(underDrawSortingOrderInfos, underDrawObjects);
    // The two kinds let the dish and its empty version take turns when the draw kind changes,
    // while the skeletons stay in both states.
    if (MyDrawObject) myDrawSortingOrderInfos.emplace_back(MyDrawObject.Get(), Normal);
    if (MyFoodEmptyObject) myDrawSortingOrderInfos.emplace_back(MyFoodEmptyObject.Get(), FoodEmpty);
    for (const Ref<SkeletonAnimation>& skeleton : {SkelFront, SkelBack})
        if (skeleton) myDrawSortingOrderInfos.emplace_back(&skeleton->GetNode(), AlwaysDraw);
    list(overDrawSortingOrderInfos, overDrawObjects);
    list(overEffectDrawSortingOrderInfos, overEffectDrawObjects);
}

// Visits all parts except the effects in overEffectDrawObjects.
template <class Visit>
void VtFieldObject::ForEachDrawPart(Visit visit) {
    // Makes sure that the lists exist. Callers that also walk the effects list do so after this
    // function for the same reason.
    InitSortingOrderInfos();
    for (const DrawParts* parts : {&underDrawSortingOrderInfos, &myDrawSortingOrderInfos, &overDrawSortingOrderInfos})
        for (const VtSortingOrderSettingInfo& part : *parts) visit(part);
}

void VtFieldObject::SetSpriteActive(bool active) {
    mIsSpriteActive = active;
    const auto show = [&](const VtSortingOrderSettingInfo& part) { part.SetSpriteActive(active, mCurrentDrawKind); };
    ForEachDrawPart(show);
    std::ranges::for_each(overEffectDrawSortingOrderInfos, show);
}

void VtFieldObject::SetCurrentDrawKind(eVtFieldObjectDrawKind kind) {
    // Passes on the stored flag, so a change of kind doesn't reveal a hidden object.
    if (std::exchange(mCurrentDrawKind, kind) != kind) SetSpriteActive(mIsSpriteActive);
}

const std::string& VtFieldObject::OwnSortingLayer(const std::string& sortinglayerName) const {
    // Static, because the function returns a reference. In the other case the result refers to the
    // caller's string and lives only as long as that does.
    static const std::string fieldFlat = VtSortingLayer::FieldFlat;
    // The last applied layer must be Furniture_Floor, so a flat object that was sorted as stacked
    // or held keeps the given layer.
    const bool liesFlat =
        IsFlatFloor && SpawnType() == eVtSpawnType::Field && LastApplyRoomLayerKind == eLayerKind::Furniture_Floor;
    return liesFlat ? fieldFlat : sortinglayerName;
}

void VtFieldObject::SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth) {
    if (IsIgnoreSetSpriteDepth) return;
    VtFieldDepthTrigger::SetSpriteDepth(sortinglayerName, depth);
    // Reserves a depth behind all parts for the skeleton's effects. If depth is 10 here and there
    // is no OwnerHandler, backDepth is 10 and the parts start at 11.
    const int32_t backDepth = depth++;
    if (OwnerHandler) OwnerHandler->SettingSortingOrderOnlyValue(sortinglayerName, depth);

    const bool isPutonChild = bool(mPutonParent);
    const std::string& ownLayer = OwnSortingLayer(sortinglayerName);
    ForEachDrawPart([&](const auto& part) { part.SetSpriteDepth(ownLayer, depth, isPutonChild); });
    // Children get the given layer instead of ownLayer, so they don't sink into FieldFlat with a
    // flat parent.
    for (const Ref<VtFieldObject>& child : SortedPutonChildren()) child->SetSpriteDepth(sortinglayerName, depth);

    // Taken after the children, so that the skeleton's front effects cover them too. The object's
    // own effects follow with the depths after it.
    const int32_t frontDepth = depth++;
    if (VtSkelAnimControl* control = SkelAnimControl())
        control->SetSpriteDepth(sortinglayerName, backDepth, frontDepth);
    for (const auto& part : overEffectDrawSortingOrderInfos) part.SetSpriteDepth(sortinglayerName, depth, isPutonChild);
}

void VtFieldObject::SetSpriteZPos(const std::string& sortinglayerName, int32_t depth, glm::vec3& zPos) {
    if (IsIgnoreSetSpriteDepth) return;
    // Here depth is a copy, so the caller's counter doesn't move. The running value is zPos, which
    // goes by reference through the same order as in SetSpriteDepth.
    VtFieldDepthTrigger::SetSpriteDepth(sortinglayerName, depth);
    if (OwnerHandler) OwnerHandler->SettingSortingOrderOnlyValue(sortinglayerName, depth);
    const auto place = [&](const auto& part) { part.SetSpriteZPos(sortinglayerName, depth, zPos); };
    ForEachDrawPart(place);
    for (const Ref<VtFieldObject>& child : SortedPutonChildren()) child->SetSpriteZPos(sortinglayerName, depth, zPos);
    if (VtSkelAnimControl* control = SkelAnimControl()) control->SetSpriteZPos(sortinglayerName, depth, zPos);
    std::ranges::for_each(overEffectDrawSortingOrderInfos, place);
}

Color VtFieldObject::GetSpriteVisibleColor(eVisibleColor kind) const {
    if (kind == eVisibleColor::InGame) return InGameVisibleColor;
    return kind == eVisibleColor::Field ? FieldVisibleColor : Color(1);
}

void VtFieldObject::SetSpriteVisibleColor(eVisibleColor kind, const Color& newVisibleColor) {
    if (kind == eVisibleColor::InGame) InGameVisibleColor = newVisibleColor;
    if (kind == eVisibleColor::Field) FieldVisibleColor = newVisibleColor;
    // The two colours multiply, so 0.5 for Field and 0.5 for InGame give 0.25. Any other kind
    // stores nothing and only applies the current product again.
    const auto tint = [color = FieldVisibleColor * InGameVisibleColor](const VtSortingOrderSettingInfo& part) {
        part.SetSpriteVisibleColor(color);
    };
    ForEachDrawPart(tint);
    std::ranges::for_each(overEffectDrawSortingOrderInfos, tint);
}

bool VtFieldObject::IsHideRendererByUI(const Node& object) const {
    const auto lower = [](unsigned char letter) { return std::tolower(letter); };
    // Only the node's name is converted to lower case, so the search word must be in lower case
    // already. "NightLight2" matches, and so does "Highlight".
    return !std::ranges::search(object.name, std::string_view("light"), {}, lower).empty();
}

Renderer* VtFieldObject::MyRenderer() const {
    const bool hasBoth = MyDrawObject && MyFoodEmptyObject;
    for (const Ref<Node>& part : {MyDrawObject, MyFoodEmptyObject}) {
        // A part that stands alone is used even while hidden. Activity decides only between two
        // parts.
        if (!part || (hasBoth && !part->IsActive())) continue;
        if (Renderer* renderer = part->Get<Renderer>()) return renderer;
        // A chosen part without a renderer leads to the skeleton, not to the other part.
        break;
    }
    return (SkelFront ? SkelFront : SkelBack).Get();
}

SpriteRenderer* VtFieldObject::kit2dSpriteObject() {
    InitSortingOrderInfos();
    // MyDrawObject is listed first, so its sprite wins even while the empty dish is shown.
    for (const VtSortingOrderSettingInfo& part : myDrawSortingOrderInfos)
        if (part.sprite) return part.sprite.Get();
    return nullptr;
}

bool VtFieldObject::IsCheckMyRenderer(const Node& object) {
    bool isPart = false;
    const auto check = [&](const VtSortingOrderSettingInfo& part) { isPart |= part.gameObj == &object; };
    ForEachDrawPart(check);
    std::ranges::for_each(overEffectDrawSortingOrderInfos, check);
    return isPart;
}

std::vector<SpriteRenderer*> VtFieldObject::ChildSprites() const { return GetNode().GetAllBelow<SpriteRenderer>(true); }
