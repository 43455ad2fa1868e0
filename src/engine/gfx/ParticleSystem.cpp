/*
 * Simulates particles on the CPU and turns them into one mesh of quads. Once enabled and playing,
 * each late frame moves and ages the particles, emits new ones and marks the mesh as changed;
 * UpdateMesh then rebuilds it in the node's own space. Moving comes before emitting because Send
 * already gives a new particle the age and travel it has at the frame's end. `time` and `owed`
 * carry the cycle's progress and the unsent fraction of a particle between frames.
 */
#include "engine/gfx/ParticleSystem.h"

#include "engine/asset/Fields.h"
#include "engine/base/Log.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"

ENUM_VALUES(ParticleShape, {"Point", 0}, {"Circle", 1}, {"Edge", 2}, {"Box", 3}, {"Ellipse", 4}, {"Ring", 5})
DESCRIBE(ParticleSystem, Renderer, FIELD(collection), FIELD(sprites), FIELD(duration), FIELD(startDelay), FIELD(loops),
         FIELD(playsFromStart), FIELD(emits), FIELD(rate), FIELD(bursts), FIELD(mostParticles), FIELD(playbackSpeed),
         FIELD(shape), FIELD(shapeSize), FIELD(lifeTime), FIELD(speed), FIELD(angle), FIELD(size), FIELD(turn),
         FIELD(turnSpeed), FIELD(gravity), FIELD(startColor), FIELD(endTint), FIELD(sizeOverLife), FIELD(alphaOverLife),
         FIELD(movesWithObject), FIELD(fliesOutwards), FIELD(turnsWithMotion), FIELD(drag), FIELD(sway), FIELD(flutter),
         FIELD(colors))

namespace {

constexpr float FullTurn = 2 * std::numbers::pi_v<float>;

glm::vec2 Towards(float radians) { return {std::cos(radians), std::sin(radians)}; }

// Interpolates between keys, which must be sorted by age, and holds the first and last values
// outside them. Keys (0, 0) and (0.5, 1) give 0.5 at 0.25. Two keys at the same age make a jump,
// without a division by zero.
float ValueAt(const List<glm::vec2>& keys, float time) {
    if (keys.empty()) return 1;
    if (time <= keys.front().x) return keys.front().y;
    for (size_t i = 1; i < keys.size(); ++i)
        if (time < keys[i].x)
            return glm::mix(keys[i - 1].y, keys[i].y, (time - keys[i - 1].x) / (keys[i].x - keys[i - 1].x));
    return keys.back().y;
}

}  // namespace

// A xorshift generator with its own state for each system. The result is at least 0 and below 1,
// and its 24 bits fit a float exactly.
float ParticleSystem::Random() {
    // Zero would stay zero forever, so the seed is made odd.
    if (chance == 0) chance = uint32_t(GetId()) * 2654435761u | 1;
    chance ^= chance << 13, chance ^= chance >> 17, chance ^= chance << 5;
    return float(chance >> 8) / float(1 << 24);
}

void ParticleSystem::Play() {
    playing = true;
    time = -startDelay;
    owed = 0;
}

void ParticleSystem::Stop() { playing = false; }

void ParticleSystem::ClearParticles() {
    particles.clear();
    // Without particles OnLateFrame may return early, so the mesh must be marked here to lose its
    // old quads.
    changed = true;
}

void ParticleSystem::OnEnabled() {
    spriteIds.clear();
    for (const Text& sprite : sprites) {
        // An unknown name is logged and left out; the other sprites still work.
        const int id = collection ? collection->FindId(sprite) : -1;
        if (id < 0)
            LogError("The particles of " + GetNode().name + " have no sprite " + std::string(sprite));
        else
            spriteIds.push_back(id);
    }
    // The first sprite stands for all, since they share an atlas page.
    use.Begin(*this, collection, spriteIds.empty() ? -1 : spriteIds.front());
    if (playsFromStart) Play();
}

void ParticleSystem::OnDisabled() {
    use.End(*this);
    Stop();
    ClearParticles();
}

void ParticleSystem::OnLateFrame() {
    const float seconds = Clock::FrameTime() * playbackSpeed;
    // While time stands still, nothing moves and the mesh isn't rebuilt for it.
    if (!IsAlive() || seconds <= 0) return;
    Move(seconds);
    if (playing) Emit(seconds);
    // Also set when the last particle has just died, so that its quad disappears.
    changed = true;
}

