// Slow decoding runs on a worker while the frames go on.
#include <gtest/gtest.h>

#include <semaphore>

#include "engine/asset/Assets.h"
#include "engine/device/TempFolder.h"
#include "engine/scene/Engine.h"
#include "engine/scene/MainThread.h"

namespace {

// Starts at zero, so the worker waits in Decode until the test releases it.
std::binary_semaphore mayFinish(0);

std::any Decode(std::string_view content) {
    // Returns another text instead of waiting, because the main thread would block itself here.
    // The check of the content then fails.
    if (MainThread::IsHere()) return std::string("on the main thread");
    mayFinish.acquire();
    return std::string(content);
}

Ref<Asset> Make(const AssetFile& file) { return new DataAsset(std::any_cast<std::string>(file.decoded)); }

TEST(Decoding, AWorkerDecodesForARequestWhileOthersPass) {
    AssetKinds::Register(".slow", {.type = &DataAsset::type, .make = Make, .decode = Decode});
    const TempFolder folder;
    Files::Write(folder.path + "/bundle/page.slow", "decoded");
    Files::Write(folder.path + "/bundle/note.txt", "quick");
    const std::shared_ptr<Bundle> bundle = Bundle::OpenFolder(folder.path + "/bundle", "bundle");
    const std::shared_ptr<AssetRequest> slow = bundle->LoadLater("page"), quick = bundle->LoadLater("note");
    // The limit turns a request that doesn't finish into a failed test instead of an endless loop.
    for (int frame = 0; frame < 1000 && !quick->IsDone(); ++frame) Engine::Frame(0.01f);
    EXPECT_TRUE(quick->IsDone());
    EXPECT_FALSE(slow->IsDone());

    // Has to come before FinishNow, which waits for a worker that is still held by the semaphore.
    mayFinish.release();
    slow->FinishNow();
    ASSERT_TRUE(slow->Get<DataAsset>());
    EXPECT_EQ(slow->Get<DataAsset>()->content, "decoded");
    Assets::Reset();
}

}  // namespace
