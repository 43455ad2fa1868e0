/*
 * Keeps the mesh of a skeleton in step with its skins, dyes, tint and pose, and skips the work
 * where the last mesh still fits. Reset makes the skeleton and dresses it, and until it succeeds,
 * BuildMesh draws nothing. BuildMesh then keeps the current mesh, takes one from the mesh cache or
 * has the builder fill it, in that order of preference. UpdateMesh later touches only clipping and
 * materials. The paths share the count of rebuilds: new skins or newly loaded pages set it back to
 * 0, so that a still skeleton is built again.
 */
#include "game/field/skeletons/SkeletonRenderer.h"

#include "core/scene/VtUtilObject.h"
#include "engine/asset/Fields.h"
#include "engine/base/Log.h"
#include "engine/scene/Node.h"
#include "game/field/skeletons/SkeletonDataAsset.h"
#include "game/field/skeletons/VtSkeletonMeshCashingMgr.h"
#include "ui/render/VtRendererClippingByWidget.h"

ENUM_VALUES(SkeletonRenderer_eSkeleton, {"None", 0}, {"Character", 1}, {"Pet", 2})
DESCRIBE(SkeletonRenderer, Renderer, FIELD(skeletonDataAsset), FIELD(initialSkinName), FIELD(SkeletonType),
         FIELD(PartsSkinInfos), FIELD(ColorTable), FIELD(DyeingInfoList), FIELD(zSpacing), FIELD(renderMeshes),
         FIELD(immutableTriangles), FIELD(calculateNormals), FIELD(calculateTangents), FIELD(logErrors),
         FIELD(IsDebugMode), FIELD(TintColor), FIELD(MaterialNull_Is_DrawSkip), FIELD(SpawnType))

SkeletonRenderer::~SkeletonRenderer() {
    ClearMaterials();
    UnRegisterSpriteCollection();
}

void SkeletonRenderer::OnCreated() {
    FirstInitialSkinName = initialSkinName;
    if (!IsValid()) Reset();
}

void SkeletonRenderer::Reset() {
    // The flags are cleared before anything can fail. Otherwise, a missing asset would make
    // BuildMesh repeat the Reset in each frame.
    mIsSkinChanged = mIsResetBeforeUpdate = false;
    Clear();
    InitClippingByWidget();
    if (!skeletonDataAsset) {
        if (logErrors) LogError("Missing SkeletonData asset.", this);
        return;
    }
    // Clear keeps the skeleton, so a later Reset only dresses it again.
    if (!skeleton) {
        std::shared_ptr<VtSkel::SkeletonData> data = skeletonDataAsset->GetSkeletonData(false);
        if (!data) {
            if (logErrors) LogError("invalid SkeletonData", this);
            return;
        }
        // SkeletonOwner is a private base, so the conversion has to happen here, inside a member.
        // make_unique couldn't do it.
        SkeletonOwner* owner = this;
        skeleton = std::make_unique<VtSkel::Skeleton>(std::move(data), owner);
        skeleton->UpdateWorldTransform();
    }
    mValid = true;
    CompleteParts();
    // The skins are forced on because Clear has given up the texture pages, and ResetSkin takes
    // them again only when it puts skins on. Comparing names could find no change.
    ResetSkin(true);
    OnReset(*this);
    LateUpdateCheckCount = 0;
}

bool SkeletonRenderer::ResetIfDue() {
    // Reset clears the flag, so its value is kept for the result.
    const bool isDue = mIsResetBeforeUpdate;
    if (isDue) Reset();
    return isDue;
}

void SkeletonRenderer::Clear() {
    mValid = false;
    GetOwnMesh().Clear();
    SetMesh(nullptr);
    SetSharedMaterials({});
    ClearMaterials();
    UnRegisterSpriteCollection();
    for (VtPartsSkinInfo& part : PartsSkinInfos) part.LastSkinName = "";
    SkinEffectInfos.clear();
}

bool SkeletonRenderer::IsUpdateStopped() const {
    return uint32_t(VtUtil::PerformanceOption) & uint32_t(eVtPerformanceOption::SkeletonUpdateStop) &&
           SpawnType != eVtSpawnType::UI;
}

