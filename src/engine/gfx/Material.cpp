/*
 * Keeps a material's textures and vectors in two small lists sorted by property id, searched by
 * bisection. Material adds a shader, keywords and a queue, and falls back on Standard for a vector
 * that isn't set. Setting a texture leaves a vector with the same id in place, and the reverse.
 */
#include "engine/gfx/Material.h"

DESCRIBE_EMPTY(Material, Asset)

namespace {

// Returns the first entry whose id isn't lower than `property`: among 2, 5 and 9, id 7 gives the
// place of 9. Inserting there keeps the list sorted, which the search needs and which lets
// PropertyBlock's == ignore the order of the Set calls.
template <class List>
auto Place(List& list, int property) {
    return std::lower_bound(list.begin(), list.end(), property, [](auto& entry, int id) { return entry.first < id; });
}

// Returns a pointer into the list, or null if the id is missing. Adding or erasing entries can
// invalidate the pointer.
template <class List>
auto* FindIn(List& list, int property) {
    auto place = Place(list, property);
    return place != list.end() && place->first == property ? &place->second : nullptr;
}

}  // namespace

void PropertyBlock::SetTexture(int property, Ref<Texture> texture) {
    if (!texture)
        std::erase_if(textures, [&](auto& entry) { return entry.first == property; });
    else if (auto* old = FindIn(textures, property))
        *old = std::move(texture);
    else
        textures.emplace(Place(textures, property), property, std::move(texture));
}

void PropertyBlock::SetVector(int property, const glm::vec4& value) {
    if (auto* old = FindIn(vectors, property))
        *old = value;
    else
        vectors.emplace(Place(vectors, property), property, value);
}

// An id may be in both lists, so both are searched.
void PropertyBlock::Remove(int property) {
    std::erase_if(textures, [&](auto& entry) { return entry.first == property; });
    std::erase_if(vectors, [&](auto& entry) { return entry.first == property; });
}

void PropertyBlock::Clear() {
    textures.clear();
    vectors.clear();
}

bool PropertyBlock::Holds(int property) const { return FindIn(textures, property) || FindIn(vectors, property); }

Ref<Texture> PropertyBlock::GetTexture(int property) const {
    const Ref<Texture>* found = FindIn(textures, property);
    return found ? *found : nullptr;
}

glm::vec4 PropertyBlock::GetVector(int property, const glm::vec4& otherwise) const {
    const glm::vec4* found = FindIn(vectors, property);
    return found ? *found : otherwise;
}

Ref<Material> Material::Make(const Shader* shader, Ref<Texture> mainTexture) {
    Ref<Material> made = new Material;
    made->SetShader(shader);
    if (mainTexture) made->SetMainTexture(std::move(mainTexture));
    return made;
}

Ref<Material> Material::Make(std::string_view shaderName, Ref<Texture> mainTexture) {
    return Make(Shader::Find(shaderName), std::move(mainTexture));
}

Ref<Material> Material::Clone() const {
    Ref<Material> made = Make(shader);
    made->name = name;
    made->CopyProperties(*this);
    return made;
}

// Replaces everything, so values that `other` lacks are lost here too.
void Material::CopyProperties(const Material& other) {
    values = other.values;
    keywords = other.keywords;
    renderQueue = other.renderQueue;
}

// `shader` starts as the default shader and null never replaces it, so GetShader can dereference
// it without a check.
void Material::SetShader(const Shader* wanted) {
    if (wanted) shader = wanted;
}

// Tint and Mirror default to ones, so a material without a tint reports opaque white rather than
// transparent black.
glm::vec4 Material::Standard(int property) {
    if (property == Property::Tint || property == Property::Mirror) return glm::vec4(1);
    return glm::vec4(0);
}

bool Material::HasKeyword(std::string_view keyword) const {
    return std::find(keywords.begin(), keywords.end(), keyword) != keywords.end();
}

// Returning early when nothing changes keeps each keyword in the list at most once.
void Material::SetKeyword(std::string_view keyword, bool on) {
    if (on == HasKeyword(keyword)) return;
    if (on)
        keywords.emplace_back(keyword);
    else
        std::erase(keywords, keyword);
}
