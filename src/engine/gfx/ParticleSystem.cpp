#include "engine/gfx/ParticleSystem.h"

#include "engine/asset/Fields.h"
#include "engine/scene/Clock.h"
#include "engine/scene/Node.h"

ENUM_VALUES(ParticleShape, {"Point", 0}, {"Circle", 1}, {"Edge", 2}, {"Box", 3})
DESCRIBE(ParticleSystem, Renderer, FIELD(duration), FIELD(startDelay), FIELD(loops), FIELD(playsFromStart),
         FIELD(emits), FIELD(rate), FIELD(bursts), FIELD(mostParticles), FIELD(playbackSpeed), FIELD(shape),
         FIELD(shapeSize), FIELD(lifeTime), FIELD(speed), FIELD(angle), FIELD(size), FIELD(turn), FIELD(turnSpeed),
         FIELD(gravity), FIELD(startColor), FIELD(endTint), FIELD(sizeOverLife), FIELD(alphaOverLife),
         FIELD(movesWithObject), FIELD(picture))

namespace {
float ValueAt(const List<glm::vec2>& keys, float time) {
    if (keys.empty()) return 1;
    if (time <= keys.front().x) return keys.front().y;
    for (size_t i = 1; i < keys.size(); ++i)
        if (time < keys[i].x)
            return glm::mix(keys[i - 1].y, keys[i].y, (time - keys[i - 1].x) / (keys[i].x - keys[i - 1].x));
    return keys.back().y;
}
}  // namespace

float ParticleSystem::Random() {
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
    changed = true;
}

void ParticleSystem::OnEnabled() {
    if (playsFromStart) Play();
}

void ParticleSystem::OnDisabled() {
    Stop();
    ClearParticles();
}

void ParticleSystem::OnLateFrame() {
    const float seconds = Clock::FrameTime() * playbackSpeed;
    if (!IsAlive() || seconds <= 0) return;
    Move(seconds);
    if (playing) Emit(seconds);
    changed = true;
}

void ParticleSystem::Move(float seconds) {
    for (Particle& particle : particles) {
        particle.age += seconds;
        particle.velocity += gravity * seconds;
        particle.position += glm::vec3(particle.velocity * seconds, 0);
        particle.turn += particle.turnSpeed * seconds;
    }
    std::erase_if(particles, [](const Particle& particle) { return particle.age >= particle.life; });
}

void ParticleSystem::Emit(float seconds) {
    float before = time;
    time += seconds;
    const float length = std::max(duration, 0.001f);
    while (playing && time > 0) {
        const float from = std::max(before, 0.0f), until = std::min(time, length);
        if (emits) {
            for (const glm::vec2& burst : bursts)
                if (burst.x >= from && burst.x < until)
                    for (int i = 0; i < int(burst.y); ++i) Send(time - burst.x);
            owed += (until - from) * rate;
            for (; owed >= 1; --owed) Send(owed / std::max(rate, 0.001f) + (time - until));
        }
        if (time < length) break;
        time -= length;
        before = 0;
        if (!loops)
            playing = false;
        else if (time > length)
            time = std::fmod(time, length);  // after a long frame nobody misses whole rounds
    }
}

// The age is how long ago within this frame it should have started.
void ParticleSystem::Send(float age) {
    if (int(particles.size()) >= mostParticles) return;
    Particle particle{};
    particle.life = std::max(Random(lifeTime), 0.001f);
    const float direction = glm::radians(Random(angle));
    glm::vec2 place(0);
    if (shape == ParticleShape::Circle) {
        const float around = Random() * 6.2831853f, out = std::sqrt(Random());
        place = glm::vec2(std::cos(around), std::sin(around)) * out * shapeSize.x;
    } else if (shape == ParticleShape::Edge) {
        place.x = (Random() * 2 - 1) * shapeSize.x;
    } else if (shape == ParticleShape::Box) {
        place = (glm::vec2(Random(), Random()) * 2.0f - 1.0f) * shapeSize;
    }
    particle.velocity = glm::vec2(std::cos(direction), std::sin(direction)) * Random(speed);
    particle.size = Random(size);
    particle.turn = Random(turn);
    particle.turnSpeed = Random(turnSpeed);
    particle.color = startColor;
    particle.position = glm::vec3(place, 0);
    if (!movesWithObject) {
        const glm::mat4& pose = GetNode().GetMatrix();
        particle.position = glm::vec3(pose * glm::vec4(particle.position, 1));
        particle.velocity = glm::vec2(pose * glm::vec4(particle.velocity, 0, 0));
        particle.size *= std::abs(GetNode().GetScale().x);
    }
    age = std::clamp(age, 0.0f, particle.life * 0.999f);
    particle.age = age;
    particle.position += glm::vec3(particle.velocity * age, 0);
    particles.push_back(particle);
}

void ParticleSystem::UpdateMesh() {
    const uint32_t pose = GetNode().GetPoseVersion();
    if (!changed && (movesWithObject || pose == builtPose || particles.empty())) return;
    changed = false;
    builtPose = pose;
    Mesh& shapes = GetOwnMesh();
    shapes.Clear();
    const glm::mat4 toObject = movesWithObject ? glm::mat4(1) : glm::inverse(GetNode().GetMatrix());
    const glm::vec2 places[4] = {{picture.x, picture.y},
                                 {picture.x, picture.Top()},
                                 {picture.Right(), picture.Top()},
                                 {picture.Right(), picture.y}};
    for (const Particle& particle : particles) {
        const float life = particle.age / particle.life;
        Color color = particle.color * glm::mix(Color(1), endTint, life);
        color.a *= ValueAt(alphaOverLife, life);
        const float half = particle.size * ValueAt(sizeOverLife, life) / 2, turned = glm::radians(particle.turn);
        const glm::vec3 right(std::cos(turned) * half, std::sin(turned) * half, 0), up(-right.y, right.x, 0);
        glm::vec3 corners[4] = {-right - up, -right + up, right + up, right - up};
        for (glm::vec3& corner : corners) corner = glm::vec3(toObject * glm::vec4(particle.position + corner, 1));
        shapes.AddQuad(corners, places, Color32(color));
    }
    shapes.MarkChanged();
}
