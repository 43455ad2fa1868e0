/*
 * Picks a texture by language when the object is created; a later change of language has no effect
 * here.
 */
#include "game/startup/content/VtLanguageTextureControl.h"

#include "data/text/VtLanguage.h"
#include "engine/gfx/Renderer.h"
#include "engine/scene/Node.h"

DESCRIBE(VtLanguageTextureControl, Component, FIELD(propertyName), FIELD(tex_Kor), FIELD(tex_Eng))

void VtLanguageTextureControl::OnCreated() {
    Renderer* renderer = Get<Renderer>();
    const Ref<Material> material = renderer ? renderer->GetOwnMaterial() : nullptr;
    if (!material) return;
    const bool isKorean = VtLanguage::CurrentLanguage == VtLanguage::_Kor;
    const Ref<Texture>& shown = isKorean ? tex_Kor : tex_Eng;
    // Without a texture for the language, the material stays as it is and the other reference
    // isn't cleared.
    if (!shown) return;
    material->SetTexture(PropertyId(propertyName), shown);
    (isKorean ? tex_Eng : tex_Kor) = nullptr;
}
