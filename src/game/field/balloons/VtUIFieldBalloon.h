// The widget of a balloon above an object on the field, and the base class of the special kinds. VtUIPanelFieldBalloon
// takes it from a pool and places it. All balloons lie in one panel, so that they share a few draw calls.
#pragma once

#include "engine/ui/Binding.h"
#include "game/field/balloons/VtUIFieldBalloonInfo.h"
#include "generated/enums/Ref_BalloonIconType.h"
#include "ui/widgets/VtTutorialState.h"

class Sprite;
class UIWidget;
class VtUITweenAnimPlayer;
enum class eTweenSelfState : int32_t;

class VtUIFieldBalloon : public ContextHolder {
    CLASS_TYPE(VtUIFieldBalloon)

public:
    // OnSpawned, Prepare and Init are called in this order. Subclasses override Prepare to fill the balloon.
    virtual void OnSpawned();
    virtual void Prepare(Ref_BalloonIconType kind, int64_t key) {}
    virtual void Init(Ref_BalloonIconType kind, int64_t key, const VtBalloonCallbacks& callbacks);
    virtual void OnClick();
    virtual void OnDespawned();

    // The kind and the key of the balloon that the widget shows. The kind is Max while the widget is in the pool.
    Ref_BalloonIconType CurrentKind() const { return Kind; }
    int64_t CurrentUniqueKey() const { return UniqueKey; }

    // Shows the icon with this name. Searches the items' atlases first, and then the interface's atlas. If no atlas has
    // the icon, shows the placeholder.
    void SetIconImage(const std::string& name);
    void SetFoodLockIconImage(const std::string& path);
    void HaveFoodPassword(bool flag);

    // Hides the balloon if `wanted` is false. The balloon's animations go on.
    void SetNearView(bool wanted);
    // Hides the balloon if `wanted` is true. Used when another balloon already represents the same patch of garden
    // beds.
    void SetFolded(bool wanted);

    // Gives the balloon's parts consecutive depths from `depth` on, and sets `depth` to the next free one.
    void SetSpriteDepth(int32_t& depth);
    // Restores the depths from the balloon's .template file.
    void ResetSpriteDepth();

    // If `state` is Enable or Disable, shows or hides the balloon with an animation, and then calls the balloon's
    // callback. If `state` is Loop, shows the balloon at once, and plays its looping animation.
    void SetTweenSelfAnimation(eTweenSelfState state);
    // Jumps to the end of an animation, without a callback.
    void SetTweenSelfAnimationInstant(eTweenSelfState state);
    float GetTweenSelfDuration(eTweenSelfState state) const;

    // Set by the balloon's .template file. Any may be null.
    Ref<Node> Face;  // the parent of all visible parts
    Ref<Sprite> IconWidgetSprite, FoodLockIconSprite;

protected:
    void OnCreated() override;

private:
    struct Part {
        Ref<UIWidget> widget;
        int32_t templateDepth;
    };

    void ShowFace();
    void PlayAll(eTweenSelfState state, bool instant);
    void OnTweenComplete(eTweenSelfState state);

    Ref_BalloonIconType Kind = Ref_BalloonIconType::Max;
    int64_t UniqueKey = 0;
    VtBalloonCallbacks Callbacks;
    bool isNearView = true, isFolded = false;
    std::vector<Part> DepthOrderList;  // the balloon's parts, from back to front
    std::vector<Ref<VtUITweenAnimPlayer>> TweenAnimPlayers;
};

// A component of the button on a balloon above an object. If a tutorial waits for a tap on the object, a tap on this
// button counts, too.
class VtUIFieldBalloonTarget final : public Component, public VtTutorialTarget {
    CLASS_TYPE(VtUIFieldBalloonTarget)

public:
    int GetTutorialTargetId() const override;
};
