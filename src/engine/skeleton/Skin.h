// A named set of attachments, each under a slot index and a key. A skeleton wears several skins at once.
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

    // Replaces an earlier attachment under the same key.
    void AddAttachment(int slotIndex, std::string attachmentName, std::shared_ptr<Attachment> attachment);
    // The attachment of a slot under a key; null when there is none.
    const std::shared_ptr<Attachment>& GetAttachment(int slotIndex, std::string_view attachmentName) const;
    // All attachments, sorted by slot, and within a slot in the order in which they were added.
    std::span<const Entry> GetAttachments() const { return attachments; }
    void FindNamesForSlot(int slotIndex, std::vector<std::string>& names) const;
    void FindAttachmentsForSlot(int slotIndex, std::vector<std::shared_ptr<Attachment>>& found) const;

    // Has the loader give every attachment its sprite collection.
    void ResolveSprites(AttachmentLoader& loader);
    // Replaces the old skin's attachments in the skeleton by this skin's attachments of the same names.
    void AttachAll(Skeleton& skeleton, const Skin& oldSkin) const;

    std::string name;

private:
    std::span<const Entry> OfSlot(int slotIndex) const;

    std::vector<Entry> attachments;
    std::vector<uint32_t> firsts{0};  // where the entries of slot -1, 0, 1... begin; the last element is the end
};

}  // namespace VtSkel
