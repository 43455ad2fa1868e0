/*
 * Plays arbitrary text as a skeleton, for the fuzzer and for SkeletonJsonTest.cpp. Text that is
 * refused, or that can't be linked, ends early with false. Anything else is animated and drawn in
 * each skin, where a bad index aborts the process.
 */
#include "SkeletonFuzz.h"

#include "SkeletonFixture.h"

using namespace VtSkel;

namespace {

// Touches everything that a renderer would.
void Draw(Skeleton& skeleton) {
    skeleton.UpdateWorldTransform();
    for (const Slot* slot : skeleton.drawOrder) {
        const Attachment* attachment = slot->GetAttachment();
        if (!attachment) continue;
        std::vector<float> vertices(attachment->GetVertexCount() * 2);
        attachment->ComputeWorldVertices(*slot, vertices);
        // With 3 vertices there are 6 floats, so index 2 passes as 4 and index 3 aborts as 6. A
        // negative index becomes huge as size_t and aborts too.
        for (const int32_t index : attachment->GetTriangles())
            if (size_t(index) * 2 >= std::min(vertices.size(), attachment->uvs.size())) std::abort();
    }
}

}  // namespace

bool PlaySkeleton(std::string_view text) {
    std::shared_ptr<SkeletonData> data;
    try {
        data = ReadData(text);
    } catch (const SkeletonException&) {
        return false;
    }
    if (data->bInitException) return false;
    const auto mixes = std::make_shared<AnimationStateData>(data);
    mixes->defaultMix = 0.4f;
    Skeleton skeleton(data);
    AnimationState state(mixes);
    bool loop = false;
    for (const std::shared_ptr<Skin>& skin : data->skins) {
        // Skins pile up on the one skeleton, so deforms also meet meshes they weren't made for.
        skeleton.AddSkin(skin);
        loop = !loop;
        for (const std::shared_ptr<Animation>& animation : data->animations) {
            state.SetAnimation(0, animation, loop);
            state.ApplyFirst(skeleton);
            // The last step is a whole duration, so that the end or a loop's wrap is always
            // passed.
            for (const float delta : {0.0f, 0.3f, 0.3f, 0.3f, animation->duration}) {
                state.GetCashingTrackInfo(delta, 30);
                state.Update(delta);
                state.Apply(skeleton);
                Draw(skeleton);
            }
        }
    }
    return true;
}

// The fuzzer's entry point. Build with cmake -D FUZZ=ON -D SANITIZE=ON, and run fuzz_skeletons.
extern "C" int LLVMFuzzerTestOneInput(const uint8_t* data, size_t size) {
    PlaySkeleton({reinterpret_cast<const char*>(data), size});
    return 0;
}
