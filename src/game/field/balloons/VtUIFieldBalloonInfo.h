// The record of one balloon above an object on the field. VtUIPanelFieldBalloon owns the record.
#pragma once

#include "engine/base/Geometry.h"
#include "engine/scene/Callback.h"

class VtUIFieldBalloon;
enum class Ref_BalloonIconType : int32_t;

// A balloon's callbacks. Each gets the balloon's kind and key.
struct VtBalloonCallbacks {
    using Listener = Callback<Ref_BalloonIconType, int64_t>;

    Listener OnClick;
    Listener OnTweenEnabled;  // the show animation has ended
    // The callback OnTweenDisabled has to remove the balloon. It is called when the hide animation has ended. Without
    // this callback, there is no hide animation.
    Listener OnTweenDisabled;
};

class VtUIFieldBalloonInfo final : public Object {
public:
    VtUIFieldBalloonInfo(Ref_BalloonIconType kind, int64_t key) : Kind(kind), UniqueKey(key) {}

    // The point on the field where the balloon's tip is. Setting it also moves the widget.
    const glm::vec3& SrcWorldPos() const { return srcWorldPos; }
    void SetSrcWorldPos(const glm::vec3& position);
    // Gives the balloon's parts consecutive depths from `depth` on, and sets `depth` to the next free one.
    void SetSpriteDepth(int32_t& depth);

    const Ref_BalloonIconType Kind;
    const int64_t UniqueKey;        // an object's client key, or the id of a zone, a pet or a dialog handler
    Ref<VtUIFieldBalloon> Balloon;  // null if there is no template for Kind
    VtBalloonCallbacks Callbacks;   // copied to the widget when the widget is spawned
    bool IsRemoveFlag = false;

private:
    friend class VtUIPanelFieldBalloon;

    glm::vec3 srcWorldPos{0};
};
