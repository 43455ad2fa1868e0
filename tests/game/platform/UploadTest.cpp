/*
 * Checks how photos are reduced in size: first the calculation of the new width and height, then
 * the routine that fills the smaller texture. The resizer needs Init before its routine is
 * started, and after Release it no longer reports success.
 */
#include "engine/gfx/Texture.h"
#include "game/platform/PlatformTest.h"
#include "game/platform/VtCloudUploadMgr.h"
#include "game/platform/VtResizeTextureThread.h"

using testing::ElementsAre;

namespace {

using UploadTest = PlatformTest;

TEST_F(UploadTest, PhotosAreBroughtToSize) {
    struct Case {
        int width, height, size, toWidth, toHeight;
    };
    // The longer side is brought to the limit and the other follows, rounded up: 500 * 512 / 3000
    // is 85.3 and becomes 86. A photo within the limit keeps its size.
    for (const Case& c : {Case{1024, 768, 512, 512, 384}, Case{768, 1024, 512, 384, 512}, Case{400, 300, 512, 400, 300},
                          Case{400, 300, 64, 64, 48}, Case{3000, 500, 512, 512, 86}}) {
        int width = 0, height = 0;
        EXPECT_EQ(VtCloudUploadMgr::GetResizeValue(c.width, c.height, c.size, c.size, width, height), c.width > c.size);
        EXPECT_EQ(std::pair(width, height), std::pair(c.toWidth, c.toHeight));
    }
}

TEST_F(UploadTest, EachPixelIsTheMeanOfThoseUnderIt) {
    Ref<Texture> source = Texture::Make(10, 10);
    std::vector<Color32> pixels;
    // Red is ten times the column and green ten times the row, so one list of expected values
    // serves both directions.
    for (int i = 0; i < 100; ++i) pixels.push_back({uint8_t(i % 10 * 10), uint8_t(i / 10 * 10), 7, 255});
    source->Write(0, 0, 10, 10, pixels);
    const auto resizer = VtResizeTextureThread::Make();
    EXPECT_FALSE(resizer->SaveResizedTexture_ToJPG(folder.path + "/none.jpg"));
    resizer->Init(source.Get(), 5, 5);
    const RoutineHandle resize = manager->Start(resizer->_ResizeTexture());
    ASSERT_TRUE(Until([&] { return !resize.IsRunning(); }));
    ASSERT_TRUE(resizer->isSuccess());
    std::vector<int> reds, greens;
    for (int i = 0; i < 5; ++i) {
        reds.push_back(resizer->resizedTexture()->Read()[size_t(i)].r);
        greens.push_back(resizer->resizedTexture()->Read()[size_t(i) * 5].g);
    }
    // The value 15 is the mean of columns 1 and 2 (10 and 20), and 35 that of columns 3 and 4. The
    // first pixel has the value of column 0 alone.
    EXPECT_THAT(reds, ElementsAre(0, 15, 35, 55, 75));
    EXPECT_EQ(greens, reds);
    resizer->Release();
    EXPECT_FALSE(resizer->isSuccess());
}

}  // namespace
