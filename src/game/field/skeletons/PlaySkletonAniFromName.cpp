/*
 * Plays skeleton animations by name: one alone, one followed by another, or a sequence that ends
 * in the standing animation. Play starts each of them and returns its length, from which the
 * callers work out when the next one is due. OnFirstFrame must have found the SkeletonAnimation,
 * or requests do nothing.
 */
#include "game/field/skeletons/PlaySkletonAniFromName.h"

#include "engine/scene/Node.h"
#include "game/field/skeletons/SkeletonAnimation.h"

DESCRIBE(PlaySkletonAniFromName, Component, FIELD(isLoopTrue), FIELD(isLoopFalse), FIELD(hoorayAnimName),
         FIELD(runningAnimName), FIELD(running2AnimName), FIELD(smellingAnimName), FIELD(standAnimName),
         FIELD(totteringAnimName), FIELD(tottering2AnimName), FIELD(walkingAnimName))

void PlaySkletonAniFromName::OnFirstFrame() {
    Init();
    MyskeletonAni = Get<SkeletonAnimation>();
}

// This replaces names that were set before the first frame.
void PlaySkletonAniFromName::Init() {
    hoorayAnimName = "hooray";
    runningAnimName = "running";
    running2AnimName = "running2";
    smellingAnimName = "smelling";
    standAnimName = "stand01";
    totteringAnimName = "tottering";
    tottering2AnimName = "tottering2";
    walkingAnimName = "walk01";
}

void PlaySkletonAniFromName::setSkeletonAnim(const std::string& Animname, const std::string& NextAnimname) {
    // The next animation starts this much before the first one ends. After one of 1.5 seconds, it
    // starts at 1.1.
    constexpr float overlapSeconds = 0.4f;
    const std::optional<float> duration = Play(Animname, NextAnimname.empty());
    if (duration && !NextAnimname.empty()) Start(playNextAnim(*duration - overlapSeconds, NextAnimname));
}

// The name is passed by value, because the caller's string may be gone after the wait.
Routine PlaySkletonAniFromName::playNextAnim(float DelayTime, std::string Animname) {
    co_await Seconds(DelayTime);
    Play(Animname, true);
}

void PlaySkletonAniFromName::setSkeletonAnimReturnStand(const std::string& Animname, const std::string& NextAnimname) {
    if (MyskeletonAni) Start(playNextAnimreturnStand(Animname, NextAnimname));
}

Routine PlaySkletonAniFromName::playNextAnimreturnStand(std::string Animname, std::string NextAnimname) {
    // Sequences start only from standing, so a request during another sequence is ignored.
    if (MyskeletonAni->GetAnimationName() != standAnimName) co_return;
    // Although this loops, it is replaced after one pass. An unknown name has no length and causes
    // no wait.
    co_await Seconds(Play(Animname, true).value_or(0));
    if (!NextAnimname.empty()) co_await Seconds(Play(NextAnimname, false).value_or(0));
    Play(standAnimName, true);
}

std::optional<float> PlaySkletonAniFromName::Play(const std::string& name, bool loop) {
    if (!MyskeletonAni) return std::nullopt;
    MyskeletonAni->loop = loop;
    MyskeletonAni->SetAnimationName(name);
    const VtSkel::Skeleton* skeleton = MyskeletonAni->GetSkeleton();
    const auto animation = skeleton ? skeleton->data->FindAnimation(name) : nullptr;
    return animation ? std::optional(animation->duration) : std::nullopt;
}
