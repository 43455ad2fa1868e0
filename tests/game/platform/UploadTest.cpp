#include "engine/device/Http.h"
#include "engine/gfx/Texture.h"
#include "game/platform/PlatformTest.h"
#include "game/platform/VtCloudUploadMgr.h"
#include "game/platform/VtResizeTextureThread.h"
#include "generated/net/session.h"

using testing::ElementsAre;

namespace {

class UploadTest : public PlatformTest {
protected:
    void SetUp() override {
        PlatformTest::SetUp();
        notBuilt.On("VtRequest::_GetImageUploadUrl", [this] { GiveAddresses(); });
        Note("VtRequest::_SetProfileUrl", "photo");
        Note("VtRequest::_SetGuildProfileUrl", "guild");
    }
    void GiveAddresses() {
        if (!hasAddress) return;
        VtCloudUploadMgr::Get()->UploadUrl = address.empty() ? server->images.AddressOf(name) : address;
        VtCloudUploadMgr::Get()->UploadThumbUrl = server->images.AddressOf("photo_thumb.png");
    }
    std::string Upload(Texture& photo, int32_t index) {
        VtCloudUploadMgr& uploads = *VtCloudUploadMgr::Get();
        const RoutineHandle upload = uploads.Start(uploads.PostProfileImageHttpPut(Ref(photo), index, true));
        EXPECT_TRUE(Until([&] { return !upload.IsRunning(); }));
        Settle();
        return Told();
    }
    bool hasAddress = true;
    std::string address, name = "photo.png";
};

TEST_F(UploadTest, PhotosAreBroughtToSize) {
    struct Case {
        int width, height, size, toWidth, toHeight;
    };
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
    EXPECT_THAT(reds, ElementsAre(0, 15, 35, 55, 75));
    EXPECT_EQ(greens, reds);
    resizer->Release();
    EXPECT_FALSE(resizer->isSuccess());
}

TEST_F(UploadTest, OnlyWhatHasArrivedIsMadeKnown) {
    Login();
    Ref<Texture> photo = Texture::Make(600, 300);
    EXPECT_EQ(Upload(*photo, 2), "photo ");
    const HttpRequest sent = HttpRequest::Get(server->images.AddressOf(name));
    sent.Wait();
    Ref<Texture> arrived = Texture::Decode(sent.Body());
    ASSERT_TRUE(arrived);
    EXPECT_EQ(arrived->GetWidth(), 512);
    EXPECT_EQ(Upload(*photo, VtCloudUploadMgr::GuildMark), "guild ");

    address = server->images.Address();
    address.resize(address.find('/', 8));
    EXPECT_EQ(Upload(*photo, 1), "") << "a refused picture";
    address = "http://192.0.2.1/photo.png";
    EXPECT_EQ(Upload(*photo, 1), "") << "an address that isn't secure";
    hasAddress = false;
    EXPECT_EQ(Upload(*photo, 1), "");
}

}  // namespace
