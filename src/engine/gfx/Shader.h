// A blend mode and a set of texture effects. Shaders are found by name and live as long as the program.
// Most shaders have two variants that clip: "Hidden/Leaf 1" draws like "Leaf", but only inside a soft-edged rectangle.
// "Hidden/Leaf 2" clips with two rectangles.
#pragma once

#include "engine/base/Geometry.h"

// The ids under which materials store their values. A name always has the same id.
int PropertyId(std::string_view name);
const std::string& PropertyName(int id);

enum class BlendMode : uint8_t { Blend, Additive, Multiply };

class Shader {
public:
    struct Look {
        BlendMode blend = BlendMode::Blend;
        bool gray = false;    // drawn without colours
        bool shine = false;   // a band of light runs over the picture
        bool mask = false;    // a second texture, _MaskTex, multiplies the alpha
        bool mirror = false;  // a material can set _Mirror to -1 to flip the picture around x = _WorldPos
        bool clips = true;    // the shader also has variants that clip
    };

    // The shader with this name, or null.
    static const Shader* Find(std::string_view name);
    // Defines a shader and its clipping variants. If the name exists already, its shader stays as it is.
    static const Shader& Define(std::string name, Look look);
    // The shader "Sprite".
    // Shader.cpp also defines the other built-in shaders, such as "Sprite Gray" and "Sprite Additive Mask".
    static const Shader& Default();

    const std::string& GetName() const { return name; }
    const Look& GetLook() const { return look; }
    int GetClipCount() const { return clipCount; }
    // Whether the shader reads this property.
    bool Has(int property) const;

    // Values such as _Camera2World, which all shaders share.
    static void SetGlobal(int property, const glm::mat4& value);
    static glm::mat4 GetGlobal(int property);

private:
    std::string name;
    Look look;
    int clipCount = 0;
};

namespace Property {
extern const int MainTex, MaskTex, Tint, Mirror, WorldPos;
extern const int ClipRange[2], ClipArgs[2];
}  // namespace Property
