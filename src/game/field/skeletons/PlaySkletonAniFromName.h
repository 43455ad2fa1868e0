// Plays short sequences of named animations on the SkeletonAnimation of its object.
#pragma once

#include "engine/scene/Component.h"

class SkeletonAnimation;

class PlaySkletonAniFromName final : public Component {
    CLASS_TYPE(PlaySkletonAniFromName)

public:
    // Sets the animation names to their defaults.
    void Init();
    // Loops Animname. If there is a NextAnimname, plays Animname only once, and then loops NextAnimname.
    void setSkeletonAnim(const std::string& Animname, const std::string& NextAnimname);
    // Plays Animname, NextAnimname (if any) and then standAnimName. Does nothing unless standAnimName is playing now.
    void setSkeletonAnimReturnStand(const std::string& Animname, const std::string& NextAnimname);

    // After Init has set the names, nothing changes these members.
    bool isLoopTrue = true, isLoopFalse = false;
    std::string hoorayAnimName, runningAnimName, running2AnimName, smellingAnimName, standAnimName, totteringAnimName,
        tottering2AnimName, walkingAnimName;

protected:
    void OnFirstFrame() override;

private:
    Routine playNextAnim(float DelayTime, std::string Animname);
    Routine playNextAnimreturnStand(std::string Animname, std::string NextAnimname);
    // Plays an animation. Returns its duration, or nullopt if the skeleton has no such animation.
    std::optional<float> Play(const std::string& name, bool loop);

    Ref<SkeletonAnimation> MyskeletonAni;
};
