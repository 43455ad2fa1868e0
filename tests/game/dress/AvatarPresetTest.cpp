// Buying, naming, switching and undressing avatars.
#include "game/dress/DressTest.h"

using namespace testing;
using AvatarPresetTest = DressTest;

// Plays scripts of taps through the avatar screens and compares the result with the player's data,
// often after a restart to show that it was saved. Here a second avatar is created by a direct
// request, and the game learns of it by restarting. Each avatar must keep its own clothes while
// the player switches between them.
TEST_F(AvatarPresetTest, EachAvatarKeepsItsOwnClothes) {
    Start();
    Ask(VtRequest::_AvatarSlotExpand(MakeBoy()));
    Play("restart");
    Open();
    Play("tap Dressroom_main/Avatars\n tap Avatar_Preset/Use\n back");
    EXPECT_EQ(Look().Char_ID(), 200);
    EXPECT_EQ(OutfitOf(Look()), Outfit(7));
    TryOn(strawHat);
    Play("tap Dressroom_main/Save\n restart");
    EXPECT_EQ(OutfitOf(*Me().Char)[3], strawHat);

    // With two avatars, Use now belongs to the first one. It still wears its pin, although the
    // straw hat was saved in the same place on the other.
    Play("open Avatar_Preset\n tap Avatar_Preset/Use");
    EXPECT_EQ(OutfitOf(*Me().Char)[3], pin);
    // Undressing must count the free slots of the real inventory, not of the edit mode's outdated copy.
    Play("tap Avatar_Preset/Undress[2]\n tap AvatarInventory_Undress_Ask/Ok");
    EXPECT_EQ(Owned(strawHat)->AvatarId, 0);
    EXPECT_EQ(OutfitOf(*Me().Char)[3], pin);

    // Without a free slot the pin has nowhere to go, so it must stay on avatar 1.
    Me().Inventory->RemainUniqueSlotCount = 0;
    Play("tap Avatar_Preset/Undress\n tap AvatarInventory_Undress_Ask/Ok");
    EXPECT_EQ(Owned(pin)->AvatarId, 1);
    EXPECT_THAT(Differences(), IsEmpty());
}

TEST_F(AvatarPresetTest, AvatarsAreSoldUpToTheLimit) {
    Start();
    const int64_t gold = Me().Profile->Gold(), cash = Me().Profile->Cash();
    Play("open Avatar_Preset");
    // The first extra avatar costs 10,000 gold. The next two cost 80 cash together, and only these
    // ask for confirmation. With the starting avatar that makes four, and Buy disappears.
    for (const bool isForCash : {false, true, true}) {
        Play("tap Avatar_Preset/Buy\n tap Dressroom_main/Apply\n tap SubRoom_Popup_Room_Name_Edit/Change");
        if (isForCash) Play("tap Cash_Pay_Ask/Ok");
        Play("wait 4\n drag at:360,1000 at:360,400\n wait 1");
    }
    Play("expect !Avatar_Preset/Buy");
    EXPECT_EQ(CDAvatarPreset::Get()->AvatarDic().size(), 4u);
    EXPECT_EQ(std::pair(Me().Profile->Gold(), Me().Profile->Cash()), std::pair(gold - 10'000, cash - 80));
}

TEST_F(AvatarPresetTest, ANameNeedsMoreThanSpacesAndTheGameAsksBeforeItDropsOne) {
    Play(R"(open Avatar_Preset
            tap Avatar_Preset/Rename
            tap SubRoom_Popup_Room_Name_Edit/Name
            type "  ")");
    // This tap has to fail because the button is disabled.
    EXPECT_FALSE(script.Play("tap SubRoom_Popup_Room_Name_Edit/Change", "disabled"));
    // The wide space U+3000 does enable the button, unlike plain spaces.
    Play("type \"\u3000\"\n tap SubRoom_Popup_Room_Name_Edit/Change");
    // Cancel returns to the popup with the typed name intact, so Change can still save it. The
    // name must appear as typed, brackets included.
    Play(R"(tap Avatar_Preset/Rename
            tap SubRoom_Popup_Room_Name_Edit/Name
            type [b]Mori
            tap SubRoom_Popup_Room_Name_Edit/Close
            tap BuyRoom_ChangeName_Modify_Ask/Cancel
            tap SubRoom_Popup_Room_Name_Edit/Change
            expect Avatar_Preset/Name [b]Mori
            restart)");
    EXPECT_EQ(Me().Avatar->AvatarName(), "[b]Mori");
}
