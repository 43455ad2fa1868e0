/*
 * Turns the names stored in a skeleton's parts into pointers, answers lookups by name, and adds or
 * removes skins that come from separate files. GetInst triggers the one-time setup: linking,
 * sprites, then timeline order. The names are kept after linking, so LinkByName can run again on a
 * clone and point it at its own bones. Split skins go into a list of their own, but their deform
 * timelines go into the Animation objects, which clones share.
 */
#include "engine/skeleton/SkeletonData.h"

#include "engine/asset/PackFile.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"

namespace VtSkel {

namespace {

template <class Records>
int IndexOf(const Records& records, std::string_view name) {
    const auto found = std::ranges::find(records, name, &Records::value_type::name);
    return found == records.end() ? -1 : int(found - records.begin());
}

// The pointer leads into the container itself. Bones, slots and constraints sit in deques, where
// adding at the end leaves it valid. Events sit in a vector, which may move its elements when it
// grows.
template <class Records>
const typename Records::value_type* Find(const Records& records, std::string_view name) {
    const int index = IndexOf(records, name);
    return index < 0 ? nullptr : &records[size_t(index)];
}

template <class T>
std::shared_ptr<T> FindShared(const std::vector<std::shared_ptr<T>>& records, std::string_view name) {
    const auto found = std::ranges::find(records, name, &T::name);
    return found == records.end() ? nullptr : *found;
}

}  // namespace

std::shared_ptr<SkeletonData> SkeletonData::Clone() const {
    // The copied bone pointers still lead into this object's bones until LinkByName replaces them.
    // Without that step the clone would depend on the lifetime of the original.
    std::shared_ptr<SkeletonData> clone(new SkeletonData(*this));
    clone->LinkByName();
    return clone;
}

SkeletonData& SkeletonData::GetInst(AttachmentLoader* loader) {
    // The flag is set before Initialize runs, so a failed setup is not tried again. Later calls
    // return at once, and bInitException keeps the outcome.
    if (!std::exchange(bInit, true)) Initialize(loader);
    return *this;
}

void SkeletonData::Initialize(AttachmentLoader* loader) {
    try {
        LinkByName();
        for (const std::shared_ptr<Skin>& skin : skins) {
            if (loader) skin->ResolveSprites(*loader);
            if (skin->name == "default") defaultSkin = skin;
        }
        for (const std::shared_ptr<Animation>& animation : animations) animation->SortTimelines();
    } catch (const SkeletonException& error) {
        bInitException = true;
        initError = error.what();
    }
}

void SkeletonData::LinkByName() {
    // index is the position of the current bone. If arm is at 0 and its parent root at 1, then 1
    // >= 0 throws. With root at 0 and arm at 1, 0 >= 1 is false and arm is linked.
    for (int index = 0; BoneData & bone : bones) {
        const int parent = bone.parentName.empty() ? -1 : FindBoneIndex(bone.parentName);
        // A parent must precede its children, because bones are posed in this order. This also prevents cycles.
        if (parent >= index++) throw SkeletonException("Parent bone not found: " + bone.parentName);
        bone.parent = parent < 0 ? nullptr : &bones[size_t(parent)];
    }
    for (IkConstraintData& constraint : ikConstraints) {
        // The list may already be filled by the reader or by an earlier link, and would otherwise
        // hold its bones twice.
        constraint.bones.clear();
        for (const std::string& boneName : constraint.boneNames) {
            const BoneData* bone = FindBone(boneName);
            if (!bone) throw SkeletonException("IK bone not found: " + boneName);
            constraint.bones.push_back(bone);
        }
        if (constraint.targetName.empty()) throw SkeletonException("IK target not found: " + constraint.name);
        constraint.target = FindBone(constraint.targetName);
    }
    for (SlotData& slot : slots) {
        if (slot.boneName.empty()) throw SkeletonException(Format("Slot[{0}] bone not found: ", slot.name));
        slot.boneData = FindBone(slot.boneName);
        if (!slot.boneData)
            throw SkeletonException(Format("Slot[{0}] bone[{1}] not found: ", slot.name, slot.boneName));
    }
}

const BoneData* SkeletonData::FindBone(std::string_view boneName) const { return Find(bones, boneName); }
int SkeletonData::FindBoneIndex(std::string_view boneName) const { return IndexOf(bones, boneName); }
const SlotData* SkeletonData::FindSlot(std::string_view slotName) const { return Find(slots, slotName); }
int SkeletonData::FindSlotIndex(std::string_view slotName) const { return IndexOf(slots, slotName); }
const EventData* SkeletonData::FindEvent(std::string_view eventDataName) const { return Find(events, eventDataName); }

const IkConstraintData* SkeletonData::FindIkConstraint(std::string_view ikConstraintName) const {
    return Find(ikConstraints, ikConstraintName);
}

int SkeletonData::FindIkConstraintIndex(std::string_view ikConstraintName) const {
    return IndexOf(ikConstraints, ikConstraintName);
}

std::shared_ptr<Animation> SkeletonData::FindAnimation(std::string_view animationName) const {
    return FindShared(animations, animationName);
}

std::shared_ptr<Skin> SkeletonData::FindSkin(std::string_view skinName) const {
    if (skinName.empty()) {
        LogError("skinName cannot be null.");
        return nullptr;
    }
    std::shared_ptr<Skin> skin = FindShared(skins, skinName);
    return skin ? skin : FindShared(splitSkins, skinName);
}

const std::set<std::pair<int, std::string>>& SkeletonData::GetAnimatedAttachments() const {
    // Built on the first call and kept. AddSplitSkin adds nothing but deform timelines, so it
    // can't make the set out of date. This const method writes a mutable member, so first calls
    // from two threads must not overlap.
    if (animatedAttachments) return *animatedAttachments;
    animatedAttachments.emplace();
    for (const std::shared_ptr<Animation>& animation : animations) {
        for (const std::shared_ptr<Timeline>& timeline : animation->timelines) {
            if (timeline->kind != Timeline::Kind::Attachment) continue;
            const auto& keys = static_cast<const AttachmentTimeline&>(*timeline);
            for (const std::string& name : keys.attachmentNames)
                if (!name.empty()) animatedAttachments->emplace(keys.slotIndex, name);
        }
    }
    return *animatedAttachments;
}

const std::vector<std::string>& SkeletonData::GetAllSkinNames() {
    // A list that has names already, such as the one the JSON reader stores, is returned as it is.
    // Sorting applies just to a list built here, and names with equal sort keys keep their order.
    if (!allSkinNames.empty()) return allSkinNames;
    for (const auto* list : {&skins, &splitSkins})
        for (const std::shared_ptr<Skin>& skin : *list) allSkinNames.push_back(skin->name);
    std::ranges::stable_sort(allSkinNames, {}, PackFile::Lower);
    return allSkinNames;
}

void SkeletonData::AddSplitSkinData(AttachmentLoader& loader, const SplitSkin& split, std::string_view skinPath) {
    AddSplitSkin(loader, split, skinPath, "AddSplitSkinData");
}

void SkeletonData::AddSplitSkinDataByClone(AttachmentLoader& loader, const SplitSkin& split,
                                           std::string_view skinPath) {
    // AddSplitSkin resolves sprites in the skin and sets isSplitData on the timelines. Both are
    // replaced by copies first, so that these changes don't reach the objects in the caller's
    // split.
    SplitSkin clone{split.skin->MakeClone(), split.ffdList};
    for (VtSkeletonSplitFFD& ffd : clone.ffdList) ffd.ffdTimeLine = std::make_shared<FFDTimeline>(*ffd.ffdTimeLine);
    AddSplitSkin(loader, clone, skinPath, "AddSplitSkinDataByClone");
}

// The skin is kept even if one of its deforms names an unknown animation; that deform is logged
// and skipped. Clones share their Animation objects, so a timeline added here appears in them too,
// while splitSkins belongs to this object alone.
void SkeletonData::AddSplitSkin(AttachmentLoader& loader, const SplitSkin& split, std::string_view skinPath,
                                std::string_view operation) {
    split.skin->ResolveSprites(loader);
    splitSkins.push_back(split.skin);
    for (const auto& [animationName, timeline] : split.ffdList) {
        const std::shared_ptr<Animation> animation = FindAnimation(animationName);
        if (!animation) {
            LogError(Format("VtSkeletonData.{3} ffd add failed. [ name = {0}, skinPath = {1}, animationName = {2} ]",
                            name, skinPath, animationName, operation));
            continue;
        }
        timeline->isSplitData = true;
        animation->timelines.push_back(timeline);
    }
}

void SkeletonData::ClearSplitInfo() {
    splitSkins.clear();
    for (const std::shared_ptr<Animation>& animation : animations) animation->RemoveSplitTimelines();
}

}  // namespace VtSkel
