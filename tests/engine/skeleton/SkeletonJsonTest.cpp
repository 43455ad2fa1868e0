/*
 * Checks that the reader turns the figure's JSON into the right data, refuses damaged text with a
 * useful message, and accepts nothing that breaks later. Most damage is made by Changed, which
 * swaps one snippet of the figure. The random test sends its texts through PlaySkeleton, the same
 * path that the fuzzer uses. The last two tests work on data that has already been read: they link
 * damaged copies again, and add a skin that comes from a separate text.
 */
#include <gmock/gmock.h>

#include <random>

#include "engine/base/Log.h"
#include "SkeletonFixture.h"
#include "SkeletonFuzz.h"

using namespace VtSkel;
using namespace testing;

namespace {

std::string Changed(std::string_view from, std::string_view to) {
    std::string text(figureJson);
    // Replaces only the first match. If the snippet isn't in the figure, replace throws
    // out_of_range, so a case that no longer fits the figure fails instead of testing the
    // unchanged text.
    return text.replace(text.find(from), from.size(), to);
}

TEST(SkeletonJson, ReadsTheFigureWithItsLengthsScaled) {
    const auto data = ReadData(figureJson, 0.5f);
    ASSERT_FALSE(data->bInitException);
    const BoneData& body = *data->FindBone("body");
    // Only lengths are scaled: y goes from 5 to 2.5, while the rotation, the scale and the
    // skeleton's width stay as written.
    EXPECT_EQ(std::tie(body.y, body.rotation, body.scaleX, data->width), std::tuple(2.5f, 10, 2, 10));
    EXPECT_EQ(body.parent, data->FindBone("root"));
    EXPECT_EQ(data->FindIkConstraint("reach")->bendDirection, -1);
    EXPECT_EQ(data->FindSlot("face")->color, Color(1, 0, 0, 128 / 255.0f));
    EXPECT_THAT(data->GetAllSkinNames(), ElementsAre("default", "mask", "grin"));

    const Skin& skin = *data->defaultSkin;
    const auto& smile = static_cast<const RegionAttachment&>(*skin.GetAttachment(1, "smile"));
    // "smile" gives no size of its own. Corners at 8 with a scale of 0.5 mean that a region is 32
    // wide and high by default.
    EXPECT_THAT(smile.offset, ElementsAre(-8, -8, -8, 8, 8, 8, 8, -8));
    const auto& tail = static_cast<const SkinnedMeshAttachment&>(*skin.GetAttachment(2, "tail"));
    // For each vertex this holds the number of its bones and then their indices: one bone (0), two
    // bones (0 and 1), one bone (1).
    EXPECT_THAT(tail.bones, ElementsAre(1, 0, 2, 0, 1, 1, 1));
    // Each weight entry is x, y and weight. The position (1, 2) is scaled to (0.5, 1) and the
    // weight of 1 is not.
    EXPECT_THAT(std::span(tail.weights).first(3), ElementsAre(0.5f, 1, 1));
    // The slot "nowhere" doesn't exist, so its attachment is kept under the index -1.
    EXPECT_TRUE(skin.GetAttachment(-1, "lost"));
    EXPECT_EQ(data->FindAnimation("move")->duration, 1);
    EXPECT_EQ(data->FindAnimation("still")->duration, 0);

    // A type number that isn't known and a loader that returns null both leave the attachment out
    // without an error.
    for (const char* nothing : {R"("blink": {"type": "9"})", R"("blink": {"path": "absent"})"})
        EXPECT_FALSE(ReadData(Changed(R"("blink": {"x": 1})", nothing))->defaultSkin->GetAttachment(1, "blink"));
    // Types may also be written as numbers, and 2 stands for a mesh.
    EXPECT_EQ(ReadData(Changed(R"("mesh")", R"("2")"))->defaultSkin->GetAttachment(0, "cape")->type,
              AttachmentType::mesh);
}

// Each case breaks one rule. For example, a deform of 2 values at offset 5 would end at 7 in a
// mesh with 6 values. A draw order offset of 1 would move the tail from place 2 to 3, behind the
// last slot. In the final case the tail (2 - 2) and the face (1 - 1) both claim place 0.
TEST(SkeletonJson, RefusesDamagedFilesAndSaysWhy) {
    const struct {
        const char *from, *to, *message;
    } cases[] = {
        {"{", "[", "Invalid JSON."},
        {R"("hash")", R"("hush")", "Key not found: hash"},
        {R"("parent": "arm")", R"("parent": "tip")", "Parent bone not found: tip"},
        {R"(["arm", )", R"(["leg", )", "IK bone not found: leg"},
        {R"("target": "goal")", R"("target": "x")", "Target bone not found: x"},
        {R"("bone": "root")", R"("bone": "x")", "Slot bone not found: x"},
        {"ff000080", "fff", "Color hexidecimal length must be 8, recieved: fff"},
        {"ff000080", "ff0000zz", "Expected a colour"},
        {R"("mesh")", R"("Mesh")", "Invalid attachment type: Mesh"},
        {R"("attachment": [)", R"("look": [)", "Invalid timeline type for a slot: look (face)"},
        {R"({"body": {)", R"({"leg": {)", "Bone not found: leg"},
        {R"("rotate")", R"("turn")", "Invalid timeline type for a bone: turn (body)"},
        {R"({"cape": [)", R"({"coat": [)", "FFD attachment not found: coat"},
        {R"({"cape": [)", R"({"hit": [)", "not a mesh"},
        {R"("slot": "tail")", R"("slot": "x")", "Slot not found: x"},
        {R"("name": "step")", R"("name": "x")", "Event not found: x"},
        {R"("angle": 170)", R"("angle": "170")", "Expected a number"},
        {R"("angle": 170)", R"("angle": 1e99)", "Expected a number"},
        {"[0.25, 0, 0.75, 1]", "[0.25, 0]", "Expected a number"},
        {R"([{"time": 0.5, "x": true}])", "[]", "at least one frame"},
        {"[0, 1, 2]", "[0, 1, 3]", "Invalid triangles"},
        {"[0, 0, 4, 0, 0, 4]", "[0, 0, 4, 0]", "uvs do not match"},
        {"[1, 0, 1, 2,", "[1, 6, 1, 2,", "Invalid bone index"},
        {"[1, 0, 1, 2,", "[9, 0, 1, 2,", "Invalid bone count"},
        {R"("offset": 2)", R"("offset": 5)", "outside the mesh"},
        {R"("offset": -2)", R"("offset": 1)", "Invalid draw order offset"},
        {R"("offset": -2})", R"("offset": -2}, {"slot": "face", "offset": -1})", "Invalid draw order offset"},
    };
    for (const auto& [from, to, message] : cases)
        EXPECT_THAT([&] { ReadData(Changed(from, to)); }, ThrowsMessage<SkeletonException>(HasSubstr(message))) << to;
}

TEST(SkeletonJson, WhateverItAcceptsCanBePlayed) {
    // The test replaces numbers by other numbers, and names by other names. So most texts remain valid JSON.
    static constexpr const char* numbers[] = {"0", "-1", "1",   "2",     "3",     "0.5",
                                              "7", "-7", "1e9", "-3e38", "1e-40", "null"};
    std::vector<std::string> tokens, names;
    for (std::string_view rest = figureJson; !rest.empty(); rest.remove_prefix(tokens.back().size())) {
        // A string is taken up to its closing quote, which works because the figure has no escaped
        // quotes. For any other character that isn't part of a number the search gives 0, and the
        // maximum below makes it a token of one character.
        const size_t length = rest[0] == '"' ? rest.find('"', 1) + 1 : rest.find_first_not_of("-.0123456789");
        tokens.emplace_back(rest.substr(0, std::max<size_t>(length, 1)));
        if (rest[0] == '"') names.push_back(tokens.back());
    }
    // The fixed seed and the plain remainders give the same texts in every run, so a failure can
    // be repeated.
    std::mt19937 random(7);
    int played = 0;
    for (int round = 0; round < 4000; ++round) {
        std::vector<std::string> changed = tokens;
        // Makes one to four changes. Only a real change counts: a draw that hits punctuation, or a
        // name in two of three cases, is repeated.
        for (int left = 1 + round % 4; left > 0;) {
            std::string& token = changed[random() % changed.size()];
            if (std::isdigit(token.back()))
                token = numbers[random() % std::size(numbers)];
            else if (token[0] == '"' && random() % 3 == 0)
                token = names[random() % names.size()];
            else
                continue;
            --left;
        }
        std::string text;
        for (const std::string& token : changed) text += token;
        // Every 50th text is cut off at a random place, to test incomplete JSON as well.
        played += PlaySkeleton(round % 50 == 0 ? text.substr(0, random() % text.size()) : text);
    }
    // If nearly all texts were refused, or nearly all accepted, the test would say little about
    // the other half. These limits make it fail then.
    EXPECT_GT(played, 500);
    EXPECT_LT(played, 3500);
}

// Damages the names in data that is already linked, and links it again. A parent has to stand
// before its children: "tip" exists, but as bone 4 it comes after bone 2, which asks for it, and
// so it is refused.
TEST(SkeletonData, InitialisationLinksByNameAndMarksWhatCannotBePosed) {
    const struct {
        void (*damage)(SkeletonData&);
        const char* error;
    } cases[] = {
        {[](SkeletonData& data) { data.bones[5].parentName = "gone"; }, ""},
        {[](SkeletonData& data) { data.ikConstraints[0].targetName = "gone"; }, ""},
        {[](SkeletonData& data) { data.ikConstraints[0].targetName = ""; }, "IK target not found: reach"},
        {[](SkeletonData& data) { data.slots[0].boneName = "hips"; }, "Slot[cape] bone[hips] not found: "},
        {[](SkeletonData& data) { data.bones[2].parentName = "tip"; }, "Parent bone not found: tip"},
    };
    const auto original = ReadData(figureJson);
    for (const auto& [damage, error] : cases) {
        // Each case gets its own copy, so the damage doesn't add up.
        const auto data = original->Clone();
        damage(*data);
        data->Initialize(nullptr);
        EXPECT_EQ(data->initError, error);
        if (!data->bInitException) Skeleton(data).UpdateWorldTransform();
        // A copy shares its skins with the original, so a change to a skin would show in both.
        EXPECT_EQ(data->defaultSkin, original->defaultSkin);
    }
    // Linking the copies must not redirect the original's pointers, which have to point into its
    // own list of bones.
    EXPECT_EQ(original->bones[5].parent, &original->bones[0]);
}

// The split text brings a skin and deforms for two animations. The data has no animation "fly", so
// that part is only logged, while "rest" gains a timeline.
TEST(SkeletonData, ASplitSkinBringsItsDeformsAndTakesThemAway) {
    const auto data = ReadData(figureJson);
    PlainLoader loader;
    const SplitSkin split = SkeletonJson(loader).ReadSplitSkin(R"({
        "skins": {"cloak": {"cape": {"cape": {"name": "cloak", "type": "mesh", "vertices": [1, 1], "uvs": [0, 0], "triangles": []}}}},
        "animations": {"fly": {"ffd": {"cloak": {"cape": {"cape": [{"time": 0}]}}}},
                       "rest": {"ffd": {"cloak": {"cape": {"cape": [{"time": 0, "vertices": [2, 3]}]}}}}}})",
                                                               *data);
    std::vector<std::string> log;
    const LogReceiver receiver([&](const LogLine& line) { log.emplace_back(line.text); });
    data->AddSplitSkinDataByClone(loader, split, "capes/cloak");
    EXPECT_THAT(log, ElementsAre(HasSubstr("skinPath = capes/cloak, animationName = fly")));

    Skeleton skeleton(data);
    skeleton.AddSkin("cloak");
    data->FindAnimation("rest")->Apply(skeleton, -1, 0, false, nullptr);
    // The deform (2, 3) is added to the mesh's only vertex at (1, 1), so the slot holds finished
    // positions and not offsets.
    EXPECT_THAT(skeleton.slots[0].GetDeform(), ElementsAre(3, 4));

    data->ClearSplitInfo();
    EXPECT_FALSE(data->FindSkin("cloak"));
    // What remains is the translate timeline that "rest" had before.
    EXPECT_EQ(data->FindAnimation("rest")->timelines.size(), 1u);
    EXPECT_EQ(skeleton.slots[0].GetAttachment()->Name, "cloak");  // the skeleton still wears the removed skin
}

}  // namespace
