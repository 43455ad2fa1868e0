// The description of one skeleton: bones, slots, constraints, skins, events and animations. SkeletonJson reads it, and
// any number of Skeletons share it. Once it is initialised, it only changes when a SplitSkin is added or removed.
#pragma once

#include <stdexcept>

#include "engine/skeleton/Animation.h"
#include "engine/skeleton/Skin.h"

namespace VtSkel {

// Thrown if a skeleton's data is damaged, or if the data has no part with a requested name.
class SkeletonException : public std::runtime_error {
public:
    using runtime_error::runtime_error;
};

struct BoneData {
    std::string name;
    std::string parentName;  // empty for a root
    const BoneData* parent = nullptr;
    float length = 0, x = 0, y = 0, rotation = 0, scaleX = 1, scaleY = 1;
    bool flipX = false, flipY = false, inheritScale = true, inheritRotation = true;
};

struct SlotData {
    std::string name;
    std::string boneName;
    const BoneData* boneData = nullptr;
    Color color{1};
    std::string attachmentName;  // the attachment in the setup pose, if any
    bool additiveBlending = false;
};

struct IkConstraintData {
    std::string name;
    std::vector<std::string> boneNames;  // one bone, or a parent and its child
    std::string targetName;
    std::vector<const BoneData*> bones;
    const BoneData* target = nullptr;  // if null, the constraint does nothing
    int bendDirection = 1;
    float mix = 1;
};

// An event's default values, used where a timeline key has no value of its own.
struct EventData {
    std::string name;
    int Int = 0;
    float Float = 0;
    std::string String;
};

struct VtSkeletonSplitFFD {
    std::string animationName;
    std::shared_ptr<FFDTimeline> ffdTimeLine;
};

// A skin that is stored apart from its skeleton, with the deform timelines that belong to it.
struct SplitSkin {
    std::shared_ptr<Skin> skin;
    std::vector<VtSkeletonSplitFFD> ffdList;
};

enum class eDataKind : uint8_t { Normal, SplitSkin };

class SkeletonData {
public:
    SkeletonData() = default;
    SkeletonData& operator=(const SkeletonData&) = delete;
    // A copy with its own bones, slots, constraints and events. It shares skins and animations with this object.
    std::shared_ptr<SkeletonData> Clone() const;

    // Runs Initialize on first use. If that fails, bInitException is true and the data can't be used.
    SkeletonData& GetInst(AttachmentLoader* loader);
    // Links bones, slots and constraints by their names. Gets the sprites from the loader. Puts the timelines in the
    // order in which they are applied. Never throws.
    void Initialize(AttachmentLoader* loader);

    // Find the first entry with exactly that name; null or -1 if there is none.
    const BoneData* FindBone(std::string_view boneName) const;
    int FindBoneIndex(std::string_view boneName) const;
    const SlotData* FindSlot(std::string_view slotName) const;
    int FindSlotIndex(std::string_view slotName) const;
    const IkConstraintData* FindIkConstraint(std::string_view ikConstraintName) const;
    int FindIkConstraintIndex(std::string_view ikConstraintName) const;
    const EventData* FindEvent(std::string_view eventDataName) const;
    std::shared_ptr<Animation> FindAnimation(std::string_view animationName) const;
    std::shared_ptr<Skin> FindSkin(std::string_view skinName) const;

    // All attachments that any animation shows, as pairs of a slot index and an attachment name.
    const std::set<std::pair<int, std::string>>& GetAnimatedAttachments() const;
    // Every skin that the data can have, including split skins that are not loaded yet.
    const std::vector<std::string>& GetAllSkinNames();
    // Add a skin from a separate file. `skinPath` is only for error messages.
    void AddSplitSkinData(AttachmentLoader& loader, const SplitSkin& split, std::string_view skinPath);
    void AddSplitSkinDataByClone(AttachmentLoader& loader, const SplitSkin& split, std::string_view skinPath);
    // Removes the skins that were loaded from separate files, together with their deforms.
    void ClearSplitInfo();

    bool bInit = false;
    bool bInitException = false;
    std::string initError;  // why initialisation failed

    // Where to find the skins that have files of their own.
    eDataKind DataKind = eDataKind::Normal;
    std::string AssetBundleName, ResourcesFolderPath;

    std::string name, version, hash;
    float width = 0, height = 0;
    std::deque<BoneData> bones;  // a parent precedes its children
    std::deque<SlotData> slots;  // in the draw order of the setup pose
    std::deque<IkConstraintData> ikConstraints;
    std::vector<std::shared_ptr<Skin>> skins, splitSkins;
    std::shared_ptr<Skin> defaultSkin;
    std::vector<std::string> allSkinNames;
    std::vector<EventData> events;
    std::vector<std::shared_ptr<Animation>> animations;

private:
    SkeletonData(const SkeletonData&) = default;
    mutable std::optional<std::set<std::pair<int, std::string>>> animatedAttachments;
    void LinkByName();
    void AddSplitSkin(AttachmentLoader& loader, const SplitSkin& split, std::string_view skinPath,
                      std::string_view operation);
};

}  // namespace VtSkel
