/*
 * Renders two social windows without a visible screen and saves what they look like as PNG files.
 * The fixture opens an offscreen window at the parameter's size, empties the data tables and
 * initialises the game data again. Each test then logs in, brings a window into a state, lets time
 * pass and calls Shot. No picture is compared with anything, so a person has to look at the files.
 */
#include "engine/device/Files.h"
#include "engine/gfx/Drawing.h"
#include "engine/gfx/Window.h"
#include "generated/enums/eOrrinShareType.h"
#include "platform/VtResizeTextureThread.h"
#include "platform/social/CDOrrinShare.h"
#include "platform/social/SocialTest.h"
#include "platform/social/VtUIWindowFriendAdd.h"
#include "platform/social/VtUIWindowOrrinShare.h"
#include "data/VtGameDataMgr.h"

struct SocialShots : SocialTest, testing::WithParamInterface<std::pair<int, int>> {
    std::unique_ptr<Window> window;
    void SetUp() override {
        window = Window::Open({.title = "x", .width = GetParam().first, .height = GetParam().second, .offscreen = true});
        SocialTest::SetUp();
        // The rows and the load flag are reset before Init, so that Init doesn't start from what
        // was there before.
        for (DataTable* table : DataTable::All()) table->Clear();
        VtSqliteDBMgr::Clear();
        VtGameDataMgr::m_IsDBCLoadComplete = false;
        VtGameDataNeeds::FindTemplate = [this] { return content->Open("Singleton_GameData")->Load<Template>("VtGameDataMgr"); };
        VtGameDataMgr::Get()->Init();
        Drawing::Install();
        Screen::SetSize({GetParam().first, GetParam().second});
    }
    // FindTemplate holds a lambda that captures this fixture, so it is cleared first. The window
    // is released last, because it was opened before everything else.
    void TearDown() override { VtGameDataNeeds::FindTemplate = nullptr; SocialTest::TearDown(); Drawing::Install(); window.reset(); }
    void Shot(const std::string& name) {
        // Runs one frame first, so that the picture contains the changes made just before the
        // call.
        Engine::Frame(0.02f);
        glm::vec2 size(Screen::Size());
        Ref<Texture> picture = Drawing::ReadScreen({0, 0, size.x, size.y});
        // The width is part of the name, so the two sizes don't overwrite each other:
        // share_level_720.png and share_level_1080.png.
        Files::Write("/tmp/social/" + name + "_" + std::to_string(GetParam().first) + ".png", picture->EncodePng());
    }
};
TEST_P(SocialShots, Share) {
    Login();
    VtUIWindowOrrinShare* share = VtUIMode::WindowOrrinShare();
    std::string file;
    Files::Read("/tmp/social/photo.png", file);
    Ref<Texture> photo = Texture::Decode(file);
    auto resizer = VtResizeTextureThread::Make();
    // Without a photo that can be decoded, the resizer is passed on below without having been
    // given a picture.
    if (photo) {
        resizer->Init(photo.Get(), 512, 384);
        const RoutineHandle resizing = manager->Start(resizer->_ResizeTexture());
        Until([&] { return !resizing.IsRunning(); });
    }
    // Room_Feed comes twice. "roomempty" must come before "room", because only "room" hands over
    // the photo, and the share window stays the same throughout the loop.
    for (auto [kind, name] : {std::pair(eOrrinShareType::LevelUp_Feed, "level"), {eOrrinShareType::Title_Badge, "badge"}, {eOrrinShareType::Room_Feed, "roomempty"}, {eOrrinShareType::Room_Feed, "room"}}) {
        if (std::string(name) == "badge") CDOrrinShare::Get()->SetTitleBadge("꽃밭 지킴이");
        if (std::string(name) == "room") share->ShowRoomSharePostFeed(resizer);
        share->SetOrrinShare(kind);
        Wait(1);
        Shot(std::string("share_") + name);
    }
}
TEST_P(SocialShots, Friends) {
    VtServerConstants::Get().SetWAKEUP_PROMOTION(true);
    followed = {};
    for (const char* name : {"하늘", "별하나", "Toto", "긴이름을가진메신저친구", "ann", "bob", "cat", "dora", "eve", "fin", "gil"}) AddFriend(name);
    AddFriend("잠꾸러기", 30);
    AddFriend("조용이", 30, false);
    Login();
    VtUIWindowFriendAdd* friends = VtUIMode::WindowFriendAdd();
    friends->ShowWindow();
    // The slots chosen below need the friends' data, which arrive some frames after ShowWindow.
    Until([&] { return !friends->SocialItemDatas.empty(); }, Step);
    Settle(Step);
    Wait(1);
    friends->SetFriendSlotByplayerId("별하나.id");
    friends->SetFriendSlotByOrrinId("잠꾸러기.uuid", 0);
    Shot("friends");
    friends->ClearLayoutScrollView(true);
    friends->UpdateSocialLayoutScrollView({}, {}, {});
    Shot("friends_empty");
}
INSTANTIATE_TEST_SUITE_P(Sizes, SocialShots, testing::Values(std::pair(720, 1280), std::pair(1080, 1440)));
