// Shows a person put together from the drawn parts, or a star tree, and moves them a little: a puppet of widgets that
// lies in its window like any other. Its object's place is where the feet stand; the object's scale makes it larger.
#pragma once

#include "engine/base/Geometry.h"
#include "game/startup/screens/ObjectDisplay.h"

class Sprite;
class SpriteSource;

class PaperDisplay final : public ObjectDisplay {
    CLASS_TYPE(PaperDisplay)

public:
    Ref<SpriteSource> people, things;  // the sheets of the parts, and of what can be placed
    int32_t depth = 0;                 // of the first widget; each further one lies a step in front
    // Whom it shows by itself, for windows that give it nobody: a body of CharData, or 0.
    int32_t defaultBody = 0;
    float seconds = 1;  // that each animation lasts, for those who wait for it

    void InitCustomObject(const PersonLook& look) override;
    void SpawnFieldObjectInUI(int32_t itemId) override;
    void DespawnObject() override;
    bool HasCharacter() const override { return shown == Shown::Person; }
    bool HasFieldObject() const override { return shown == Shown::Thing; }

    Facing GetFacing() const override { return facing; }
    void SetFacing(Facing wanted) override;
    void SetFlip(bool flip) override { SetFacing({!flip, facing.front}); }

    void SetAniState(Ref_AnimationLists wanted, bool force) override;
    float GetDuration(Ref_AnimationLists wanted) const override;
    void FitTo(const UIRect& frame) override;

private:
    enum class Shown { Nothing, Person, Thing };
    // What turns and moves as one.
    enum Joint { Ground, Hips, Neck, LeftArm, RightArm, LeftLeg, RightLeg, JointCount };
    struct Cut;
    struct Dye {
        Color color{1};
        Color line() const;
    };

    void OnEnabled() override;
    void OnFrame() override;
    void Clear();
    void BuildPerson();
    void AddArm(Joint joint, const Dye& skin, const Dye& shirt);
    void AddLeg(Joint joint, const Dye& skin, const Dye* trousers);
    void AddDyed(Joint joint, const Cut& cut, const std::string& name, const Dye& dye);
    Sprite& AddSprite(Joint joint, const Cut& cut, const std::string& name, const Ref<SpriteSource>& sheet);
    void Pose(float seconds);
    void Turn(Joint joint, float degrees, glm::vec2 offset = glm::vec2(0));

    Shown shown = Shown::Nothing;
    PersonLook look;
    Facing facing;
    Ref_AnimationLists animation{};
    float playing = 0;  // seconds since the animation began
    Ref<Node> puppet;
    std::array<Ref<Node>, JointCount> joints;
    int32_t count = 0;  // of widgets so far
};
