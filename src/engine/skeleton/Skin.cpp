#include "engine/skeleton/Skin.h"

#include "engine/skeleton/Skeleton.h"

namespace VtSkel {

std::shared_ptr<Skin> Skin::MakeClone() const {
    auto clone = std::make_shared<Skin>(*this);
    for (Entry& entry : clone->attachments) entry.attachment = entry.attachment->MakeClone();
    return clone;
}

std::span<const Skin::Entry> Skin::OfSlot(int slotIndex) const {
    if (!slots[size_t(slotIndex) % slots.size()]) return {};
    const auto first = std::ranges::lower_bound(attachments, slotIndex, {}, &Entry::slotIndex);
    return {first, std::ranges::upper_bound(first, attachments.end(), slotIndex, {}, &Entry::slotIndex)};
}

void Skin::AddAttachment(int slotIndex, std::string attachmentName, std::shared_ptr<Attachment> attachment) {
    if (!attachment) throw SkeletonException("attachment cannot be null.");
    auto at = std::ranges::lower_bound(attachments, slotIndex, {}, &Entry::slotIndex);
    for (; at != attachments.end() && at->slotIndex == slotIndex; ++at) {
        if (at->attachmentName != attachmentName) continue;
        at->attachment = std::move(attachment);
        return;
    }
    slots.set(size_t(slotIndex) % slots.size());
    attachments.insert(at, {slotIndex, std::move(attachmentName), std::move(attachment)});
}

std::shared_ptr<Attachment> Skin::GetAttachment(int slotIndex, std::string_view attachmentName) const {
    for (const Entry& entry : OfSlot(slotIndex))
        if (entry.attachmentName == attachmentName) return entry.attachment;
    return nullptr;
}

void Skin::FindNamesForSlot(int slotIndex, std::vector<std::string>& names) const {
    for (const Entry& entry : OfSlot(slotIndex)) names.push_back(entry.attachmentName);
}

void Skin::FindAttachmentsForSlot(int slotIndex, std::vector<std::shared_ptr<Attachment>>& found) const {
    for (const Entry& entry : OfSlot(slotIndex)) found.push_back(entry.attachment);
}

void Skin::ResolveSprites(AttachmentLoader& loader) {
    for (const Entry& entry : attachments)
        if (!entry.attachment->Path.empty()) loader.SettingSpriteDefinition(*entry.attachment);
}

void Skin::AttachAll(Skeleton& skeleton, const Skin& oldSkin) const {
    for (const Entry& old : oldSkin.attachments) {
        Slot* slot = skeleton.GetSlot(old.slotIndex);
        if (!slot || slot->GetAttachment() != old.attachment.get()) continue;
        if (auto attachment = GetAttachment(old.slotIndex, old.attachmentName)) slot->SetAttachment(attachment);
    }
}

}  // namespace VtSkel
