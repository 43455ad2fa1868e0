// An animated highlight that matches a widget's size and position. VtUIPanelIndicatorMgr has a pool of highlights.
#pragma once

#include "engine/ui/UIWidget.h"

class VtUITweenAnimPlayer;
enum class eTweenSelfState : int32_t;

class VtUIIndicator : public Component {
    CLASS_TYPE(VtUIIndicator)

public:
    // Set in the highlight's template file.
    Ref<UIWidget> MyWidget;      // the highlight, on a child node
    bool IsBehindMarks = false;  // draws the highlight behind the target's texts and small icons

    Ref<UIWidget> TargetWidget;
    int indicatorKind = 0;  // the `kind` of this highlight in its VtUIPool

    bool IsTargetActive() const { return TargetWidget && TargetWidget->GetNode().IsActiveInScene(); }
    bool IsTargetNull() const { return !TargetWidget; }
    // Moves the highlight onto the target, where it then appears.
    void Init(UIWidget& target, float delay = 0);
    void Clear();

    void SetTweenSelfAnimationInstant(eTweenSelfState state) { Play(state, true); }
    // Plays the animation of a state. If the state is Loop and has no animation, the highlight just appears.
    void SetTweenSelfAnimation(eTweenSelfState state);
    void SetRotation(const glm::quat& rotation);

    virtual void OnSpawned() {}
    virtual void OnDespawned() {}

protected:
    void OnCreated() override;
    void OnLateFrame() override;

private:
    void Play(eTweenSelfState state, bool instant);

    std::vector<Ref<VtUITweenAnimPlayer>> TweenAnimPlayers;
};
