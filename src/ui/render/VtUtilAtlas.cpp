/*
 * Switches sprites between linked atlases. A plain atlas points to its twin through grayAtlas or
 * shineAtlas, and the twin points back through GetReplacement. The gray and shine functions share
 * their code and differ only in the member pointer that they pass as `twin`. Whether a sprite is
 * gray or shiny is worked out from its current atlas and not stored anywhere else.
 */
#include "ui/render/VtUtilAtlas.h"

#include "engine/scene/Node.h"
#include "engine/ui/Sprite.h"
#include "ui/render/UIAtlas.h"
#include "ui/render/VtUIAtlasManager.h"

namespace VtUtil {

namespace {

using Twin = Ref<UIAtlas> UIAtlas::*;

UIAtlas* AtlasOf(const Sprite* sprite) {
    const Ref<SpriteSource> atlas = sprite ? sprite->GetAtlas() : nullptr;
    // Other kinds of sprite source have no twins, so their sprites are left as they are.
    return atlas && atlas->GetType().Is(UIAtlas::type) ? static_cast<UIAtlas*>(atlas.Get()) : nullptr;
}

// If `atlas` is the gray or shining twin of another atlas, returns the other atlas. Otherwise, returns null.
Ref<UIAtlas> PlainOf(UIAtlas* atlas, Twin twin) {
    const Ref<UIAtlas> plain = atlas ? atlas->GetReplacement() : nullptr;
    return plain && (*plain).*twin == atlas ? plain : nullptr;
}

// A twin is used only if it points back to this atlas; otherwise, the effect couldn't be turned
// off again.
void Change(Sprite* sprite, bool on, Twin twin) {
    UIAtlas* atlas = AtlasOf(sprite);
    if (!atlas) return;
    if (!on) {
        // PlainOf checks the link for this one effect, so turning off the shine leaves a gray
        // sprite gray.
        if (const Ref<UIAtlas> plain = PlainOf(atlas, twin)) sprite->SetAtlas(plain);
    } else if (const Ref<UIAtlas> other = atlas->*twin; other && other->GetReplacement() == atlas) {
        sprite->SetAtlas(other);
    }
}

void Change(Node* object, bool on, bool childAll, Twin twin) {
    if (!object) return;
    if (!childAll) return Change(object->Get<Sprite>(), on, twin);
    for (Sprite* sprite : object->GetAllBelow<Sprite>(true)) Change(sprite, on, twin);
}

}  // namespace

void SetAtlasSprite(Sprite* sprite, Type_AtlasType atlasType, const std::string& name) {
    if (const VtUIAtlasManager* atlases = sprite ? VtUIAtlasManager::Get() : nullptr)
        atlases->SetSpriteInfo(sprite, atlasType, name);
}

void SetGrayScale(Sprite* sprite, bool grayScale) { Change(sprite, grayScale, &UIAtlas::grayAtlas); }
void SetGrayScale(Node* object, bool grayScale, bool childAll) {
    Change(object, grayScale, childAll, &UIAtlas::grayAtlas);
}
bool IsGrayScale(const Sprite* sprite) { return bool(PlainOf(AtlasOf(sprite), &UIAtlas::grayAtlas)); }
bool IsGrayScale(const Node* object) { return object && IsGrayScale(object->Get<Sprite>()); }
void SetShineAtlas(Sprite* sprite, bool useShineAtlas) { Change(sprite, useShineAtlas, &UIAtlas::shineAtlas); }
void SetShineAtlas(Node* object, bool useShineAtlas, bool childAll) {
    Change(object, useShineAtlas, childAll, &UIAtlas::shineAtlas);
}
bool IsShineAtlas(const Sprite* sprite) { return bool(PlainOf(AtlasOf(sprite), &UIAtlas::shineAtlas)); }
bool IsShineAtlas(const Node* object) { return object && IsShineAtlas(object->Get<Sprite>()); }

}  // namespace VtUtil
