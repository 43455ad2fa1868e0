/*
 * Shows a person or a thing as a puppet of flat sprites that hang from joints, and moves it by
 * turning the joints. Each build starts with Clear and then adds sprites from back to front,
 * because the order of the AddSprite calls decides what covers what. On each frame, OnFrame
 * advances the time in `playing`, and Pose computes the joints' angles from that time and the
 * current animation. Turning a person around builds it anew, while changing the animation leaves
 * the sprites alone.
 */
#include "game/startup/screens/PaperDisplay.h"

#include "data/VtUtilColorList.h"
#include "engine/asset/Fields.h"
#include "engine/scene/Clock.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/WidgetSpace.h"
#include "generated/data/DBC_CharData.h"
#include "generated/data/DBC_CharPartData.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/Ref_AnimationLists.h"

DESCRIBE_EMPTY(ObjectDisplay, Component)
DESCRIBE(PaperDisplay, ObjectDisplay, FIELD(people), FIELD(things), FIELD(depth), FIELD(defaultBody), FIELD(seconds))

// The piece of paper that a part is painted on, in units of the drawings: its size, and its upper left corner seen from
// the joint. The drawings say the same (content/art/figure/people.xml).
struct PaperDisplay::Cut {
    float width, height, left, top;
};

namespace {

using Part = Type_CharPartType;

// Swings between -1 and 1 and repeats after `length` seconds: Wave(0.6, 2.4) is a quarter of the
// way through and gives 1.
constexpr float Wave(float seconds, float length) { return std::sin(seconds / length * 2 * float(M_PI)); }

// Where the joints are while a person stands, from the ground.
constexpr glm::vec2 Places[] = {{0, 0}, {0, 32}, {0, 67}, {-16, 63}, {16, 63}, {-8, 32}, {8, 32}};

}  // namespace

// The lines of the drawings are dark tones of their colours.
Color PaperDisplay::Dye::line() const {
    // Red keeps more of its strength, so the lines look warm: white gives 0.57, 0.47, 0.47. The
    // added 0.02 keeps the lines of a black part just above black.
    return {color.r * 0.55f + 0.02f, color.g * 0.45f + 0.02f, color.b * 0.45f + 0.02f, 1};
}

void PaperDisplay::InitCustomObject(const PersonLook& wanted) {
    look = wanted;
    BuildPerson();
}

void PaperDisplay::SpawnFieldObjectInUI(int32_t itemId) {
    // Clearing comes first, so an unknown item, or one without a drawing, leaves the place empty
    // instead of showing the previous content.
    Clear();
    const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true);
    if (!item || !things || !things->GetSprite(item->ResId)) return;
    shown = Shown::Thing;
    static constexpr Cut Tree{190, 220, -95, -195};
    AddSprite(Ground, Tree, item->ResId, things);
}

void PaperDisplay::DespawnObject() { Clear(); }

// The joints are nodes below the puppet and go with it, so their pointers must be emptied too, or
// AddSprite would hang new sprites on destroyed nodes. The look, the facing and the animation's
// time are kept for the next build.
void PaperDisplay::Clear() {
    if (puppet) puppet->DestroyNow();
    joints.fill(nullptr);
    count = 0;
    shown = Shown::Nothing;
}

void PaperDisplay::SetFacing(Facing wanted) {
    if (std::exchange(facing, wanted) == wanted) return;
    // A person needs other drawings from behind, so it is rebuilt. A thing keeps its sprites and
    // is only mirrored, by the negative x scale below.
    if (shown == Shown::Person) BuildPerson();
    if (puppet) puppet->SetLocalScale({facing.left ? 1 : -1, 1, 1});
}

void PaperDisplay::FitTo(const UIRect& frame) {
    const Rect area = frame.GetLocalRect();
    const glm::vec3 feet(area.x + area.width / 2, area.y, 0);
    GetNode().SetPosition(glm::vec3(frame.GetNode().GetMatrix() * glm::vec4(feet, 1)));
    constexpr float Height = 160;  // of a person, and a bit
    // A frame 320 high gives a scale of 2.
    GetNode().SetLocalScale(glm::vec3(area.height / Height));
}

// ---- Putting a person together, from the back to the front

