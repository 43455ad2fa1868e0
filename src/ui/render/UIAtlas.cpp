/*
 * Looks up pictures, materials and textures for sprites, following the chain of replacements where
 * an atlas forwards to another. Picture lookups go to the atlas at the end of the chain, which is
 * prepared on first use: legacy sprites are converted, shaders assigned and rectangles halved if
 * needed, in that order. Names are then found through an index of positions in mSprites, which
 * must be rebuilt when the list changes. A root atlas keeps a second index, from picture name to
 * child atlas. Changes that affect drawing go through MarkAsChanged, which invalidates the sprites
 * that show a related atlas.
 */
#include "ui/render/UIAtlas.h"

#include "core/diagnostics/VtDebug.h"
#include "core/text/VtUtilText.h"
#include "engine/asset/Fields.h"
#include "engine/base/Random.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Sprite.h"
#include "generated/enums/Type_AtlasType.h"
#include "ui/render/VtUIAtlasManager.h"
#include "ui/render/VtUIAtlasMaterialMgr.h"

// A "kind" line in a ".uiatlas" file is matched against these names, so they must agree with the
// files.
ENUM_VALUES(AtlasType, {"Normal", 0}, {"Reference", 1}, {"UnKnown", 2}, {"GrayAtlas", 3}, {"RootAtlas", 4},
            {"Kit2DReference", 5}, {"ShineAtlas", 6})
DESCRIBE_EMPTY(UIAtlas, SpriteSource)

UIAtlas::~UIAtlas() {
    mUIAtlasMaterialInfo.DestoryInfo();
    // `own` holds the twins and the materials made while loading. A material loaded from a file
    // isn't in it and is left alone.
    for (const Ref<Asset>& asset : own)
        if (asset) asset->Destroy();
}

// The loop has no limit, so it relies on SetReplacement to keep the chain free of cycles.
UIAtlas& UIAtlas::GetEnd() {
    UIAtlas* atlas = this;
    while (atlas->mReplacement) atlas = atlas->mReplacement.Get();
    return *atlas;
}

void UIAtlas::SetReplacement(Ref<UIAtlas> value) {
    if (value == this) value = nullptr;
    if (value == mReplacement) return;
    // A direct loop is resolved in favour of the new link: if B forwards to A and A is now to
    // forward to B, B stops forwarding first. Longer loops are refused below. With A to B to C,
    // setting A as the replacement of C walks A, B, C, meets C itself and changes nothing.
    if (value && value->mReplacement == this) value->SetReplacement(nullptr);
    for (const UIAtlas* next = value.Get(); next; next = next->mReplacement.Get())
        if (next == this) {
            VtDebug::LogError(eVtDebug::UI, this, "The atlas '{0}' can't forward to '{1}', which forwards to it", name,
                              value->name);
            return;
        }
    // Sprites related through the old chain must be invalidated before the link changes, because
    // CheckIfRelated can't find them afterwards.
    if (mReplacement) MarkAsChanged();
    mReplacement = std::move(value);
    if (mReplacement) material = nullptr;
    MarkAsChanged();
}

// Follows the chain from each side in turn, as either atlas may be the one that forwards. Two
// atlases that merely share a replacement aren't related: the gray and the shining twin both
// forward to the same atlas, but neither chain reaches the other.
bool UIAtlas::CheckIfRelated(const UIAtlas* a, const UIAtlas* b) {
    if (!a || !b) return false;
    for (const UIAtlas* next = a; next; next = next->mReplacement.Get())
        if (next == b) return true;
    for (const UIAtlas* next = b; next; next = next->mReplacement.Get())
        if (next == a) return true;
    return false;
}

// Each atlas further down the chain is marked too, and each one scans all sprites, so the cost
// grows with the length of the chain.
void UIAtlas::MarkAsChanged() {
    if (mReplacement) mReplacement->MarkAsChanged();
    for (::Sprite* sprite : Engine::FindAll<::Sprite>()) {
        const Ref<SpriteSource> shown = sprite->GetAtlas();
        // The type check must come before the cast, since a sprite can show another kind of
        // SpriteSource.
        if (shown && shown->GetType().Is(type) && CheckIfRelated(this, static_cast<UIAtlas*>(shown.Get())))
            sprite->Invalidate();
    }
}

Material* UIAtlas::GetSpriteMaterial() {
    UIAtlas* atlas = this;
    // The first forwarding atlas with a custom material wins. The custom material of the last
    // atlas is never used, because the loop ends before testing it.
    for (; atlas->mReplacement; atlas = atlas->mReplacement.Get())
        if (atlas->useCustomMaterial && atlas->customMaterial) return atlas->customMaterial.Get();
    return atlas->material.Get();
}

