// How a material meets the screen: the way it blends and what it does with its textures. A shader is found by its
// name and lives as long as the program. Each comes as a family: "Leaf" draws whole, "Hidden/Leaf 1" and
// "Hidden/Leaf 2" cut with one or two rectangles that have soft edges.
#pragma once

#include "engine/base/Geometry.h"

// The numbers by which materials keep their values; the same name always has the same number.
int PropertyId(std::string_view name);
const std::string& PropertyName(int id);

enum class BlendMode : uint8_t { Blend, Additive, Multiply };

class Shader {
public:
    struct Look {
        BlendMode blend = BlendMode::Blend;
        bool gray = false;    // without colours
        bool shine = false;   // a band of light runs over the picture
        bool mask = false;    // the alpha comes from a second texture, _MaskTex
        bool mirror = false;  // _Mirror -1 turns the picture over at _WorldPos
        bool clips = true;    // whether the two cutting members exist
    };

    // Null when no shader has this name.
    static const Shader* Find(std::string_view name);
    // Adds a family, or a second name for the same look. A known name keeps its shader.
    static const Shader& Define(std::string name, Look look);
    // The built-in ones: "Sprite", "Sprite Additive", "Sprite Multiply", "Sprite Gray" and "Sprite Shine", each also
    // with " Mask" at the end; and the first two with " Mirror".
    static const Shader& Default();

    const std::string& GetName() const { return name; }
    const Look& GetLook() const { return look; }
    int GetClipCount() const { return clipCount; }
    // Whether the shader reads a value of this name.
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
