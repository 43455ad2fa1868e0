// Gives the object's material a texture in the player's language, for signs and titles that are pictures.
#pragma once

#include "engine/gfx/Texture.h"
#include "engine/scene/Component.h"

class VtLanguageTextureControl final : public Component {
    CLASS_TYPE(VtLanguageTextureControl)

public:
    std::string propertyName = "_MainTex";
    Ref<Texture> tex_Kor, tex_Eng;  // tex_Eng is for all languages but Korean

private:
    void OnCreated() override;
};