void SkeletonRenderer::BuildMesh() {
    // A due Reset stays pending while updates are stopped, because this check comes first.
    if (IsUpdateStopped()) return;
    ResetIfDue();
    if (!mValid) return;
    const int clipCount = WidgetDrawRectClipCount();
    const bool tintChanged = TintColor != LastTintColor;
    // Even at the limit, a changed number of clipping rectangles, an unloaded material or an
    // invalidated builder leads to a new build.
    if (IsRebuildLimitReached() && !tintChanged && builder.IsUpToDate(clipCount)) return;

    // The cache's keys don't mention clipping, so a clipped mesh must neither be stored nor looked
    // up.
    const bool useCache = IsCashingMode && IsHaveCashingTrack && !IsWidgetDrawRectMode();
    const int32_t frame = CashingDebugFrame.value_or(CashingFrame);
    if (useCache && ApplyCashingInfo(
                        VtSkeletonMeshCashingMgr::GetMeshCashingInfo(CashingKind, CashingInstID, CashingAnimID, frame)))
        return;

    if (tintChanged) builder.Invalidate();
    LastTintColor = TintColor;
    Mesh& mesh = GetOwnMesh();
    builder.Build(*skeleton, mesh, clipCount);
    if (MaterialNull_Is_DrawSkip && builder.IsAnyMaterialMissing()) return SetMesh(nullptr);
    // Leaving before the count goes up makes the next frame try again until the material is there.
    // It also keeps an incomplete mesh out of the cache.
    if (builder.IsMaterialMissing()) return;
    // A build for a new tint doesn't use up the limit.
    if (!tintChanged) ++LateUpdateCheckCount;
    if (!useCache) return;
    VtSkeletonMeshCashingMgr::AddMeshCashingInfo(
        CashingKind, CashingInstID, CashingAnimID, frame, CashingMaxFrame,
        {mesh.vertices, mesh.colors, mesh.uvs, GetSharedMaterials(), mesh.parts, mesh.GetBounds()});
}

// Shows a mesh from the cache. False when there is none, or when one of its atlas pages has been unloaded since.
bool SkeletonRenderer::ApplyCashingInfo(const VtSkeletonMeshInfo* info) {
    if (!info) return false;
    // A part without triangles may lack its material. For example, parts with 6 and 0 indices pass
    // if only the first has a material.
    for (size_t i = 0; i < info->submeshes.size(); ++i)
        if (!info->submeshes[i].empty() && !info->submeshMaterials[i]) return false;
    Mesh& mesh = GetOwnMesh();
    mesh.vertices = info->vertices;
    mesh.colors = info->colors;
    mesh.uvs = info->uvs;
    mesh.parts = info->submeshes;
    mesh.SetBounds(info->bounds);
    for (int part = 0; const Ref<Material>& material : info->submeshMaterials) SetSharedMaterial(material, part++);
    // The mesh no longer has the layout that the builder remembers. Writing only positions into it
    // would move the wrong vertices.
    builder.Invalidate();
    return true;
}

// Runs just before drawing. The list that shows the skeleton may have scrolled, so the clipping is updated.
void SkeletonRenderer::UpdateMesh() {
    if (IsWidgetDrawRectMode()) {
        ClippingByWidget->SettingClipping(MyMatPropBlock);
        SetProperties(MyMatPropBlock);
    }
    // When an atlas page is reloaded, its additive material needs the new texture, too.
    for (const auto& [page, additive] : myMaterials) {
        if (!page || !additive || additive->GetMainTexture() == page->GetMainTexture()) continue;
        VtRendererClippingByWidget::SettingTexture(additive, page);
        VtRendererClippingByWidget::ApplySharedMaterialProperties(additive, page);
    }
}

void SkeletonRenderer::InitLateUpdateCheckCount() {
    // A still pose gets a limit of 1: the first complete build raises the count to 1, and later
    // frames can skip. With -1, IsRebuildLimitReached stays false, so a moving skeleton is built
    // in each frame.
    LateUpdateLimitCount = LastMaxDuration == 0 ? 1 : -1;
    LateUpdateCheckCount = 0;
}

void SkeletonRenderer::SetSpriteDepth(std::string_view sortinglayerName, int32_t depth) {
    SetSortingLayerName(sortinglayerName);
    SetOrder(depth);
}

glm::vec3 SkeletonRenderer::GetSlotCenter(const VtSkel::Slot* targetSlot) const {
    if (!skeleton) return glm::vec3(0);
    const auto place = std::ranges::find(skeleton->drawOrder, targetSlot);
    if (place == skeleton->drawOrder.end()) return glm::vec3(0);
    const auto isShown = [](const VtSkel::Slot* slot) { return !slot->IsDot(); };
    // Slots for which IsDot is true take up no depth. With a zSpacing of 0.5 and five slots in
    // front of the target in the list, two of them dots, the depth is 3 * 0.5 = 1.5.
    const float depth = zSpacing * float(std::count_if(skeleton->drawOrder.begin(), place, isShown));

    const VtSkel::Attachment* attachment = targetSlot->GetAttachment();
    if (!attachment || attachment->type == VtSkel::AttachmentType::boundingbox)
        return {targetSlot->bone->worldX, targetSlot->bone->worldY, depth};
    const size_t count = attachment->GetVertexCount();
    if (count == 0) return glm::vec3(0);
    // The buffer is shared by all renderers to save allocations, so calls must not overlap.
    static std::vector<float> points;
    points.resize(2 * count);
    attachment->ComputeWorldVertices(*targetSlot, points);
    glm::vec2 sum(0);
    // The result is the mean of the vertices, not the centre of the area. The corners (0,0),
    // (4,0), (4,2) and (0,2) add up to (8,4), which gives (2,1).
    for (size_t i = 0; i < count; ++i) sum += glm::vec2(points[2 * i], points[2 * i + 1]);
    return {sum / float(count), depth};
}

