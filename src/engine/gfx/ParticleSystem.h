// Small effects: sparkles, smoke, hearts. Emits particles that move, rotate, grow and fade in game time. Each particle
// shows a sprite of a collection or, if no sprites are set, the whole texture of the renderer's material.
#pragma once

#include "engine/gfx/Renderer.h"
#include "engine/gfx/SpriteCollection.h"

enum class ParticleShape : uint8_t { Point, Circle, Edge, Box, Ellipse, Ring };
ENUM_TYPE(ParticleShape)

class ParticleSystem : public Renderer {
    CLASS_TYPE(ParticleSystem)

public:
    // Each particle shows one of these sprites, which must lie on one atlas page. Set them before enabling the system.
    Ref<SpriteCollection> collection;
    List<Text> sprites;

    // The length of one cycle; particles may outlive it.
    float duration = 1;
    float startDelay = 0;
    bool loops = true;
    bool playsFromStart = true;  // plays whenever it is enabled
    bool emits = true;
    float rate = 10;         // particles a second
    List<glm::vec2> bursts;  // x: seconds from the start of the cycle; y: number of particles
    int mostParticles = 200;
    float playbackSpeed = 1;

    // Particles start inside this shape. If the shape is Ring, they start on its outline.
    ParticleShape shape = ParticleShape::Point;
    // Half the shape's width and height.
    glm::vec2 shapeSize{1};
    // Ranges from which each particle gets a random value.
    glm::vec2 lifeTime{1, 1};
    glm::vec2 speed{1, 1};
    glm::vec2 angle{0, 360};       // the direction in degrees: 0 is to the right, 90 is up
    bool fliesOutwards = false;    // particles fly away from the shape's middle, not at `angle`; outer ones are faster
    glm::vec2 size{0.2f, 0.2f};    // least and greatest length of the picture's longer side
    glm::vec2 turn{0, 0};          // degrees at the start
    glm::vec2 turnSpeed{0, 0};     // degrees a second
    bool turnsWithMotion = false;  // turns the picture's top towards the direction of flight
    glm::vec2 gravity{0};
    float drag = 0;     // slows particles down: their speed falls to 1/e in 1/drag seconds
    glm::vec2 sway{0};  // sideways amplitude, and frequency in Hz
    float flutter = 0;  // how many times per second the particle spins around its upright axis, like a falling leaf
    Color startColor{1};
    List<Color> colors;  // each particle's start colour is multiplied by one of these
    Color endTint{1};    // over a particle's life, its colour changes from its start colour to endTint * start colour
    // Factors that change over a particle's life. Each entry is a pair: an age from 0 to 1, and the factor at that age.
    // The factors in between are interpolated linearly. An empty list means a constant factor of 1.
    List<glm::vec2> sizeOverLife, alphaOverLife;
    bool movesWithObject = false;  // otherwise particles are simulated in world space

    // Starts or restarts the effect, beginning with the start delay. Existing particles live on.
    void Play();
    // Stops emitting.
    void Stop();
    // Removes all particles.
    void ClearParticles();
    bool IsPlaying() const { return playing; }
    // Whether the system is still emitting or has live particles.
    bool IsAlive() const { return playing || !particles.empty(); }
    int GetParticleCount() const { return int(particles.size()); }

protected:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnLateFrame() override;
    void UpdateMesh() override;

private:
    struct Particle {
        glm::vec3 position;
        glm::vec2 velocity;
        glm::vec2 scale;  // the node's scale at emission, for world-space particles
        float age, life, size, turn, turnSpeed;
        float phase;  // of swaying and fluttering
        int spriteId;
        Color color;
    };
    bool TakeTexture();
    void AddQuad(const Particle& particle, const glm::mat4& toObject, Mesh& shapes) const;
    glm::vec2 RandomPlace();
    void Move(float seconds);
    void Emit(float seconds);
    void Send(float age);
    float Random();
    size_t RandomIndex(size_t count) { return std::min(size_t(Random() * float(count)), count - 1); }
    float Random(const glm::vec2& range) { return range.x + (range.y - range.x) * Random(); }

    SpriteUse use;
    std::vector<int> spriteIds;
    std::vector<Particle> particles;
    float time = 0;  // seconds since the cycle began; negative during the start delay
    float owed = 0;  // the fraction of a particle carried over to the next frame
    uint32_t chance = 0;
    bool playing = false;
    bool changed = false;
    uint32_t builtPose = 0;
};
