// Places in windows where characters and things of the field are shown, as the first screens use them. The rooms for
// characters and for the field bring the real ones (VtObjectHandler, VtFieldDepthTrigger, VtFieldActionCtrl), which
// derive from these. Until then PaperDisplay shows people and star trees.
#pragma once

#include "engine/scene/Component.h"
#include "generated/enums/Type_CharPartType.h"
#include "ui/widgets/VtUtilItemDisplay.h"

class ObjectDisplay;
class UIRect;
enum class Ref_AnimationLists : int32_t;

// What a person looks like.
struct PersonLook {
    // Rows of CharPartData by their type. Of the body, the row of CharData.
    std::array<int32_t, size_t(Type_CharPartType::Max)> parts{};
    std::vector<int32_t> wornItems;

    int32_t& operator[](Type_CharPartType type) { return parts[size_t(type)]; }
    int32_t operator[](Type_CharPartType type) const { return parts[size_t(type)]; }
};

class AnimatedFigure {
public:
    virtual ~AnimatedFigure() = default;
    // Forced, it begins anew even while it plays already.
    virtual void SetAniState(Ref_AnimationLists animation, bool force) = 0;
    virtual float GetDuration(Ref_AnimationLists animation) const = 0;  // seconds; 0 where it can't play
    virtual void FitTo(const UIRect& frame) = 0;
};

// A place on a thing of the field where somebody can be.
class FieldSeat {
public:
    virtual ~FieldSeat() = default;
    virtual void SetEnabled(bool on) = 0;
    virtual bool IsUsable() const = 0;  // enabled, and nobody is there
    std::string animStateName;          // what the one who is there does
    virtual void DoAttachAction(ObjectDisplay& character) = 0;
};

// Shows a character or a thing, one at a time.
class ObjectDisplay : public Component, public VtFieldPreview, public AnimatedFigure {
    CLASS_TYPE(ObjectDisplay)

public:
    virtual void InitCustomObject(const PersonLook& look) = 0;
    virtual bool HasCharacter() const = 0;
    virtual bool HasFieldObject() const = 0;

    // Where a character looks.
    struct Facing {
        bool left = true, front = true;
        bool operator==(const Facing&) const = default;
    };
    virtual Facing GetFacing() const = 0;
    virtual void SetFacing(Facing facing) = 0;

    // Of a thing.
    virtual std::vector<FieldSeat*> GetSeats() const { return {}; }
    virtual glm::vec3 GetObjectScale() const { return glm::vec3(1); }
    virtual void SetFlip(bool flip) {}
};
