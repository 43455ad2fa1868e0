/*
 * Keeps rectangles by widget kind for a field object and converts them between local space, world
 * space and ratio settings. GetWidgetDrawRectInfo finds an entry in WidgetDrawRectInfoList and can
 * make a missing one, fitted at once to the renderers that the UI doesn't hide. The other methods
 * that take a kind make no entry: if it is missing, they change nothing and return false, zeros or
 * nothing.
 */
#include "core/text/VtEnum.h"
#include "engine/gfx/Renderer.h"
#include "game/field/grid/VtFieldDepthChecker.h"
#include "generated/enums/eWidgetRectKind.h"

VtWidgetDrawRectInfo* VtFieldDepthChecker::GetWidgetDrawRectInfo(eWidgetRectKind kind, bool make) {
    if (kind == eWidgetRectKind::Max) return nullptr;
    for (VtWidgetDrawRectInfo& info : WidgetDrawRectInfoList)
        if (info.KindValue() == kind) return &info;
    if (!make) return nullptr;
    // The entry must be in the list before SetWidgetDrawRectByBound runs, because that method
    // looks it up again with `make` false and would otherwise do nothing.
    WidgetDrawRectInfoList.push_back({.KindName = VtEnum::eWidgetRectKind_GetName(kind)});
    SetWidgetDrawRectByBound(kind);
    return &WidgetDrawRectInfoList.back();
}

bool VtFieldDepthChecker::RemoveWidgetDrawRect(eWidgetRectKind kind) {
    const auto found = std::ranges::find(WidgetDrawRectInfoList, kind, &VtWidgetDrawRectInfo::KindValue);
    if (found == WidgetDrawRectInfoList.end()) return false;
    WidgetDrawRectInfoList.erase(found);
    return true;
}

std::vector<Renderer*> VtFieldDepthChecker::GetRenderersShownInUI() const {
    std::vector<Renderer*> renderers = GetNode().GetAllBelow<Renderer>(true);
    std::erase_if(renderers, [&](const Renderer* renderer) { return IsHideRendererByUI(renderer->GetNode()); });
    return renderers;
}

void VtFieldDepthChecker::SetWidgetDrawRectByBound(eWidgetRectKind kind) {
    if (VtWidgetDrawRectInfo* info = GetWidgetDrawRectInfo(kind, false))
        info->FitToObject(GetNode(), GetRenderersShownInUI());
}

void VtFieldDepthChecker::SetWidgetDrawRectByLocalMinMax(eWidgetRectKind kind, const glm::vec3& localMin,
                                                         const glm::vec3& localMax) {
    VtWidgetDrawRectInfo* info = GetWidgetDrawRectInfo(kind, false);
    if (!info) return;
    // The copies are needed: GetWidgetDrawRectWorldCorners passes this entry's own minPos and
    // maxPos by reference. With x values 5 and 2, writing minPos first would leave 2 in both.
    const glm::vec2 a = localMin, b = localMax;
    info->minPos = {glm::min(a, b), 0};
    info->maxPos = {glm::max(a, b), 0};
}

std::array<glm::vec3, 5> VtFieldDepthChecker::GetWidgetDrawRectWorldCorners(eWidgetRectKind kind) {
    const VtWidgetDrawRectInfo* info = GetWidgetDrawRectInfo(kind, false);
    if (!info) return {};
    SetWidgetDrawRectByLocalMinMax(kind, info->minPos, info->maxPos);
    const glm::vec2 a = GetNode().ToWorld(info->minPos), b = GetNode().ToWorld(info->maxPos);
    const float z = GetNode().GetPosition().z;
    // Goes around the rectangle from the min corner and ends with the centre: a = (0, 0) and b =
    // (4, 2) give (0, 0), (0, 2), (4, 2), (4, 0), (2, 1).
    return {{{a, z}, {a.x, b.y, z}, {b, z}, {b.x, a.y, z}, {(a + b) / 2.0f, z}}};
}

glm::vec3 VtFieldDepthChecker::GetWidgetDrawRectWorldOffset(eWidgetRectKind kind) {
    // Without this check, the zero corners of a missing entry would give the negated node position
    // as the offset.
    if (!GetWidgetDrawRectInfo(kind, false)) return glm::vec3(0);
    return GetWidgetDrawRectWorldCorners(kind)[4] - GetNode().GetPosition();
}

void VtFieldDepthChecker::SetTransformByWidgetRect(eWidgetRectKind kind, const UIRect& rect, bool isSaveScaleX) {
    if (const VtWidgetDrawRectInfo* info = GetWidgetDrawRectInfo(kind, false))
        info->FitObject(GetNode(), rect, isSaveScaleX);
}

bool VtFieldDepthChecker::GetAutoSettingValueByWidgetDrawRect(eWidgetRectKind kind, bool force) {
    VtWidgetDrawRectInfo* info = GetWidgetDrawRectInfo(kind, false);
    if (!info) return false;
    const Bounds bounds = VtWidgetDrawRectInfo::BoundsAtOrigin(GetNode(), GetRenderersShownInUI());
    const glm::vec2 extent = bounds.Size();
    // The smallest width with the ratio xRatio:yRatio that holds the whole extent. For an extent
    // of 4 x 3 and the ratio 1:1 it is 4, so a rectangle 6 wide gives the size 1.5.
    const float width = std::max(extent.x / info->xRatio, extent.y / info->yRatio) * info->xRatio;
    const float size = width > 0 ? (info->maxPos.x - info->minPos.x) / width : 1;
    const float half = std::min(extent.x, extent.y) / 2;
    // The offset is counted in halves of the shorter side. An extent without width or height would
    // divide by zero, so it gets the offset 0.
    const glm::vec2 offset =
        half != 0 ? glm::vec2((info->minPos + info->maxPos) / 2.0f - bounds.Center()) / half : glm::vec2(0);
    if (!force && offset == info->OffsetRatio && size == info->SizeMultiply) return false;

    const auto snap = [](float value, float to) { return std::abs(value - to) < 1e-4f ? to : value; };
    info->OffsetRatio = {snap(snap(offset.x, 0), 1), snap(snap(offset.y, 0), 1)};
    info->SizeMultiply = snap(size, 1);
    return true;
}
