// The moving picture of one step of the prologue. It has several skeletons, such as the scenery and the people in it,
// which all play the same state. The state is over when the animation of the first skeleton in SkelAnimList ends.
#pragma once

#include "game/field/skeletons/SkeletonAnimation.h"
#include "game/field/skeletons/VtSkelAnimControl.h"

class VtPrologueAnim final : public Component, public ISkelAnimOwner {
    CLASS_TYPE(VtPrologueAnim)

public:
    List<Ref<SkeletonAnimation>> SkelAnimList;  // set in the .template file; the nodes' order decides what is in front

    // Creates a VtSkelAnimControl for each skeleton. Later calls do nothing.
    void InitAnimControl();
    void SetAniState(const std::string& aniStateName);
    void SetEventAniComplete(const Callback<>& handler);
    void RemoveEventAniComplete(const Callback<>& handler);

    // Gives the renderers consecutive sorting orders from `depth` on, and sets `depth` to the next free one.
    void SetSpriteDepth(const std::string& sortingLayerName, int32_t& depth);
    // Gives all renderers the same sorting order.
    void SetSpriteZPos(const std::string& sortingLayerName, int32_t depth, glm::vec3 zPos);
    void SetSpriteVisibleColor(float r, float g, float b, float a);
    // The world position of a slot in the first skeleton, or the origin if the slot is missing.
    glm::vec3 GetSlotPosition(const std::string& slotName, const std::string& aniName) const;

    VtSkelAnimControl& GetSkelAnimControl() override { return *m_SkelAnimControlList.at(0); }
    Node& MyObject() override { return GetNode(); }
    Component& MyComponent() override { return *this; }
    glm::vec3 GetLossyScale() const override { return GetNode().GetScale(); }
    glm::vec3 GetLocalScale() const override { return GetNode().GetLocalScale(); }
    void SetLocalScale(const glm::vec3& scale, bool isDirLeft) override { GetNode().SetLocalScale(scale); }
    bool IsAllowWaitState() const override { return true; }

protected:
    void OnCreated() override;
    void OnEnabled() override;
    void OnFrame() override;
    void OnDisabled() override;
    void OnDestroyed() override;

private:
    template <class Visit>
    void ForEachRenderer(Visit visit) const;

    std::vector<std::unique_ptr<VtSkelAnimControl>> m_SkelAnimControlList;
    bool m_isInit = false;
};