void ParticleSystem::Move(float seconds) {
    // The exponential makes slowing independent of the frame rate: two half frames multiply to the
    // same factor as a whole one.
    const float kept = std::exp(-drag * seconds);
    for (Particle& particle : particles) {
        particle.age += seconds;
        particle.velocity = particle.velocity * kept + gravity * particle.scale * seconds;
        particle.position += glm::vec3(particle.velocity * seconds, 0);
        particle.turn += particle.turnSpeed * seconds;
    }
    std::erase_if(particles, [](const Particle& particle) { return particle.age >= particle.life; });
}

// Advances the clock and sends what is due, one cycle at a time when a frame crosses a cycle's
// end. During the start delay `time` isn't above 0, so the loop doesn't run.
void ParticleSystem::Emit(float seconds) {
    float before = time;
    time += seconds;
    // With a length of 0, the loop would never use up the time.
    const float length = std::max(duration, 0.001f);
    while (playing && time > 0) {
        const float from = std::max(before, 0.0f), until = std::min(time, length);
        // When `emits` is off, the cycle runs on, so an effect that doesn't loop still ends.
        if (emits) {
            // The start counts and the end doesn't, so a burst on the border of two frames is sent
            // once. One at the very end of the cycle is never sent.
            for (const glm::vec2& burst : bursts)
                if (burst.x >= from && burst.x < until)
                    for (int i = 0; i < int(burst.y); ++i) Send(time - burst.x);
            owed += (until - from) * rate;
            // Spreads the particles over the frame. With a rate of 10 and 2.5 owed, they get ages
            // of 0.15 and 0.05 seconds, and 0.5 stays owed. Time past the cycle's end is added to
            // the age.
            for (; owed >= 1; --owed) Send((owed - 1) / std::max(rate, 0.001f) + (time - until));
        }
        if (time < length) break;
        time -= length;
        before = 0;
        if (!loops)
            playing = false;
        else if (time > length)
            time = std::fmod(time, length);  // after a long frame, whole cycles are skipped
    }
}

glm::vec2 ParticleSystem::RandomPlace() {
    const float first = Random(), second = Random();
    switch (shape) {
        case ParticleShape::Circle:
            // The square root spreads particles evenly over the area. Without it, half of them
            // would lie within half the radius, which is only a quarter of the area.
            return Towards(first * FullTurn) * std::sqrt(second) * shapeSize.x;
        case ParticleShape::Edge:
            return {(first * 2 - 1) * shapeSize.x, 0};
        case ParticleShape::Box:
            return (glm::vec2(first, second) * 2.0f - 1.0f) * shapeSize;
        case ParticleShape::Ellipse:
            return Towards(first * FullTurn) * std::sqrt(second) * shapeSize;
        case ParticleShape::Ring:
            // In an effect that plays once, the angle grows by the golden angle (137 degrees) for each particle.
            // This spreads any number of particles evenly.
            return Towards(loops ? first * FullTurn : float(particles.size()) * 2.39996f + first * 0.5f) * shapeSize;
        default:
            return {0, 0};
    }
}

// Adds a particle that should have started `age` seconds ago, between the last frame and this one.
void ParticleSystem::Send(float age) {
    // At the limit, new particles are dropped, not delayed.
    if (int(particles.size()) >= mostParticles) return;
    Particle particle{};
    // AddQuad divides by the life, so it can't be 0.
    particle.life = std::max(Random(lifeTime), 0.001f);
    const glm::vec2 place = RandomPlace();
    // On a circle's edge this has length 1, so `speed` holds there and falls to 0 at the middle.
    // With the shape Point, such particles stand still.
    const glm::vec2 outwards = place / std::max({shapeSize.x, shapeSize.y, 1e-6f});
    particle.velocity = (fliesOutwards ? outwards : Towards(glm::radians(Random(angle)))) * Random(speed);
    particle.scale = glm::vec2(1);
    particle.size = Random(size);
    particle.turn = Random(turn);
    particle.turnSpeed = Random(turnSpeed);
    particle.phase = Random();
    particle.spriteId = spriteIds.empty() ? -1 : spriteIds[RandomIndex(spriteIds.size())];
    particle.color = colors.empty() ? startColor : startColor * colors[RandomIndex(colors.size())];
    particle.position = glm::vec3(place, 0);
    // World-space particles take over the node's pose once, at the start. The 1 in the position's
    // vector applies the node's translation, and the 0 in the velocity's leaves it out.
    if (!movesWithObject) {
        const glm::mat4& pose = GetNode().GetMatrix();
        particle.position = glm::vec3(pose * glm::vec4(particle.position, 1));
        particle.velocity = glm::vec2(pose * glm::vec4(particle.velocity, 0, 0));
        particle.scale = GetNode().GetScale();
        particle.size *= std::abs(particle.scale.x);
    }
    // Keeps the particle just short of its end, so even after a long frame it is shown once.
    age = std::clamp(age, 0.0f, particle.life * 0.999f);
    particle.age = age;
    particle.position += glm::vec3(particle.velocity * age, 0);
    particles.push_back(particle);
}

