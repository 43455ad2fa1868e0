// A blend mode and a set of texture effects. Shaders are found by name and live as long as the program. Most shaders
// have two variants for clipping. Those of "Leaf" are "Hidden/Leaf 1", which clips with one soft-edged rectangle, and
// "Hidden/Leaf 2", which clips with two.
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
        bool mirror = false;  // _Mirror -1 flips the picture around _WorldPos
        bool clips = true;    // whether the two clipping variants exist
    };

    // The shader with this name, or null.
    static const Shader* Find(std::string_view name);
    // Defines a shader and its clipping variants. If the name exists already, its shader stays as it is.
    static const Shader& Define(std::string name, Look look);
    // The shader "Sprite". "Sprite Additive", "Sprite Multiply", "Sprite Gray" and "Sprite Shine" are built in, too.
    // All five have variants such as "Sprite Mask". "Sprite Mirror" and "Sprite Additive Mirror" exist as well.
    static const Shader& Default();

    const std::string& GetName() const { return name; }
    const Look& GetLook() const { return look; }
    int GetClipCount() const { return clipCount; }
    // Whether the shader reads this property.
    bool Has(int property) const;

    // Values for all shaders, such as _Camera2World.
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
