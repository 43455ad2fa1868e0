/*
 * Runs one effect from start to end. Init places, scales and starts it. OnLateFrame then follows
 * the attached object, adds up the lifetime and calls End once IsDone says so. End tells the owner
 * first, then returns a pooled copy or hides a fixed one. OnDespawned resets what one use has
 * changed, because the same copy can be lent again.
 */
#include "game/field/effects/VtEffectControl.h"

#include "core/scene/VtUtilObject.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/gfx/ParticleSystem.h"
#include "engine/scene/Angles.h"
#include "engine/scene/Clock.h"
#include "engine/ui/UIRoot.h"
#include "ui/render/VtUIOrderSetting.h"
#include "ui/tween/VtUITweenBezierMove.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtEffectControl, Component, FIELD(DespawnByParticleAlive))
HANDLERS(VtEffectControl, HANDLER(OnSpawned), HANDLER(OnDespawned), HANDLER(PlayParticles), HANDLER(StopParticles))

using eAttachType = VtEffect::eAttachType;

void VtEffectControl::OnCreated() {
    // ApplyCurrentScale multiplies by this saved scale instead of the current one, so the scales
    // of repeated uses don't add up.
    TemplateLocalScale = m_currentScale = GetNode().GetLocalScale();
    templateRotation = GetNode().GetLocalRotation();
    templateLayer = GetNode().GetLayer();
    FindParts();
}

void VtEffectControl::FindParts() {
    // The lists are emptied first because OnSpawned can call this again on a copy that already has
    // entries.
    ParticleInfos.clear();
    MyRenderers.clear();
    MirrorMaterials.clear();
    for (ParticleSystem* system : GetNode().GetAllBelow<ParticleSystem>())
        ParticleInfos.push_back({system, system->playbackSpeed});
    for (Renderer* renderer : GetNode().GetAllBelow<Renderer>(true)) {
        MyRenderers.push_back({renderer, renderer->GetSortingLayer(), renderer->GetOrder()});
        // Looks at the shared material first, so that only a renderer whose material has both
        // properties is asked for a material of its own.
        const Ref<Material> material = renderer->GetSharedMaterial();
        if (material && material->Has(VtUtil::PropID_Mirror) && material->Has(VtUtil::PropID_WorldPos))
            MirrorMaterials.push_back(renderer->GetOwnMaterial());
    }
}

void VtEffectControl::OnSpawned() {
    IsSpawndByPool = true;
    // Returning the effect to the pool can clear the Refs in MyRenderers.
    if (!MyRenderers.empty() && !MyRenderers.front().renderer) FindParts();
}

bool VtEffectControl::Init(VtEffect::ePool pool, std::string name, Node* trans, eAttachType attachType, glm::vec3 pos,
                           glm::vec3 angle, glm::vec3 scale, bool xMirror) {
    // A reused copy may still be paused. This gives its particle systems their saved speed back
    // before they play.
    OnPauseMode(false);
    StopParticles();
    poolType = pool;
    m_xMirror = xMirror;
    TemplateName = std::move(name);
    AttachTrans = trans;
    AttachType = attachType;
    Place(pos, angle);
    // Needs the pool type and the attachment set above, which GetHudScale reads. It is forced
    // because the HUD factor can differ even when `scale` is the same as last time.
    ApplyCurrentScale(scale, true);
    UpdateMirrorMaterial();
    PlayParticles();
    InitLifeTime();
    IsSpawned = true;
    return m_IsLoopEffect;
}

void VtEffectControl::Place(glm::vec3 pos, glm::vec3 angle) {
    Node& node = GetNode();
    m_posOffset = m_rotOffset = glm::vec3(0);
    if (!AttachTrans) {
        node.SetPosition(pos);
        node.SetRotation(Angles::ToTurn(angle));
    } else if (VtEffect::Has(AttachType, eAttachType::Child)) {
        node.SetParent(AttachTrans.Get());
        node.SetLocalPosition(pos);
        node.SetLocalAngles(angle);
    } else if (AttachType == eAttachType::None || AttachType == eAttachType::AutoHudScale) {
        node.SetPosition(pos + AttachTrans->GetPosition());
        node.SetLocalAngles(glm::vec3(0));
    } else {
        // Saved for UpdateAttachInfo, which adds them to the object's position and angles again in
        // each late frame.
        m_posOffset = pos;
        m_rotOffset = angle;
        UpdateAttachInfo();
    }
}

