/*
 * Poses the figure from SkeletonFixture.h and compares the results with numbers that can be worked
 * out by hand from its JSON. The first tests set bones, skins or single animations directly. The
 * later ones play animations through an AnimationState, whose listeners in the fixture write each
 * start, end, round and event to one list, so that the order of the calls is checked too. Step
 * advances the time before it applies the pose, and then hands over and empties that list. The
 * last test needs no skeleton and only checks how an event's name and values are interpreted.
 */
#include <gmock/gmock.h>

#include "SkeletonFixture.h"

using namespace VtSkel;
using namespace testing;

namespace {

// Takes a pointer to a bone and allows an error of 0.01 on each axis, because the world positions
// come from float trigonometry.
MATCHER_P2(IsAt, x, y, "") {
    *result_listener << "is at " << arg->worldX << ", " << arg->worldY;
    return std::abs(arg->worldX - float(x)) < 1e-2f && std::abs(arg->worldY - float(y)) < 1e-2f;
}

struct Pose : Test {
    Pose() {
        state.Start.Add([this](AnimationState& from, int) { told.push_back("start " + from.ToString()); });
        state.End.Add([this](AnimationState& from, int) { told.push_back("end " + from.ToString()); });
        state.Complete.Add(
            [this](AnimationState&, int, int count) { told.push_back("round " + std::to_string(count)); });
        state.Event.Add(
            [this](AnimationState&, int, const VtSkel::Event& e) { told.push_back(std::to_string(e.Int)); });
    }
    void Show(const char* animation, float lastTime, float time) {
        // Keys that switch something act when they lie between lastTime and time, so a lastTime of
        // -1 includes a key at 0.
        data->FindAnimation(animation)->Apply(skeleton, lastTime, time, true, nullptr);
        skeleton.UpdateWorldTransform();
    }
    // Advances the animations and returns all events since the last step.
    std::vector<std::string> Step(float delta) {
        state.Update(delta);
        state.Apply(skeleton);
        // The list also holds what was told between two steps, such as the start that SetAnimation
        // reports at once.
        return std::exchange(told, {});
    }
    std::vector<float> VerticesOf(const char* slotName) {
        const Slot& slot = *skeleton.FindSlot(slotName);
        std::vector<float> vertices(slot.GetAttachment()->GetVertexCount() * 2);
        slot.GetAttachment()->ComputeWorldVertices(slot, vertices);
        return vertices;
    }
    std::string Face() { return face.GetAttachment() ? face.GetAttachment()->Name : "none"; }