void UIAtlas::SetSpriteMaterial(Ref<Material> mat, bool bForce) {
    if (bForce) {
        material = std::move(mat);
        return;
    }
    // The name must be read before `mat` is moved away below.
    const std::string shader = mat ? mat->GetShader().GetName() : "";
    // Stops at the first atlas that wants a custom material, even if it has none yet, so that this
    // call can supply it.
    UIAtlas* atlas = this;
    while (atlas->mReplacement && !atlas->useCustomMaterial) atlas = atlas->mReplacement.Get();
    if (atlas->mReplacement) {
        atlas->customMaterial = std::move(mat);
        atlas->mCustomShaderName = shader;
    } else {
        atlas->mPMA = atlas->material ? std::nullopt : std::optional(false);
        atlas->material = std::move(mat);
        atlas->mShaderName = shader;
    }
    atlas->MarkAsChanged();
}

Ref<Texture> UIAtlas::GetTexture() {
    // Custom materials along the chain are ignored here: the texture is that of the last atlas's
    // own material.
    const Ref<Material> drawn = GetEnd().material;
    return drawn ? drawn->GetMainTexture() : nullptr;
}

bool UIAtlas::premultipliedAlpha() {
    UIAtlas& end = GetEnd();
    // The shader's name decides, and the answer is kept in the last atlas, so all atlases that
    // forward to it share it.
    if (!end.mPMA)
        end.mPMA = end.material && end.material->GetShader().GetName().find("Premultiplied") != std::string::npos;
    return *end.mPMA;
}

void UIAtlas::SettingShaderName() {
    mShaderName = material ? material->GetShader().GetName() : "";
    mCustomShaderName = customMaterial ? customMaterial->GetShader().GetName() : "";
}

// Gives the materials their shaders, which may have been loaded later than the atlas.
void UIAtlas::InitMaterialShader() {
    // The flag is set only once there is a material, so one that arrives later still gets its
    // shader at the next PrepareSprites.
    if (!isInitMaterialShader && material) {
        isInitMaterialShader = true;
        if (!mShaderName.empty()) material->SetShader(Shader::Find(mShaderName));
    }
    if (!isInitCustomMaterialShader && customMaterial) {
        isInitCustomMaterialShader = true;
        if (!mCustomShaderName.empty()) customMaterial->SetShader(Shader::Find(mCustomShaderName));
    }
}

void UIAtlas::GiveTextures(const Ref<UIAtlas>& twin, bool give) const {
    // Removing textures works without a material of this atlas; giving them doesn't.
    if (!twin || !twin->customMaterial || (give && !material)) return;
    for (const int texture : {Property::MainTex, Property::MaskTex})
        if (!give || material->Has(texture))
            twin->customMaterial->SetTexture(texture, give ? material->GetTexture(texture) : nullptr);
}

// Registration depends on atlasType here and in RemoveUser. Changing the type while sprites use
// the atlas would unbalance the two.
void UIAtlas::AddUser(::Sprite&) {
    if (useMaterialRegister()) VtUIAtlasMaterialMgr::Register(this);
}
void UIAtlas::RemoveUser(::Sprite&) {
    if (useMaterialRegister()) VtUIAtlasMaterialMgr::UnRegister(this);
}

void UIAtlas::SetPixelSize(float value) {
    UIAtlas& end = GetEnd();
    // Clamping before the comparison means that setting 10 on an atlas already at 4 updates
    // nothing.
    value = std::clamp(value, 0.25f, 4.0f);
    if (end.mPixelSize == value) return;
    end.mPixelSize = value;
    MarkAsChanged();
}

