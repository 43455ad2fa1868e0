// A fixed picture of a field's scenery: the background, a stair, a roof, a light. It takes part in the depth sort, can
// be tinted, and may have an action that the avatar does after a tap on the picture.
#pragma once

#include "game/field/grid/VtFieldDepthChecker.h"

class SkeletonRenderer;
class SpriteRenderer;
class VtFieldActionCtrl;

class VtFieldImage final : public VtFieldDepthChecker {
    CLASS_TYPE(VtFieldImage)

public:
    enum class eKind : int32_t {
        Background = 0,
        YDepth = 1,  // images that are lower on the screen are drawn in front
        FloorEdge = 2,
        Stair = 3,
        Roof = 4,
        Window = 5,
        Light = 6,
        StairOver = 7,
        FloorOver = 8,
        WallOver = 9
    };

    // Makes the sort key. Call this function again after moving a YDepth image.
    void InitDepthPriority();

    eLayerKind GetRoomLayerKind() override;
    void SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth) override;
    void SetSpriteZPos(const std::string& sortinglayerName, int32_t depth, glm::vec3& zPos) override;
    Color GetSpriteVisibleColor(eVisibleColor kind) const override;
    void SetSpriteVisibleColor(eVisibleColor kind, const Color& newVisibleColor) override;
    bool OnReleaseObject(bool isCancel) override;

    // The .template file sets these members.
    eKind ImageKind = eKind::Background;
    int32_t ImagePriority = 0;  // images with a higher priority are drawn later
    Color TintColor{1}, VisibleColor{1};
    Ref<VtFieldActionCtrl> mActionCtrl;  // by default, the first VtFieldActionCtrl on the image or its child nodes

private:
    void OnCreated() override;

    std::vector<Ref<SpriteRenderer>> sprites;
    Ref<SkeletonRenderer> skeletonRenderer;
};
using VtFieldImage_eKind = VtFieldImage::eKind;
ENUM_TYPE(VtFieldImage_eKind)
