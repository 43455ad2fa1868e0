// Measures how long it takes to pose 50 avatars and build their meshes, while they walk and while they are paused. For
// comparison, a plain loop only transforms the same vertices.
#include <benchmark/benchmark.h>

#include "bench/game/Allocations.h"
#include "engine/asset/Template.h"
#include "engine/device/Files.h"
#include "engine/scene/Engine.h"
#include "game/field/skeletons/SkeletonAnimation.h"
#include "game/field/skeletons/SkeletonDataAsset.h"

namespace {

using eParts = SkeletonRenderer::eParts;

constexpr float frameSeconds = 1 / 30.0f;

// Fifty dressed, walking avatars in an otherwise empty engine. Both the constructor and the
// destructor reset the whole engine, so two crowds must not exist at the same time.
struct Crowd {
    Crowd() {
        Engine::Reset();
        // The bundles must be open before the first asset is loaded from them, and the member
        // keeps them for as long as the crowd lives.
        for (const std::string& name : Files::List(CONTENT_PACKS)) bundles.push_back(Bundle::Open(CONTENT_PACKS, name));
        const Ref<SkeletonDataAsset> asset = Assets::Load<SkeletonDataAsset>("@sp_com01/people_front");
        // Blank texture pages will do, since nothing is drawn.
        kit2dSpriteCollectionData& sprites = *asset->spriteCollection;
        sprites.MaterialLink = eVtMaterialLinkType::Normal;
        for (size_t page = 0; page < sprites.MaterialInfo.size(); ++page)
            sprites.SetMaterial(int(page), Material::Make());
        VtCharColorTable* colors = Assets::Load<Template>("@Character/CharColorTable")->Copy().Get<VtCharColorTable>();

        for (int i = 0; i < 50; ++i) {
            // The node stays inactive until its asset, colors and skins are set, so the avatar
            // first becomes active fully dressed.
            Node& node = Node::CreateInactive("Avatar");
            SkeletonAnimation& avatar = node.Add<SkeletonAnimation>();
            avatar.skeletonDataAsset = asset;
            avatar.ColorTable = colors;
            avatar.SkeletonType = SkeletonRenderer::eSkeleton::Character;
            avatar.loop = true;
            avatar.SetInitSkin("body", false);
            // The remainders mix the outfits: hair alternates, and every third avatar wears
            // stripes. Avatar 0 has long hair and stripes, avatar 1 a bob and the picnic outfit.
            avatar.SetPartsSkin(eParts::hair, i % 2 ? "hair_bob" : "hair_long", false);
            avatar.SetPartsSkin(eParts::face, "face_calm", false);
            avatar.SetPartsSkin(eParts::clothes, i % 3 ? "outfit_picnic" : "outfit_stripes", false);
            avatar.SetPartsSkin(eParts::accessory1, "hat_cap", false);
            node.SetActive(true);
            // Shifts each avatar's start by 13 ms, up to about 0.64 s for the last one, so that
            // they are not all in the same pose.
            avatar.SetAnimationFrame("walk01", float(i) * 0.013f, 1);
            avatars.push_back(&avatar);
        }
        // Runs over three seconds of animation in advance, so that one-time work and the growth of
        // buffers stay out of the measurements.
        for (int i = 0; i < 100; ++i) Frame();
    }
    ~Crowd() {
        // The avatars go before the assets they use. The bundles are members, so they are released
        // only after both resets.
        Engine::Reset();
        Assets::Reset();
    }

    // Poses all avatars before building any mesh. The order matters for each avatar, whose mesh is
    // built from its latest pose.
    void Frame() {
        for (SkeletonAnimation* avatar : avatars) avatar->UpdateAnimation(frameSeconds);
        for (SkeletonAnimation* avatar : avatars) avatar->BuildMesh();
    }

    std::vector<std::shared_ptr<Bundle>> bundles;
    std::vector<SkeletonAnimation*> avatars;
};

// The plain loop for comparison. It transforms every vertex of the crowd's meshes by a bone's matrix.
struct PlainVertices {
    struct Matrix {
        float m00, m01, m10, m11, x, y;
    };
    struct Vertex {
        glm::vec2 local;
        // An index into the matrices of the whole crowd, not of one skeleton.
        uint32_t bone;
    };

