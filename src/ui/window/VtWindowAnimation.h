// Interfaces for windows that an animation component shows and hides. Most windows use tween players instead.
#pragma once

#include <cstdint>
#include <span>
#include <string_view>

#include "engine/ui/Animator.h"

// A change of state on one layer of an animation. endHash is the state that ends, and startHash the one that starts.
struct VtAnimChangeInfo {
    int32_t layerIndex = 0;
    int32_t endHash = 0;
    int32_t startHash = 0;
};

// The hash of an animation state's name, such as "UI.Show".
constexpr int32_t VtAnimStateHash(std::string_view name) { return Animator::StringToHash(name); }

// Plays animation states, and reports their changes to the VtAnimListener components on the same node.
class VtAnimPlayer {
public:
    virtual ~VtAnimPlayer() = default;
    // Whether the component is switched on and has states to play.
    virtual bool CanPlay() const = 0;
    // Registers states, so that the VtAnimPlayer stores their clips.
    virtual void RegisterHashes(std::span<const int32_t> hashes) = 0;
    // Plays a state from its start, without blending. See Animator::CrossFade for the meaning of `blendingTime`.
    virtual void CrossFade(int32_t hash, float blendingTime, int32_t layer) = 0;
};

class VtAnimListener {
public:
    virtual ~VtAnimListener() = default;
    virtual void OnAnimationEnd(const VtAnimChangeInfo& info) {}
    virtual void OnAnimationStart(const VtAnimChangeInfo& info) {}
};
