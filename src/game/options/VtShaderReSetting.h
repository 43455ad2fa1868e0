// Gives the sprite on the same object the shader with this name when the object is created.
#pragma once

#include "engine/scene/Component.h"

class SpriteRenderer;

class VtShaderReSetting final : public Component {
    CLASS_TYPE(VtShaderReSetting)

public:
    Ref<SpriteRenderer> targetSprite;
    std::string ShaderName;  // an empty or unknown name changes nothing

private:
    void OnCreated() override;
};
