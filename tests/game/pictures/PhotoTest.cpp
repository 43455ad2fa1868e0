// Tests how the player chooses a picture on the device, crops it and uploads it to the profile.
#include <turbojpeg.h>

#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/tasks/VtTask.h"
#include "engine/gfx/Texture.h"
#include "engine/ui/Picture.h"
#include "game/edit/CDEditMode.h"
#include "game/field/sprites/VtKit2dMaterialMgr.h"
#include "game/GameTest.h"
#include "game/pictures/CropRules.h"
#include "game/pictures/PictureFiles.h"
#include "game/pictures/VtUIUrlImageLoader.h"
#include "game/pictures/VtUIWindowPopupImageCrop.h"
#include "game/pictures/VtUIWindowPopupPhotoPreview.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/social/profile/CDPopupProfile.h"
#include "game/social/profile/VtRequestProfile.h"
#include "game/startup/VtGlobalGameStatusMgr.h"
#include "generated/enums/eVtLock.h"
#include "generated/net/player.h"
#include "generated/net/profile.h"
#include "generated/net/session.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/window/VtUIMode.h"

namespace {

using glm::ivec2;

// The tests cover a photo's whole way: decoding the file from the device, sizing and cropping it,
// uploading it to the image server and announcing it to the game server, which stores its address
// in one of five slots. Preview() gives access to the window that starts uploads, and
// PhotoAtServer() shows what the game server has stored. Uploads run on after the call, so the
// tests wait with Until or Settle before they look. The failure tests break one step at a time and
// check that the old photo is still there.
class PhotoTest : public GameTest {
protected:
    static VtUIWindowPopupPhotoPreview& Preview() { return *VtUIMode::WindowPhotoPreview(); }
    // Slots count from 1 to 5 and the array from 0, so slot 5 reads photos[4]. Any other slot
    // would reach outside the array.
    const Text& PhotoAtServer(int32_t slot) {
        const UserProfile& profile = *Player().info->profile;
        const std::array photos = {&profile.profile1Url, &profile.profile2Url, &profile.profile3Url,
                                   &profile.profile4Url, &profile.profile5Url};
        return *photos[size_t(slot - 1)];
    }
};

TEST_F(PhotoTest, APictureAlwaysCoversItsFrame) {
    const ivec2 frame{512, 512};
    // Small pictures are enlarged, 1000 by 700 stays, and 4000 by 3000 is halved. The strip has to
    // grow from 300 to the frame's height of 512, even though its width then reaches 6809.
    for (const auto& [picture, size] : {std::pair(ivec2{300, 200}, ivec2{980, 653}),
                                        {ivec2{1000, 700}, ivec2{1000, 700}},
                                        {ivec2{4000, 3000}, ivec2{2048, 1536}},
                                        {ivec2{4000, 300}, ivec2{6809, 512}},
                                        {ivec2{1, 1}, ivec2{1023, 1023}}})
        EXPECT_EQ(CropRules::GetStartSize(picture, frame), size) << picture.x << " x " << picture.y;
    // The longer side may grow to 4096 and the other follows: 4096 / 1.5 gives 2730. A picture
    // that is larger already keeps its size as the limit.
    EXPECT_EQ(CropRules::GetMaxSize({300, 200}), ivec2(4096, 2730));
    EXPECT_EQ(CropRules::GetMaxSize({200, 400}), ivec2(2048, 4096));
    EXPECT_EQ(CropRules::GetMaxSize({5000, 3000}), ivec2(5000, 3000));
    // 600 - 88 is exactly the frame's 512 and is refused, while 513 is accepted. At the other end,
    // 600 + 3500 would exceed 4096.
    EXPECT_EQ(CropRules::Zoom({600, 600}, 1, -88, frame, {4096, 4096}), std::nullopt);
    EXPECT_EQ(CropRules::Zoom({600, 600}, 1, -87, frame, {4096, 4096}), ivec2(513, 513));
    EXPECT_EQ(CropRules::Zoom({600, 600}, 1, 3500, frame, {4096, 4096}), std::nullopt);
    ivec2 zoomed{900, 600};
    // Three steps in and three out must end at the exact starting size, so rounding may not add
    // up. A refused step becomes 0 by 0 and would fail the check.
    for (const float amount : {1.4f, 1.4f, 1.4f, -1.4f, -1.4f, -1.4f})
        zoomed = CropRules::Zoom(zoomed, 1.5f, amount, frame, {4096, 4096}).value_or(ivec2());
    EXPECT_EQ(zoomed, ivec2(900, 600));
    // The picture may move by half of what it is larger than the frame: (1000 - 512) / 2 is 244,
    // so 900 is cut to that. Vertically the limit is 94, and -20 stays.
    EXPECT_EQ(CropRules::KeepWithin({900, -20}, {1000, 700}, {0, 0}, frame), glm::vec2(244, -20));
}

TEST_F(PhotoTest, ATurnedPictureStillCoversItsFrame) {
    Start();
    VtUIWindowPopupImageCrop& crop = *VtUIMode::WindowImageCrop();
    crop.ShowImageCrop("", Texture::Make(1024, 512, PixelFormat::Rgb));
    // Turned, the picture stands upright, so the diagonal drag can move it only vertically.
    Play("until Profile_ImageCrop/Turn\ntap Profile_ImageCrop/Turn\ndrag at:360,640 at:50,300");
    const glm::vec3 place = crop.image_RenderCropType->GetNode().GetPosition();
    EXPECT_NEAR(place.x, 0, 0.01f) << "it is as wide as the frame";
    EXPECT_GT(place.y, 0.1f);
}

TEST_F(PhotoTest, PhotosStandUpright) {
    const Ref<Texture> photo = Texture::Make(32, 16, PixelFormat::Rgb);  // white on its left, black on its right
    photo->Write(0, 0, 16, 16, std::vector(256, Color32(255, 255, 255)));
    // Orientations 5 to 8 swap width and height. The rows of the bitmap count from the bottom, so
    // with orientation 6, where the white half is on top, the bright pixel lies in row 28 of 32.
    for (const auto& [orientation, size, brightPixel] : {std::tuple('\1', ivec2{32, 16}, ivec2{4, 8}),
                                                         {'\2', ivec2{32, 16}, ivec2{28, 8}},
                                                         {'\3', ivec2{32, 16}, ivec2{28, 8}},
                                                         {'\4', ivec2{32, 16}, ivec2{4, 8}},
                                                         {'\5', ivec2{16, 32}, ivec2{8, 28}},
                                                         {'\6', ivec2{16, 32}, ivec2{8, 28}},
                                                         {'\7', ivec2{16, 32}, ivec2{8, 4}},
                                                         {'\x8', ivec2{16, 32}, ivec2{8, 4}}}) {
        std::string file = photo->EncodeJpeg(90);
        // An EXIF segment that holds only the orientation.
        file.insert(2, std::string("\xFF\xE1\0\x22"
                                   "Exif\0\0MM\0*\0\0\0\x8\0\1\1\x12\0\3\0\0\0\1\0",
                                   29) +
                           orientation + std::string(6, '\0'));
        const std::optional<Bitmap> shown = PictureFiles::DecodePhoto(file);
        ASSERT_TRUE(shown);
        EXPECT_EQ(ivec2(shown->width, shown->height), size);
        // Each pixel takes three bytes. JPEG doesn't keep exact values, so white only has to be
        // above 200.
        EXPECT_GT(shown->levels[0][size_t(brightPixel.y * size.x + brightPixel.x) * 3], 200) << int(orientation);
    }
}

TEST_F(PhotoTest, AHugePhotoIsReduced) {
    const std::string file = Texture::Make(8192, 8192, PixelFormat::Alpha)->EncodeJpeg(1);
    const std::optional<Bitmap> photo = PictureFiles::DecodePhoto(file);
    ASSERT_TRUE(photo);
    EXPECT_EQ(ivec2(photo->width, photo->height), ivec2(4096, 4096));
    // Decode refuses the size that DecodePhoto reduces, so photos from the device need the latter.
    EXPECT_FALSE(PictureFiles::Decode(file));
}

TEST_F(PhotoTest, ALongPanoramaIsReduced) {
    const std::vector<uint8_t> pixels(9000 * 16, 90);
    // The deleter releases the compressor also when ASSERT_TRUE leaves the test early.
    const std::unique_ptr<void, decltype(&tjDestroy)> writer(tjInitCompress(), tjDestroy);
    unsigned char* bytes = nullptr;
    unsigned long length = 0;
    tjCompress2(writer.get(), pixels.data(), 9000, 0, 16, TJPF_GRAY, &bytes, &length, TJSAMP_GRAY, 75, 0);
    const std::optional<Bitmap> photo = PictureFiles::DecodePhoto({reinterpret_cast<const char*>(bytes), length});
    // The library allocated this buffer, because bytes was null, so tjFree must release it, and
    // only after the photo has been decoded from it.
    tjFree(bytes);
    ASSERT_TRUE(photo);
    // Both sides are halved. The width stays above 4096, the size to which the square photo was
    // reduced.
    EXPECT_EQ(ivec2(photo->width, photo->height), ivec2(4500, 8));
}

// A scan of a progressive JPEG can be tiny in the file, but still takes as long to decode as the whole picture.
TEST_F(PhotoTest, AJpegOfCountlessScansIsRefused) {
    const std::vector<uint8_t> pixels(64 * 64 * 3, 90);
    const std::unique_ptr<void, decltype(&tjDestroy)> writer(tjInitCompress(), tjDestroy);
    unsigned char* bytes = nullptr;
    unsigned long length = 0;
    tjCompress2(writer.get(), pixels.data(), 64, 0, 64, TJPF_RGB, &bytes, &length, TJSAMP_444, 75, TJFLAG_PROGRESSIVE);
    const std::string file(reinterpret_cast<char*>(bytes), length);
    tjFree(bytes);
    // The last two bytes are the marker that ends the file, and FF DA begins a scan. What lies
    // between is the last scan, which is repeated 600 times before the end marker is put back.
    const size_t end = file.size() - 2, lastScan = file.rfind("\xFF\xDA");
    std::string endless = file.substr(0, end);
    for (int i = 0; i < 600; ++i) endless.append(file, lastScan, end - lastScan);
    endless.append(file, end);
    // The file with its own scans can be read, so the refusal below is due to their number.
    EXPECT_TRUE(PictureFiles::Decode(file));
    EXPECT_FALSE(PictureFiles::Decode(endless));
}

TEST_F(PhotoTest, AnUnreadablePictureIsRefusedWithAMessage) {
    Start();
    std::string huge = Texture::Make(8, 8, PixelFormat::Rgb)->EncodeJpeg(75);
    // Height and width, two bytes each, follow the marker, the length and the precision: 2 + 2 + 1
    // is 5. FD E8 is 65,000.
    huge.replace(huge.find("\xFF\xC0") + 5, 4, "\xFD\xE8\xFD\xE8");  // the header now claims 65,000 by 65,000 pixels
    const std::string whole = Texture::Make(640, 640, PixelFormat::Rgb)->EncodeJpeg(75);
    const std::string truncated = whole.substr(0, whole.size() / 2);
    // The files fail at different points: nothing at all, a bare signature, another format, an
    // impossible size, and data that stops halfway.
    for (const std::string& file :
         {std::string(), std::string("\x89PNG\r\n"), std::string("GIF89a"), huge, truncated}) {
        game.device.image = {"/home/somebody/picture", file};
        Play(R"(open Profile_Select
                tap Profile_Select/Album
                tap MessageBox/One
                expect !Profile_ImageCrop
                expect Room_Hud_Menu)");
    }
}

TEST_F(PhotoTest, AfterTheQuestionAboutTheGalleryTheGamesPicturesAreThere) {
    Start();
    VtGlobalGameStatusMgr::Get()->MemoryKind = eVtMemory::Low;
    game.device.sdkLevel = 33;
    // The lock is held while the game loads its pictures again, so its release shows that they are
    // back.
    const auto isArtThere = [] { return !VtUIGlobalCommon::Get()->IsGlobalInputLock(eVtLock::_ForceReLoadingAll); };
    for (const int32_t answer : {PzResultCode::UserCanceled, PzResultCode::Success}) {
        // The answer of the round before must not be remembered, or the second round would not ask
        // again.
        game.device.ForgetAnswers();
        game.device.Answer("RequestPermission", {.code = answer});
        game.device.image = {PickedImage::Cancelled};
        Play("open Profile_Select\ntap Profile_Select/Album");
        // The gallery opens only after permission was given, so the refused round must leave the
        // count at zero. The picker is then cancelled, because only the way back matters here.
        EXPECT_EQ(game.device.GetCalls("PickImage").size(), answer == PzResultCode::Success ? 1u : 0u);
        if (answer != PzResultCode::Success) Play("tap Device_Picture_Auth_Failed/One");
        Until(isArtThere);
        Play("expect Room_Hud_Menu");
    }
    EXPECT_EQ(game.device.GetCalls("RequestPermission")[0].arguments[0].ToText(),
              "android.permission.READ_MEDIA_IMAGES");
}

TEST_F(PhotoTest, AnUploadGoesToTheSlotItWasMadeFor) {
    LogIn(Account::Rich);  // has photos 1 to 3; photo 2 is the main photo
    Start();
    const Text main = PhotoAtServer(2);
    Preview().ShowSlot(5);
    Settle();
    Preview().UploadImage("", Texture::Make(2000, 1000, PixelFormat::Rgb));
    // The player moves on to slot 3 while the upload for slot 5 is still running. The photo must
    // go to the slot that was current when the upload began.
    CDPopupProfile::Get()->SetCurrentSlotIdx(3);
    Until([&] { return !PhotoAtServer(5).empty(); });
    Settle();
    EXPECT_EQ(PhotoAtServer(3), "photo_dog.png");
    EXPECT_EQ(Player().info->profile->profileUrl, main);
    EXPECT_EQ(CDUser::Mine()->Profile->GetProfileUrlByIdx(5), PhotoAtServer(5));
    // The window shows the new photo without a download, and the server has stored it.
    ASSERT_TRUE(Preview().m_UrlLoader->m_UITexture->GetTexture());
    EXPECT_EQ(Preview().m_UrlLoader->m_UITexture->GetTexture()->GetWidth(), 512);
    EXPECT_TRUE(Server().images.Has(PhotoAtServer(5)));
}

TEST_F(PhotoTest, AnUploadedPhotoIsShownEvenIfThePlayerLoadsNoPhotos) {
    LogIn(Account::Rich);
    Start();
    // The setting stops downloads of photos, but the player's own picture is in memory already and
    // needs none.
    VtGlobalLocalDBMgr::Get()->GameOption().SetDownloadProfileImg_ON(false);
    Preview().ShowSlot(5);
    Preview().UploadImage("", Texture::Make(600, 600, PixelFormat::Rgb));
    Until([&] { return !PhotoAtServer(5).empty(); });
    Settle();
    EXPECT_TRUE(Preview().image->IsRunning() && Preview().image->GetTexture());
}

TEST_F(PhotoTest, NoArrowLeadsFromTheGuildsMarkToThePlayersPhotos) {
    LogIn(Account::Rich);
    Start();
    Preview().ShowSlot(2);
    Play("expect Profile_Photo_Preview/Left\n expect Profile_Photo_Preview/Right\n back");
    // The guild's mark uses the same window but is no part of the row of five photos, so there is
    // nothing to turn to.
    Preview().ShowSlot(CDPopupProfile::GuildMarkSlot);
    Play("expect !Profile_Photo_Preview/Left\n expect !Profile_Photo_Preview/Right");
}

TEST_F(PhotoTest, AStoredPictureEntersTheProfileWithoutAWindow) {
    LogIn(Account::Rich);
    Start();
    const CDProfile& profile = *CDUser::Mine()->Profile;
    const auto put = [this](bool isMain) {
        VtTask::Request(VtRequest::_SetOrrinProfileUrl(4, isMain, "photo_fox.png", ""));
        Settle();
    };
    // Without isMain the slot is filled and photo 2 stays the main photo. The second call, with
    // the same picture, makes slot 4 the main one.
    put(false);
    EXPECT_EQ(profile.GetProfileUrlByIdx(4), PhotoAtServer(4));
    EXPECT_EQ(profile.MainProfileUrlIdx(), 2);
    put(true);
    EXPECT_EQ(profile.MainProfileUrlIdx(), 4);
    EXPECT_EQ(profile.MainProfileUrl(), Player().info->profile->profileUrl);
    EXPECT_EQ(CDEditMode::Get()->MainProfileUrl(), "photo_fox.png");
    Play("expect Room_Hud_Menu");
}

TEST_F(PhotoTest, OnlyAPhotoThatWasUploadedIsAnnounced) {
    Start();
    // The search begins at position 8 to pass the slashes after the scheme, so it finds the one
    // that ends the host.
    const std::string photo = Server().images.UploadAddressOf("new.png"), host = photo.substr(0, photo.find('/', 8));
    // Only the first address accepts an upload. The others have the wrong path, the wrong host or
    // nothing at all.
    for (const std::string& address :
         {photo, host + "/elsewhere", std::string("http://192.0.2.1/new.png"), std::string()}) {
        SCOPED_TRACE(address);
        Server().Spoil<GetImageUploadUrlReq>(
            {.body = R"({"status":200,"desc":"","content":{"data":{"uploadUrl":")" + address + R"("}}})"});
        Preview().UploadImage("", Texture::Make(600, 300, PixelFormat::Rgb));
        Settle();
        // The count covers all rounds: the first one announces its photo, and it must stay at 1
        // through the three that fail.
        EXPECT_EQ(CountAsked<SetProfileImageReq>(), 1);
        if (address != photo) Play("tap Profile_Upload_Failure/One");
    }
    EXPECT_TRUE(Server().images.Has("new.png"));
}

TEST_F(PhotoTest, AFailedUploadLeavesTheOldPhoto) {
    LogIn(Account::Rich);
    Start();
    Preview().ShowSlot(3);
    Settle();
    // The refusal hits the first request of the upload, so no picture has been sent when it fails.
    game.SpoilNextRequest({.refuse = Ref_CmdResult::NIMBO_NOTEXISTDATA});
    Preview().UploadImage("", Texture::Make(600, 600, PixelFormat::Rgb));
    Play(R"(until Profile_Upload_Failure
            tap Profile_Upload_Failure/One
            expect !Profile_Photo_Preview)");
    EXPECT_EQ(PhotoAtServer(3), "photo_dog.png");
    // The new photo can be sent again.
    Play("tap QvGameServer_Error/One\n tap Profile_ImageCrop/Confirm\n until Profile_Photo_Preview/Main");
    EXPECT_NE(PhotoAtServer(3), "photo_dog.png");
}

TEST_F(PhotoTest, AHostThatBreaksOffEachUploadDoesNotKeepThePlayerWaiting) {
    // This host takes the request but breaks off before the first byte of its reply, so the upload
    // gets no answer however often it is tried.
    const LocalServer host({.request = [](const LocalRequest&) { return LocalReply{.body = "OK", .breakAfter = 0}; }});
    LogIn(Account::Rich);
    Play(R"(line 0.4
            tap Room_Hud_Top/Profile
            until Profile_Main/Fourth
            tap Profile_Main/Fourth
            until Profile_Photo_Preview/Change
            tap Profile_Photo_Preview/Change
            tap Profile_Select/Album
            until Profile_ImageCrop/Confirm)");
    Server().Spoil<GetImageUploadUrlReq>({.body = R"({"status":200,"desc":"","content":{"data":{"uploadUrl":")" +
                                                  host.HttpAddress() + R"(/new.png"}}})"});
    Play("tap Profile_ImageCrop/Confirm\n until Profile_Upload_Failure");
}

