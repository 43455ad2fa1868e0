// When its object is created, gives the object's sprite the shader that is named by ShaderName.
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
