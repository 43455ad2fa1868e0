// A state machine of animations, in game time. Each layer is in one state, whose clips drive tweens. The layer
// changes its state through CrossFade, or when the conditions of one of the state's transitions hold.
//
//     Animator
//       layers
//         - name UI
//           states
//             - name Hide                   # the layer begins in its first state
//             - name ShowAction
//               clips
//                 - length 0.3
//                   tweens Box:ScaleTween   # a disabled tween, which doesn't run by itself
//               transitions
//                 - to Show
//                   exitTime 1
//             - name Show
#pragma once

#include "engine/ui/Tween.h"

struct AnimatorClip {
    float length = 1;             // seconds
    List<Ref<UITweener>> tweens;  // each goes from its start to its end in `length` seconds
    RECORD_TYPE(AnimatorClip)
};

struct AnimatorTransition {
    std::string to;
    // The transition waits until the Animator's parameter of this name has the value `equals`. If the name is empty,
    // only exitTime counts.
    std::string parameter;
    float equals = 1;
    float exitTime = 0;  // how much of the old state must be played first; 1 for all of it
    float duration = 0;  // seconds for which GetCurrentState still returns the old state
    RECORD_TYPE(AnimatorTransition)
};

struct AnimatorState {
    std::string name;
    List<AnimatorClip> clips;  // played together; the longest gives the state its length
    bool loops = false;
    List<AnimatorTransition> transitions;  // the layer takes the first one whose conditions are met
    RECORD_TYPE(AnimatorState)
};

struct AnimatorLayer {
    std::string name;
    List<AnimatorState> states;
    RECORD_TYPE(AnimatorLayer)
};

struct AnimatorStateInfo {
    int32_t fullPathHash = 0;  // of "Layer.State"; 0 for no state
    float normalizedTime = 0;  // 1 at the state's end; it goes on growing from there
};

class Animator final : public Component {
    CLASS_TYPE(Animator)

public:
    // The number that stands for a state such as "UI.Show".
    static constexpr int32_t StringToHash(std::string_view fullPath) {
        uint32_t hash = 2166136261u;
        for (char c : fullPath) hash = (hash ^ uint8_t(c)) * 16777619u;
        return int32_t(hash);
    }

    // Plays a state from its start, without blending. GetCurrentState returns the old state until `seconds` have
    // passed.
    void CrossFade(int32_t fullPathHash, float seconds, int layer = 0);
    AnimatorStateInfo GetCurrentState(int layer) const;
    // The state that a transition leads to. Its hash is 0 while there is no transition.
    AnimatorStateInfo GetNextState(int layer) const;
    // The clips of the current state, or of the next state during a transition.
    std::span<const AnimatorClip> GetClips(int layer) const;

    // A flag has the value 0 or 1. A parameter that was never set is 0.
    void SetParameter(const std::string& name, float value) { parameters[name] = {value, false}; }
    void SetTrigger(const std::string& name) { parameters[name] = {1, true}; }  // reset by the transition that uses it

    List<AnimatorLayer> layers;
    float speed = 1;
    float lookAtWeight = 0;  // how far a figure should turn its head; nothing reads it

protected:
    void OnFrame() override;
    void OnDisabled() override { progress.clear(); }  // puts each layer back into its first state

private:
    struct Playing {
        size_t state = 0;
        float time = 0;  // seconds
    };
    struct Progress {
        Playing current;
        std::optional<Playing> next;
        float transitionLeft = 0;
        const Playing& Shown() const { return next ? *next : current; }
    };
    struct Parameter {
        float value;
        bool isTrigger;
    };

    bool HasStates(int layer) const { return size_t(layer) < layers.size() && !layers[size_t(layer)].states.empty(); }
    Progress GetProgress(int layer) const {
        return size_t(layer) < progress.size() ? progress[size_t(layer)] : Progress();
    }
    AnimatorStateInfo Describe(int layer, const Playing& playing) const;
    void Advance(int layer, float seconds);
    bool TakeCondition(const AnimatorTransition& transition, float normalizedTime);
    void Pose(int layer);

    std::vector<Progress> progress;  // by layer
    std::map<std::string, Parameter> parameters;
};
