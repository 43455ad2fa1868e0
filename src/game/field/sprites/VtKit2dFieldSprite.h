// Draws a floor, wallpaper or the flat tiles under a placed object. The picture is repeated, stretched or drawn as a
// frame between four corners. The corners are on the field's tilted plane or on a wall.
//
// The tiling starts at RectPoints[0]. The corners next to it are RectPoints[1] and [2]. RectPoints[3] is opposite.
#pragma once

#include "engine/gfx/SpriteRenderer.h"
#include "game/field/sprites/IKit2dMaterialUser.h"
#include "ui/render/VtRendererClippingByWidget.h"

class VtKit2dMeshInfo;

// Field sprites with equal keys can share a mesh.
struct CommonMeshKey {
    bool IsWall = false;
    int32_t PlaceWidth = 0, PlaceHeight = 0;
    std::array<float, 4> Boarder{};
    bool BoarderOnly = false;
    auto operator<=>(const CommonMeshKey&) const = default;
};

class VtKit2dFieldSprite final : public SpriteRenderer, public IKit2dMaterialUser, public VtClippedSprite {
    CLASS_TYPE(VtKit2dFieldSprite)

public:
    using Quad = std::array<glm::vec3, 4>;
    enum class eKind : int32_t {
        UVTiled = 0,      // the picture is repeated, at its own size divided by UVScale
        Default = 1,      // stretched
        CommonRect = 2,   // stretched, in a mesh that all sprites of one footprint share
        CommonSliced = 3  // nine slices; sprites with the same footprint and borders share a mesh
    };
    // The corner from which the picture is repeated.
    enum class eTileDrawOption : int32_t { LeftBottom = 0, RightBottom = 1, RightTop = 2, LeftTop = 3 };

    // Lays the sprite over an area, and moves the object to the middle. Pass the corners in order around the area.
    void SetSpriteInfoByAreaWorldCorners(const Quad& areaWorldCorners);
    // Sets RectPoints to the corners in `points`, relative to their middle. RectPoints may list them in a different
    // order. With IsSettingPos, also moves the object to the middle. With OnlySetting, doesn't build the mesh.
    void SetSpriteInfo(const Quad& points, glm::vec2 uvScale, bool OnlySetting, bool IsSettingPos);
    // Lays the sprite over a footprint. The corners are in the object's own space, in any order. Builds the mesh.
    void SetFlatTileInfo(bool isWall, const Quad& points, glm::vec2 uvScale, int32_t width, int32_t height);
    // Builds the mesh again. Call this after a change of TileDrawOption.
    void ChangeTileDrawOption() { SetSpriteInfo(RectPoints, m_UVScale, false, false); }
    // Builds the mesh from the current members. The sprite appears as soon as its material is loaded.
    void Build();

    Quad GetRectWorldCorners() const;
    // A .template file sets RectPoints through these functions.
    List<glm::vec3> GetRectPoints() const { return std::vector(RectPoints.begin(), RectPoints.end()); }
    void SetRectPoints(const List<glm::vec3>& points);
    // For a tiled sprite. A scale of 2 halves the size of each tile. Always above 0.
    glm::vec2 GetUVScale() const { return m_UVScale; }
    void SetUVScale(glm::vec2 value);
    // Whether the picture is mirrored: -1 if it is, otherwise 1.
    float GetHFlip() const { return FlipScale.x; }
    float GetVFlip() const { return FlipScale.y; }
    void SetHFlip(float value) { FlipScale.x = value >= 0 ? 1 : -1; }
    void SetVFlip(float value) { FlipScale.y = value >= 0 ? 1 : -1; }
    // Whether the object's box collider follows boundsCenter and boundsExtents.
    bool GetCreateBoxCollider() const { return _createBoxCollider; }
    void SetCreateBoxCollider(bool value);
    // The size in pixels. ReshapeBounds sets it.
    glm::vec2 GetDimensions() const { return _dimensions; }
    void SetDimensions(glm::vec2 value);
    // Moves the sprite's lower left corner by dMin, and its upper right corner by dMax.
    void ReshapeBounds(glm::vec3 dMin, glm::vec3 dMax);
    int GetCurrentVertexCount() const { return 16; }

