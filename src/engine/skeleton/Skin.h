// A named set of attachments. A skeleton wears several skins at once.
#pragma once

#include "engine/skeleton/Attachment.h"

namespace VtSkel {

class Skeleton;

class Skin {
public:
    struct Entry {
        int slotIndex;
        std::string attachmentName;
        std::shared_ptr<Attachment> attachment;
    };

    explicit Skin(std::string name) : name(std::move(name)) {}
    // A skin with copies of all attachments.
    std::shared_ptr<Skin> MakeClone() const;

    // If the slot already has an attachment under this name, replaces it.
    void AddAttachment(int slotIndex, std::string attachmentName, std::shared_ptr<Attachment> attachment);
    // Returns null if the slot has no attachment under this name.
    const std::shared_ptr<Attachment>& GetAttachment(int slotIndex, std::string_view attachmentName) const;
    // All attachments, sorted by slot, and within a slot in the order in which they were added.
    std::span<const Entry> GetAttachments() const { return attachments; }
    void FindNamesForSlot(int slotIndex, std::vector<std::string>& names) const;
    void FindAttachmentsForSlot(int slotIndex, std::vector<std::shared_ptr<Attachment>>& found) const;

    // Lets the loader set the sprite collection of every attachment.
    void ResolveSprites(AttachmentLoader& loader);
    // Replaces the old skin's attachments in the skeleton with this skin's attachments of the same names.
    void AttachAll(Skeleton& skeleton, const Skin& oldSkin) const;

    std::string name;

private:
    std::span<const Entry> OfSlot(int slotIndex) const;

    std::vector<Entry> attachments;
    std::vector<uint32_t> firsts{0};  // attachments of slot i begin at firsts[i + 1]; i can be -1 (unknown slot)
};

}  // namespace VtSkel
