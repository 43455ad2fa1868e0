// Small parts that the templates of fields and effects can carry.
#pragma once

#include "engine/scene/Component.h"
#include "engine/ui/Curve.h"

// Marks a point that things fly to.
class VtTargetPos final : public Component {
    CLASS_TYPE(VtTargetPos)

public:
    enum class eKind : int32_t { None = 0, FarmingResultObject_Goal = 1 };

    // The enabled ones of a kind, in the order in which they were enabled.
    static std::vector<VtTargetPos*> GetTargetPosList(eKind kind);

    eKind MyKind = eKind::None;

private:
    void OnEnabled() override { registry.push_back(this); }
    void OnDisabled() override;

    static inline std::vector<Ref<VtTargetPos>> registry;
};
using VtTargetPos_eKind = VtTargetPos::eKind;
ENUM_TYPE(VtTargetPos_eKind)

// The parts of a room's template.
class RoomCtrl final : public Component {
    CLASS_TYPE(RoomCtrl)

public:
    int32_t GetWallCount() const { return int32_t(Walls.size()); }

    Ref<Node> RoomFloorTransform, floor, backGround;
    List<Ref<Node>> Walls;
};

// Shows and hides its object, for the events of layouts and animations.
class VtShowHideHandler final : public Component {
    CLASS_TYPE(VtShowHideHandler)

public:
    void Show();
    void Hide();
};

// A duration with an easing curve.
struct VtCurveParam {
    float Seconds = 0;
    Curve animationCurve = Curve::Linear();
    RECORD_TYPE(VtCurveParam)
};