void SkeletonRenderer::InitClippingByWidget() {
    if (!ClippingByWidget) ClippingByWidget = Get<VtRendererClippingByWidget>();
    if (!ClippingByWidget) return;
    ClippingByWidget->IsAllowUpdateMaterial = false;
    SetClips({});
}

bool SkeletonRenderer::IsWidgetDrawRectMode() const { return ClippingByWidget && ClippingByWidget->IsRunning(); }

int SkeletonRenderer::WidgetDrawRectClipCount() const { return ClippingByWidget ? ClippingByWidget->ClipCount() : 0; }

void SkeletonRenderer::RegisterSpriteCollection() {
    // The flag prevents a second registration. ResetSkin calls UsePages directly, since new skins
    // can need other pages although the flag is already set.
    if (!arePagesUsed) UsePages();
    InitLateUpdateCheckCount();
}

void SkeletonRenderer::UsePages() {
    if (!skeleton) return;
    skeleton->RegisterMaterialUser();
    arePagesUsed = true;
}

void SkeletonRenderer::UseSprite(const VtSkel::Attachment& attachment) {
    if (auto* collection = dynamic_cast<kit2dSpriteCollectionData*>(attachment.SpriteCollection.Get()))
        collection->RegisterMaterialUser(*this, attachment.SpriteName, false);
}

void SkeletonRenderer::UnRegisterSpriteCollection() {
    arePagesUsed = false;
    if (!skeletonDataAsset) return;
    if (skeletonDataAsset->spriteCollection) skeletonDataAsset->spriteCollection->UnRegisterMaterialUser(*this);
    for (const Ref<kit2dSpriteCollectionData>& collection : skeletonDataAsset->spriteCollectionDataList)
        if (collection) collection->UnRegisterMaterialUser(*this);
}

std::string SkeletonRenderer::GetMeterialUserName() const { return GetNode().name; }

void SkeletonRenderer::OnMaterialLoaded(kit2dSpriteCollectionData&, VtKit2dMaterialInfo&) {
    // A still skeleton may have stopped building, so the count starts again to bring in the new
    // material.
    if (UseLateUpdateLimit) InitLateUpdateCheckCount();
}

Ref<Material> SkeletonRenderer::GetAdditiveMaterial(Material& page) {
    // Slots on the same page share one clone, which this renderer owns until ClearMaterials.
    for (const AdditiveMaterial& known : myMaterials)
        if (known.page == &page && known.additive) return known.additive;
    const Ref<Material> additive = page.Clone();
    additive->SetShader(Shader::Find(page.GetShader().GetLook().mask ? "Sprite Additive Mask" : "Sprite Additive"));
    myMaterials.push_back({page, additive});
    return additive;
}

void SkeletonRenderer::ClearMaterials() {
    for (AdditiveMaterial& known : myMaterials) VtUtil::DestroyMaterial(known.additive, false, true);
    myMaterials.clear();
    // The builder may still hold the destroyed materials, so it has to look them up again.
    builder.Invalidate();
}

void SkeletonRenderer::SetMeshCashingInfo(bool useCashing, int32_t kind, int32_t instID) {
    IsCashingMode = useCashing;
    CashingKind = kind;
    CashingInstID = instID;
}

void SkeletonRenderer::ClearMeshCashingInfo() {
    if (IsCashingMode) VtSkeletonMeshCashingMgr::ClearMeshCashingInfo(CashingKind, CashingInstID);
}

void SkeletonRenderer::SetCashingDebugMode(bool on) {
    // The value 0 only switches the mode on, because SetCashingDebugFrame ignores calls while the
    // optional is empty. The next line replaces it with the current frame.
    CashingDebugFrame = on ? std::optional(0) : std::nullopt;
    SetCashingDebugFrame(CashingFrame);
}

void SkeletonRenderer::SetCashingDebugFrame(int32_t frame) {
    // With a CashingMaxFrame of 10, frame 12 becomes 9 and frame -3 becomes 0. With a
    // CashingMaxFrame of 0, the result is 0, too.
    if (CashingDebugFrame) CashingDebugFrame = std::max(0, std::min(frame, CashingMaxFrame - 1));
}
