/*
 * Computes the box that frames an object for a kind of rectangle, and keeps copies of registered
 * objects fitted by such boxes. Register makes a copy and its pair in CloneDic, SetPreviewData
 * picks the rectangle, and both end in UpdateRect, which carries the box from the original to the
 * copy and fits the copy. OnFrame repeats this for boxes that have changed, and drops or rebuilds
 * pairs that have lost a member. Nothing is registered unless OnCreated has found a camera.
 */
#include "ui/render/VtWidgetDrawRect.h"

#include "core/text/VtEnum.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Template.h"
#include "engine/gfx/Camera.h"
#include "engine/ui/Figures.h"
#include "engine/ui/Panel.h"
#include "generated/enums/eWidgetRectKind.h"

DESCRIBE(VtWidgetDrawRectInfo, void, FIELD(KindName), FIELD(minPos), FIELD(maxPos), FIELD(xRatio), FIELD(yRatio),
         FIELD(OffsetRatio), FIELD(SizeMultiply))
DESCRIBE(VtWidgetDrawRectPreviewData, void, FIELD(KindName), FIELD(TargetRect), FIELD(UseRatio), FIELD(xRatio),
         FIELD(yRatio))
DESCRIBE(WidgetDrawRectSettingMgr, Component, FIELD(PreviewDataList))

Ref<WidgetDrawRectSettingMgr> WidgetDrawRectSettingMgr::Instance;

eWidgetRectKind VtWidgetDrawRectInfo::KindValue() const { return VtEnum::eWidgetRectKind_GetValue(KindName); }
eWidgetRectKind VtWidgetDrawRectPreviewData::Kind() const { return VtEnum::eWidgetRectKind_GetValue(KindName); }

// Covers the same four members as Equals, so a box counts as unchanged right after it is copied. A
// member added to just one of the two would make UpdateRect miss its changes or refit the copy on
// every frame.
void VtWidgetDrawRectInfo::CopyValue(const VtWidgetDrawRectInfo& other) {
    minPos = other.minPos;
    maxPos = other.maxPos;
    xRatio = other.xRatio;
    yRatio = other.yRatio;
}

bool VtWidgetDrawRectInfo::Equals(const VtWidgetDrawRectInfo& other) const {
    return minPos == other.minPos && maxPos == other.maxPos && xRatio == other.xRatio && yRatio == other.yRatio;
}

// Measures with the object moved to the origin, so that the centre of the result is an offset from
// the object's own position. The old position is put back before returning.
Bounds VtWidgetDrawRectInfo::BoundsAtOrigin(Node& object, std::span<Renderer* const> renderers) {
    const glm::vec3 place = object.GetPosition();
    object.SetPosition(glm::vec3(0));
    Bounds bounds;
    for (Renderer* renderer : renderers) bounds.Add(renderer->GetBounds());
    object.SetPosition(place);
    return bounds;
}

// The side that needs the larger box decides. For an object 2 wide and 3 high with a ratio of 2:1
// and SizeMultiply 1, size is max(2 / 2, 3 / 1) = 3, and the box becomes 6 by 3.
void VtWidgetDrawRectInfo::FitToObject(Node& object, std::span<Renderer* const> renderers) {
    const Bounds bounds = BoundsAtOrigin(object, renderers);
    const glm::vec3 extent = bounds.Size();
    // The lower limit keeps a ratio of zero from dividing by zero.
    const float size = std::max(extent.x / std::max(xRatio, 1e-6f), extent.y / std::max(yRatio, 1e-6f));
    const glm::vec3 center = bounds.Center() + glm::vec3(OffsetRatio * (std::min(extent.x, extent.y) / 2), 0);
    const glm::vec3 half = glm::vec3(xRatio, yRatio, 0) * (SizeMultiply * size / 2);
    // The centre is an offset from the object, so its position is added again before the
    // conversion to local space.
    minPos = object.ToLocal(object.GetPosition() + center - half);
    maxPos = object.ToLocal(object.GetPosition() + center + half);
    minPos.z = maxPos.z = 0;
}

void VtWidgetDrawRectInfo::FitObject(Node& object, const UIRect& rect, bool isSaveScaleX) const {
    Bounds box;  // minPos may exceed maxPos if the object is mirrored
    box.Add(minPos);
    box.Add(maxPos);
    Figures::Fit(object, box, rect, isSaveScaleX);
}

void WidgetDrawRectSettingMgr::OnCreated() {
    Instance = this;
    if (const Camera* camera = GetBelow<Camera>(true)) MyCamera = camera->GetNode();
}

void WidgetDrawRectSettingMgr::OnDestroyed() {
    for (auto& [id, pair] : CloneDic)
        if (pair.Clone) pair.Clone->GetDrawRectComponent().GetNode().Destroy();
}

// Returns null if there is nothing to show: no rectangle chosen (-1), an index past the end of a
// list that has since shrunk, the kind Max, or no target.
const VtWidgetDrawRectPreviewData* WidgetDrawRectSettingMgr::GetPreviewData(const ObjectPair& pair) const {
    if (pair.CurrentPreviewData < 0 || pair.CurrentPreviewData >= int(PreviewDataList.size())) return nullptr;
    const VtWidgetDrawRectPreviewData& data = PreviewDataList[size_t(pair.CurrentPreviewData)];
    return data.Kind() != eWidgetRectKind::Max && data.TargetRect ? &data : nullptr;
}

