// An animated highlight that matches a widget's size and position. VtUIPanelIndicatorMgr pools them.
#pragma once

#include "engine/ui/UIWidget.h"

class VtUITweenAnimPlayer;
enum class eTweenSelfState : int32_t;

class VtUIIndicator : public Component {
    CLASS_TYPE(VtUIIndicator)

public:
    // Set in the highlight's template file.
    Ref<UIWidget> MyWidget;      // the highlight, on a child node
    bool IsBehindMarks = false;  // draws the highlight in the target's panel, behind the texts and marks

    Ref<UIWidget> TargetWidget;
    int indicatorKind = 0;  // the highlight's key in the pool

    bool IsTargetActive() const { return TargetWidget && TargetWidget->GetNode().IsActiveInScene(); }
    bool IsTargetNull() const { return !TargetWidget; }
    // Moves the highlight onto the target, where it then appears.
    void Init(UIWidget& target, float delay = 0);
    void Clear();

    void SetTweenSelfAnimationInstant(eTweenSelfState state) { Play(state, true); }
    // Plays the state's animation. If Loop has none, the highlight is simply shown.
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
