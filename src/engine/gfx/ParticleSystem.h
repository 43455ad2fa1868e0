// Small effects: sparkles, smoke, hearts. Sends out little pictures that move, turn, grow and fade on their own, in
// game time.
#pragma once

#include "engine/gfx/Renderer.h"

enum class ParticleShape : uint8_t { Point, Circle, Edge, Box };
ENUM_TYPE(ParticleShape)

class ParticleSystem : public Renderer {
    CLASS_TYPE(ParticleSystem)

public:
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

    // Where particles begin. The size is the radius, the half length, or the half sides.
    ParticleShape shape = ParticleShape::Point;
    glm::vec2 shapeSize{1};
    // Each particle gets a value between two.
    glm::vec2 lifeTime{1, 1};
    glm::vec2 speed{1, 1};
    glm::vec2 angle{0, 360};  // degrees of the direction, from the x axis
    glm::vec2 size{0.2f, 0.2f};
    glm::vec2 turn{0, 0};       // degrees at the start
    glm::vec2 turnSpeed{0, 0};  // degrees a second
    glm::vec2 gravity{0};
    Color startColor{1};
    Color endTint{1};  // what the start colour has been multiplied by at the end of a life
    // Factors over a particle's life: pairs of life time, from 0 to 1, and value. Straight in between; empty: 1.
    List<glm::vec2> sizeOverLife, alphaOverLife;
    bool movesWithObject = false;  // else a particle stays where it was sent out
    Rect picture{0, 0, 1, 1};      // the part of the texture that a particle shows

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
        float age, life, size, turn, turnSpeed;
        Color color;
    };
    void Move(float seconds);
    void Emit(float seconds);
    void Send(float age);
    float Random();
    float Random(const glm::vec2& range) { return range.x + (range.y - range.x) * Random(); }

    std::vector<Particle> particles;
    float time = 0;  // in the round, the delay counted before 0
    float owed = 0;  // parts of a particle
    uint32_t chance = 0;
    bool playing = false;
    bool changed = false;
    uint32_t builtPose = 0;
};
