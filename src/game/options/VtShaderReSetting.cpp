#include "game/options/VtShaderReSetting.h"

#include "engine/asset/Fields.h"
#include "engine/gfx/SpriteRenderer.h"
#include "engine/scene/Node.h"

DESCRIBE(VtShaderReSetting, Component, FIELD(ShaderName))

void VtShaderReSetting::OnCreated() {
    if (ShaderName.empty()) return;
    targetSprite = Get<SpriteRenderer>();
    const Shader* shader = Shader::Find(ShaderName);
    // Sprites of an atlas page share one material, so this sprite gets its own copy.
    if (shader && targetSprite && targetSprite->GetSharedMaterial()) targetSprite->GetOwnMaterial()->SetShader(shader);
}
