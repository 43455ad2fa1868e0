// An animated sign over a widget: as large as the widget, and always in its place. VtUIPanelIndicatorMgr lends it out.
#pragma once

#include "engine/ui/UIWidget.h"

class VtUITweenAnimPlayer;
enum class eTweenSelfState : int32_t;

class VtUIIndicator : public Component {
    CLASS_TYPE(VtUIIndicator)

public:
    Ref<UIWidget> MyWidget;  // the sign itself, on an object below this one
    Ref<UIWidget> TargetWidget;
    int indicatorKind = 0;  // under which the pool keeps it

    bool IsTargetActive() const { return TargetWidget && TargetWidget->GetNode().IsActiveInScene(); }
    bool IsTargetNull() const { return !TargetWidget; }
    // It shows itself as soon as it has been moved onto the target.
    void Init(UIWidget& target, float delay = 0);
    void Clear() { TargetWidget = nullptr; }

    void SetTweenSelfAnimationInstant(eTweenSelfState state) { Play(state, true); }
    // A loop that there isn't means that it is simply shown.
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
