// Gives the object's material the texture of the player's language: signs and titles that are pictures.
#pragma once

#include "engine/gfx/Texture.h"
#include "engine/scene/Component.h"

class VtLanguageTextureControl final : public Component {
    CLASS_TYPE(VtLanguageTextureControl)

public:
    std::string propertyName = "_MainTex";
    Ref<Texture> tex_Kor, tex_Eng;  // the second is for every other language; the one that isn't shown can go

private:
    void OnCreated() override;
};