void VtEffectControl::SetMyOwner(VtEffectOwner* owner) {
    mWeakMyOwner = owner;
    // A destroyed owner leaves mWeakMyOwner null, just like having no owner. This flag lets IsDone
    // tell the two apart.
    IsHaveOwner = owner != nullptr;
}

void VtEffectControl::PlayParticles() {
    for (const ParticleInfo& info : ParticleInfos) {
        if (!info.ps) continue;
        info.ps->emits = true;
        info.ps->Play();
    }
}

void VtEffectControl::StopParticles() {
    for (const ParticleInfo& info : ParticleInfos) {
        if (!info.ps) continue;
        info.ps->emits = false;
        info.ps->Stop();
    }
}

void VtEffectControl::OnPauseMode(bool pause) {
    const bool wasPaused = std::exchange(isPause, pause);
    for (const ParticleInfo& info : ParticleInfos) {
        if (!info.ps) continue;
        // The speed to restore comes from ParticleInfos, not from the system, so a second pause
        // can't replace it with 0.
        if (pause && info.ps->IsAlive()) info.ps->playbackSpeed = 0;
        if (!pause && wasPaused) info.ps->playbackSpeed = info.playbackSpeed;
    }
}

void VtEffectControl::InitLifeTime() {
    m_maxLifeTime = elapedLifeTime = 0;
    m_IsLoopEffect = false;
    for (const ParticleInfo& info : ParticleInfos) {
        if (!info.ps) continue;
        // Two systems, one with duration 2 and delay 0.5, the other with duration 1 and delay 2,
        // give a lifetime of 3. A single looping system makes the whole effect loop.
        m_maxLifeTime = std::max(m_maxLifeTime, info.ps->duration + info.ps->startDelay);
        m_IsLoopEffect |= info.ps->loops;
    }
}

float VtEffectControl::GetMaxDuration() const {
    float longest = 0;
    for (const ParticleInfo& info : ParticleInfos)
        if (info.ps) longest = std::max(longest, info.ps->duration);
    return longest;
}

bool VtEffectControl::IsActive() const {
    return std::ranges::any_of(ParticleInfos, [](const ParticleInfo& info) { return info.ps && info.ps->IsAlive(); });
}

void VtEffectControl::ApplyCurrentScale(glm::vec3 scale, bool force) {
    if (!force && scale == m_initScale) return;
    m_initScale = scale;
    const glm::vec3 wanted = GetHudScale() * scale * TemplateLocalScale;
    if (!force && wanted == m_currentScale) return;
    m_currentScale = wanted;
    GetNode().SetLocalScale(wanted);
}

glm::vec3 VtEffectControl::GetHudScale() const {
    float manualHeight = 0, activeHeight = 0;
    // The factor stays 1 unless the effect belongs to the HUD pool, asks for automatic scaling, is
    // attached, and its interface root reports a positive height, which the division below needs.
    if (poolType != VtEffect::ePool::HudEffect || !VtEffect::Has(AttachType, eAttachType::AutoHudScale) ||
        !AttachTrans || !UIRoot::GetUIRootHeightInfo(AttachTrans.Get(), manualHeight, activeHeight) ||
        activeHeight <= 0)
        return glm::vec3(1);
    return VtUtil::GetRelativeScaleUIRoot(AttachTrans.Get()) * (manualHeight / activeHeight);
}

void VtEffectControl::UpdateAttachInfo() {
    if (!AttachTrans) return;
    if (VtEffect::Has(AttachType, eAttachType::FollowPos)) {
        glm::vec3 position = AttachTrans->GetPosition() + m_posOffset;
        // Replaces the height after the offset was added, so the offset's y has no effect here.
        if (VtEffect::Has(AttachType, eAttachType::PosY_Zero)) position.y = 0;
        GetNode().SetPosition(position);
    }
    if (VtEffect::Has(AttachType, eAttachType::FollowRot))
        GetNode().SetRotation(Angles::ToTurn(Angles::Of(AttachTrans->GetRotation()) + m_rotOffset));
}

