/*
 * Plays several skeletons as one picture by passing each call on to one VtSkelAnimControl per
 * skeleton. InitAnimControl builds these controls, and the component's life cycle events are then
 * forwarded to all of them. The first control stands for the whole picture when a caller waits for
 * the end of a state or asks for a slot. Sorting orders also go straight to the renderers below
 * the node.
 */
#include "game/tutorial/prologue/VtPrologueAnim.h"

#include "core/scene/VtSortingLayer.h"
#include "engine/asset/Fields.h"

DESCRIBE(VtPrologueAnim, Component, FIELD(SkelAnimList))

static constexpr int32_t FirstDepth = 1000;

void VtPrologueAnim::InitAnimControl() {
    // Both OnCreated and VtPrologueMgr call this. Without the flag, the second call would add
    // another set of controls.
    if (std::exchange(m_isInit, true)) return;
    for (const Ref<SkeletonAnimation>& skeleton : SkelAnimList) {
        // Empty entries get no control, so the indices can differ: with an empty first entry,
        // control 0 belongs to the second skeleton.
        if (!skeleton) continue;
        m_SkelAnimControlList.push_back(std::make_unique<VtSkelAnimControl>());
        m_SkelAnimControlList.back()->InitAnimControl(*this, skeleton, nullptr);
    }
}

void VtPrologueAnim::OnCreated() {
    // The controls must exist before the loop below can tell them that their owner was created.
    InitAnimControl();
    for (const auto& control : m_SkelAnimControlList) control->OnOwnerCreated();
    int32_t depth = FirstDepth;
    SetSpriteDepth(VtSortingLayer::Field, depth);
}

void VtPrologueAnim::OnEnabled() {
    for (const auto& control : m_SkelAnimControlList) control->OnOwnerEnabled();
}

void VtPrologueAnim::OnFrame() {
    for (const auto& control : m_SkelAnimControlList) control->UpdateEffectTransform();
}

void VtPrologueAnim::OnDisabled() {
    for (const auto& control : m_SkelAnimControlList) control->OnOwnerDisabled();
}

void VtPrologueAnim::OnDestroyed() {
    for (const auto& control : m_SkelAnimControlList) control->OnOwnerDestroyed();
}

void VtPrologueAnim::SetAniState(const std::string& aniStateName) {
    for (const auto& control : m_SkelAnimControlList)
        control->SetAniState(aniStateName, ePlayType::AutoSetting, true, true);
}

void VtPrologueAnim::SetEventAniComplete(const Callback<>& handler) {
    // Without a control, the handler is dropped and the end of a state is not reported.
    if (!m_SkelAnimControlList.empty()) m_SkelAnimControlList[0]->OnAniComplete.Add(handler);
}

void VtPrologueAnim::RemoveEventAniComplete(const Callback<>& handler) {
    if (!m_SkelAnimControlList.empty()) m_SkelAnimControlList[0]->OnAniComplete.Remove(handler);
}

template <class Visit>
void VtPrologueAnim::ForEachRenderer(Visit visit) const {
    for (SkeletonRenderer* renderer : GetNode().GetAllBelow<SkeletonRenderer>(true)) visit(*renderer);
}

void VtPrologueAnim::SetSpriteDepth(const std::string& sortingLayerName, int32_t& depth) {
    // The controls get one order behind all renderers and one in front of them. With a depth of
    // 1000 and three renderers, back is 1000, the renderers get 1001 to 1003, front is 1004, and
    // depth ends at 1005.
    const int32_t back = depth++;
    ForEachRenderer([&](SkeletonRenderer& renderer) { renderer.SetSpriteDepth(sortingLayerName, depth++); });
    const int32_t front = depth++;
    for (const auto& control : m_SkelAnimControlList) control->SetSpriteDepth(sortingLayerName, back, front);
}

void VtPrologueAnim::SetSpriteZPos(const std::string& sortingLayerName, int32_t depth, glm::vec3 zPos) {
    ForEachRenderer([&](SkeletonRenderer& renderer) { renderer.SetSpriteDepth(sortingLayerName, depth); });
    for (const auto& control : m_SkelAnimControlList) control->SetSpriteZPos(sortingLayerName, depth, zPos);
}

void VtPrologueAnim::SetSpriteVisibleColor(float r, float g, float b, float a) {
    for (const auto& control : m_SkelAnimControlList) control->SetTintColor({r, g, b, a});
}

glm::vec3 VtPrologueAnim::GetSlotPosition(const std::string& slotName, const std::string& aniName) const {
    glm::vec3 position(0);
    glm::quat rotation;
    const bool isFound =
        !m_SkelAnimControlList.empty() && m_SkelAnimControlList[0]->GetSlotTransform(slotName, position, rotation);
    // Ignores whatever a failed lookup may have left in position.
    return isFound ? position : glm::vec3(0);
}