TEST_F(PhotoTest, ARefusedPhotoGivesWayToTheOldOne) {
    LogIn(Account::Rich);
    Start();
    Preview().ShowSlot(3);
    Settle();
    AllowError("setProfileImage");
    // Unlike in the tests above, the picture itself arrives here, and only the announcement to the
    // game server is refused.
    Server().Spoil<SetProfileImageReq>({.refuse = Ref_CmdResult::NIMBO_NOTEXISTDATA});
    Preview().UploadImage("", Texture::Make(600, 600, PixelFormat::Rgb));
    Play("until QvGameServer_Error\n tap QvGameServer_Error/One\n expect Profile_Photo_Preview");
    // The new photo was shown already, so the window has to hide it and return to the downloaded
    // one.
    EXPECT_FALSE(Preview().image->IsRunning());
    EXPECT_TRUE(Preview().m_UrlLoader->m_UITexture->GetTexture());
}

TEST_F(PhotoTest, TheNextPhotoTakesThePlaceOfARemovedMainPhoto) {
    LogIn(Account::Rich);
    Start();
    const CDProfile& profile = *CDUser::Mine()->Profile;
    Play(R"(tap Room_Hud_Top/Profile
            tap Profile_Main/Second
            hurry tap Profile_Photo_Preview/Remove
            wait 0.1
            tap Profile_Photo_Preview/Remove)");  // a hasty double tap removes only one photo
    // Photo 2 was the main one. After its removal, photo 1 takes over, both in the profile and as
    // the slot on display.
    EXPECT_EQ(profile.MainProfileUrlIdx(), 1);
    EXPECT_EQ(CDPopupProfile::Get()->CurrentSlotIdx(), 1);
    // Photos 1 and 3 are left, so two more taps remove the last one. The window then closes, and
    // index 0 stands for no main photo.
    Play(R"(tap Profile_Photo_Preview/Remove
            tap Profile_Photo_Preview/Remove
            expect !Profile_Photo_Preview)");
    EXPECT_EQ(profile.MainProfileUrlIdx(), 0);
    EXPECT_EQ(profile.MainProfileUrl(), "");
    EXPECT_EQ(Player().info->profile->profileUrl, "");
}

TEST_F(PhotoTest, AFriendsPhotoDoesntLockThePlayerOut) {
    Start();
    // Nothing is expected to answer at this address, so the photo never arrives, and closing the
    // window has to release the lock.
    Preview().ShowFriendPhotoPreview("http://127.0.0.1:9/never.png");
    const auto isLocked = [] { return VtUIGlobalCommon::Get()->IsGlobalInputLock(eVtLock::CheckOnce); };
    EXPECT_TRUE(isLocked());
    Preview().CloseWindow();
    Until([&] { return !isLocked(); });
}

}  // namespace
