/*
 * Borrows effects from the pool, sets them up and gives them back. The spawn functions lead to
 * SpawnAtPose, SpawnAtObject or SpawnHudBase, which take an effect through Lend and then pass its
 * owner, offset and scale to Init. The two functions that set a drawing order do so after that, on
 * the finished effect. Despawning cuts the link to the owner and stops the particles before the
 * pool gets the effect back.
 */
#include "game/field/effects/VtEffect.h"

#include "engine/asset/Template.h"
#include "engine/scene/Angles.h"
#include "engine/ui/Panel.h"
#include "engine/ui/UIWidget.h"
#include "game/field/effects/VtEffectControl.h"
#include "game/field/effects/VtEffectPool.h"
#include "ui/render/VtUIOrderSetting.h"

// The numbers must match eAttachType in the header. Combined values have names of their own: 23 is
// FollowPosRot (3) plus AutoHudScale (20).
ENUM_VALUES(VtEffect_eAttachType, {"None", 0}, {"FollowPos", 1}, {"FollowRot", 2}, {"FollowPosRot", 3},
            {"FollowScale", 4}, {"FollowAll", 7}, {"Child", 8}, {"AutoHudScale", 20}, {"FollowPos_AutoHudScale", 21},
            {"FollowPosRot_AutoHudScale", 23}, {"Child_AutoHudScale", 28}, {"PosY_Zero", 32}, {"Template_Rot", 64})

namespace {

using eAttachType = VtEffect::eAttachType;
constexpr glm::quat Unturned(1, 0, 0, 0);

// These overloads let the templates below get the name from either kind of source.
const std::string& NameOf(const std::string& name) { return name; }
const std::string& NameOf(const Template* source) { return source->name; }

// Lends an effect from the pool. `source` is the effect's Template or its name.
template <class Source>
VtEffectControl* Lend(const Source& source, glm::vec3 pos, glm::quat rot) {
    VtEffectPool* pool = VtEffectPool::Get();
    return pool ? pool->Spawn_Effect(source, pos, rot) : nullptr;
}

// The effect has no owner here, so `pos` is its place in the world and not an offset.
template <class Source>
VtEffectControl* SpawnAtPose(const Source& source, glm::vec3 pos, glm::quat rot, glm::vec3 scale, bool xMirror) {
    VtEffectControl* effect = Lend(source, pos, rot);
    if (effect)
        effect->Init(VtEffect::ePool::GameEffect, NameOf(source), nullptr, eAttachType::None, pos, Angles::Of(rot),
                     scale, xMirror);
    return effect;
}

template <class Source>
VtEffectControl* SpawnAtObject(const Source& source, Node& trans, eAttachType attachType, glm::vec3 vecOffset,
                               glm::vec3 scale, bool xMirror) {
    const bool followsRotation = VtEffect::Has(attachType, eAttachType::FollowRot);
    // The offset grows by one common factor, even if the scale is uneven. With a scale of (2, 2,
    // 2), an offset of (0, 1, 0) becomes (0, 2, 0). It is added along the world's axes and isn't
    // turned with the object.
    const glm::vec3 offset = vecOffset * (glm::length(scale) / glm::length(glm::vec3(1)));
    VtEffectControl* effect =
        Lend(source, trans.GetPosition() + offset, followsRotation ? trans.GetRotation() : Unturned);
    if (!effect) return nullptr;
    // Template_Rot counts only if the source is a Template and FollowRot isn't set. For an effect
    // spawned by name, the bit has no influence here.
    if (std::is_pointer_v<Source> && !followsRotation && VtEffect::Has(attachType, eAttachType::Template_Rot))
        effect->GetNode().SetRotation(effect->GetTemplateRotation());
    effect->Init(VtEffect::ePool::GameEffect, NameOf(source), &trans, attachType, offset, glm::vec3(0), scale, xMirror);
    return effect;
}

// Fills the fields that both kinds of order setting share. The callers add their own value
// afterwards.
void Order(VtUIOrderSetting& order, Panel* panel, UIWidget* widget, eSettingType setting) {
    order.m_Panel = panel;
    order.m_Widget = widget;
    order.m_SettingType = setting;
}

}  // namespace

bool VtEffect::IsHaveEffect(const std::string& objName) {
    VtEffectPool* pool = VtEffectPool::Get();
    return pool && pool->IsHaveEffect(objName);
}

VtEffectControl* VtEffect::Spawn(const std::string& name, glm::vec3 pos, glm::quat rot, glm::vec3 scale, bool xMirror) {
    return SpawnAtPose(name, pos, rot, scale, xMirror);
}

