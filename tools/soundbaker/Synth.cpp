#include "Synth.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>

namespace {

constexpr double TURN = 6.283185307179586;

// The sine of a phase. A phase of 1 is a full cycle, and negative phases don't work. The table is faster than std::sin.
float Sine(double phase) {
    constexpr int SIZE = 8192;
    static const std::array<float, SIZE + 1> table = [] {
        std::array<float, SIZE + 1> values;
        for (int i = 0; i <= SIZE; i++) values[size_t(i)] = float(std::sin(TURN * i / SIZE));
        return values;
    }();
    double place = (phase - double(int64_t(phase))) * SIZE;
    int index = int(place);
    float part = float(place - index);
    return table[size_t(index)] * (1 - part) + table[size_t(index) + 1] * part;
}

// Random numbers for noise, the same in every build.
class Noise {
public:
    float Next() {
        state = state * 1664525u + 1013904223u;
        return float(int32_t(state)) / 2147483648.0f;
    }

private:
    uint32_t state = 20240517;
};

// Adds one note to the samples. If the note lasts beyond the last sample, the rest of it is added at the beginning.
void Sound(const Note& note, Samples& samples, Noise& noise) {
    const Voice& voice = *note.voice;
    // Deep tones ring longer than high ones, as on a piano or a xylophone.
    double decay = voice.decay * std::pow(2, (60 - note.pitch) / 30);
    double sounding =
        voice.isHeld ? note.length + voice.release * 5 : std::min(decay * 6, std::max(note.length, 0.05) + decay * 3);
    auto count = size_t(sounding * SAMPLE_RATE);
    size_t size = samples.left.size();
    auto start = size_t(std::lround(note.start * SAMPLE_RATE)) % size;
    double frequency = 440 * std::pow(2, (note.pitch - 69) / 12);
    float left = float(note.loudness * std::sqrt(0.5 - note.pan / 2)),
          right = float(note.loudness * std::sqrt(0.5 + note.pan / 2));

    std::vector<double> phases(voice.tones.size());
    std::vector<double> levels, fades;
    for (const Voice::Tone& tone : voice.tones) {
        // Leaves out tones that are too high for the samples, and softens those that would sound shrill.
        double pitch = frequency * tone.ratio;
        levels.push_back(pitch > 16000 ? 0 : tone.level * std::min(1.0, 5000 / pitch));
        fades.push_back(voice.isHeld ? 1 : std::exp(-1 / (decay * tone.decay * SAMPLE_RATE)));
    }
    double band = std::min(0.9, TURN * std::min(frequency * voice.colour, 7000.0) / SAMPLE_RATE), low = 0, high = 0;
    for (size_t i = 0; i < count; i++) {
        double time = double(i) / SAMPLE_RATE;
        double bend = voice.glide ? voice.glide * std::exp(-time / 0.03) : 0;
        if (voice.vibrato) bend += voice.vibrato * std::min(1.0, time * 2.5) * Sine(time * 5.2);
        double advance = frequency * (bend ? std::exp2(bend / 12) : 1) / SAMPLE_RATE, value = 0;
        for (size_t tone = 0; tone < phases.size(); tone++) {
            phases[tone] += advance * voice.tones[tone].ratio;
            value += levels[tone] * Sine(phases[tone]);
            levels[tone] *= fades[tone];
        }
        if (voice.breath) {  // noise around the note's pitch
            low += band * high;
            high += band * (noise.Next() - low - 0.5 * high);
            value += voice.breath * high * (voice.isHeld ? 1 : std::exp(-time / decay));
        }
        if (voice.knock) value += voice.knock * std::exp(-time / 0.006) * Sine(time * 320);
        double shape = time < voice.attack ? 0.5 - 0.5 * Sine(0.25 + time / voice.attack / 2) : 1;
        double over = time - (voice.isHeld ? note.length : sounding - 0.03);
        if (over > 0)
            shape *= voice.isHeld ? std::exp(-over / voice.release) * std::min(1.0, (sounding - time) / 0.01)
                                  : std::max(0.0, 1 - over / 0.03);
        size_t place = (start + i) % size;
        samples.left[place] += float(value * shape) * left;
        samples.right[place] += float(value * shape) * right;
    }
}

// The echo of a small, soft room. Four delay lines feed each other, and high tones fade first.
class Room {
public:
    explicit Room(float wet) : wet(wet) {
        for (size_t i = 0; i < 4; i++) lines[i].assign(size_t(std::array{1427, 1637, 1901, 2203}[i]), 0);
    }

    void Step(float& left, float& right) {
        std::array<float, 4> out;
        float sum = 0;
        for (size_t i = 0; i < 4; i++) sum += out[i] = lines[i][places[i]];
        for (size_t i = 0; i < 4; i++) {
            float in = (i % 2 ? right : left) + (out[i] - sum * 0.5f) * 0.80f;
            damped[i] += (in - damped[i]) * 0.45f;
            lines[i][places[i]] = damped[i];
            places[i] = (places[i] + 1) % lines[i].size();
        }
        left += wet * (out[0] + out[2]);
        right += wet * (out[1] + out[3]);
    }

private:
    float wet;
    std::array<std::vector<float>, 4> lines;
    std::array<size_t, 4> places{};
    std::array<float, 4> damped{};
};

void Reverberate(Samples& samples, float wet, bool isRound) {
    Room room(wet);
    // Music plays in a loop, so the echo of its end must sound at its start. A first pass only feeds the end into the
    // reverb.
    if (isRound) {
        for (size_t i = samples.left.size() - std::min<size_t>(samples.left.size(), SAMPLE_RATE * 3);
             i < samples.left.size(); i++) {
            float left = samples.left[i], right = samples.right[i];
            room.Step(left, right);
        }
    }
    for (size_t i = 0; i < samples.left.size(); i++) room.Step(samples.left[i], samples.right[i]);
}

}  // namespace

Samples Perform(const Score& score) {
    double length = score.length + (score.isLoop ? 0 : 3);
    Samples samples;
    samples.left.assign(size_t(std::lround(length * SAMPLE_RATE)), 0);
    samples.right = samples.left;
    Noise noise;
    for (const Note& note : score.notes) Sound(note, samples, noise);
    Reverberate(samples, float(score.room), score.isLoop);

    float peak = 1e-6f;
    for (auto* side : {&samples.left, &samples.right})
        for (float value : *side) peak = std::max(peak, std::abs(value));
    float gain = float(score.volume) * 0.7f / peak;
    for (auto* side : {&samples.left, &samples.right})
        for (float& value : *side) value *= gain;

    if (!score.isLoop) {  // remove the silence at the end, and add a short fade
        size_t end = samples.left.size();
        while (end > 1 && std::abs(samples.left[end - 1]) + std::abs(samples.right[end - 1]) < 0.002f) end--;
        end = std::min(samples.left.size(), end + SAMPLE_RATE / 50);
        for (auto* side : {&samples.left, &samples.right}) {
            side->resize(end);
            size_t fade = std::min<size_t>(end, SAMPLE_RATE / 50);
            for (size_t i = 0; i < fade; i++) (*side)[end - 1 - i] *= float(i) / float(fade);
        }
    }
    return samples;
}
