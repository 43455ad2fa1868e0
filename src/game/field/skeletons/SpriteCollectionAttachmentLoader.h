// Finds the sprites of a skeleton's attachments in its sprite collections. A sprite named "..._base" belongs to
// a dyed part. The sprites "..._layer1" to "..._layer6" of the same collection are drawn over it.
#pragma once

#include "engine/skeleton/Attachment.h"

class SpriteCollectionAttachmentLoader final : public VtSkel::AttachmentLoader {
public:
    // Takes the collections to search, the main one first. Throws when there is none at all.
    explicit SpriteCollectionAttachmentLoader(std::vector<Ref<SpriteCollection>> collections);

    // Copies the sprites and lets go of the collections, so that another thread can use and destroy the loader.
    void DetachFromCollections();

    // Each of these functions throws a SkeletonException if the attachment's sprite is missing or cannot be used.
    std::shared_ptr<VtSkel::RegionAttachment> NewRegionAttachment(const std::string& name,
                                                                  const std::string& path) override;
    std::shared_ptr<VtSkel::MeshAttachment> NewMeshAttachment(const std::string& name,
                                                              const std::string& path) override;
    std::shared_ptr<VtSkel::SkinnedMeshAttachment> NewSkinnedMeshAttachment(const std::string& name,
                                                                            const std::string& path) override;
    void SettingSpriteDefinition(VtSkel::Attachment& attachment) override;

private:
    struct Source {
        Ref<SpriteCollection> collection;
        std::map<std::string, SpriteDefinition, std::less<>> copies;

        const SpriteDefinition* Find(std::string_view spriteName) const;
    };
    struct Found {
        const Source& source;
        const SpriteDefinition& sprite;
    };

    Found ProcessSpriteDefinition(std::string_view path) const;
    template <class Kind>
    std::shared_ptr<Kind> NewAttachment(const std::string& name, const std::string& path) const;

    std::vector<Source> sources;
};
