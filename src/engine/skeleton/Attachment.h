// Each slot of a skeleton shows an attachment: a textured quad, a mesh, a mesh that follows several bones, or a polygon
// without a texture. Attachments belong to skins. All skeletons of one SkeletonData share them, read-only.
#pragma once

#include "engine/gfx/SpriteCollection.h"

namespace VtSkel {

class Slot;

enum class AttachmentType : uint8_t { region, boundingbox, mesh, skinnedmesh };

// A sprite's rectangle in its texture: (u, v) is the upper left corner, (u2, v2) the lower right one.
struct TextureRegion {
    float RegionU = 0, RegionV = 0, RegionU2 = 0, RegionV2 = 0;
    bool RegionRotate = false;
};

// The trimmed rectangle of a sprite inside its untrimmed size, in pixels.
struct RegionSize {
    float regionOffsetX = 0, regionOffsetY = 0;
    float regionWidth = 1, regionHeight = 1;
    float regionOriginalWidth = 1, regionOriginalHeight = 1;
};

// The texture coordinates of one layer, in the same order as Attachment::uvs.
struct VtCharLayerRenderData {
    int layerIndex = -1;
    std::vector<float> uvs;
};

// The sprite of one layer of a mesh.
struct VtCharLayerSpriteData {
    int layerIndex = -1;
    TextureRegion region;
};

class Attachment {
public:
    enum class eDyeingType : uint8_t { Eye, Hair, Body, CA, CB, Zacca, Zaccb, Hacc, Max };
    enum class eLayerKind : uint8_t { Base, Layer1, Layer2, Layer3, Layer4, Layer5, Max };
    static constexpr int MaxDyeingType = 8, MaxLayerKind = 6;
    // The corners of a quad: lower left, upper left, upper right, lower right.
    enum Corner { X1, Y1, X2, Y2, X3, Y3, X4, Y4 };

    virtual ~Attachment() = default;
    virtual std::shared_ptr<Attachment> MakeClone() const = 0;

    // The number of points that ComputeWorldVertices writes.
    virtual size_t GetVertexCount() const = 0;
    // Writes each point's x and y in the skeleton's space, for the slot's current pose.
    virtual void ComputeWorldVertices(const Slot& slot, std::span<float> worldVertices) const = 0;
    // The indices of each triangle's three points. Empty if the attachment isn't drawn.
    virtual std::span<const int32_t> GetTriangles() const { return {}; }

    // The material of the sprite's atlas page, or null while that page is not loaded.
    Ref<Material> GetRendererMaterial() const;

    // A layer draws another sprite over the attachment, in another colour. Region attachments need SetLayerUVs, and
    // meshes need SetLayerRegionUVs and then UpdateUVs.
    void SetLayerUVs(int layer, const TextureRegion& region);
    void ClearLayerUVs() { layerRenderInfos.clear(); }
    void SetLayerRegionUVs(int layer, const TextureRegion& region);
    void ClearLayerRegionUVs() { layerRegions.clear(); }

    // The layer kind at the end of a name such as "arm_layer2"; Max if there is none.
    static eLayerKind IsLayerKindNameEndsWidth(std::string_view name, bool useLower);
    // The name without its layer kind: "arm_" for "arm_layer2".
    static std::string RenameWithoutLayerKindName(std::string_view name, bool useLower);
    // The part of a name before the first separator.
    static std::string GetSkinName(std::string_view name, char separator, bool useLower);

    const AttachmentType type;
    std::string Name;
    std::string Path;      // the sprite's path; empty for a bounding box
    std::string ItemName;  // the item whose dye gives this attachment its colour, if any
    Color color{1};
    std::vector<float> uvs;

    // The sprite that this attachment shows. Skin::ResolveSprites sets the collection.
    Ref<::SpriteCollection> SpriteCollection;
    std::string SpriteName;
    int MaterialId = -1;

    eDyeingType layerDyeingType = eDyeingType::Max;
    std::vector<VtCharLayerRenderData> layerRenderInfos;
    std::vector<VtCharLayerSpriteData> layerRegions;

protected:
    Attachment(AttachmentType type, std::string name) : type(type), Name(std::move(name)) {}
    Attachment(const Attachment&) = default;
};

class RegionAttachment final : public Attachment {
public:
    explicit RegionAttachment(std::string name);
    std::shared_ptr<Attachment> MakeClone() const override { return std::make_shared<RegionAttachment>(*this); }