// Runs only if there are legacy sprites, no converted ones and a material, whose texture gives the
// sheet size. Without a texture, 512 by 512 is assumed.
bool UIAtlas::Upgrade() {
    if (!mSprites.empty() || sprites.empty() || !material) return false;
    const Ref<Texture> texture = material->GetMainTexture();
    const glm::vec2 sheet = texture ? glm::vec2(texture->GetWidth(), texture->GetHeight()) : glm::vec2(512);
    const auto round = [](float value) { return int32_t(std::lround(value)); };
    for (const Sprite& old : std::exchange(sprites, {})) {
        const auto toPixels = [&](const Rect& part) {
            // For texture coordinates, y is flipped. With a sheet 512 high, y 0.5 and height 0.25
            // give an upper edge of 0.75, so the rectangle starts (1 - 0.75) * 512 = 128 pixels
            // from the top.
            if (mCoordinates == Coordinates::Pixels) return part;
            // Texture coordinates are measured from the lower edge.
            return Rect{std::round(part.x * sheet.x), std::round((1 - part.Top()) * sheet.y),
                        std::round(part.width * sheet.x), std::round(part.height * sheet.y)};
        };
        const Rect outer = toPixels(old.outer), inner = toPixels(old.inner);
        // In pixels y grows downwards, so Top() is the lower edge here and yields borderBottom.
        // Paddings are fractions: 0.1 of a width of 40 becomes 4 pixels.
        mSprites.push_back({.name = old.name,
                            .x = round(outer.x),
                            .y = round(outer.y),
                            .width = round(outer.width),
                            .height = round(outer.height),
                            .borderLeft = round(inner.x - outer.x),
                            .borderRight = round(outer.Right() - inner.Right()),
                            .borderTop = round(inner.y - outer.y),
                            .borderBottom = round(outer.Top() - inner.Top()),
                            .paddingLeft = round(old.paddingLeft * outer.width),
                            .paddingRight = round(old.paddingRight * outer.width),
                            .paddingTop = round(old.paddingTop * outer.height),
                            .paddingBottom = round(old.paddingBottom * outer.height)});
    }
    return true;
}

// Halves the sprites' rectangles for a texture of low quality. Borders and paddings stay in source pixels.
void UIAtlas::InitLowTextureSpriteData() {
    // The flag is set whatever the quality, so the quality at first use decides, and the
    // rectangles can't be halved twice.
    if (std::exchange(isInitLowTextureSpriteData, true)) return;
    if (AssetBundle_AtlasQuality != eUIAtlasQuality::Low || !IsCanApplyLowTexture) return;
    isHalved = true;
    // Integer division drops the remainder: a width of 5 becomes 2.
    for (SpriteData& sprite : mSprites)
        for (int32_t* part : {&sprite.x, &sprite.y, &sprite.width, &sprite.height}) *part /= 2;
}

void UIAtlas::PrepareSprites() {
    // Returning early while there are no pictures leaves the halving for the first call that finds
    // some.
    if (mSprites.empty() && !Upgrade()) return;
    InitMaterialShader();
    InitLowTextureSpriteData();
}

const std::vector<SpriteData>& UIAtlas::GetSpriteList() {
    UIAtlas& end = GetEnd();
    end.PrepareSprites();
    return end.mSprites;
}

void UIAtlas::SetSpriteList(std::vector<SpriteData> value) {
    UIAtlas& end = GetEnd();
    end.mSprites = std::move(value);
    end.MarkSpriteListAsChanged();
}

void UIAtlas::MarkSpriteListAsChanged() {
    mSpriteIndices.clear();
    // If two pictures share a name, the later one wins.
    for (size_t i = 0; i < mSprites.size(); ++i) mSpriteIndices[mSprites[i].name] = i;
    indexedCount = mSprites.size();
}

// The pointer leads into mSprites, so it is valid only until the list changes.
const SpriteData* UIAtlas::GetSprite(std::string_view wanted) {
    if (mReplacement) return GetEnd().GetSprite(wanted);
    if (wanted.empty()) return nullptr;
    PrepareSprites();
    // Upgrade adds pictures without indexing them; the differing count reveals this.
    if (indexedCount != mSprites.size()) MarkSpriteListAsChanged();
    const auto found = mSpriteIndices.find(wanted);
    return found == mSpriteIndices.end() ? nullptr : &mSprites[found->second];
}

// Sorts this atlas's own list, not that of a replacement. The count stays the same, so GetSprite
// wouldn't notice the stale positions without the rebuild.
void UIAtlas::SortAlphabetically() {
    std::stable_sort(mSprites.begin(), mSprites.end(),
                     [](const SpriteData& a, const SpriteData& b) { return a.name < b.name; });
    MarkSpriteListAsChanged();
}

std::vector<std::string> UIAtlas::GetListOfSprites() {
    std::vector<std::string> names;
    for (const SpriteData& sprite : GetSpriteList())
        if (!sprite.name.empty()) names.push_back(sprite.name);
    return names;
}

