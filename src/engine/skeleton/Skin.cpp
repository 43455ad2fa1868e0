/*
 * Keeps a skin's attachments in one flat list sorted by slot, with a table of offsets that marks
 * where each slot's run begins. Lookups go through OfSlot, which cuts out one run, and then
 * compare names one by one. AddAttachment is the place where the list grows, and it updates the
 * offsets in the same call, since both must always agree.
 */
#include "engine/skeleton/Skin.h"

#include "engine/skeleton/Skeleton.h"

namespace VtSkel {

std::shared_ptr<Skin> Skin::MakeClone() const {
    auto clone = std::make_shared<Skin>(*this);
    // The copied entries still share their attachments with this skin, so each pointer is replaced
    // by a copy of its own.
    for (Entry& entry : clone->attachments) entry.attachment = entry.attachment->MakeClone();
    return clone;
}

std::span<const Skin::Entry> Skin::OfSlot(int slotIndex) const {
    const size_t slot = size_t(slotIndex + 1);
    if (slot + 1 >= firsts.size()) return {};
    return {attachments.begin() + firsts[slot], attachments.begin() + firsts[slot + 1]};
}

void Skin::AddAttachment(int slotIndex, std::string attachmentName, std::shared_ptr<Attachment> attachment) {
    if (!attachment) throw SkeletonException("attachment cannot be null.");
    const size_t slot = size_t(slotIndex + 1);
    // New slots start as empty runs at the end of the list. In an empty skin, adding to slot 0
    // grows firsts from {0} to {0, 0, 0}, and the insertion below makes it {0, 0, 1}.
    if (firsts.size() < slot + 2) firsts.resize(slot + 2, uint32_t(attachments.size()));
    const auto end = attachments.begin() + firsts[slot + 1];
    const auto known = std::find_if(attachments.begin() + firsts[slot], end,
                                    [&](const Entry& entry) { return entry.attachmentName == attachmentName; });
    if (known != end) {
        known->attachment = std::move(attachment);
        return;
    }
    attachments.insert(end, {slotIndex, std::move(attachmentName), std::move(attachment)});
    for (size_t later = slot + 1; later < firsts.size(); ++later) ++firsts[later];
}

const std::shared_ptr<Attachment>& Skin::GetAttachment(int slotIndex, std::string_view attachmentName) const {
    // Gives the returned reference something to refer to when nothing is found.
    static const std::shared_ptr<Attachment> none;
    for (const Entry& entry : OfSlot(slotIndex))
        if (entry.attachmentName == attachmentName) return entry.attachment;
    return none;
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
        // Compares the attachment itself, not its name, so a slot that shows something from
        // another skin stays as it is. If this skin lacks the name, the slot keeps the old
        // attachment.
        if (!slot || slot->GetAttachment() != old.attachment.get()) continue;
        if (auto attachment = GetAttachment(old.slotIndex, old.attachmentName)) slot->SetAttachment(attachment);
    }
}

}  // namespace VtSkel