    void SetUVs(const TextureRegion& region);
    // Computes the corners in the bone's space. Call it after changing the placement or the size.
    void UpdateOffset();

    size_t GetVertexCount() const override { return 4; }
    void ComputeWorldVertices(const Slot& slot, std::span<float> worldVertices) const override;
    std::span<const int32_t> GetTriangles() const override;

    float x = 0, y = 0, rotation = 0, scaleX = 1, scaleY = 1, width = 0, height = 0;
    RegionSize size;
    std::array<float, 8> offset{};
};

// The common base of MeshAttachment and SkinnedMeshAttachment.
class MeshAttachmentBase : public Attachment {
public:
    // Computes `uvs` from regionUVs and the sprite's rectangle. Does the same for each layer.
    void UpdateUVs();

    size_t GetVertexCount() const override { return regionUVs.size() / 2; }
    std::span<const int32_t> GetTriangles() const override { return triangles; }

    std::vector<float> regionUVs;  // from 0 to 1 within the sprite
    std::vector<int32_t> triangles;
    TextureRegion region;
    RegionSize size;

    // Values that only editors use.
    int HullLength = 0;
    std::vector<int32_t> Edges;
    float Width = 0, Height = 0;

protected:
    using Attachment::Attachment;
};

class MeshAttachment final : public MeshAttachmentBase {
public:
    explicit MeshAttachment(std::string name) : MeshAttachmentBase(AttachmentType::mesh, std::move(name)) {}
    std::shared_ptr<Attachment> MakeClone() const override { return std::make_shared<MeshAttachment>(*this); }
    void ComputeWorldVertices(const Slot& slot, std::span<float> worldVertices) const override;

    std::vector<float> vertices;
};

class SkinnedMeshAttachment final : public MeshAttachmentBase {
public:
    explicit SkinnedMeshAttachment(std::string name)
        : MeshAttachmentBase(AttachmentType::skinnedmesh, std::move(name)) {}
    std::shared_ptr<Attachment> MakeClone() const override { return std::make_shared<SkinnedMeshAttachment>(*this); }
    void ComputeWorldVertices(const Slot& slot, std::span<float> worldVertices) const override;

    // The number of values in a deform: an x and a y for each influence of a bone on a point.
    size_t GetDeformLength() const { return weights.size() / 3 * 2; }

    std::vector<int32_t> bones;  // for each point, the number of bones that influence it, and then the bones' indices
    std::vector<float> weights;  // three values for each influence: x and y in the bone's space, and the weight
};

class BoundingBoxAttachment final : public Attachment {
public:
    explicit BoundingBoxAttachment(std::string name) : Attachment(AttachmentType::boundingbox, std::move(name)) {}
    std::shared_ptr<Attachment> MakeClone() const override { return std::make_shared<BoundingBoxAttachment>(*this); }

    size_t GetVertexCount() const override { return vertices.size() / 2; }
    void ComputeWorldVertices(const Slot& slot, std::span<float> worldVertices) const override;

    std::vector<float> vertices;
};

// Makes attachments for SkeletonJson, and sets their sprites' rectangles. If a function such as NewMeshAttachment
// returns null, SkeletonJson leaves out the attachment.
class AttachmentLoader {
public:
    virtual ~AttachmentLoader() = default;

    // The next four functions may run on a worker thread.
    virtual std::shared_ptr<RegionAttachment> NewRegionAttachment(const std::string& name, const std::string& path) = 0;
    virtual std::shared_ptr<MeshAttachment> NewMeshAttachment(const std::string& name, const std::string& path) = 0;
    virtual std::shared_ptr<SkinnedMeshAttachment> NewSkinnedMeshAttachment(const std::string& name,
                                                                            const std::string& path) = 0;
    virtual std::shared_ptr<BoundingBoxAttachment> NewBoundingBoxAttachment(const std::string& name) {
        return std::make_shared<BoundingBoxAttachment>(name);
    }

    // Finds the sprite named by attachment.Path, and sets attachment.SpriteCollection. Main thread only.
    virtual void SettingSpriteDefinition(Attachment& attachment) {}
};

}  // namespace VtSkel