void PaperDisplay::BuildPerson() {
    static constexpr Cut Head{100, 100, -50, -88}, Hair{120, 140, -60, -96}, Torso{60, 64, -30, -48},
        Clothes{80, 76, -40, -50}, Hat{130, 90, -65, -110}, Shadow{80, 44, -40, -22};
    Clear();
    // Without the sheet, `shown` stays Nothing, as Clear left it.
    if (!people) return;
    shown = Shown::Person;
    const auto part = [&](Part type) { return DBC_CharPartData::GetData(look[type], false); };
    const auto dye = [](int32_t colorId) { return Dye{VtUtil::GetColorById(colorId)}; };
    const Row<DBC_CharPartData> body = part(Part::BODYCOLOR), hair = part(Part::HAIRSKIN),
                                hairColor = part(Part::HAIRCOLOR), clothes = part(Part::CLOTHESSKIN),
                                face = part(Part::FACESKIN);
    const Dye skin = dye(body ? body->DefaultBodyColorId : 0);
    const Dye hairDye = dye(hairColor ? hairColor->DefaultHairColorId : 0);
    const Dye shirt = dye(clothes ? clothes->DefaultClothSkinColorAId : 0);
    const Dye lower = dye(clothes ? clothes->DefaultClothSkinColorBId : 0);
    // Anything but this one skin is drawn as a skirt with bare legs, also when the clothes' row is
    // missing.
    const bool hasTrousers = clothes && clothes->DefaultClothSkin == "ca_trousers";

    // From here on, the order is the drawing order. The right arm and the legs go behind the
    // torso, and the left arm goes over the clothes.
    AddSprite(Ground, Shadow, "people_shadow", people);
    // Seen from the front, the bulk of the hair lies behind everything but the shadow. From
    // behind, the "_rear" hair is drawn over the head instead, further down.
    if (hair && facing.front) AddDyed(Neck, Hair, hair->DefaultHairSkin + "_mass", hairDye);
    AddArm(RightArm, skin, shirt);
    for (const Joint leg : {RightLeg, LeftLeg}) AddLeg(leg, skin, hasTrousers ? &lower : nullptr);
    AddDyed(Hips, Torso, "body_torso", skin);
    AddDyed(Hips, Clothes, hasTrousers ? "ca_trousers" : "ca_skirt", lower);
    AddDyed(Hips, Clothes, "ca_shirt", shirt);
    AddArm(LeftArm, skin, shirt);
    AddDyed(Neck, Head, facing.front ? "body_head" : "body_head_rear", skin);
    if (face && facing.front) AddSprite(Neck, Head, face->DefaultFaceSkin, people);
    if (hair) AddDyed(Neck, Hair, hair->DefaultHairSkin + (facing.front ? "_front" : "_rear"), hairDye);
    // Worn items without a drawing in the sheet are left out. The others all use the hat's place
    // at the neck joint.
    for (const int32_t itemId : look.wornItems)
        if (const Row<DBC_ItemData> item = DBC_ItemData::GetData(itemId, true);
            item && people->GetSprite(item->SkinName))
            AddSprite(Neck, Hat, item->SkinName, people);
    // Posing at once keeps the new puppet from standing in its rest position until the next frame.
    // As `playing` isn't reset, a person who turns around while walking stays in step.
    Pose(playing);
}

void PaperDisplay::AddArm(Joint joint, const Dye& skin, const Dye& shirt) {
    static constexpr Cut Arm{40, 56, -20, -12}, Sleeve{44, 56, -22, -14};
    AddDyed(joint, Arm, "body_arm", skin);
    AddDyed(joint, Sleeve, "ca_sleeve", shirt);
}

void PaperDisplay::AddLeg(Joint joint, const Dye& skin, const Dye* trousers) {
    static constexpr Cut Leg{40, 56, -20, -12}, Covered{44, 56, -22, -14};
    static constexpr Dye Leather{{0.63f, 0.42f, 0.24f, 1}};
    AddDyed(joint, Leg, "body_leg", skin);
    if (trousers) AddDyed(joint, Covered, "ca_trouser_leg", *trousers);
    AddDyed(joint, Covered, facing.front ? "ca_shoe" : "ca_shoe_rear", Leather);
}

// A part has two drawings of the same size: the areas in the part's colour and, one depth above,
// the lines in the darker tone.
void PaperDisplay::AddDyed(Joint joint, const Cut& cut, const std::string& name, const Dye& dye) {
    AddSprite(joint, cut, name + "_base", people).SetColor(dye.color);
    AddSprite(joint, cut, name + "_layer1", people).SetColor(dye.line());
}

