/*
 * Stores sprites in a vector whose indices are their ids, with a map from names to ids. A Cut is
 * turned into a rectangular mesh and then added like any other definition. Materials may arrive
 * before or after the sprites: Add looks them up, and SetMaterial passes them on to sprites
 * already present. SpriteUse keeps a renderer registered with the right collection.
 */
#include "engine/gfx/SpriteCollection.h"

DESCRIBE_EMPTY(SpriteCollection, Asset)

int SpriteCollection::Add(SpriteDefinition definition) {
    // A new name gets the next index as its id. A known name keeps its id, and only the definition
    // is replaced.
    const auto [place, fresh] = ids.try_emplace(definition.name, int(sprites.size()));
    if (!definition.material) definition.material = GetMaterial(definition.materialId);
    if (fresh)
        sprites.push_back(std::move(definition));
    else
        sprites[size_t(place->second)] = std::move(definition);
    return place->second;
}

int SpriteCollection::Add(const Cut& cut, glm::vec2 textureSize, float pixelsPerUnit, int materialId) {
    using Flip = SpriteDefinition::Flip;
    SpriteDefinition sprite;
    sprite.name = cut.name;
    sprite.materialId = materialId;
    sprite.flip = cut.flip;
    const float unit = 1 / pixelsPerUnit;
    sprite.texelSize = glm::vec2(unit);
    // A turned sprite lies on its side in the texture, so width and height change places.
    const glm::vec2 size = cut.flip == Flip::None ? cut.pixels.Size() : glm::vec2(cut.pixels.height, cut.pixels.width);
    const glm::vec2 painted = cut.painted.x > 0 ? cut.painted : size;
    // With 100 pixels per unit, an uncut size of 100 by 50, a central pivot, offset (10, 0) and 80
    // by 50 visible pixels, low is (-0.4, -0.25) and high is (0.4, 0.25).
    const glm::vec2 low = (cut.offset - cut.pivot * painted) * unit, high = low + size * unit;
    sprite.positions = {{low, 0}, {high.x, low.y, 0}, {low.x, high.y, 0}, {high, 0}};
    // Two triangles that share the diagonal from lower left to upper right.
    sprite.indices = {0, 2, 3, 0, 3, 1};
    sprite.bounds = {{low, 0}, {high, 0}};
    sprite.untrimmedBounds = {{-cut.pivot * painted * unit, 0}, {(1.0f - cut.pivot) * painted * unit, 0}};

    const glm::vec2 first = cut.pixels.Corner() / textureSize,
                    last = (cut.pixels.Corner() + cut.pixels.Size()) / textureSize;
    const glm::vec2 corners[4] = {first, {last.x, first.y}, {first.x, last.y}, last};
    // The order of the texture's corners for each value of Flip.
    static constexpr int order[3][4] = {{0, 1, 2, 3}, {1, 3, 0, 2}, {2, 0, 3, 1}};
    // For Turned, the sprite's lower left corner takes corner 1, the lower right of the texture
    // rectangle.
    for (int corner : order[int(cut.flip)]) sprite.uvs.push_back(corners[corner]);
    return Add(std::move(sprite));
}

int SpriteCollection::FindId(std::string_view spriteName) const {
    const auto found = ids.find(spriteName);
    return found == ids.end() ? -1 : found->second;
}

void SpriteCollection::SetMaterial(int id, Ref<Material> material) {
    if (id < 0) return;
    if (materials.size() <= size_t(id)) materials.resize(size_t(id) + 1);
    materials[size_t(id)] = material;
    for (SpriteDefinition& sprite : sprites)
        if (sprite.materialId == id) sprite.material = material;
}

void SpriteUse::Begin(Component& user, const Ref<SpriteCollection>& from, int spriteId) {
    const SpriteDefinition* sprite = from ? from->Get(spriteId) : nullptr;
    // End must run before the collection is overwritten below, since it unregisters from the old
    // one. If only the sprite changes, within the same collection and material, the user stays
    // registered and AddUser just reports the new id.
    if (!sprite || from != collection || sprite->materialId != materialId) End(user);
    if (!sprite) return;
    collection = from;
    materialId = sprite->materialId;
    collection->AddUser(user, spriteId);
}

// Doesn't clear `collection`, because a second call may be needed: RemoveUser does nothing while the user's node moves
// to another parent.
void SpriteUse::End(Component& user) {
    if (collection) collection->RemoveUser(user);
}