// Case is ignored, and the words may come in any order: "icon gold" finds "Gold_Icon_2" but not
// "icon_silver".
std::vector<std::string> UIAtlas::GetListOfSprites(std::string_view match) {
    std::vector<std::string> names = GetListOfSprites();
    if (match.empty()) return names;
    const std::string text = VtUtil::ToLower(match);
    const auto same =
        std::find_if(names.begin(), names.end(), [&](auto& sprite) { return VtUtil::ToLower(sprite) == text; });
    if (same != names.end()) return {*same};
    const std::vector<std::string> words = VtUtil::GetSplitListByString(text, ' ');
    std::erase_if(names, [&](const std::string& sprite) {
        const std::string lower = VtUtil::ToLower(sprite);
        return std::any_of(words.begin(), words.end(),
                           [&](auto& word) { return lower.find(word) == std::string::npos; });
    });
    return names;
}

// Case matters here. An empty prefix matches every name, so it picks from all pictures.
std::string UIAtlas::GetRandomSprite(std::string_view startsWith) {
    if (GetSprite(startsWith)) return std::string(startsWith);
    std::vector<std::string> names = GetListOfSprites();
    std::erase_if(names, [&](const std::string& sprite) { return !sprite.starts_with(startsWith); });
    if (names.empty()) return {};
    return names[Random::Index(names.size())];
}

void UIAtlas::ClearChildAtlas() {
    mChildAtlasList.clear();
    SpriteNameToChildAtlas.clear();
}

// Only drops the index, because while atlases are loading the child's own pictures may not have
// been read yet.
void UIAtlas::AddChildAtlas(Ref<UIAtlas> child) {
    mChildAtlasList.push_back(std::move(child));
    SpriteNameToChildAtlas.clear();  // rebuilt by the next search
}

void UIAtlas::InitSpriteNameToChildAtlasDic() {
    SpriteNameToChildAtlas.clear();
    for (const Ref<UIAtlas>& child : mChildAtlasList) {
        if (!child) continue;
        // A later child replaces an earlier one that has a picture of the same name.
        for (const SpriteData& sprite : child->GetSpriteList()) SpriteNameToChildAtlas[sprite.name] = child;
    }
}

Ref<UIAtlas> UIAtlas::FindChildAtlasBySpriteName(std::string_view spriteName) {
    if (spriteName.empty()) return nullptr;
    // An empty index counts as not built. Once it has entries, pictures added to a child stay
    // unknown until the index is cleared or rebuilt.
    if (SpriteNameToChildAtlas.empty() && !mChildAtlasList.empty()) InitSpriteNameToChildAtlasDic();
    const auto found = SpriteNameToChildAtlas.find(spriteName);
    if (found != SpriteNameToChildAtlas.end()) return found->second;
    const VtUIAtlasManager* manager = VtUIAtlasManager::Get();
    // Only the main icon atlas goes on to the sub-atlases, so the recursive calls below end after
    // one level. Skipping itself in the loop prevents endless recursion.
    if (!manager || manager->GetAtlas(Type_AtlasType::ICONATLAS) != this) return nullptr;
    for (const Ref<UIAtlas>& icons : manager->SubIconAtlasList()) {
        if (!icons || icons == this) continue;
        if (const Ref<UIAtlas> holder = icons->FindChildAtlasBySpriteName(spriteName)) return holder;
    }
    return nullptr;
}

bool UIAtlas::GetSpriteDataAll(std::map<std::string, const SpriteData*>& spriteDic) {
    if (atlasType != AtlasType::RootAtlas) {
        VtDebug::LogError(eVtDebug::UI, "UIAtlas.GetSpriteDataAll() Error!!! < AtalsType miss Match!!!> !!!");
        return false;
    }
    spriteDic.clear();
    for (const Ref<UIAtlas>& child : mChildAtlasList) {
        if (!child) continue;
        // emplace keeps the first entry, so here the earliest child wins if names are repeated.
        for (const SpriteData& sprite : child->GetSpriteList()) spriteDic.emplace(sprite.name, &sprite);
    }
    return true;
}

// Finds the atlas that has the sprite. If this atlas doesn't have it, the root atlas searches the others.
Ref<SpriteSource> UIAtlas::FindHolder(std::string_view spriteName) {
    // A root atlas can return null here. Other atlases fall back to themselves, even if nobody has
    // the picture.
    if (atlasType == AtlasType::RootAtlas) return FindChildAtlasBySpriteName(spriteName);
    if (!rootAtlas || GetSprite(spriteName)) return this;
    const Ref<UIAtlas> holder = rootAtlas->FindChildAtlasBySpriteName(spriteName);
    return holder ? holder : Ref<UIAtlas>(this);
}