// Uses the texture of the atlas page that holds the sprites. False while that page isn't loaded.
bool ParticleSystem::TakeTexture() {
    // Without sprites the material's own texture is used, so there is nothing to wait for.
    if (sprites.empty()) return true;
    const SpriteDefinition* sprite = collection && !spriteIds.empty() ? collection->Get(spriteIds.front()) : nullptr;
    const Ref<Texture> texture = sprite && sprite->material ? sprite->material->GetMainTexture() : nullptr;
    if (!texture) return false;
    // A material that is already set is kept.
    if (!GetSharedMaterial()) SetSharedMaterial(sprite->material);
    if (GetProperties().GetTexture(Property::MainTex) != texture) {
        PropertyBlock values = GetProperties();
        values.SetTexture(Property::MainTex, texture);
        SetProperties(values);
        changed = true;
    }
    return true;
}

void ParticleSystem::UpdateMesh() {
    // `changed` stays set while the texture is missing, so the mesh is built as soon as it
    // arrives.
    if (!TakeTexture()) return SetMesh(nullptr);
    const uint32_t pose = GetNode().GetPoseVersion();
    // The mesh is in the node's space. World-space particles must be rebuilt when the node moves,
    // or they would be dragged along; the others are meant to follow it.
    if (!changed && (movesWithObject || pose == builtPose || particles.empty())) return;
    changed = false;
    builtPose = pose;
    Mesh& shapes = GetOwnMesh();
    shapes.Clear();
    const glm::mat4 toObject = movesWithObject ? glm::mat4(1) : glm::inverse(GetNode().GetMatrix());
    for (const Particle& particle : particles) AddQuad(particle, toObject, shapes);
    shapes.MarkChanged();
}

void ParticleSystem::AddQuad(const Particle& particle, const glm::mat4& toObject, Mesh& shapes) const {
    // The corners in the order lower left, upper left, upper right, lower right. The unit is the picture's longer side.
    glm::vec2 outline[4] = {{-0.5f, -0.5f}, {-0.5f, 0.5f}, {0.5f, 0.5f}, {0.5f, -0.5f}};
    // These stay in use, showing the whole texture, if the particle has no sprite.
    glm::vec2 places[4] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
    if (const SpriteDefinition* sprite = collection ? collection->Get(particle.spriteId) : nullptr;
        sprite && !sprite->complex) {
        const glm::vec3 painted = sprite->untrimmedBounds.Size();
        // Reorders the sprite's corners, which run lower left, lower right, upper left, upper
        // right, to match `outline`.
        for (int i = 0; const size_t corner : {0, 2, 3, 1}) {
            // Dividing by the longer side of the untrimmed picture keeps its proportions: 200 by
            // 100 becomes 1 by 0.5.
            outline[i] = glm::vec2(sprite->positions[corner]) / std::max(painted.x, painted.y);
            places[i++] = sprite->uvs[corner];
        }
    }
    const float life = particle.age / particle.life;
    Color color = particle.color * glm::mix(Color(1), endTint, life);
    color.a *= ValueAt(alphaOverLife, life);

    float turned = glm::radians(particle.turn);
    // The angle from straight up to the flight: flying right gives -90 degrees, which tips the top
    // to the right.
    if (turnsWithMotion) turned += std::atan2(-particle.velocity.x, particle.velocity.y);
    const glm::vec2 across = Towards(turned) * particle.size * ValueAt(sizeOverLife, life), up(-across.y, across.x);
    // Narrowing the width through 0 to its mirror image looks like a spin around the upright axis.
    const glm::vec2 right =
        flutter > 0 ? across * std::cos((particle.phase + particle.age * flutter) * FullTurn) : across;
    // Subtracting the sine at age 0 lets each particle start exactly in its place, whatever its
    // phase.
    const float swing =
        std::sin((particle.phase + particle.age * sway.y) * FullTurn) - std::sin(particle.phase * FullTurn);
    const glm::vec3 middle = particle.position + glm::vec3(swing * sway.x * particle.scale.x, 0, 0);
    glm::vec3 corners[4];
    for (int i = 0; i < 4; ++i)
        corners[i] = toObject * glm::vec4(middle + glm::vec3(right * outline[i].x + up * outline[i].y, 0), 1);
    shapes.AddQuad(corners, places, Color32(color));
}
