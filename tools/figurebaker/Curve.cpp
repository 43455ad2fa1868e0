/*
 * Turns words of a line into a function from seconds to a value. ReadCurve picks a wave or hop, a
 * list of keys, or a plain number. Keys become a chain of cubic pieces, whose slopes are fixed
 * while reading. The returned functions hold copies of what they need, so they can outlive the
 * line.
 */
#include "figurebaker/Curve.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace {

struct Key {
    double time = 0, value = 0;
    bool isHit = false;  // the curve doesn't slow down at this key
    double slopeIn = 0, slopeOut = 0;
};

// Sets slopes that ease into every turning point and never overshoot a key.
void SetSlopes(std::vector<Key>& keys, bool isLoop) {
    // Needs two or more keys with rising times, or a secant would leave the list or divide by
    // zero.
    const size_t last = keys.size() - 1;
    const auto secant = [&](size_t from) {
        return (keys[from + 1].value - keys[from].value) / (keys[from + 1].time - keys[from].time);
    };
    for (size_t i = 0; i <= last; i++) {
        // In a loop, the last segment leads into the first, so both ends take their slopes from
        // the same two secants.
        const double before = i > 0 ? secant(i - 1) : isLoop ? secant(last - 1) : 0;
        const double after = i < last ? secant(i) : isLoop ? secant(0) : 0;
        // The harmonic mean stays near the flatter side: secants 1 and 3 give 1.5. Secants of
        // different signs mean a turning point, which gets slope 0.
        const double smooth = before * after > 0 ? 2 * before * after / (before + after) : 0;
        // After a key with slope 0, the doubled secant turns the cubic into t * t, so the value
        // arrives at full speed.
        keys[i].slopeIn = keys[i].isHit ? 2 * before : smooth;
        keys[i].slopeOut = keys[i].isHit ? 2 * after : smooth;
    }
}

Curve ReadKeys(const SourceLine& line, size_t first, Timing timing) {
    std::vector<Key> keys;
    for (size_t i = first; i < line.words.size(); i++) {
        const std::string& word = line.words[i];
        const size_t colon = word.find(':');
        if (colon == std::string::npos) line.Fail("'" + word + "' is no key (time:value)");
        const bool isHit = word.ends_with('!');
        // `isHit` counts as 1 in the length below and so cuts off the '!': "0.4:12!" gives 0.4 and
        // 12.
        const Key key{line.Number(word.substr(0, colon)),
                      line.Number(word.substr(colon + 1, word.size() - colon - 1 - isHit)), isHit};
        if (key.time < 0 || key.time > timing.duration || (!keys.empty() && key.time <= keys.back().time))
            line.Fail("the key '" + word + "' is out of order or outside the motion");
        keys.push_back(key);
    }
    // The keys must span the whole motion. In one second without a loop, "0.5:10" becomes 0:0,
    // 0.5:10 and 1:0.
    if (keys[0].time > 0) keys.insert(keys.begin(), Key{});
    if (keys.back().time < timing.duration) keys.push_back({timing.duration, timing.isLoop ? keys[0].value : 0});
    SetSlopes(keys, timing.isLoop);
    return [keys](double seconds) {
        // The search skips the first key and ends at the last, so `to` has a key before it at any
        // time.
        const auto to = std::ranges::lower_bound(keys.begin() + 1, keys.end() - 1, seconds, {}, &Key::time);
        const Key& from = to[-1];
        const double span = to->time - from.time, t = std::clamp((seconds - from.time) / span, 0.0, 1.0);
        return from.value + (to->value - from.value) * t * t * (3 - 2 * t) +
               span * t * (1 - t) * (from.slopeOut * (1 - t) - to->slopeIn * t);
    };
}

Curve ReadWave(const SourceLine& line, size_t first, Timing timing) {
    const bool isHop = line.words[first] == "hop";
    const double height = line.Number(line.Word(first + 1));
    double times = 1, delay = 0, begin = 0, end = timing.duration;
    for (size_t i = first + 2; i < line.words.size(); i++) {
        const std::string& word = line.words[i];
        // The marks are tested before the dash, so "@-0.25" is a negative delay and not a range.
        if (word[0] == 'x') {
            times = line.Number(word.substr(1));
        } else if (word[0] == '@') {
            delay = line.Number(word.substr(1));
        } else if (const size_t dash = word.find('-'); dash != std::string::npos) {
            begin = line.Number(word.substr(0, dash));
            end = line.Number(word.substr(dash + 1));
        } else {
            line.Fail("'" + word + "' is neither xTIMES, @DELAY nor FROM-TO");
        }
    }
    if (times <= 0 || end <= begin || end > timing.duration) line.Fail("the wave doesn't fit into the motion");
    // The wave's height grows at the beginning and shrinks at the end. Endless waves, and hops without a delay, keep
    // their height.
    const bool swells = !(timing.isLoop && end - begin == timing.duration) && !(isHop && delay == 0);
    return [=](double seconds) {
        const double progress = std::clamp((seconds - begin) / (end - begin), 0.0, 1.0);
        // One unit of `times` is one hop or one full wave, and the delay is a share of it. "hop 8
        // x2" peaks at a quarter and at three quarters.
        const double angle = (progress * times - delay) * std::numbers::pi;
        // The swell is full after a quarter of a wave. Outside FROM-TO it is 0, so a swelling wave
        // rests there.
        const double swell = swells ? std::min(1.0, std::min(progress, 1 - progress) * times * 4) : 1;
        return height * swell * (isHop ? std::abs(std::sin(angle)) : std::sin(2 * angle));
    };
}

}  // namespace

Curve ReadCurve(const SourceLine& line, size_t first, Timing timing) {
    const std::string& word = line.Word(first);
    if (word == "wave" || word == "hop") return ReadWave(line, first, timing);
    if (first + 1 < line.words.size() || word.find(':') != std::string::npos) return ReadKeys(line, first, timing);
    return [value = line.Number(word)](double) { return value; };
}
