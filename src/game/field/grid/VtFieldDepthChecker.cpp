#include "game/field/grid/VtFieldDepthChecker.h"

#include "engine/asset/Fields.h"
#include "game/field/render/SkeletonRenderer.h"
#include "game/NotBuilt.h"
#include "ui/render/VtRendererClippingByWidget.h"

DESCRIBE(VtFieldDepthChecker, Component, FIELD(WidgetDrawRectInfoList))

void VtFieldDepthChecker::SettingDepth(eSettingDepthOption option, const std::string& debugString, bool immediate) {
    NotBuilt();
}

void VtFieldDepthChecker::SetMyCoord(TileCoord coord) {
    if (std::exchange(mMyCoord, coord) != coord) CalculateAreaInfo();
}

void VtFieldDepthChecker::SetLayerRecursively(int layer) { GetNode().SetLayer(layer, true); }

void VtFieldDepthChecker::SetObjectActive(bool active) { GetNode().SetActive(active); }

void VtFieldDepthChecker::SetSpawnType(eVtSpawnType spawnType) {
    if (const eVtSpawnType before = std::exchange(mSpawnType, spawnType); before != spawnType) {
        if (before == eVtSpawnType::Field || spawnType == eVtSpawnType::Field) SettingDepth(CalculateLayerKind);
        if (spawnType != eVtSpawnType::Pool) {
            const bool isInUI = spawnType == eVtSpawnType::UI;
            for (const auto& clipping : GetClippingByWidgets(isInUI))
                if (clipping) clipping->SetEnabled(isInUI);
            for (const Ref<Node>& hidden : mHideRendererByUI)
                if (hidden) hidden->SetActive(!isInUI);
        }
    }
    OnChangeSpawnType(mSpawnType);
}

const std::vector<Ref<VtRendererClippingByWidget>>& VtFieldDepthChecker::GetClippingByWidgets(bool init) {
    if (init) InitClippingByWidgets();
    return mClippingWidgetRects;
}

const std::vector<Ref<Node>>& VtFieldDepthChecker::GetHideChildByUI(bool init) {
    if (init) InitClippingByWidgets();
    return mHideRendererByUI;
}

void VtFieldDepthChecker::InitClippingByWidgets() {
    if (std::exchange(isClippingMade, true)) return;
    for (Renderer* renderer : GetNode().GetAllBelow<Renderer>(true)) {
        Node& object = renderer->GetNode();
        if (IsHideRendererByUI(object)) {
            mHideRendererByUI.push_back(object);
            continue;
        }
        mClippingWidgetRects.push_back(object.GetOrAdd<VtRendererClippingByWidget>());
        if (SkeletonRenderer* skeleton = object.Get<SkeletonRenderer>()) skeleton->InitClippingByWidget();
    }
}