    // Copies the crowd's pose and draw order as they are at this moment. Later frames of the crowd
    // don't change the copy, so the plain loop repeats the same work.
    explicit PlainVertices(const Crowd& crowd) {
        for (const SkeletonAnimation* avatar : crowd.avatars) {
            const VtSkel::Skeleton& skeleton = *avatar->GetSkeleton();
            for (const VtSkel::Slot* slot : skeleton.drawOrder) {
                const auto* quad = dynamic_cast<const VtSkel::RegionAttachment*>(slot->GetAttachment());
                if (!quad || slot->IsDot()) continue;
                // Here matrices holds only the bones of the earlier avatars, so its size is where
                // this avatar's bones will begin. If two avatars with 40 bones each came before,
                // bone 5 gets index 85. This is why the bones are added after the slots.
                const auto bone = uint32_t(matrices.size() + size_t(slot->bone - skeleton.bones.data()));
                // A quad has four corners, and each extra layer repeats them: two layers make 12
                // vertices. Corner i takes two numbers from offset, so i = 5 reads offset[2] and
                // offset[3].
                for (size_t i = 0; i < 4 * (1 + quad->layerRenderInfos.size()); ++i)
                    vertices.push_back({{quad->offset[i % 4 * 2], quad->offset[i % 4 * 2 + 1]}, bone});
            }
            for (const VtSkel::Bone& bone : skeleton.bones)
                matrices.push_back({bone.m00, bone.m01, bone.m10, bone.m11, bone.worldX, bone.worldY});
        }
        world.resize(vertices.size());
    }

    void Frame() {
        glm::vec3* out = world.data();
        for (const auto& [local, bone] : vertices) {
            const Matrix& by = matrices[bone];
            *out++ = {by.x + by.m00 * local.x + by.m01 * local.y, by.y + by.m10 * local.x + by.m11 * local.y, 0};
        }
        // Nothing reads the results, and without this the compiler could leave out the loop.
        benchmark::DoNotOptimize(out);
    }

    std::vector<Matrix> matrices;
    std::vector<Vertex> vertices;
    std::vector<glm::vec3> world;
};

// Seconds of processor time for a frame: the best of several runs.
template <class Work>
double Measure(Work& work) {
    // A run of 200 frames is long enough for the coarse steps of std::clock, and the best of 20
    // runs leaves out those that were disturbed.
    constexpr int frames = 200;
    double best = std::numeric_limits<double>::max();
    for (int run = 0; run < 20; ++run) {
        const std::clock_t start = std::clock();
        for (int i = 0; i < frames; ++i) work.Frame();
        best = std::min(best, double(std::clock() - start) / CLOCKS_PER_SEC / frames);
    }
    return best;
}

void AvatarsWalking(benchmark::State& state) {
    Crowd crowd;
    PlainVertices plain(crowd);
    for (auto _ : state) crowd.Frame();
    // Counts the allocations of all 4,000 frames that Measure runs, not those of one frame. The
    // crowd has warmed up by then, so a steady crowd should add none.
    const size_t before = allocations;
    const double seconds = Measure(crowd);
    const size_t allocated = allocations - before;
    state.counters["allocations"] = double(allocated);
    state.counters["vertices"] = double(plain.vertices.size());
    state.counters["times the plain loop"] = seconds / Measure(plain);
}
BENCHMARK(AvatarsWalking)->Unit(benchmark::kMicrosecond)->Iterations(5000);

void AvatarsPaused(benchmark::State& state) {
    Crowd crowd;
    // Has to be measured before the time scale is set to 0, as the same crowd is then paused and
    // compared with this value.
    const double walking = Measure(crowd);
    for (SkeletonAnimation* avatar : crowd.avatars) avatar->SetTimeScale(0);
    for (auto _ : state) crowd.Frame();
    state.counters["times walking"] = Measure(crowd) / walking;
}
BENCHMARK(AvatarsPaused)->Unit(benchmark::kMicrosecond)->Iterations(5000);

// Measures how long it takes to change an avatar's clothes or tool.
void AvatarDressing(benchmark::State& state) {
    Crowd crowd;
    for (auto _ : state) {
        // Only the first avatar is rebuilt. The other 49 are part of the crowd but take no time in
        // this loop.
        crowd.avatars[0]->Reset();
        crowd.avatars[0]->BuildMesh();
    }
}
BENCHMARK(AvatarDressing)->Unit(benchmark::kMicrosecond)->Iterations(500);

// Measures the reading of the skeleton's JSON, which happens when the asset is loaded.
void AvatarReading(benchmark::State& state) {
    Crowd crowd;
    SkeletonDataAsset& asset = *crowd.avatars[0]->skeletonDataAsset;
    for (auto _ : state) asset.ReadSkeletonJson();
    // Counts the whole JSON text once per iteration, so that the report shows a reading speed in
    // bytes per second.
    state.SetBytesProcessed(state.iterations() * int64_t(asset.skeletonJSON->content.size()));
}
BENCHMARK(AvatarReading)->Unit(benchmark::kMillisecond)->Iterations(10);

}  // namespace
