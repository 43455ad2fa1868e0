/*
 * Tweens are moved on by frames of chosen length, and the position they reach is compared with the
 * value worked out by hand. The fixture starts a manual clock, resets the engine and begins a
 * one-second move from 0 to 10 in x, so a quarter of a second is worth 2.5. Frame runs one engine
 * frame and returns the node's x, and `finished` counts how often the end was reported.
 */
#include <gtest/gtest.h>

#include "engine/scene/Clock.h"
#include "engine/scene/Engine.h"
#include "engine/ui/MoveTween.h"
#include "engine/ui/Tween.h"

class TweenTest : public testing::Test {
protected:
    void SetUp() override {
        Clock::Manual::Begin();
        Engine::Reset();
        tween = &UITweener::Begin<PositionTween>(Node::Create("moved"), 1);
        tween->to = {10, 0, 0};
        tween->onFinished.Add([this] { ++finished; });
    }
    void TearDown() override { Engine::Reset(); }
    float Frame(float seconds) {
        Engine::Frame(seconds);
        return tween->GetNode().GetLocalPosition().x;
    }
    PositionTween* tween = nullptr;
    int finished = 0;
};

TEST_F(TweenTest, OnceEndsAndTellsOnce) {
    Clock::SetTimeScale(0);  // this tween runs on real time
    // The first frame only starts the tween, and its time does not count. That is why x is 2.5 and
    // not 5 after the second.
    EXPECT_FLOAT_EQ(Frame(0.25f), 0);
    EXPECT_FLOAT_EQ(Frame(0.25f), 2.5f);
    EXPECT_FLOAT_EQ(Frame(5), 10);
    EXPECT_EQ(finished, 1);
    EXPECT_FALSE(tween->IsEnabled());
    tween->PlayReverseWithReset();
    // A restarted tween counts its first frame at once: 10 - 2.5 = 7.5.
    EXPECT_FLOAT_EQ(Frame(0.25f), 7.5f);
    tween->PlayForward();
    EXPECT_FLOAT_EQ(Frame(0.1f), tween->GetFactor() * 10);
    EXPECT_TRUE(tween->IsForward());
    // Sampling the end by hand is not reported as finishing.
    tween->Sample(1, true);
    EXPECT_EQ(finished, 1);
}

TEST_F(TweenTest, LoopsGoRoundAndPingPongGoesBack) {
    tween->style = TweenStyle::Loop;
    // Uses up the starting frame, so that the times below count in full.
    Frame(0);
    // 1.25 wraps to 0.25.
    EXPECT_FLOAT_EQ(Frame(1.25f), 2.5f);
    tween->style = TweenStyle::PingPong;
    // 0.25 + 1 = 1.25 is mirrored at the end to 0.75, and half a second further back is 0.25.
    EXPECT_FLOAT_EQ(Frame(1), 7.5f);
    EXPECT_FLOAT_EQ(Frame(0.5f), 2.5f);
    EXPECT_EQ(finished, 0);
}

TEST(Curve, PassesThroughItsKeysAndKeepsToItsSlopes) {
    Curve curve = Curve::Linear();
    for (float t : {-1.0f, 0.0f, 0.3f, 1.0f, 2.0f}) EXPECT_NEAR(curve.At(t), std::clamp(t, 0.0f, 1.0f), 1e-6f);
    // The slopes at the keys are flat, so halfway between two keys the value is their mean: 2
    // between 0 and 4, and again between 4 and 0.
    Curve hill{{{0, 0, 0, 0}, {1, 4, 0, 0}, {3, 0, 0, 0}}};
    EXPECT_FLOAT_EQ(hill.At(0.5f), 2);
    EXPECT_FLOAT_EQ(hill.At(2), 2);
}

TEST_F(TweenTest, AMoveCanBeStoppedFromItsOwnStep) {
    for (const float wall : {100.0f, 9.0f, 5.0f}) {
        Node& camera = Node::Create("Camera");
        bool isComplete = false;
        const auto stopAtWall = [&] {
            if (camera.GetPosition().x > wall) MoveTween::StopAll();
        };
        MoveTween::Begin(camera, {10, 0, 0}, 1, TweenMethod::EaseOutQuad, stopAtWall, [&] { isComplete = true; });
        Frame(0.5f);
        // EaseOutQuad at half time gives 1 - 0.5 * 0.5 = 0.75 of the way.
        EXPECT_FLOAT_EQ(camera.GetPosition().x, 7.5f);
        Frame(0.6f);
        EXPECT_FLOAT_EQ(camera.GetPosition().x, wall < 7.5f ? 7.5f : 10);
        // With the wall at 9 the last step reaches 10 and stops the move there, so completion is
        // not reported even though the camera has arrived.
        EXPECT_EQ(isComplete, wall > 10);
    }
    EXPECT_EQ(finished, 1);  // MoveTween::StopAll leaves the interface's tweens alone
}
