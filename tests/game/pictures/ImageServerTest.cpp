// Tests the pictures and the banned words that the game loads from the image server.
#include "core/text/VtNGWordMgr.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Sprite.h"
#include "game/GameTest.h"
#include "game/pictures/VtUIUrlImageLoader.h"
#include "game/pictures/VtUrlImageLoadManager.h"
#include "game/pictures/VtUtilPicture.h"
#include "game/social/profile/VtUIFace.h"
#include "game/startup/screens/VtUIWindowLoading.h"

using ImageServerTest = GameTest;

// The tests follow a picture from its address to the screen: a relative name is joined to the
// image server's address, loaded, kept in the cache and shown by a widget, which lets go of the
// texture when it closes. They check the cache and the loaded textures separately, since a picture
// should outlast its window only in the cache. The rules for addresses, sprites, uploads and
// banned words are tested by direct calls, without a window.
TEST_F(ImageServerTest, TheLoadingWindowShowsItsPictureAndLetsGoOfIt) {
    LogIn(Account::Known);
    game.Launch();
    Ref<Texture> shown;
    Until([&] {
        // The window may not exist yet during the first steps, and its picture counts only once it
        // has reached the state Show.
        const VtUIWindowLoading* window = Engine::Find<VtUIWindowLoading>();
        if (window && window->CurUIState() == VtUIWindow::UIState::Show)
            shown = window->ImageLoader->m_UITexture->GetTexture();
        return bool(shown);
    });
    Play("shot loading-picture.png");
    // Nothing here resets the reference, so it turns empty when the texture itself is gone.
    // Holding it doesn't keep the texture alive.
    Until([&] { return !shown; });
    EXPECT_TRUE(VtUrlImageLoadManager::Get()->HasCashingImage(Server().images.AddressOf("loading_evening.png")));
}

TEST_F(ImageServerTest, TheHudMailsAndMessengerFriendsShowPhotos) {
    LogIn(Account::Rich);
    game.World().MakeHome("friend");
    auto profile = std::make_shared<PzOrrinProfile>();
    profile->nickname = "Moritz";
    // The friend's home and profile are registered before the script runs, so the messenger can
    // already name them.
    Platform().friends.push_back({"friend", profile});
    Play(R"(until Room_Hud_Top/Profile/Photo
            shot hud-photo.png
            open Postbox_main
            until Postbox_main/Photo/Picture
            expect !Postbox_main/Photo/Picture[2]
            tap Postbox_main/Close
            open Friends_Add
            until Friends_Add/Face/Picture
            shot friend-photo.png
            tap Friends_Add/Close)");
    for (const char* name : {"photo_fox_thumb.png", "photo_cat_thumb.png"}) {
        EXPECT_TRUE(VtUrlImageLoadManager::Get()->HasCashingImage(Server().images.AddressOf(name))) << name;
        // With the windows closed, the files stay in the cache, but no texture of them remains in
        // memory.
        EXPECT_FALSE(VtUrlImageLoadManager::Get()->GetLoadedImage(Server().images.AddressOf(name))) << name;
    }
}

TEST_F(ImageServerTest, AddressesOfPicturesStayOnTheirServer) {
    Start();
    const std::string server = Server().images.Address();
    // Only a full https address is left as it is. Anything else is put behind the server's
    // address, and slashes at its front are dropped, so it can't name another host.
    const std::pair<std::string, std::string> whole[] = {{"", ""},
                                                         {"a/b.jpg", server + "a/b.jpg"},
                                                         {"//evil.org/b.jpg", server + "evil.org/b.jpg"},
                                                         {"@evil.org/b.jpg", server + "@evil.org/b.jpg"},
                                                         {"httpx:b.jpg", server + "httpx:b.jpg"},
                                                         {"https://other.org/b.jpg", "https://other.org/b.jpg"}};
    for (const auto& [address, expected] : whole) EXPECT_EQ(VtUtil::GetProfileImageUrl(address, true), expected);
    // The suffix goes before the extension of the file's name. Dots in a folder, in the host or in
    // the query don't count, and a name without an extension stays as it is.
    for (const auto& [address, expected] : {std::pair("a.jpg/b.jpg", "a.jpg/b_thumb.jpg"),
                                            {"https://x.org/photo", "https://x.org/photo"},
                                            {"https://x.org/b.jpg?v=1.2", "https://x.org/b_thumb.jpg?v=1.2"}})
        EXPECT_EQ(VtUtil::GetThumbnailUrl(address), expected);
}

TEST_F(ImageServerTest, WithoutAPhotoASpriteIsShown) {
    Start();
    VtUIUrlImageLoader& photo = Node::Create("Photo").Add<VtUIUrlImageLoader>();
    UIWidget& plain = Node::Create("Plain").Add<UIWidget>();
    VtUIFace& face = Node::Create("Face").Add<VtUIFace>();
    face.photo = photo;
    face.villager = Node::Create("Villager").Add<Sprite>();
    // The first value stands for the photo, the second for the villager's sprite.
    const auto seen = [&] { return std::pair(photo.IsRunning(), face.villager->IsRunning()); };
    face.Show(VtUIFace::Person{.playerId = "npc.003"});
    EXPECT_EQ(seen(), std::pair(false, true));
    // A photo takes precedence, even for a villager who has a sprite.
    face.Show({.playerId = "npc.003", .photo = "bear.jpg"});
    EXPECT_EQ(seen(), std::pair(true, false));
    EXPECT_EQ(photo.ProfileImageURL(), Server().images.AddressOf("bear_thumb.jpg"));
    // A player without a photo still gets the photo's widget, with an empty address, and not the
    // sprite of the villager shown before.
    face.Show(VtUIFace::Person{.playerId = "friend"});
    EXPECT_EQ(seen(), std::pair(true, false));
    EXPECT_EQ(photo.ProfileImageURL(), "");
    VtUtil::SetProfileImage("", &photo, &plain);
    EXPECT_TRUE(plain.IsRunning());
    VtUtil::SetTimelineFieldImage("room.png", &photo, &plain, false, true);
    EXPECT_FALSE(plain.IsRunning());
    EXPECT_EQ(photo.ProfileImageURL(), Server().images.AddressOf("room.png"));
}

TEST_F(ImageServerTest, OnlyPlayersUploadAndNobodyReplacesAPictureThatIsThere) {
    const auto upload = [&](const std::string& picture, const std::string& key) {
        // The request is handed straight to the image server's code, so only its status matters
        // and no connection is needed.
        return Server()
            .images.Answer({.method = "PUT", .path = "/images/cat.png", .query = key, .body = picture})
            .status;
    };
    const std::string& key = Server().images.uploadKey;
    EXPECT_EQ(upload("\x89PNG\r\n cat", ""), 403);
    EXPECT_EQ(upload("\x89PNG\r\n cat", key), 200);
    EXPECT_EQ(upload("\x89PNG\r\n cat", key), 200);  // the client repeats an upload if the answer was lost
    // The key is right, but the content differs from what is stored at this path, so the first
    // picture stays.
    EXPECT_EQ(upload("\x89PNG\r\n dog", key), 403);
}

TEST_F(ImageServerTest, ABannedWordIsRefusedInPlay) {
    Start();
    EXPECT_FALSE(VtNGWordMgr::Get()->IsContainNGWord("Good morning"));
    // The banned word is found within a sentence, and the find also brings up the message that the
    // script waits for.
    EXPECT_TRUE(VtNGWordMgr::Get()->IsContainNGWord("I am the Admin"));
    Play("until MessageBox");
}
