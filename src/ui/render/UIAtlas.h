// The game's sprite sheet: a material and the named pictures on it, from which sprites are drawn. An atlas may also
// stand for another one and draw its pictures through a material of its own (gray, shining), or be split into children
// among which a picture is found by its name.
//
// Atlases are assets. A ".uiatlas" file describes one (see UIAtlasLoading.cpp) and brings its gray and shine twins
// along. Sprites move by themselves to the child that holds their picture.
#pragma once

#include "engine/ui/SpriteSource.h"
#include "ui/render/VtUIAtlasMaterialInfo.h"

enum class AtlasType : int32_t {
    Normal = 0,     // a sheet with its own material
    Reference = 1,  // forwards everything to its replacement
    UnKnown = 2,
    GrayAtlas = 3,       // the gray twin of its replacement
    RootAtlas = 4,       // its pictures lie in its children
    Kit2DReference = 5,  // the atlas manager may look its pictures up in a root atlas
    ShineAtlas = 6       // the shine twin of its replacement
};
ENUM_TYPE(AtlasType)

enum class eUIAtlasQuality : int32_t { Low = 0, High = 1 };

class UIAtlas final : public SpriteSource {
    CLASS_TYPE(UIAtlas)

public:
    // In low quality textures come at half their size. Start-up sets it once, from the player's options.
    static inline eUIAtlasQuality AssetBundle_AtlasQuality = eUIAtlasQuality::High;

    UIAtlas() = default;
    ~UIAtlas() override;

    AtlasType atlasType = AtlasType::Normal;
    // Of an atlas with a replacement: whether it draws with the material below instead of the replacement's.
    bool useCustomMaterial = false;
    Ref<Material> customMaterial;
    Ref<UIAtlas> grayAtlas, shineAtlas;
    Ref<UIAtlas> rootAtlas;
    bool IsCanApplyLowTexture = false;  // there is a half-size texture of it, too

    // The atlas to which this one forwards. Itself counts as none, and what would close a ring is refused.
    Ref<UIAtlas> GetReplacement() const { return mReplacement; }
    void SetReplacement(Ref<UIAtlas> value);
    // Whether one of them forwards to the other, or they are the same.
    static bool CheckIfRelated(const UIAtlas* a, const UIAtlas* b);

    // What its pictures are drawn with: the first custom material on the way to the end of the replacements, else that
    // of the last one. Setting goes the same way; by force it is this atlas's own.
    Material* GetSpriteMaterial() override;
    void SetSpriteMaterial(Ref<Material> mat, bool bForce = false);
    Ref<Texture> GetTexture();
    bool premultipliedAlpha();
    // Shaders are found again by these names before the atlas is first used.
    const std::string& shaderName() const { return mShaderName; }
    const std::string& customShaderName() const { return mCustomShaderName; }
    void SettingShaderName();

    float GetPixelSize() override { return GetEnd().mPixelSize; }
    void SetPixelSize(float value);  // kept within 0.25 to 4

    // The pictures, of the last replacement.
    const std::vector<SpriteData>& GetSpriteList();
    void SetSpriteList(std::vector<SpriteData> value);
    const SpriteData* GetSprite(std::string_view name) override;
    void SortAlphabetically();
    // All names; or the one that matches whatever its case, else those that hold all the words of a text.
    std::vector<std::string> GetListOfSprites();
    std::vector<std::string> GetListOfSprites(std::string_view match);
    // The picture of this very name, else any that begins with it; empty when there is none.
    std::string GetRandomSprite(std::string_view startsWith);
    // All sprites that show a related atlas look their picture up again.
    void MarkAsChanged();

    // Children of a root atlas. The icon atlas also searches the manager's further icon atlases.
    const std::vector<Ref<UIAtlas>>& GetChildAtlasList() const { return mChildAtlasList; }
    void ClearChildAtlas();
    void AddChildAtlas(Ref<UIAtlas> child);
    void InitSpriteNameToChildAtlasDic();
    Ref<UIAtlas> FindChildAtlasBySpriteName(std::string_view spriteName);
    // All pictures of a root atlas by name; false, and an error, for another one. Valid until an atlas changes.
    bool GetSpriteDataAll(std::map<std::string, const SpriteData*>& spriteDic);

    // Give the material of a twin this atlas's textures, and take them away.
    void SetShineTexture() { GiveTextures(shineAtlas, true); }
    void RemoveShineTexture() { GiveTextures(shineAtlas, false); }
    void SetGrayTexture() { GiveTextures(grayAtlas, true); }
    void RemoveGrayTexture() { GiveTextures(grayAtlas, false); }

    // How the material is loaded when someone needs it. Running sprites count as users, also those of the twins.
    VtUIAtlasMaterialInfo& UIAtlasMaterialInfo() { return mUIAtlasMaterialInfo; }
    bool IsTwin() const { return atlasType == AtlasType::GrayAtlas || atlasType == AtlasType::ShineAtlas; }
    bool useMaterialRegister() const {
        return atlasType == AtlasType::Normal || atlasType == AtlasType::Kit2DReference || IsTwin();
    }

    Ref<SpriteSource> FindHolder(std::string_view name) override;
    bool HasOwnPictures() override { return atlasType != AtlasType::RootAtlas; }
    void AddUser(::Sprite& sprite) override;
    void RemoveUser(::Sprite& sprite) override;
    // Texture pixels for each pixel of the painted picture: a half where low quality has halved the pictures' places.
    float GetTextureScale() override { return GetEnd().isHalved ? 0.5f : 1; }

    // Pictures as old atlases have them: rectangles in pixels, or in parts of the texture. Converted on first use.
    enum class Coordinates : int32_t { Pixels = 0, TexCoords = 1 };
    struct Sprite {
        std::string name = "Sprite";
        Rect outer{0, 0, 1, 1}, inner{0, 0, 1, 1};  // y from the upper edge
        bool rotated = false;
        float paddingLeft = 0, paddingRight = 0, paddingTop = 0, paddingBottom = 0;  // parts of the outer size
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
    void MarkSpriteListAsChanged();  // collects the names anew
    void PrepareSprites();
    void InitMaterialShader();
    void InitLowTextureSpriteData();

    Ref<Material> material;
    std::vector<SpriteData> mSprites;
    std::map<std::string, size_t, std::less<>> mSpriteIndices;
    size_t indexedCount = 0;  // how many pictures there were when the names were collected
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

    std::vector<Ref<Asset>> own;  // that came into being with this atlas and go with it
};
