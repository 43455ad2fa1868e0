// The game's sprite atlas: a material and its named pictures. Instead of pictures of its own, an atlas can have child
// atlases, or show the pictures of another atlas, for example in gray. Sprites find the child atlas that holds their
// picture.
//
// Atlases are loaded from ".uiatlas" files (see UIAtlasLoading.cpp).
#pragma once

#include "engine/ui/SpriteSource.h"
#include "ui/render/VtUIAtlasMaterialInfo.h"

enum class AtlasType : int32_t {
    Normal = 0,     // a sheet with its own material
    Reference = 1,  // forwards everything to another atlas
    UnKnown = 2,
    GrayAtlas = 3,       // draws the pictures of another atlas in gray
    RootAtlas = 4,       // its pictures are in its child atlases
    Kit2DReference = 5,  // VtUIAtlasManager finds this atlas's pictures in `rootAtlas`
    ShineAtlas = 6       // draws another atlas's pictures with a shine
};
ENUM_TYPE(AtlasType)

enum class eUIAtlasQuality : int32_t { Low = 0, High = 1 };

class UIAtlas final : public SpriteSource {
    CLASS_TYPE(UIAtlas)

public:
    // The quality of the textures; low means half the size. Each login sets it, from the player's options.
    static inline eUIAtlasQuality AssetBundle_AtlasQuality = eUIAtlasQuality::High;

    UIAtlas() = default;
    ~UIAtlas() override;

    AtlasType atlasType = AtlasType::Normal;
    // Whether this atlas is drawn with customMaterial instead of the material of the atlas that it forwards to.
    bool useCustomMaterial = false;
    Ref<Material> customMaterial;
    Ref<UIAtlas> grayAtlas, shineAtlas;
    Ref<UIAtlas> rootAtlas;
    bool IsCanApplyLowTexture = false;  // the atlas also has a half-size texture

    // The atlas that this one forwards to, or null. Setting an atlas as its own replacement stores null.
    Ref<UIAtlas> GetReplacement() const { return mReplacement; }
    void SetReplacement(Ref<UIAtlas> value);
    // Whether two atlases are the same, or one forwards to the other.
    static bool CheckIfRelated(const UIAtlas* a, const UIAtlas* b);

    // The material with which sprites are drawn.
    Material* GetSpriteMaterial() override;
    // Sets the material that GetSpriteMaterial returns. With bForce, sets this atlas's own `material`, even if this
    // atlas forwards to another atlas.
    void SetSpriteMaterial(Ref<Material> mat, bool bForce = false);
    Ref<Texture> GetTexture();
    bool premultipliedAlpha();
    // When the atlas is first used, its materials get the shaders with these names.
    const std::string& shaderName() const { return mShaderName; }
    const std::string& customShaderName() const { return mCustomShaderName; }
    void SettingShaderName();

    float GetPixelSize() override { return GetEnd().mPixelSize; }
    void SetPixelSize(float value);  // kept within 0.25 to 4

    // The pictures of this atlas, or of its replacement if it has one.
    const std::vector<SpriteData>& GetSpriteList();
    void SetSpriteList(std::vector<SpriteData> value);
    const SpriteData* GetSprite(std::string_view name) override;
    void SortAlphabetically();
    std::vector<std::string> GetListOfSprites();
    // Finds the names that contain all words of `match`. If one name equals `match`, returns only this name.
    std::vector<std::string> GetListOfSprites(std::string_view match);
    // If a picture has exactly this name, returns the name. Otherwise, returns a random name with this prefix, or "".
    std::string GetRandomSprite(std::string_view startsWith);
    // Updates all sprites that use this atlas or a related atlas (see CheckIfRelated).
    void MarkAsChanged();

