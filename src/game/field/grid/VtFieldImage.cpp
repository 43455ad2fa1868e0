/*
 * Feeds one piece of scenery into the depth sort and keeps its colours. Creation gathers the
 * sprite renderers and the skeleton of the image's own node, and the depth and colour overrides
 * later write to those same renderers. The sort key is a snapshot of the position and priority at
 * the time of InitDepthPriority. A release of the tap goes to the action control, with the room's
 * character as the one who acts.
 */
#include "game/field/grid/VtFieldImage.h"

#include "engine/asset/Fields.h"
#include "engine/gfx/SpriteRenderer.h"
#include "game/characters/VtObjectHandler.h"
#include "game/field/objects/ObjectManager.h"
#include "game/field/objects/VtFieldActionCtrl.h"
#include "game/field/skeletons/SkeletonRenderer.h"

ENUM_VALUES(VtFieldImage_eKind, {"Background", 0}, {"YDepth", 1}, {"FloorEdge", 2}, {"Stair", 3}, {"Roof", 4},
            {"Window", 5}, {"Light", 6}, {"StairOver", 7}, {"FloorOver", 8}, {"WallOver", 9})
DESCRIBE(VtFieldImage, VtFieldDepthChecker, FIELD(ImageKind), FIELD(ImagePriority), FIELD(TintColor),
         FIELD(VisibleColor), FIELD(mActionCtrl))

static void Sort(Renderer& renderer, const std::string& layerName, int32_t order) {
    renderer.SetSortingLayerName(layerName);
    renderer.SetOrder(order);
}

void VtFieldImage::OnCreated() {
    VtFieldDepthChecker::OnCreated();
    for (Component* component : GetNode().GetComponents())
        if (auto* sprite = dynamic_cast<SpriteRenderer*>(component)) sprites.emplace_back(sprite);
    skeletonRenderer = Get<SkeletonRenderer>();
    InitDepthPriority();
    if (!mActionCtrl) mActionCtrl = GetBelow<VtFieldActionCtrl>(true);
}

// The negated height comes before ImagePriority: y = 2.5 gives {-250, ImagePriority} and y = 1
// gives {-100, ImagePriority}, so a lower image has the larger number.
void VtFieldImage::InitDepthPriority() {
    FinalDepthPriorityArray.clear();
    if (ImageKind == eKind::YDepth)
        FinalDepthPriorityArray.push_back(-int32_t(std::floor(GetNode().GetPosition().y * 100)));
    FinalDepthPriorityArray.push_back(ImagePriority);
}

VtFieldDepthChecker::eLayerKind VtFieldImage::GetRoomLayerKind() {
    using enum eLayerKind;
    // Indexed by ImageKind, so the entries must stay in the order of eKind. A negative kind
    // becomes a huge size_t and ends in NoSetting, like a kind that is too large.
    constexpr eLayerKind ByKind[] = {Image_Background, Image_YDepth, Image_FloorEdge, Image_Stair,     Image_Roof,
                                     Image_Window,     Image_Light,  Image_StairOver, Image_FloorOver, Image_WallOver};
    return size_t(ImageKind) < std::size(ByKind) ? ByKind[size_t(ImageKind)] : NoSetting;
}

// Each live renderer uses up one number of the caller's counter. With depth 10, two sprites and a
// skeleton get 10, 11 and 12, and the next image starts at 13.
void VtFieldImage::SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth) {
    for (const Ref<SpriteRenderer>& sprite : sprites)
        if (sprite) Sort(*sprite, sortinglayerName, depth++);
    if (skeletonRenderer) Sort(*skeletonRenderer, sortinglayerName, depth++);
}

void VtFieldImage::SetSpriteZPos(const std::string& sortinglayerName, int32_t depth, glm::vec3&) {
    for (const Ref<SpriteRenderer>& sprite : sprites)
        if (sprite) Sort(*sprite, sortinglayerName, depth);
}

Color VtFieldImage::GetSpriteVisibleColor(eVisibleColor kind) const {
    return kind == eVisibleColor::Field ? VisibleColor : Color(1);
}

// VisibleColor is stored without the tint, and the product is made anew on each call, so repeated
// calls don't darken the image further.
void VtFieldImage::SetSpriteVisibleColor(eVisibleColor kind, const Color& newVisibleColor) {
    if (kind != eVisibleColor::Field) return;
    VisibleColor = newVisibleColor;
    for (const Ref<SpriteRenderer>& sprite : sprites)
        if (sprite) sprite->SetColor(VisibleColor * TintColor);
    if (skeletonRenderer) skeletonRenderer->TintColor = VisibleColor * TintColor;
}

bool VtFieldImage::OnReleaseObject(bool isCancel) {
    const ObjectManager* objects = ObjectManager::instance.Get();
    if (isCancel || !mActionCtrl || !objects || objects->isEditMode || objects->isShowTimer) return false;
    mActionCtrl->DoAction(VtObjectHandler::UniqueRoomCharHandler.Get());
    return true;
}
