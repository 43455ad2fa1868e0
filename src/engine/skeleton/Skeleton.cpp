/*
 * Builds a skeleton from shared data, poses it and decides which attachment each slot shows. Local
 * bone values become world values in UpdateWorldTransform, which follows the lists made by
 * UpdateCache so that parents come before children and constraints act on current positions. Skins
 * are stacked: a name is looked up from the newest skin down to the default one, and the results
 * for the setup pose are kept in setupAttachments, which resetting a slot reads. Bones, slots and
 * constraints point into the skeleton's own vectors, so these must not reallocate after
 * construction.
 */
#include "engine/skeleton/Skeleton.h"

#include "engine/base/Format.h"

namespace VtSkel {

Bone::Bone(const BoneData& data, Skeleton& skeleton, Bone* parent) : data(&data), skeleton(&skeleton), parent(parent) {
    SetToSetupPose();
}

// Resets the local values only. The world values stay old until the next UpdateWorldTransform.
void Bone::SetToSetupPose() {
    x = data->x;
    y = data->y;
    rotation = rotationIK = data->rotation;
    scaleX = data->scaleX;
    scaleY = data->scaleY;
    flipX = data->flipX;
    flipY = data->flipY;
}

void Bone::UpdateWorldTransform() {
    if (parent) {
        worldX = x * parent->m00 + y * parent->m01 + parent->worldX;
        worldY = x * parent->m10 + y * parent->m11 + parent->worldY;
        worldScaleX = data->inheritScale ? parent->worldScaleX * scaleX : scaleX;
        worldScaleY = data->inheritScale ? parent->worldScaleY * scaleY : scaleY;
        worldRotation = data->inheritRotation ? parent->worldRotation + rotationIK : rotationIK;
        // Two flips cancel each other, so a flipped bone under a flipped parent is not mirrored.
        worldFlipX = parent->worldFlipX != flipX;
        worldFlipY = parent->worldFlipY != flipY;
    } else {
        worldX = skeleton->flipX ? -x : x;
        worldY = skeleton->flipY ? -y : y;
        worldScaleX = scaleX;
        worldScaleY = scaleY;
        worldRotation = rotationIK;
        worldFlipX = skeleton->flipX != flipX;
        worldFlipY = skeleton->flipY != flipY;
    }
    // The sine and cosine are kept from the last call and computed again only when the angle has
    // changed. The initial pair, 0 and 1, fits the initial angle 0.
    if (worldRotation != directionAngle) {
        // If the parent has the same angle, its sine and cosine are copied. This is faster than computing them.
        const bool likeParent = parent && parent->directionAngle == worldRotation;
        direction = likeParent ? parent->direction : SinCosOfDegrees(worldRotation);
        directionAngle = worldRotation;
    }
    const auto [sin, cos] = direction;
    // A flip in x negates the first row of the matrix, and a flip in y the second. Scale x applies
    // to the first column, scale y to the second.
    m00 = (worldFlipX ? -cos : cos) * worldScaleX;
    m01 = (worldFlipX ? sin : -sin) * worldScaleY;
    m10 = (worldFlipY ? -sin : sin) * worldScaleX;
    m11 = (worldFlipY ? -cos : cos) * worldScaleY;
}

std::optional<glm::vec2> Bone::worldToLocal(glm::vec2 world) const {
    const float dx = world.x - worldX, dy = world.y - worldY;
    const bool mirrored = worldFlipX != worldFlipY;
    const float a = mirrored ? -m00 : m00, d = mirrored ? -m11 : m11;
    const float inverse = 1 / (a * d - m01 * m10);
    // A scale of 0 makes the determinant 0 and its inverse infinite. IkConstraint leaves its bones
    // unchanged in that case.
    if (!std::isfinite(inverse)) return std::nullopt;
    return glm::vec2(dx * a * inverse - dy * m01 * inverse, dy * d * inverse - dx * m10 * inverse);
}

glm::vec2 Bone::localToWorld(glm::vec2 local) const {
    return {worldX + m00 * local.x + m01 * local.y, worldY + m10 * local.x + m11 * local.y};
}

void Slot::SetToSetupPose() {
    const Skeleton& skeleton = GetSkeleton();
    // The index comes from the slot's address, so this works only for a slot that lives in
    // skeleton.slots, not for a copy.
    const int index = int(this - skeleton.slots.data());
    color = data->color;
    SetAttachment(skeleton.GetSetupAttachment(index));
}

void Slot::SetAttachment(std::shared_ptr<const Attachment> wanted) {
    attachment = std::move(wanted);
    // Stores the moment of the change, not a duration. Setting the same attachment again also
    // restarts its time and drops the deform.
    attachmentTime = GetSkeleton().time;
    // The count alone ends the deform; the buffer keeps its memory for the next one.
    attachmentVerticesCount = 0;
    isDot = attachment && attachment->Name == strDot;
}

float Slot::GetAttachmentTime() const { return GetSkeleton().time - attachmentTime; }

// Moves the start into the past: at skeleton time 10, a value of 3 stores 7, and GetAttachmentTime
// then returns 3.
void Slot::SetAttachmentTime(float seconds) { attachmentTime = GetSkeleton().time - seconds; }

Skeleton::Skeleton(std::shared_ptr<SkeletonData> shared, SkeletonOwner* owner) : data(std::move(shared)), owner(owner) {
    if (!data) throw SkeletonException("data cannot be null.");
    const auto boneOf = [this](const BoneData* wanted) -> Bone& {
        const auto found = std::ranges::find(bones, wanted, &Bone::data);
        if (found == bones.end()) throw SkeletonException(Format("boneCount = {0}, boneIndex = {1}", bones.size(), -1));
        return *found;
    };
    bones.reserve(data->bones.size());  // pointers to bones and slots must stay valid
    for (const BoneData& boneData : data->bones) {
        // boneOf searches only the bones made so far, so the data must list each parent before its
        // children. Otherwise it throws.
        Bone& bone = bones.emplace_back(boneData, *this, boneData.parent ? &boneOf(boneData.parent) : nullptr);
        if (bone.parent) bone.parent->children.push_back(&bone);
    }
    slots.reserve(data->slots.size());
    for (const SlotData& slotData : data->slots) slots.emplace_back(slotData, boneOf(slotData.boneData));
    for (const IkConstraintData& constraint : data->ikConstraints) ikConstraints.emplace_back(constraint, *this);
    // Must come before SetSlotsToSetupPose, which reads setupAttachments.
    FindSetupAttachments();
    SetSlotsToSetupPose();
    UpdateCache();
}

void Skeleton::UpdateCache() {
    // For each bone, the index of the first IK constraint whose chain contains the bone. Bones outside all chains take
    // the index from their parent.
    std::vector<std::optional<size_t>> constraintOf(bones.size());
    const auto entryOf = [&](const Bone* bone) -> auto& { return constraintOf[size_t(bone - bones.data())]; };
    for (size_t i = 0; i < ikConstraints.size(); ++i) {
        const std::vector<Bone*>& chain = ikConstraints[i].bones;
        // Walks from the last bone of the chain up to its first, so bones between the two are
        // included. An entry that is already set stays, which lets the earliest constraint win.
        for (const Bone* bone = chain.empty() ? nullptr : chain.back(); bone; bone = bone->parent) {
            if (!entryOf(bone)) entryOf(bone) = i;
            if (bone == chain.front()) break;
        }
    }
    boneCache.assign(ikConstraints.size() + 1, {});
    for (Bone& bone : bones) {
        std::optional<size_t>& constraint = entryOf(&bone);
        // The parent's entry is already final here, because parents precede their children in
        // `bones`.
        if (!constraint && bone.parent) constraint = entryOf(bone.parent);
        boneCache[constraint.value_or(0)].push_back(&bone);
        // A constrained bone is in two lists: it is updated before its constraint, which needs its
        // current position, and again after it to take in the new rotation. With two constraints,
        // a bone of the second is in lists 1 and 2, and a bone outside all chains is in list 0
        // only.
        if (constraint) boneCache[*constraint + 1].push_back(&bone);
    }
}

void Skeleton::UpdateWorldTransform() {
    // Removes the constraints' results from the last frame. Bones without a constraint keep this
    // value.
    for (Bone& bone : bones) bone.rotationIK = bone.rotation;
    for (size_t i = 0; i < boneCache.size(); ++i) {
        for (Bone* bone : boneCache[i]) bone->UpdateWorldTransform();
        if (i < ikConstraints.size()) ikConstraints[i].apply();
    }
}

void Skeleton::SetToSetupPose() {
    SetBonesToSetupPose();
    SetSlotsToSetupPose();
}

void Skeleton::SetBonesToSetupPose() {
    for (Bone& bone : bones) bone.SetToSetupPose();
    for (IkConstraint& constraint : ikConstraints) {
        constraint.bendDirection = constraint.data->bendDirection;
        constraint.mix = constraint.data->mix;
    }
}

void Skeleton::SetSlotsToSetupPose() {
    drawOrder.clear();
    for (Slot& slot : slots) {
        // The draw order goes back to the order of the slots in the data.
        drawOrder.push_back(&slot);
        slot.SetToSetupPose();
    }
}

IkConstraint* Skeleton::FindIkConstraint(std::string_view ikConstraintName) {
    for (IkConstraint& constraint : ikConstraints)
        if (constraint.data->name == ikConstraintName) return &constraint;
    return nullptr;
}

void Skeleton::ClearSkin() {
    // The list must be empty before the search, so that only the default skin is found. Slot
    // colours and the draw order stay as they are.
    currentSkinList.clear();
    FindSetupAttachments();
    for (int index = 0; Slot & slot : slots) slot.SetAttachment(GetSetupAttachment(index++));
}

void Skeleton::FindSetupAttachments() {
    setupAttachments.resize(slots.size());
    for (size_t i = 0; i < slots.size(); ++i)
        setupAttachments[i] = GetAttachment(int(i), slots[i].data->attachmentName);
}

void Skeleton::AddSkin(std::shared_ptr<const Skin> skin) {
    if (!skin) return;
    for (const Skin::Entry& entry : skin->GetAttachments()) {
        Slot* slot = GetSlot(entry.slotIndex);
        // Only an attachment with the slot's setup name is shown at once. If that name is "arm",
        // an "arm_b" in the same skin waits until it is asked for by name.
        if (!slot || entry.attachmentName.empty() || entry.attachmentName != slot->data->attachmentName) continue;
        setupAttachments[size_t(entry.slotIndex)] = entry.attachment;
        slot->SetAttachment(entry.attachment);
    }
    // The end of the list has the highest priority, as GetAttachment searches backwards.
    currentSkinList.push_back(std::move(skin));
}

void Skeleton::SetSkin(std::shared_ptr<const Skin> skin) {
    ClearSkin();
    AddSkin(std::move(skin));
}

const std::shared_ptr<Attachment>& Skeleton::GetAttachment(int slotIndex, std::string_view attachmentName) const {
    // The function returns a reference, so its null result needs an object that outlives the call.
    static const std::shared_ptr<Attachment> none;
    if (attachmentName.empty()) return none;
    for (auto skin = currentSkinList.rbegin(); skin != currentSkinList.rend(); ++skin)
        if (const auto& attachment = (*skin)->GetAttachment(slotIndex, attachmentName)) return attachment;
    return data->defaultSkin ? data->defaultSkin->GetAttachment(slotIndex, attachmentName) : none;
}

void Skeleton::SetAttachment(std::string_view slotName, std::string_view attachmentName) {
    Slot* slot = FindSlot(slotName);
    if (!slot) throw SkeletonException("Slot not found: " + std::string(slotName));
    // An empty name gives null here without an exception, and so clears the slot.
    std::shared_ptr<Attachment> attachment = GetAttachment(slotName, attachmentName);
    if (!attachment && !attachmentName.empty())
        throw SkeletonException(Format("Attachment not found: {0}, for slot: {1}", attachmentName, slotName));
    slot->SetAttachment(std::move(attachment));
}

void Skeleton::RegisterMaterialUser() {
    if (!owner) return;
    std::vector<std::pair<SpriteCollection*, int>> pages;  // a handful
    const auto use = [&](const Attachment* attachment) {
        if (!attachment || !attachment->SpriteCollection) return;
        const std::pair page{attachment->SpriteCollection.Get(), attachment->MaterialId};
        // One attachment stands for its whole page: later ones with the same collection and
        // material are skipped.
        if (std::ranges::find(pages, page) != pages.end()) return;
        pages.push_back(page);
        owner->UseSprite(*attachment);
    };
    for (const Slot& slot : slots) use(slot.GetAttachment());
    for (const auto& attachment : setupAttachments) use(attachment.get());
    // Names are resolved with the skins worn now, so a skin added later is covered only by another
    // call.
    for (const auto& [slotIndex, attachmentName] : data->GetAnimatedAttachments())
        use(GetAttachment(slotIndex, attachmentName).get());
}

void Skeleton::SettingAttachmentRendererObject(int slotIndex) {
    const Slot* slot = GetSlot(slotIndex);
    const Attachment* attachment = slot ? slot->GetAttachment() : nullptr;
    // Does nothing for an index out of range, an empty slot, an attachment without a sprite or a
    // material that is already loaded.
    if (owner && attachment && attachment->SpriteCollection && !attachment->GetRendererMaterial())
        owner->UseSprite(*attachment);
}

}  // namespace VtSkel
