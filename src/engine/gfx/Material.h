// A shader, and the textures and values that it uses. Renderers that share a material and are drawn one after the other
// need only one draw call.
#pragma once

#include "engine/gfx/Shader.h"
#include "engine/gfx/Texture.h"

// Textures and values by property id.
class PropertyBlock {
public:
    // Null removes the texture; missing textures are white. A renderer isn't drawn if its texture was destroyed.
    void SetTexture(int property, Ref<Texture> texture);
    // Colours, vectors and numbers are all kept as four floats. A number uses only the first.
    void SetVector(int property, const glm::vec4& value);
    void SetFloat(int property, float value) { SetVector(property, {value, 0, 0, 0}); }
    void Remove(int property);
    void Clear();

    bool Holds(int property) const;
    Ref<Texture> GetTexture(int property) const;
    glm::vec4 GetVector(int property, const glm::vec4& otherwise = glm::vec4(0)) const;
    float GetFloat(int property, float otherwise = 0) const { return GetVector(property, glm::vec4(otherwise)).x; }

    bool IsEmpty() const { return textures.empty() && vectors.empty(); }
    bool operator==(const PropertyBlock& other) const { return vectors == other.vectors && textures == other.textures; }

private:
    std::vector<std::pair<int, Ref<Texture>>> textures;  // sorted by property id
    std::vector<std::pair<int, glm::vec4>> vectors;      // sorted by property id
};

class Material final : public Asset {
    CLASS_TYPE(Material)

public:
    static Ref<Material> Make(const Shader* shader = nullptr, Ref<Texture> mainTexture = nullptr);
    static Ref<Material> Make(std::string_view shaderName, Ref<Texture> mainTexture = nullptr);
    // A copy with the same name, shader, values, keywords and queue.
    Ref<Material> Clone() const;
    // Copies another material's values, keywords and queue, but not its name and shader.
    void CopyProperties(const Material& other);

    const Shader& GetShader() const { return *shader; }
    // Ignores null, which Shader::Find returns for an unknown name.
    void SetShader(const Shader* wanted);

    // Whether the shader reads this property.
    bool Has(int property) const { return shader->Has(property); }
    Ref<Texture> GetTexture(int property) const { return values.GetTexture(property); }
    void SetTexture(int property, Ref<Texture> texture) { values.SetTexture(property, std::move(texture)); }
    Ref<Texture> GetMainTexture() const { return GetTexture(Property::MainTex); }
    void SetMainTexture(Ref<Texture> texture) { SetTexture(Property::MainTex, std::move(texture)); }
    glm::vec4 GetVector(int property) const { return values.GetVector(property, Standard(property)); }
    void SetVector(int property, const glm::vec4& value) { values.SetVector(property, value); }
    float GetFloat(int property) const { return GetVector(property).x; }
    void SetFloat(int property, float value) { values.SetFloat(property, value); }
    Color GetColor(int property = Property::Tint) const { return GetVector(property); }
    void SetColor(const Color& color, int property = Property::Tint) { SetVector(property, color); }
    const PropertyBlock& GetValues() const { return values; }
    // A property's default value.
    static glm::vec4 Standard(int property);

    const std::vector<std::string>& GetKeywords() const { return keywords; }
    bool HasKeyword(std::string_view keyword) const;
    void SetKeyword(std::string_view keyword, bool on);

    // If two renderers have the same layer and order, the renderer with the lower queue is drawn first.
    int renderQueue = 3000;

private:
    Material() = default;

    const Shader* shader = &Shader::Default();
    PropertyBlock values;
    std::vector<std::string> keywords;
};
