// The pose of one figure: its bones, its slots with the attachments they show, its constraints and the skins it wears.
// Animations write the local values, UpdateWorldTransform derives the world values, and a renderer reads those.
// y points up; angles are degrees, counter-clockwise.
#pragma once

#include "engine/skeleton/SkeletonData.h"
#include "engine/skeleton/SkeletonMath.h"

namespace VtSkel {

class Bone {
public:
    Bone(const BoneData& data, Skeleton& skeleton, Bone* parent);

    void SetToSetupPose();
    // Computes the world values from those of the parent, which must be up to date.
    void UpdateWorldTransform();
    // Convert points between the world and the bone. worldToLocal returns nullopt if the bone's world scale is 0.
    std::optional<glm::vec2> worldToLocal(glm::vec2 world) const;
    glm::vec2 localToWorld(glm::vec2 local) const;

    const BoneData* data;
    Skeleton* skeleton;
    Bone* parent;
    std::vector<Bone*> children;

    float x, y, rotation, scaleX, scaleY;
    float rotationIK;  // equals `rotation`, unless a constraint has changed it in this frame
    bool flipX, flipY;

    bool worldFlipX = false, worldFlipY = false;
    float m00 = 1, m01 = 0, m10 = 0, m11 = 1, worldX = 0, worldY = 0;
    float worldRotation = 0, worldScaleX = 1, worldScaleY = 1;

private:
    float directionAngle = 0;  // the angle whose sine and cosine are in `direction`
    SinCos direction{0, 1};
};

class Slot {
public:
    static constexpr std::string_view strDot = "dot";

    Slot(const SlotData& data, Bone& bone) : data(&data), bone(&bone) {}
    Skeleton& GetSkeleton() const { return *bone->skeleton; }

    void SetToSetupPose();

    const Attachment* GetAttachment() const { return attachment.get(); }
    // Replaces the slot's attachment. Also ends the deform and restarts the attachment's time.
    void SetAttachment(std::shared_ptr<const Attachment> wanted);
    // Whether the attachment is the placeholder with which a skin hides a slot.
    bool IsDot() const { return isDot; }
    // Seconds since the attachment was set.
    float GetAttachmentTime() const;
    void SetAttachmentTime(float seconds);
    // The deformed points of a mesh, or an offset for each weight of a skinned mesh. Empty if no deform is active.
    std::span<const float> GetDeform() const { return {attachmentVertices.data(), attachmentVerticesCount}; }

    const SlotData* data;
    Bone* bone;
    Color color{1};
    std::vector<float> attachmentVertices;
    size_t attachmentVerticesCount = 0;

private:
    std::shared_ptr<const Attachment> attachment;
    float attachmentTime = 0;
    bool isDot = false;
};

// Turns a bone toward a target, or turns a parent and its child so that the child's tip reaches the target.
class IkConstraint {
public:
    IkConstraint(const IkConstraintData& data, Skeleton& skeleton);

    void apply();
    static void apply(Bone& bone, glm::vec2 target, float alpha);
    static void apply(Bone& parent, Bone& child, glm::vec2 target, int bendDirection, float alpha);

    const IkConstraintData* data;
    std::vector<Bone*> bones;  // one bone, or a parent and its child; empty if there is no target
    Bone* target = nullptr;
    int bendDirection;
    float mix;
};

// The object that draws a skeleton, and loads the atlas pages of its sprites.
class SkeletonOwner {
public:
    // Called when an attachment's sprite is shown, or may be shown soon.
    virtual void UseSprite(const Attachment& attachment) = 0;

protected:
    ~SkeletonOwner() = default;
};

class Skeleton {
public:
    // Makes a skeleton in the setup pose. The owner, if there is one, must outlive it.
    explicit Skeleton(std::shared_ptr<SkeletonData> data, SkeletonOwner* owner = nullptr);
    Skeleton(const Skeleton&) = delete;
    Skeleton& operator=(const Skeleton&) = delete;

    void Update(float delta) { time += delta; }
    // Decides which bones are updated before each constraint. Call it after changing the constraints.
    void UpdateCache();
    void UpdateWorldTransform();

    void SetToSetupPose();
    void SetBonesToSetupPose();
    void SetSlotsToSetupPose();

    // Look up a part of the skeleton. Null or -1 when there is no such part.
    Bone* GetRootBone() { return GetBone(0); }
    Bone* GetBone(int index) { return size_t(index) < bones.size() ? &bones[size_t(index)] : nullptr; }
    Slot* GetSlot(int index) { return size_t(index) < slots.size() ? &slots[size_t(index)] : nullptr; }
    Bone* FindBone(std::string_view boneName) { return GetBone(FindBoneIndex(boneName)); }
    Slot* FindSlot(std::string_view slotName) { return GetSlot(FindSlotIndex(slotName)); }
    int FindBoneIndex(std::string_view boneName) const { return data->FindBoneIndex(boneName); }
    int FindSlotIndex(std::string_view slotName) const { return data->FindSlotIndex(slotName); }
    IkConstraint* FindIkConstraint(std::string_view ikConstraintName);

    // Takes off all skins but the default one, and resets every slot's attachment.
    void ClearSkin();
    // Puts on a skin over the others. A null skin or an unknown name adds nothing.
    void AddSkin(std::shared_ptr<const Skin> skin);
    void AddSkin(std::string_view skinName) { AddSkin(data->FindSkin(skinName)); }
    void SetSkin(std::shared_ptr<const Skin> skin);
    // The first skin that was put on, or null.
    const Skin* GetSkin() const { return currentSkinList.empty() ? nullptr : currentSkinList.front().get(); }

    // Searches the skin that was added last, then the earlier ones, and finally the default skin. Null for an empty
    // name.
    const std::shared_ptr<Attachment>& GetAttachment(int slotIndex, std::string_view attachmentName) const;
    const std::shared_ptr<Attachment>& GetAttachment(std::string_view slotName, std::string_view attachmentName) const {
        return GetAttachment(FindSlotIndex(slotName), attachmentName);
    }
    // The attachment that a slot shows in the setup pose with the current skins. May be null.
    const std::shared_ptr<const Attachment>& GetSetupAttachment(int slotIndex) const {
        return setupAttachments[size_t(slotIndex)];
    }
    // An empty attachment name clears the slot. Throws when the slot or the attachment is not found.
    void SetAttachment(std::string_view slotName, std::string_view attachmentName);

    // Calls the owner's UseSprite once for each atlas page that the skeleton or one of its animations needs.
    void RegisterMaterialUser();
    // Calls the owner's UseSprite if the material of the slot's attachment isn't loaded.
    void SettingAttachmentRendererObject(int slotIndex);

    const std::shared_ptr<SkeletonData> data;
    std::vector<Bone> bones;
    std::vector<Slot> slots;
    std::vector<Slot*> drawOrder;  // from back to front
    std::vector<IkConstraint> ikConstraints;
    Color color{1};
    float time = 0;
    bool flipX = false, flipY = false;
    float x = 0, y = 0;  // added to every vertex

private:
    void FindSetupAttachments();

    // Entry i lists the bones to update before ikConstraints[i] is applied. The last entry lists the bones to update
    // after the last constraint.
    std::vector<std::vector<Bone*>> boneCache;
    std::vector<std::shared_ptr<const Skin>> currentSkinList;
    std::vector<std::shared_ptr<const Attachment>> setupAttachments;  // by slot
    SkeletonOwner* owner;
};

}  // namespace VtSkel
