/*
 * Checks donations to the guild: who may give which items, what experience and badges they bring,
 * and how a new level opens zones of the guild hall. Some tests send the request directly with
 * Give and look at the result, and others go through the windows with step scripts. The starting
 * state is set on the server's side, in the player's info, the GuildHall or the wallet, after
 * LogIn and before Start or the script, so that the client loads it. Results are read from the
 * server, from the client through CDUser::Mine, or from both.
 */
#include "core/settings/VtServerConstants.h"
#include "engine/base/Json.h"
#include "game/ChangedRow.h"
#include "game/field/model/CDField.h"
#include "game/field/model/CDZone.h"
#include "game/guild/office/CDGuildOffince.h"
#include "game/player/CDHome.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/RefusalOf.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/net/guild.h"
#include "standin/game/people/GuildHall.h"
#include "standin/game/player/PlayerState.h"
#include "tests/game/GameTest.h"

namespace {

using enum Ref_CmdResult;

class Donation : public GameTest {
protected:
    // Sends the request without any window and returns the server's result, so a refusal is an
    // ordinary value here. The reply is passed on through `res` if the caller wants it.
    Ref_CmdResult Give(int32_t itemId, int32_t count, DonateItemRes* res = nullptr) {
        DonateItemReq req;
        req.itemId = itemId;
        req.count = count;
        return RefusalOf(game, req, res);
    }
    // Guilds get the souvenir room at level 4.
    static bool IsSouvenirRoomOpen() {
        // Looks at the client's current field, so the guild hall must be loaded when this is
        // called.
        return CDUser::Mine()->Home->CurrentField()->GetZone(29, false)->ZoneState == eVtZoneState::Opened;
    }
    // The count comes from the server, which shows whether a refused donation has cost anything.
    int32_t Held(int32_t itemId) { return Player().info->stackItemInventory[itemId].count; }
};

TEST_F(Donation, OnlyMembersGiveWhatTheyHaveAndTheGuildTakes) {
    LogIn(Account::Known);
    PutInBag(1004, 5);
    Start();
    // This account isn't in a guild. The second LogIn below changes to one that is.
    EXPECT_EQ(Give(1004, 1), GUILD_MEMBER_NOT_JOINED);

    LogIn(Account::Member);
    PutInBag(1004, 5);
    PutInBag(1016, 5);
    Start();
    EXPECT_EQ(Give(1016, 1), GUILD_NOT_DONATE_ITEM);  // only the swap machine takes this item
    // Six are asked for and five are held. Any refusal will do here, while the negative count
    // below must give a particular one.
    EXPECT_NE(Give(1004, 6), SUCCESS);
    EXPECT_EQ(Give(1004, -1), NIMBO_INVALIDPARAMETER);
    EXPECT_EQ(Held(1004), 5);
}

TEST_F(Donation, TheMastersPositionBringsTheGuildMoreExperience) {
    LogIn(Account::Member);
    PutInBag(1004, 90);
    Start();
    const int32_t before = Player().Own<GuildHall>().exp;
    DonateItemRes res;
    // An ASSERT, because the reply read below is filled in just when the donation succeeds.
    ASSERT_EQ(Give(1004, 90, &res), SUCCESS);
    // The guild's experience grows by the member's contribution plus 3 percent.
    EXPECT_EQ(Player().Own<GuildHall>().exp - before, res.userGuildMember->todayGuildContribution * 103 / 100);
}

TEST_F(Donation, WhatIsTooCheapForBadgesPromisesNone) {
    LogIn(Account::Member);
    // Empties the bag so that the item put in next is the one offered as Candidate[1].
    Player().info->stackItemInventory.clear();
    PutInBag(1004, 50);
    Start();
    const ChangedRow<DBC_ItemData> cabbage(1004);
    // Lowers the price of one item to 9, which is too little for a badge. The script therefore
    // expects neither a promise of badges before the gift nor a window that hands them out
    // afterwards.
    cabbage.row.SellPriceValue = 9;
    Play(R"(open Guild_Office_Main
            tap Guild_Office_Main/Choose
            tap Guild_Donation_Select/Candidate[1]
            expect !Donation/Badges
            tap Guild_Office_Main/Give
            tap DonateItem_Confirm/Ok
            expect !Get_Dbatch_Confirm)");
    // The gift itself still takes place and costs one of the 50 items.
    EXPECT_EQ(Held(1004), 49);
}

TEST_F(Donation, ALevelUpOpensTheHallsNextZone) {
    LogIn(Account::Member);
    Player().info->stackItemInventory.clear();
    PutInBag(1004, 50);
    // One point below level 4, so a single cheap gift is enough for the new level.
    Player().Own<GuildHall>().exp = 6999;
    Play(R"(tap Room_Hud_Menu/Menu
            tap Room_Hud_Menu/Guild
            until Guild_hud_main/Office)");
    // The guild hall is already open at this point, so the zone is really closed and not just
    // unloaded.
    EXPECT_FALSE(IsSouvenirRoomOpen());
    Play(R"(tap Guild_hud_main/Office
            tap Guild_Office_Main/Choose
            tap Guild_Donation_Select/Candidate[1]
            tap Guild_Office_Main/Give
            tap DonateItem_Confirm/Ok
            shot donation-level.png
            tap Guild_LevelUp/One
            tap Get_Dbatch_Confirm/One
            look
            tap Guild_Office_Main/Close
            until Guild_hud_main/Office
            shot donation-hall.png)");
    // The player has not left the hall since the gift. The zone opened in the field that was
    // already loaded.
    EXPECT_TRUE(IsSouvenirRoomOpen());
    EXPECT_TRUE(CDUser::Mine()->Home->isInAssociation());
    EXPECT_EQ(CDGuildOffince::Get()->GuildLevel(), 4);
    Play("tap Guild_hud_main/Members\n until Guild_Member_Main/Most /16");
}

TEST_F(Donation, WhatAnotherMembersGiftOpensAppearsAtOnceAndDisturbsNoEdit) {
    LogIn(Account::Member);
    GuildHall& guild = Player().Own<GuildHall>();
    // One short of a round thousand. The player gives nothing in the script below, yet the
    // level-up window appears after the skipped time and item 4109 can be found in the hall.
    guild.exp = 999;
    Play(R"(tap Room_Hud_Menu/Menu
            tap Room_Hud_Menu/Guild
            until Guild_hud_main/Office
            skip 3600
            until Guild_LevelUp
            tap Guild_LevelUp/One
            wait 1
            scroll tile:13,6
            expect item:4109
            tap Guild_Chat/Fold
            tap Guild_Hud_Group_RT/Decorate
            until Room_Hud_BottomEdit/EditSlot[1]
            drag Room_Hud_BottomEdit/EditSlot[1] tile:21,17
            tap Room_Menu_Focus_Edit/Confirm
            tap Room_Menu_Focus_Edit/Cancel)");
    // Raises the experience directly on the server and then notifies the client, while the player
    // is still decorating and has just placed an item.
    guild.exp = 3000;
    Server().SendOnlinePush(Player().playerId, ParseJson(R"({"pushDataId":27})"));
    // The level-up window appears over the open edit. Save must still be there afterwards, and the
    // newly opened item 4111 is looked for once the edit is finished.
    Play(R"(until Guild_LevelUp
            tap Guild_LevelUp/One
            wait 1
            tap Room_Hud_BottomEdit/Save
            until Guild_hud_main
            wait 2
            scroll item:4111)");
}

TEST_F(Donation, BadgesStopAtTheirMaximum) {
    LogIn(Account::Member);
    Player().info->stackItemInventory.clear();
    PutInBag(1008, 50);
    const int32_t most = VtServerConstants().GUILD_DONATE_BADGE_MAX();
    // Leaves room for exactly one pumpkin. The first gift is cancelled and changes nothing. After
    // Plus there are two, which would bring 20 badges and so 10 too many, and a warning comes
    // first. The next attempt meets a full wallet, and its notice disappears by itself.
    ServerWallet().dBadge = most - 10;  // one pumpkin brings 10 badges
    Play(R"(open Guild_Office_Main
            tap Guild_Office_Main/Choose
            tap Guild_Donation_Select/Candidate[1]
            tap Guild_Office_Main/Give
            tap DonateItem_Confirm/Cancel
            tap Guild_Office_Main/Plus
            tap Guild_Office_Main/Give
            tap DBatch_Max_Over/Ok
            expect !Get_Dbatch_Confirm
            tap Guild_Office_Main/Give
            expect DBatch_Max_Confirm
            pause 1
            expect !DBatch_Max_Confirm)");
    // The server and the client must both stop at the maximum, since each keeps its own count.
    EXPECT_EQ(ServerWallet().dBadge, most);
    EXPECT_EQ(CDUser::Mine()->Profile->BadgePoint(), most);
}

}  // namespace