    const std::vector<Ref<UIAtlas>>& GetChildAtlasList() const { return mChildAtlasList; }  // only a root atlas has any
    void ClearChildAtlas();
    void AddChildAtlas(Ref<UIAtlas> child);
    void InitSpriteNameToChildAtlasDic();
    // Returns the child atlas that contains the picture, or null. For the icon atlas, also searches the children of the
    // atlases in VtUIAtlasManager::SubIconAtlasList.
    Ref<UIAtlas> FindChildAtlasBySpriteName(std::string_view spriteName);
    // Fills `spriteDic` with the pictures of all children, by name. The pointers are valid until a child changes.
    // Returns false if this isn't a root atlas.
    bool GetSpriteDataAll(std::map<std::string, const SpriteData*>& spriteDic);

    // Set or remove the textures of shineAtlas and grayAtlas, which draw this atlas's pictures with a shine or in gray.
    void SetShineTexture() { GiveTextures(shineAtlas, true); }
    void RemoveShineTexture() { GiveTextures(shineAtlas, false); }
    void SetGrayTexture() { GiveTextures(grayAtlas, true); }
    void RemoveGrayTexture() { GiveTextures(grayAtlas, false); }

    // How to load the material on demand, and how many sprites use this atlas or its twins.
    VtUIAtlasMaterialInfo& UIAtlasMaterialInfo() { return mUIAtlasMaterialInfo; }
    bool IsTwin() const { return atlasType == AtlasType::GrayAtlas || atlasType == AtlasType::ShineAtlas; }
    bool useMaterialRegister() const {
        return atlasType == AtlasType::Normal || atlasType == AtlasType::Kit2DReference || IsTwin();
    }

    Ref<SpriteSource> FindHolder(std::string_view name) override;
    bool HasOwnPictures() override { return atlasType != AtlasType::RootAtlas; }
    void AddUser(::Sprite& sprite) override;
    void RemoveUser(::Sprite& sprite) override;
    // Texture pixels per source pixel: 0.5 for a texture of low quality.
    float GetTextureScale() override { return GetEnd().isHalved ? 0.5f : 1; }

    // The legacy sprite format: rectangles in pixels or in texture coordinates. Converted on first use.
    enum class Coordinates : int32_t { Pixels = 0, TexCoords = 1 };
    struct Sprite {
        std::string name = "Sprite";
        Rect outer{0, 0, 1, 1}, inner{0, 0, 1, 1};  // y starts at the top for Pixels, at the bottom for TexCoords
        bool rotated = false;
        float paddingLeft = 0, paddingRight = 0, paddingTop = 0, paddingBottom = 0;  // fractions of the outer size
        bool hasPadding() const {
            return paddingLeft != 0 || paddingRight != 0 || paddingTop != 0 || paddingBottom != 0;
        }
    };
    std::vector<Sprite> sprites;
    Coordinates mCoordinates = Coordinates::Pixels;

private:
    friend struct UIAtlasLoading;
    UIAtlas& GetEnd();
    void GiveTextures(const Ref<UIAtlas>& twin, bool give) const;
    bool Upgrade();
    void MarkSpriteListAsChanged();  // rebuilds the name index
    void PrepareSprites();
    void InitMaterialShader();
    void InitLowTextureSpriteData();

    Ref<Material> material;
    std::vector<SpriteData> mSprites;
    std::map<std::string, size_t, std::less<>> mSpriteIndices;
    size_t indexedCount = 0;  // the number of pictures when the name index was built
    float mPixelSize = 1;
    Ref<UIAtlas> mReplacement;
    std::string mShaderName, mCustomShaderName;
    std::vector<Ref<UIAtlas>> mChildAtlasList;
    std::map<std::string, Ref<UIAtlas>, std::less<>> SpriteNameToChildAtlas;
    VtUIAtlasMaterialInfo mUIAtlasMaterialInfo;
    std::optional<bool> mPMA;
    bool isInitMaterialShader = false, isInitCustomMaterialShader = false;
    bool isInitLowTextureSpriteData = false;
    bool isHalved = false;

    std::vector<Ref<Asset>> own;  // assets created and destroyed with this atlas
};
