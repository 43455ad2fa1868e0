// A component that replaces the shader of its object's sprite when the object is created. ShaderName names the new
// shader.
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