void WidgetDrawRectSettingMgr::Register(VtDrawRectOwner* fieldDepthChecker) {
    if (!fieldDepthChecker || IsRegisterDoing || !MyCamera) return;
    Node& original = fieldDepthChecker->GetDrawRectComponent().GetNode();
    if (CloneDic.contains(original.GetId())) return;
    IsRegisterDoing = true;
    Node& copy = CopyNode(original, MyCamera.Get());
    IsRegisterDoing = false;
    VtDrawRectOwner* clone = copy.Get<VtDrawRectOwner>();
    // A copy without an owner component has no boxes to fit, so it is discarded before a pair is
    // made.
    if (!clone) return copy.Destroy();
    copy.SetLayer(GetNode().GetLayer(), true);
    clone->SetPreviewDepth("UI", 20000);
    ObjectPair& pair = CloneDic[original.GetId()];
    pair.Original = Ref<VtDrawRectOwner>(fieldDepthChecker, fieldDepthChecker->GetDrawRectComponent());
    pair.Clone = Ref<VtDrawRectOwner>(clone, clone->GetDrawRectComponent());
    // With an empty list the index stays -1, and UpdateRect does nothing until SetPreviewData
    // finds a rectangle.
    if (!PreviewDataList.empty()) pair.CurrentPreviewData = 0;
    UpdateRect(pair, false);
}

// With onlyChanged, an equal box ends the call early, which keeps the check on every frame cheap.
// Callers that have just chosen a rectangle pass false, because the copy must then be fitted even
// if its box is the same.
void WidgetDrawRectSettingMgr::UpdateRect(ObjectPair& pair, bool onlyChanged) {
    const VtWidgetDrawRectPreviewData* data = GetPreviewData(pair);
    if (!data || !pair.Original || !pair.Clone) return;
    const VtWidgetDrawRectInfo* from = pair.Original->GetWidgetDrawRectInfo(data->Kind(), false);
    VtWidgetDrawRectInfo* to = from ? pair.Clone->GetWidgetDrawRectInfo(data->Kind(), true) : nullptr;
    if (!to || (onlyChanged && to->Equals(*from))) return;
    to->CopyValue(*from);
    to->FitObject(pair.Clone->GetDrawRectComponent().GetNode(), *data->TargetRect, true);
}

bool WidgetDrawRectSettingMgr::SetPreviewData(VtDrawRectOwner* checker, eWidgetRectKind kind, float xRatio,
                                              float yRatio) {
    // The test of checker keeps a null argument from matching a pair whose original is gone.
    const auto found = std::find_if(CloneDic.begin(), CloneDic.end(),
                                    [&](auto& entry) { return checker && entry.second.Original == checker; });
    if (found == CloneDic.end()) return false;
    ObjectPair& pair = found->second;
    pair.CurrentPreviewData = -1;
    float nearest = std::numeric_limits<float>::infinity();
    for (int i = 0; i < int(PreviewDataList.size()); ++i) {
        const VtWidgetDrawRectPreviewData& data = PreviewDataList[size_t(i)];
        if (data.Kind() != kind) continue;
        const glm::vec2 way = glm::vec2(data.xRatio, data.yRatio) - glm::vec2(xRatio, yRatio);
        const float distance = data.UseRatio ? glm::dot(way, way) : std::numeric_limits<float>::infinity();
        // A rectangle without UseRatio is a fallback: it is taken while no ratio has matched, and
        // any finite distance replaces it. For a request of 1:1, entries without a ratio, with 2:1
        // and with 1:1 are chosen in turn, as the squared distance falls from infinity to 1 to 0.
        // On equal distances the earlier ratio entry stays.
        if (data.UseRatio ? distance < nearest : std::isinf(nearest)) {
            nearest = distance;
            pair.CurrentPreviewData = i;
        }
    }
    if (pair.CurrentPreviewData < 0) return false;
    AutoPanelToggle(PreviewDataList[size_t(pair.CurrentPreviewData)].TargetRect);
    UpdateRect(pair, false);
    return true;
}

// Shows the camera's child panel that contains the rectangle, and hides the other child panels.
void WidgetDrawRectSettingMgr::AutoPanelToggle(const Ref<UIRect>& currentTargetRect) {
    if (!currentTargetRect || !MyCamera) return;
    // Walks a copy of the child list, so that a change to the children during SetActive can't
    // disturb the loop. Children without a Panel keep their state.
    for (Node* child : std::vector(MyCamera->GetChildren()))
        if (child->Get<Panel>()) child->SetActive(currentTargetRect->GetNode().IsBelow(*child));
}

Ref<Node> WidgetDrawRectSettingMgr::GetClone(const VtDrawRectOwner* checker) const {
    for (auto& [id, pair] : CloneDic)
        if (checker && pair.Original == checker && pair.Clone) return pair.Clone->GetDrawRectComponent().GetNode();
    return nullptr;
}

void WidgetDrawRectSettingMgr::OnFrame() {
    if (!Instance) Instance = this;
    std::vector<Ref<VtDrawRectOwner>> lost;
    for (auto next = CloneDic.begin(); next != CloneDic.end();) {
        ObjectPair& pair = next->second;
        if (pair.Original && pair.Clone) {
            UpdateRect(pair, true);
            ++next;
            continue;
        }
        // The original has lost its copy and needs a new one. If the original is gone instead, its
        // copy has no more use.
        if (pair.Original)
            lost.push_back(pair.Original);
        else if (pair.Clone)
            pair.Clone->GetDrawRectComponent().GetNode().Destroy();
        next = CloneDic.erase(next);
    }
    // Register ignores an id that is still in CloneDic, so it has to wait until the old entry is
    // erased. The new copy starts in the first preview rectangle again.
    for (const Ref<VtDrawRectOwner>& original : lost) Register(original.Get());
}
