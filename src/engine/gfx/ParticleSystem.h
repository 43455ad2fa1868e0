// Small effects: sparkles, smoke, hearts. Sends out little pictures that move, turn, grow and fade on their own, in
// game time.
#pragma once

#include "engine/gfx/Renderer.h"

class ParticleSystem : public Renderer {
    CLASS_TYPE(ParticleSystem)

public:
    struct Range {
        float low = 0, high = 0;
    };
    // A value over a particle's life: pairs of life time (0 to 1) and value, straight in between. Empty: always 1.
    struct Curve {
        std::vector<glm::vec2> keys;
        float At(float time) const;
    };
    struct Burst {
        float time = 0;
        int count = 10;
    };
    enum class Shape : uint8_t { Point, Circle, Edge, Box };   // shapeSize: radius; half length; half sides

    // One round lasts so long; particles may outlive it.
    float duration = 1;
    float startDelay = 0;
    bool loops = true;
    bool playsFromStart = true;        // whenever it is enabled
    bool emits = true;
    float rate = 10;                   // particles a second
    std::vector<Burst> bursts;
    int mostParticles = 200;
    float playbackSpeed = 1;

    Shape shape = Shape::Point;
    glm::vec2 shapeSize{1};
    Range lifeTime{1, 1};
    Range speed{1, 1};
    Range angle{0, 360};               // degrees of the direction, from the x axis
    Range size{0.2f, 0.2f};
    Range turn{0, 0};                  // degrees at the start
    Range turnSpeed{0, 0};             // degrees a second
    glm::vec2 gravity{0};
    Color startColor{1};
    Curve sizeOverLife, alphaOverLife;
    std::optional<Color> endColor;     // what the start colour turns into
    bool movesWithObject = false;      // else a particle stays where it was sent out
    Rect picture{0, 0, 1, 1};          // the part of the texture that a particle shows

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
    float Random(const Range& range) { return range.low + (range.high - range.low) * Random(); }

    std::vector<Particle> particles;
    float time = 0;        // in the round, the delay counted before 0
    float owed = 0;        // parts of a particle
    uint32_t chance = 0;
    bool playing = false;
    bool changed = false;
    uint32_t builtPose = 0;
};