VtEffectControl* VtEffect::Spawn(Template* source, glm::vec3 pos, glm::quat rot, glm::vec3 scale, bool xMirror) {
    return SpawnAtPose(source, pos, rot, scale, xMirror);
}

VtEffectControl* VtEffect::Spawn(const std::string& name, Node& trans, eAttachType attachType, glm::vec3 vecOffset,
                                 glm::vec3 scale, bool xMirror) {
    return SpawnAtObject(name, trans, attachType, vecOffset, scale, xMirror);
}

VtEffectControl* VtEffect::Spawn(Template* source, Node& trans, eAttachType attachType, glm::vec3 vecOffset,
                                 glm::vec3 scale, bool xMirror) {
    return SpawnAtObject(source, trans, attachType, vecOffset, scale, xMirror);
}

VtEffectControl* VtEffect::SpawnHudBase(Template* source, ePool poolType, glm::vec3 pos, glm::vec3 angle,
                                        glm::vec3 scale, bool xMirror, Node* trans, eAttachType attachType) {
    // Borrowed at the origin without rotation, because Init receives the real position and angles.
    VtEffectControl* effect = Lend(source, glm::vec3(0), Unturned);
    if (!effect) return nullptr;
    if (trans) effect->SettingLayer(*trans);  // lets the cameras of `trans` draw the effect
    effect->Init(poolType, source->name, trans, attachType, pos, angle, scale, xMirror);
    return effect;
}

VtEffectControl* VtEffect::SpawnHud(Template* source, glm::vec3 pos, glm::vec3 angle, glm::vec3 scale, bool xMirror,
                                    Node* trans, eAttachType attachType) {
    return SpawnHudBase(source, ePool::HudEffect, pos, angle, scale, xMirror, trans, attachType);
}

VtEffectControl* VtEffect::SpawnHud_RenderQueueSetting(Template* source, Panel* panel, UIWidget* widget,
                                                       eSettingType setting, Node* trans, glm::vec3 pos,
                                                       glm::vec3 angle, glm::vec3 scale, bool xMirror,
                                                       eAttachType attachType, int32_t renderQueueValue) {
    VtEffectControl* effect = SpawnHud(source, pos, angle, scale, xMirror, trans, attachType);
    if (!effect) return nullptr;
    VtUIRenderQueueSetting& order = effect->MyRenderQueueSetting();
    Order(order, panel, widget, setting);
    order.m_OnlyValueRenderQueue = renderQueueValue;
    order.IsUpdateRenderer = true;
    // Comes last, after all the fields above are filled in.
    order.RenderQueueReSet();
    return effect;
}

VtEffectControl* VtEffect::SpawnHud_SortingOrderSetting(Template* source, Panel* panel, UIWidget* widget,
                                                        eSettingType setting, Node* trans, glm::vec3 pos,
                                                        glm::vec3 angle, glm::vec3 scale, bool xMirror,
                                                        eAttachType attachType, int32_t sortingOrder) {
    VtEffectControl* effect = SpawnHud(source, pos, angle, scale, xMirror, trans, attachType);
    if (!effect) return nullptr;
    VtUISortingOrderSetting& order = effect->MySortingOrderSetting();
    Order(order, panel, widget, setting);
    order.m_OnlyValueSortingOrder = sortingOrder;
    order.SortingOrderReSet(true);
    return effect;
}

// Accepts null, and ignores an effect that isn't spawned.
void VtEffect::DeSpawn(VtEffectControl* effect, bool lateDespawn) {
    if (!effect || !effect->IsSpawned) return;
    effect->SetMyOwner(nullptr);
    effect->StopParticles();
    // The pool may no longer exist. In that case the effect is only detached and stopped.
    if (VtEffectPool::IsInstancing()) VtEffectPool::Get()->DeSpawn_Effect(effect->GetNode(), lateDespawn);
}

void VtEffect::DeSpawnEffectCtrl(Ref<VtEffectControl>& effect, bool OnlyLoop, bool lateDespawn) {
    // The caller's reference is cleared first, so it ends up null even if the effect plays on.
    VtEffectControl* released = std::exchange(effect, nullptr).Get();
    if (!released) return;
    released->SetMyOwner(nullptr);
    // With OnlyLoop, a one-shot effect only loses its owner here. It isn't stopped, and returns to
    // the pool when it ends.
    if (!OnlyLoop || released->IsLoopEffect()) DeSpawn(released, lateDespawn);
}

void VtEffect::DeSpawnEffectCtrl(VtEffectControl* effect, bool OnlyLoop) {
    // Only this local reference is cleared. The caller's pointer keeps its value and shouldn't be
    // used to reach the effect afterwards.
    Ref<VtEffectControl> held = effect;
    DeSpawnEffectCtrl(held, OnlyLoop);
}