// The puppet and its joints are made when a sprite first needs them. A thing uses just Ground, so
// its other joints stay null, and Turn skips them.
Sprite& PaperDisplay::AddSprite(Joint joint, const Cut& cut, const std::string& name, const Ref<SpriteSource>& sheet) {
    if (!puppet) {
        puppet = Node::Create("Puppet", &GetNode());
        puppet->SetLocalScale({facing.left ? 1 : -1, 1, 1});
    }
    if (!joints[joint]) {
        joints[joint] = Node::Create("Joint", puppet.Get());
        joints[joint]->SetLocalPosition({Places[joint], 0});
    }
    Node& node = Node::Create(name, joints[joint].Get());
    node.SetLayer(GetNode().GetLayer());
    // Converts the upper left corner, measured downwards, into the centre, measured upwards. The
    // arm's cut {40, 56, -20, -12} gives x = -20 + 20 = 0 and y = 12 - 28 = -16, so the arm hangs
    // below its joint.
    node.SetLocalPosition({cut.left + cut.width / 2, -cut.top - cut.height / 2, 0});
    Sprite& sprite = node.Add<Sprite>();
    sprite.SetAtlas(sheet);
    sprite.SetSpriteName(name);
    sprite.SetSize({int(cut.width), int(cut.height)});
    // With a depth of 10, the sprites get 10, 11, 12 and so on. Widgets meant to lie in front need
    // a depth above the last of these.
    sprite.SetDepth(depth + count++);
    return sprite;
}

// ---- Moving

void PaperDisplay::OnEnabled() {
    // The default body fills just an empty place, so enabling the display again doesn't replace a
    // person or thing that is already shown.
    const Row<DBC_CharData> body =
        shown == Shown::Nothing && defaultBody ? DBC_CharData::GetData(defaultBody, true) : nullptr;
    if (!body) return;
    PersonLook usual;
    usual[Part::BODYTYPE] = defaultBody;
    usual[Part::HAIRSKIN] = body->DefaultHairSkinPartId;
    usual[Part::HAIRCOLOR] = body->DefaultHairColorPartId;
    usual[Part::BODYCOLOR] = body->DefaultBodyColorPartId;
    usual[Part::FACESKIN] = body->DefaultFaceSkinPartId;
    usual[Part::CLOTHESSKIN] = body->DefaultClothSkinPartId;
    InitCustomObject(usual);
}

void PaperDisplay::SetAniState(Ref_AnimationLists wanted, bool force) {
    // Asking again for the running animation lets it go on, unless `force` is set. A different one
    // starts from 0.
    if (std::exchange(animation, wanted) != wanted || force) playing = 0;
}

float PaperDisplay::GetDuration(Ref_AnimationLists wanted) const {
    // All animations share the one length set in `seconds`.
    return shown != Shown::Nothing && wanted != Ref_AnimationLists::Max ? seconds : 0;
}

void PaperDisplay::OnFrame() {
    if (!puppet) return;
    playing += Clock::FrameTime();
    Pose(playing);
}

void PaperDisplay::Turn(Joint joint, float degrees, glm::vec2 offset) {
    if (!joints[joint]) return;
    // Angle and position are set from fixed values rather than added to the current ones, so a
    // pose depends on the time alone and errors don't build up.
    joints[joint]->SetLocalAngles({0, 0, degrees});
    joints[joint]->SetLocalPosition({Places[joint] + offset, 0});
}

void PaperDisplay::Pose(float seconds) {
    using enum Ref_AnimationLists;
    // It is 1 at the start, 0.25 after 0.75 seconds, and 0 from one second on.
    const float once = std::max(0.0f, 1 - seconds);  // fades away within a second
    if (shown == Shown::Thing) {
        const bool isTouched = animation == farm_selecting01 || animation == farm_selecting03;
        // A thing sways by one degree every 3 seconds. A touch adds a quick shake of up to 5
        // degrees, four times a second, which dies out with `once`.
        Turn(Ground, Wave(seconds, 3) + (isTouched ? 5 * once * Wave(seconds, 0.25f) : 0));
        return;
    }
    const float breath = Wave(seconds, 2.4f);
    float arms = 6 + 2 * breath, swing = 0, raised = 0;
    if (animation == walk01) swing = 26 * Wave(seconds, 0.8f);
    // The arm stays up at 110 degrees while `once` is at least 1/3, so for two thirds of a second,
    // and then sinks until the second is over. After 5/6 of a second it is at 55.
    if (animation == touch_tree) raised = 110 * std::min(1.0f, once * 3);
    // Arm and leg of the same side swing in opposite directions, as in walking. The legs are
    // turned even when `swing` is 0, which brings them back to rest after a walk.
    Turn(Neck, breath, {0, 0.6f * breath});
    Turn(LeftArm, -arms - swing - raised, {0, 0.4f * breath});
    Turn(RightArm, arms + swing, {0, 0.4f * breath});
    Turn(LeftLeg, swing);
    Turn(RightLeg, -swing);
}
