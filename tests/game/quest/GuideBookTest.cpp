// The villagers' pages of the guide book.
#include "game/ChangedRow.h"
#include "game/GameTest.h"
#include "generated/data/DBC_BookData.h"

using GuideBookTest = GameTest;

TEST_F(GuideBookTest, AVillagerHasOnePage) {
    LogIn(Account::Rich);
    Start();
    ChangedRow<DBC_BookData> second(2);
    second.row.NpcId = DBC_BookData::GetData(1, true)->NpcId;
    Play(R"(tap Room_Hud_Menu/Menu
            tap MenuTray/Book
            until Book_Main/Villager
            tap Book_Main/Villager
            expect Book_Info/Page 1/4)");
}

// Furniture that is bought in the shop is placed at once, so it has never been in the bag.
TEST_F(GuideBookTest, WhatWasBoughtOntoTheFieldIsCounted) {
    constexpr int32_t starPouf = 4632;
    Start();
    ChangePlayer(
        [=](RequestContext& context) { context.player.info->userCollectionBookItems[starPouf].itemId = starPouf; });
    Play(R"(tap Room_Hud_Menu/Menu
            tap MenuTray/Book
            tap Book_Main/Tabs/Collections
            tap text:"밤하늘 방"
            expect Book_Info 1/11)");
}