    // The shared meshes. If a mesh exists already, adding it again changes nothing and returns false.
    static VtKit2dMeshInfo* GetCommonRectMeshInfo(bool isWall, int32_t width, int32_t height);
    static VtKit2dMeshInfo* GetCommonSlicedMeshInfo(bool isWall, int32_t width, int32_t height, glm::vec4 boarder,
                                                    bool boarderOnly);
    static bool AddCommonRectMeshInfo(bool isWall, int32_t width, int32_t height,
                                      std::unique_ptr<VtKit2dMeshInfo> meshInfo);
    static bool AddCommonSlicedMeshInfo(bool isWall, int32_t width, int32_t height, glm::vec4 boarder, bool boarderOnly,
                                        std::unique_ptr<VtKit2dMeshInfo> meshInfo);
    static void DestroyAllCommonRectMeshInfo();
    static void DestroyAllCommonSlicedMeshInfo();

    std::string GetMeterialUserName() const override;
    int32_t GetInstanceID() const override { return GetId(); }
    void OnMaterialSetting(kit2dSpriteCollectionData& col, std::string_view spName, VtKit2dMaterialInfo& info) override;
    void OnMaterialLoaded(kit2dSpriteCollectionData& col, VtKit2dMaterialInfo& info) override;
    bool IsDebug() const override { return isDebugMode; }

    // Whether the sprite shares its mesh with other sprites. A shared mesh can't store the sprite's tint, so the
    // renderer's properties store it.
    bool HasMaterialBlock() const override { return DrawKind == eKind::CommonRect || DrawKind == eKind::CommonSliced; }
    void UpdateClippingMaterial() override;
    void OnUpdateClippping() override;

    eKind DrawKind = eKind::UVTiled;
    eTileDrawOption TileDrawOption = eTileDrawOption::LeftBottom;
    Quad RectPoints{};       // in the object's own space
    Quad OrignRectPoints{};  // RectPoints before they are reordered for TileDrawOption
    float TileCountX = 1, TileCountY = 1;

    // The sprite's footprint. Sprites with the same footprint share a mesh.
    bool IsWall = false;
    int32_t PlaceWidth = 0, PlaceHeight = 0;
    // The widths of the picture's borders: left and right as fractions of the picture's width, then bottom and top as
    // fractions of its height.
    glm::vec4 Boarder{0.1f};
    bool BoarderOnly = false;  // draws only the borders of the picture, not the middle

    glm::vec3 boundsCenter{0}, boundsExtents{0};
    bool UseAdjustedMeshBounds = false;  // the mesh bounds get their z from GetOrder()
    bool isDebugMode = false;
    glm::vec3 InitNodeScale{1}, InitKit2dScale{1};  // the scales at creation

protected:
    void OnCreated() override;
    void UpdateMesh() override;
    void Rebuild(const SpriteDefinition& sprite) override;
    void UpdateColors() override;
    void ApplyMaterial(Ref<Material> material) override;

private:
    void OrderCorners(bool isWall);
    void SetRectPointByOption();
    void SetTileCount();
    Ref<Mesh> FindCommonMesh(const SpriteDefinition& sprite);
    void FillTiled(const SpriteDefinition& sprite, Mesh& shape);
    void FinishMesh(const SpriteDefinition& sprite, Mesh& shape) const;
    void UpdateMaterialBlock();
    void UpdateCollider();
    VtRendererClippingByWidget* GetClipping() const;

    glm::vec2 m_UVScale{1};
    glm::vec2 FlipScale{1};
    glm::vec2 _dimensions{50};
    bool _createBoxCollider = false;
};
using VtKit2dFieldSprite_eKind = VtKit2dFieldSprite::eKind;
using VtKit2dFieldSprite_eTileDrawOption = VtKit2dFieldSprite::eTileDrawOption;
ENUM_TYPE(VtKit2dFieldSprite_eKind)
ENUM_TYPE(VtKit2dFieldSprite_eTileDrawOption)
