// Small effects: sparkles, smoke, hearts. Sends out little pictures that move, turn, grow and fade on their own, in
// game time. The pictures are sprites of a collection, drawn with the renderer's material if it has one (for its
// shader), and else with theirs. Without a collection a particle shows the material's whole texture.
#pragma once

#include "engine/gfx/Renderer.h"
#include "engine/gfx/SpriteCollection.h"

enum class ParticleShape : uint8_t { Point, Circle, Edge, Box, Ellipse, Ring };
ENUM_TYPE(ParticleShape)

class ParticleSystem : public Renderer {
    CLASS_TYPE(ParticleSystem)

public:
    // Read when the system is enabled. Each particle shows one of the sprites, which must lie on one page.
    Ref<SpriteCollection> collection;
    List<Text> sprites;

    // One round lasts so long; particles may outlive it.
    float duration = 1;
    float startDelay = 0;
    bool loops = true;
    bool playsFromStart = true;  // whenever it is enabled
    bool emits = true;
    float rate = 10;         // particles a second
    List<glm::vec2> bursts;  // seconds of the round, and how many come at once
    int mostParticles = 200;
    float playbackSpeed = 1;

    // Where particles begin. The size is the radius, the half length, the half sides, or the half axes
    // of the ellipse in which or (Ring) on which they begin.
    ParticleShape shape = ParticleShape::Point;
    glm::vec2 shapeSize{1};
    // Each particle gets a value between two.
    glm::vec2 lifeTime{1, 1};
    glm::vec2 speed{1, 1};
    glm::vec2 angle{0, 360};       // degrees of the direction, from the x axis
    bool fliesOutwards = false;    // away from the middle of the shape instead; more slowly along its short axis
    glm::vec2 size{0.2f, 0.2f};    // of the picture's longer side
    glm::vec2 turn{0, 0};          // degrees at the start
    glm::vec2 turnSpeed{0, 0};     // degrees a second
    bool turnsWithMotion = false;  // the picture's top points where it flies, and the turn is added
    glm::vec2 gravity{0};
    float drag = 0;     // slows it down: its speed falls to 1/e in 1/drag seconds
    glm::vec2 sway{0};  // how far it swings to both sides, and how often a second
    float flutter = 0;  // how often a second it turns around its upright axis, as a leaf does
    Color startColor{1};
    List<Color> colors;  // each particle's start colour is multiplied by one of these
    Color endTint{1};    // what the start colour has been multiplied by at the end of a life
    // Factors over a particle's life: pairs of life time, from 0 to 1, and value. Straight in between; empty: 1.
    List<glm::vec2> sizeOverLife, alphaOverLife;
    bool movesWithObject = false;  // else a particle stays where it was sent out

    // From the start of the delay. A system that plays already begins anew; what it has sent out lives on.
    void Play();
    // Sends out no more.
    void Stop();
    // Removes what is there.
    void ClearParticles();
    bool IsPlaying() const { return playing; }
    // Whether it may still send something out, or something that it sent lives.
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
        glm::vec2 scale;  // of the object when it was sent out, for one that doesn't move with it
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
    float time = 0;  // in the round, the delay counted before 0
    float owed = 0;  // parts of a particle
    uint32_t chance = 0;
    bool playing = false;
    bool changed = false;
    uint32_t builtPose = 0;
};