void VtEffectControl::UpdateMirrorMaterial() {
    for (const Ref<Material>& material : MirrorMaterials) {
        if (!material) continue;
        material->SetFloat(VtUtil::PropID_Mirror, m_xMirror ? -1 : 1);
        material->SetVector(VtUtil::PropID_WorldPos, glm::vec4(GetNode().GetPosition(), 0));
    }
}

void VtEffectControl::SettingLayer(const Node& owner) { GetNode().SetLayer(owner.GetLayer(), true); }

void VtEffectControl::SettingSortingOrder(std::string_view sortinglayerName, int32_t sortingOrder) {
    const VtUIOrderSetting* settings[] = {Get<VtUIRenderQueueSetting>(), Get<VtUISortingOrderSetting>()};
    if (std::ranges::any_of(settings, [](const VtUIOrderSetting* setting) { return setting && setting->IsValid(); }))
        return;
    for (const RendererInfo& info : MyRenderers) {
        if (!info.renderer) continue;
        info.renderer->SetSortingLayerName(sortinglayerName);
        info.renderer->SetOrder(sortingOrder);
    }
}

VtUIRenderQueueSetting& VtEffectControl::MyRenderQueueSetting() { return GetNode().GetOrAdd<VtUIRenderQueueSetting>(); }

VtUISortingOrderSetting& VtEffectControl::MySortingOrderSetting() {
    return GetNode().GetOrAdd<VtUISortingOrderSetting>();
}

void VtEffectControl::OnLateFrame() {
    UpdateAttachInfo();
    UpdateMirrorMaterial();
    if (!isPause) elapedLifeTime += Clock::FrameTime();
    // Comes last, since End may destroy the effect or return it to the pool.
    if (IsDone()) End();
}

bool VtEffectControl::IsDone() const {
    // A looping effect has no time limit. It is done only when it had an owner and that owner is
    // gone. Without an owner it runs until something despawns it.
    if (m_IsLoopEffect) return IsHaveOwner && !mWeakMyOwner;
    // With a lifetime of 3, an effect whose last particle lives until 3.4 ends after 3.4, or just
    // after 3 if DespawnByParticleAlive is false.
    return elapedLifeTime > m_maxLifeTime && !(DespawnByParticleAlive && IsActive());
}

void VtEffectControl::End() {
    // This reference becomes null if the owner's callback destroys the effect or gives it back,
    // which the test below relies on.
    const Ref<VtEffectControl> self = this;
    if (mWeakMyOwner) mWeakMyOwner->OnDespawnedEffect(*this);
    if (!self) return;  // OnDespawnedEffect has destroyed the effect, or returned it to the pool
    if (IsSpawndByPool) return VtEffect::DeSpawn(this);
    // A fixed effect is only hidden. When its node is switched on again, OnEnabled restarts the
    // lifetime.
    SetMyOwner(nullptr);
    GetNode().SetActive(false);
}

void VtEffectControl::OnDespawned() {
    StopParticles();
    SetMyOwner(nullptr);
    AttachTrans = nullptr;
    AttachType = eAttachType::None;
    IsSpawndByPool = IsSpawned = false;
    // A panel or widget left here could make SettingSortingOrder return early in the next use.
    for (VtUIOrderSetting* setting : GetNode().GetAllBelow<VtUIOrderSetting>(true)) {
        setting->m_Panel = nullptr;
        setting->m_Widget = nullptr;
        setting->m_SettingType = eSettingType::None;
    }
    // Otherwise a flight still under way could go on moving the copy after it is lent out again.
    if (VtUITweenBezierMove* flight = Get<VtUITweenBezierMove>()) flight->SetEnabled(false);
    // Resets the layers and sorting orders to those of the template, because the pool may reuse the effect elsewhere.
    GetNode().SetLayer(templateLayer, true);
    for (const RendererInfo& info : MyRenderers) {
        if (!info.renderer) continue;
        info.renderer->SetSortingLayer(info.layer);
        info.renderer->SetOrder(info.order);
        info.renderer->renderQueue.reset();
    }
}