    std::shared_ptr<SkeletonData> data = ReadData(figureJson);
    std::shared_ptr<AnimationStateData> mixes = std::make_shared<AnimationStateData>(data);
    // The order of these members matters: the skeleton needs the data, the state needs the mixes,
    // and the references below point into the skeleton.
    Skeleton skeleton{data};
    AnimationState state{mixes};
    Bone &root = skeleton.bones[0], &body = *skeleton.FindBone("body");
    Slot& face = *skeleton.FindSlot("face");
    std::vector<std::string> told;
};

TEST_F(Pose, BonesFollowTheirParentsAndTheSkeletonsFlips) {
    root.rotation = 90;
    root.scaleX = root.scaleY = 2;
    root.y = 1;
    skeleton.UpdateWorldTransform();
    // The body's offset (0, 5) is doubled to (0, 10), turned by 90 degrees to (-10, 0) and moved
    // up by the root's y of 1. The flips then negate the whole position, including the root's own
    // y.
    EXPECT_THAT(&body, IsAt(-10, 1));
    EXPECT_EQ(std::pair(body.worldRotation, body.worldScaleX), std::pair(100.0f, 4.0f));
    skeleton.flipX = skeleton.flipY = true;
    skeleton.UpdateWorldTransform();
    EXPECT_THAT(&body, IsAt(10, -1));
    skeleton.flipY = false;
    skeleton.UpdateWorldTransform();
    // With only one axis flipped the matrix mirrors, so this also checks that the inverse handles
    // a negative determinant.
    EXPECT_LT(glm::distance(*root.worldToLocal(root.localToWorld({3, 4})), glm::vec2(3, 4)), 1e-4f);
}

TEST_F(Pose, TwoBonesReachForTheirTarget) {
    IkConstraint& reach = *skeleton.FindIkConstraint("reach");
    const Bone *hand = skeleton.FindBone("hand"), *tip = skeleton.FindBone("tip");
    skeleton.UpdateWorldTransform();
    // The arm and the hand are each 10 long and the goal is at (10, 10), so they meet at a right
    // angle. The bend direction decides whether the joint is at (0, 10) or at (10, 0).
    EXPECT_THAT(tip, IsAt(10, 10));
    EXPECT_THAT(hand, IsAt(0, 10));
    reach.bendDirection = 1;
    skeleton.UpdateWorldTransform();
    EXPECT_THAT(hand, IsAt(10, 0));
    reach.target->x = 0;
    reach.target->y = -50;
    skeleton.UpdateWorldTransform();
    // The target is 50 away but the two bones only reach 20, so they stretch out straight towards
    // it.
    EXPECT_THAT(tip, IsAt(0, -20));
    reach.mix = 0;
    skeleton.UpdateWorldTransform();
    EXPECT_THAT(tip, IsAt(20, 0));

    reach.mix = 1;
    // A scale of 0 leaves the root's matrix without an inverse, so the target can't be expressed
    // in the root's space. The pose must still come out as finite numbers.
    root.scaleX = 0;
    skeleton.UpdateWorldTransform();
    EXPECT_THAT(tip, IsAt(0, 0));

    // The target is straight above the bone, at 90 degrees. Half-way there from the bone's own 10
    // degrees is 50.
    IkConstraint::apply(body, {body.worldX, body.worldY + 3}, 0.5f);
    EXPECT_NEAR(body.rotationIK, 50, 1e-3);
}

// Skins add up. "grin" has no tail, so the tail with a single vertex from "mask" stays on, and an
// unknown skin changes nothing. A name such as "blink", which only the default skin has, is still
// found there.
TEST_F(Pose, TheLastSkinPutOnWins) {
    skeleton.AddSkin("mask");
    EXPECT_TRUE(face.IsDot());
    skeleton.AddSkin("grin");
    skeleton.AddSkin("unknown");
    EXPECT_EQ(Face(), "grin");
    EXPECT_EQ(VerticesOf("tail").size(), 2u);
    skeleton.SetAttachment("face", "blink");
    EXPECT_EQ(Face(), "blink");
    EXPECT_THROW(skeleton.SetAttachment("face", "frown"), SkeletonException);
    // The setup pose names the attachment "smile", which is looked up in the skins again and gives
    // the one called "grin".
    skeleton.SetToSetupPose();
    EXPECT_EQ(Face(), "grin");
    skeleton.ClearSkin();
    EXPECT_EQ(Face(), "smile");
}

TEST_F(Pose, ValuesMoveBetweenTheirKeys) {
    Show("move", -1, 0.25f);
    // From 170 to -170 degrees the short way is 20 degrees, and a quarter of that is 5. The keys'
    // angles are added to the setup rotation of 10.
    EXPECT_NEAR(body.rotation, 10 + 175, 1e-3);  // the short way round
    EXPECT_NEAR(body.x, 18.2f, 0.5f);            // easing in
    // The key is stepped, so its 3 holds until the next key, multiplied by the setup scale of 2.
    EXPECT_EQ(body.scaleX, 6);
    EXPECT_EQ(face.color, Color(0.25f));
    EXPECT_EQ(std::pair(skeleton.ikConstraints[0].mix, skeleton.ikConstraints[0].bendDirection), std::pair(0.25f, 1));
    // The last scale key has no y, which counts as 0. So a mix of 0.5 moves scaleY half-way from 1 to 0.
    data->FindAnimation("move")->Mix(skeleton, 0, 5, false, nullptr, 0.5f);
    // The time 5 lies after the last key, whose x of 1 gives a scaleX of 2. Half-way from 6 to 2
    // is 4.
    EXPECT_EQ(std::pair(body.scaleX, body.scaleY), std::pair(4.0f, 0.5f));
    EXPECT_EQ(face.color, Color(0.625f));
}

TEST_F(Pose, SwitchesActWhenTheirKeysAreCrossed) {
    Show("move", -1, 0.1f);
    EXPECT_EQ(Face(), "smile");
    Show("move", 0.1f, 0.6f);
    EXPECT_EQ(Face(), "blink");
    EXPECT_TRUE(body.flipX && !body.flipY);
    // The offset of -2 moves the tail from place 2 to place 0, and the others keep their order
    // behind it.
    EXPECT_THAT(skeleton.drawOrder, ElementsAre(&skeleton.slots[2], &skeleton.slots[0], &face));
    // A change made by hand survives the next step, because no attachment key lies between 0.6 and
    // 0.7.
    skeleton.SetAttachment("face", "smile");
    Show("move", 0.6f, 0.7f);
    EXPECT_EQ(Face(), "smile");
    Show("move", 0.7f, 1.1f);  // beyond the animation's end
    EXPECT_EQ(Face(), "none");
    EXPECT_TRUE(body.flipY);
    Show("move", 0.1f, 0.95f);
    // The draw order key at 0.9 has no offsets, which brings back the setup order.
    EXPECT_EQ(skeleton.drawOrder[1], &face);
}

TEST_F(Pose, MeshesAreDeformedAndWeighted) {
    Show("move", -1, 0.5f);
    // At 0.5 the cape is half-way between its keys at 0.2 and 0.8. The second vertex goes from (4,
    // 0) towards (6, 6), so it is at (5, 3).
    EXPECT_THAT(VerticesOf("cape"), Pointwise(FloatEq(), {0, 0, 5, 3, 0, 4}));
    // The deform adds 7 to the x of the first vertex. The second hangs in equal parts on the root
    // at (0, 0) and the goal at (10, 10), which puts it at (5, 5).
    EXPECT_THAT(VerticesOf("tail"), ElementsAre(8, 2, 5, 5, 10, 10));
    Show("move", -1, 0.1f);
    // Before its first key at 0.2, the timeline restores the undeformed shape.
    EXPECT_THAT(VerticesOf("cape"), ElementsAre(0, 0, 4, 0, 0, 4));

    // The skin "mask" has another mesh named "tail". The animation's deform doesn't fit that mesh, and isn't applied.
    skeleton.AddSkin("mask");
    Show("move", -1, 0.5f);
    EXPECT_THAT(VerticesOf("tail"), ElementsAre(1, 1));
}

TEST_F(Pose, EveryEventFiresOnceInEachRound) {
    state.SetAnimation(0, "steps", true);
    EXPECT_THAT(Step(0), ElementsAre("start steps", "0"));
    EXPECT_THAT(Step(0.5f), ElementsAre("1", "2"));
    EXPECT_THAT(Step(0.25f), IsEmpty());
    // The time goes from 0.75 to 1.25. The round is told first, then the rest of the old round,
    // then the event at the start of the new one.
    EXPECT_THAT(Step(0.5f), ElementsAre("round 1", "3", "0"));
    EXPECT_THAT(Step(0.875f), ElementsAre("round 2", "1", "2", "3", "0"));
}

// Plays each animation twice. One player updates in every frame, while the patient one saves up
// the time until GetQuietTime has passed. Both must hear the same things in the same frames, and
// the patient one must need less than half as many updates.
TEST_F(Pose, NothingIsMissedByWaitingForAQuietTimeToPass) {
    for (const auto& [name, loops] : {std::pair("steps", true), {"steps", false}, {"rest", true}, {"still", false}}) {
        std::vector<std::string> heard[2];
        int updates[2] = {};
        for (const bool isPatient : {false, true}) {
            AnimationState playing{mixes};
            int frame = 0;
            const auto hear = [&](const std::string& what) {
                heard[isPatient].push_back(std::to_string(frame) + " " + what);
            };
            playing.Event.Add([&](AnimationState&, int, const VtSkel::Event& e) { hear(std::to_string(e.Int)); });
            playing.Complete.Add([&](AnimationState&, int, int) { hear("round"); });
            playing.End.Add([&](AnimationState&, int) { hear("end"); });
            playing.SetAnimation(0, name, loops);
            // A power of two, so that the saved-up time adds up without rounding and both players
            // reach exactly the same times.
            constexpr float step = 0.0625f;
            float putOff = 0;
            for (; frame < 100; ++frame) {
                putOff += step;
                if (isPatient && putOff < playing.GetQuietTime()) continue;
                playing.Update(std::exchange(putOff, 0));
                playing.Apply(skeleton, false);
                ++updates[isPatient];
            }
        }
        EXPECT_EQ(heard[0], heard[1]) << name;
        EXPECT_LT(updates[1], updates[0] / 2) << name;
    }
}

// While the figure is out of sight its time goes on but its pose stays. The first seen step must
// catch up with the switches passed in between, such as the "blink" key at 0.25 here.
TEST_F(Pose, AFigureComesBackIntoSightAsItIsByThen) {
    state.SetAnimation(0, "move", true);
    const auto at = [&](float delta, bool isSeen) {
        state.Update(delta);
        state.Apply(skeleton, isSeen);
        return Face();
    };
    EXPECT_EQ(at(0.1f, true), "smile");
    EXPECT_EQ(at(0.3f, false), "smile");
    EXPECT_EQ(at(0.1f, true), "blink");
    at(1.4f, false);  // nearly to the end of the next loop
    // The time is now 1.95, which is 0.95 in the second loop, after the keys that remove the face
    // and flip the body.
    EXPECT_EQ(at(0.05f, true), "none");
    EXPECT_TRUE(body.flipX && body.flipY);

    // An animation that doesn't loop stays at its end.
    skeleton.SetToSetupPose();
    state.SetAnimation(0, "move", false);
    at(0.1f, true);
    EXPECT_EQ(at(0.8f, false), "smile");
    // An animation that ends out of sight still leaves its final pose on the skeleton.
    EXPECT_EQ(at(0.8f, false), "none");
    EXPECT_EQ(body.scaleX, 2);
}

TEST_F(Pose, AnEntryThatPlaysOnceCompletesAndEnds) {
    EXPECT_FALSE(state.SetAnimation(0, "unknown", false));
    state.SetAnimation(0, "still", false);
    // The animation has no keys and a length of 0, so it completes in its first step. It stays on
    // the track until the step after that.
    EXPECT_THAT(Step(0.1f), ElementsAre("start still", "round 1"));
    EXPECT_EQ(state.GetMaxEndTime(), 0);
    EXPECT_THAT(Step(0.1f), ElementsAre("end still"));
    EXPECT_EQ(state.GetMaxEndTime(), -1);
}

TEST_F(Pose, AnEntryThatWaitsForItsSuccessorFiresNoEventAgain) {
    state.SetAnimation(0, "steps", false);
    state.AddAnimation(0, "rest", false, 5);
    EXPECT_THAT(Step(1.5f), ElementsAre("start steps", "round 1", "0", "1", "2", "3"));
    // "steps" has run past its end but stays current until the delay of 5 is over, so its old
    // events must not be told again.
    EXPECT_THAT(Step(0.5f), IsEmpty());
}

TEST_F(Pose, QueuedEntriesFadeIn) {
    mixes->SetMix("rest", "steps", 0.5f);
    state.AddAnimation(0, "rest", false, 0);
    const std::weak_ptr<TrackEntry> first = state.GetCurrent(0);
    // With a delay of 0 the next entry starts early enough to fade: the 2 seconds of "rest" less
    // the mix of 0.5.
    EXPECT_EQ(state.AddAnimation(0, "steps", true, 0)->delay, 1.5f);
    // An entry added to an empty track becomes current at once, without a start event.
    EXPECT_THAT(Step(1.5f), IsEmpty());
    EXPECT_THAT(Step(0.1f), ElementsAre("end rest", "start steps", "0"));
    Step(0.125f);
    // The fade has run for 0.125 of its 0.5 seconds, a quarter of the way from x 0 to 8. The step
    // in which it began doesn't count.
    EXPECT_EQ(root.x, 2);

    // The fade from "rest" to "steps" is less than half finished, so the fade to "move" begins at "rest", not at
    // "steps".
    mixes->defaultMix = 1;
    EXPECT_EQ(state.SetAnimation(0, "move", true)->previous, first.lock());
    Step(1);
    // The finished fade drops the last reference to the entry it came from.
    EXPECT_TRUE(first.expired());
}

// The entry's own listener runs before the state's, so "end steps" and "start still" come before
// "1". The remaining events of the replaced entry are still told, so that entry has to outlive the
// call that cleared its track.
TEST_F(Pose, ListenersMayReplaceWhatIsPlaying) {
    state.SetAnimation(0, "steps", false)->Event.Add([&](AnimationState&, int, const VtSkel::Event& e) {
        if (e.Int != 1) return;
        state.ClearTracks();
        state.SetAnimation(0, "still", false)->Complete.Add([&](AnimationState&, int, int) {
            state.SetAnimation(0, "rest", false);
        });
        state.Apply(skeleton);
    });
    EXPECT_THAT(Step(0.6f), ElementsAre("start steps", "0", "end steps", "start still", "1", "2"));
    // Moves the entry back before its end at 0, so that the next step completes it and its
    // listener starts "rest".
    state.GetCurrent(0)->lastTime = -1;
    Step(0.1f);
    EXPECT_EQ(state.ToString(), "rest");
}

TEST_F(Pose, ALoopRunsAtItsPaceAfterDays) {
    // At this size, neighbouring floats are 0.125 seconds apart. A frame of 1/60 second simply
    // added to such a time would be rounded away, and the animation would stand still.
    state.SetAnimation(0, "move", true)->time = 20 * 86'400;
    Step(0);
    for (int frame = 0; frame < 30; ++frame) Step(1 / 60.0f);
    EXPECT_NEAR(body.rotation, 10 + 180, 0.1f);
}

TEST_F(Pose, TheCacheLearnsTheNextFrameOfASingleTrack) {
    state.SetAnimation(0, "rest", true)->time = 1.75f;
    const std::optional<CashingTrackInfo> info = state.GetCashingTrackInfo(0.75f, 30);
    // 1.75 + 0.75 is 2.5 seconds, or 0.5 in a loop of 2 seconds, which is frame 15 at 30 frames a
    // second. The end frame is 2 * 30 + 1.
    EXPECT_EQ(std::pair(info->trackFrame, info->trackEndFrame), std::pair(15, 61));
    state.SetAnimation(1, "rest", true);
    state.ClearTrack(1);
    // Once a second track has been used there is no answer, even after that track is cleared.
    EXPECT_FALSE(state.GetCashingTrackInfo(0, 30));
}

// The start of the name selects what an event does, and upper and lower case matter. For the
// "eff_" and "sfx_" names an int of 0 adds and 1 removes. In "eff_Spark|x" the part from the bar
// on is left out of the effect's name.
TEST(SkeletonEvent, NamesAndValuesSayWhatToDo) {
    const std::pair<EventData, const char*> cases[] = {
        {{"eff_Spark|x", 0, 1.7f, "hand|2|1"}, "eff_ [Add] [eff_Spark] [25hand] [Bone hand] [FollowPos] [UseRot]"},
        {{"eff_Spark", 1, 2, "tool|1"}, "eff_ [Remove] [eff_Spark] [6tool] [Slot tool] [UsePos]"},
        {{"sfx_step", 0, 0, "hand|2"}, "sfx_ [Add] [sfx_step] [0]"},
        {{"sui_Panel|Hello", 1}, "sui_ [Remove] [sui_Panel] [sui_Panel|Hello]"},
        {{"startfishing"}, "startfishing"},
        {{"Eff_Spark"}, "None"},
    };
    for (const auto& [data, expected] : cases) {
        VtSkel::Event event(data);
        event.InitEventInfo();
        EXPECT_EQ(event.GetInspectorString(), expected);
        // Of these cases, only "sui_Panel|Hello" puts the text after the bar here. The "x" of the
        // first case doesn't arrive.
        EXPECT_EQ(event.CustomString0, data.name.starts_with("sui_") ? "Hello" : "");
    }
}

}  // namespace
