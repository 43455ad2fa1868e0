/*
 * Plays the running game against a test server and checks that the HUD's numbers, badges, hints
 * and windows agree with what the player owns. The server and the game keep separate copies of the
 * player: ChangePlayer and the mail helper alter the first, the wallet calls alter the second.
 * Play runs a script of taps, waits and expectations. A shown number may lag behind the wallet
 * while icons fly, a window is open or a count runs, so tests read both and wait before they
 * compare.
 */
#include "game/characters/VtObjectHandler.h"
#include "game/dress/CDPerfume.h"
#include "game/field/camera/VtInputManager.h"
#include "game/GameTest.h"
#include "game/hud/CDHudDisplay.h"
#include "game/hud/CDLevelUpResult.h"
#include "game/hud/CDMainMenu.h"
#include "game/hud/CDUIOpenConditionRoot.h"
#include "game/hud/RewardFlight.h"
#include "game/hud/VtUIOpenConditionRoot.h"
#include "game/hud/VtUIPanelResultObjMgr.h"
#include "game/hud/VtUIResultTargetHandler.h"
#include "game/hud/VtUIWindowOpenCondition.h"
#include "game/hud/VtUIWindowPanelhudGroupLT.h"
#include "game/hud/VtUIWindowRoomTop.h"
#include "game/items/CDInventory.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/player/ContextUtills.h"
#include "generated/data/DBC_LevelTable.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/enums/Ref_OpenTooltipType.h"
#include "generated/enums/Ref_PriceType.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/net/guild.h"
#include "generated/net/reward.h"
#include "standin/game/Checks.h"
#include "standin/game/people/GuildMembership.h"
#include "standin/game/player/Mails.h"
#include "standin/game/player/PlayerState.h"
#include "ui/common/VtUIGlobalCommon.h"
#include "ui/common/VtUIWindowNoticeBar.h"
#include "ui/window/VtUIMode.h"

namespace {

constexpr int32_t goldItem = 101, expItem = 104, plankItem = 1041, nailItem = 1031;

class HudTest : public GameTest {
protected:
    static CDHudDisplay& Hud() { return *CDHudDisplay::Get(); }
    static CDProfile& Wallet() { return *CDUser::Mine()->Profile; }
    static VtUIPanelResultObjMgr& Icons() { return *VtUIPanelResultObjMgr::Get(); }
    // The sum of experience at which a level begins, not the step from the level before.
    static int64_t ExpOf(int32_t level) { return DBC_LevelTable::GetData(level, true)->UserExp; }
    // Changes only the server's side; the player gains the item when a test takes it from the
    // postbox.
    void Mail(int32_t itemId, int32_t quantity) {
        ChangePlayer([=](RequestContext& context) {
            SendMail(context, {.body = "Hello", .itemId = itemId, .quantity = quantity});
        });
    }
};

TEST_F(HudTest, AMailsGoldIsCountedWhenItsIconLands) {
    Mail(goldItem, 1000);
    Start();
    const int64_t before = Wallet().Gold();
    std::vector<int64_t> shown;
    // Records each number the display passes through, since the final one alone would not show
    // that it counted up.
    Hud().Gold->DisplayValueProperty.changed.Add([&] { shown.push_back(Hud().Gold->DisplayValue()); });
    Play("tap Room_Hud_RightTop/Mail\n tap Postbox_main/Take\n wait 3");
    ASSERT_GT(shown.size(), 10u);
    EXPECT_TRUE(std::ranges::is_sorted(shown));
    // The first change must be a small step of the count; a jump straight to the new sum would
    // fail here.
    EXPECT_LT(shown.front(), before + 200);
    EXPECT_EQ(shown.back(), before + 1000);
    EXPECT_EQ(Hud().Gold->Status(), eVtHudStatus::ForceUpdate);
    // The listener refers to the local list, so it has to be removed before that list is
    // destroyed.
    Hud().Gold->DisplayValueProperty.changed = {};
}

TEST_F(HudTest, SmallGainsOfHeartsAndItemsOnTheFieldFlyOneByOne) {
    Start();
    struct Case {
        Ref_RewardType type;
        int32_t amount;
        bool isField;
        int32_t icons;
    };
    using enum Ref_RewardType;
    // Only hearts and items split into single icons, and only on the field and below ten: 9 planks
    // give nine icons, 10 give one. No gold gives no icon, and star jewels have none at all.
    for (const Case& c : {Case{HEART, 5, true, 5},
                          {HEART, 12, true, 1},
                          {HEART, 5, false, 1},
                          {GOLD, 5, true, 1},
                          {GOLD, 0, true, 0},
                          {ITEM, 9, true, 9},
                          {ITEM, 10, true, 1},
                          {ITEM, 3, false, 1},
                          {EXP, 4, true, 1},
                          {STARJEWEL, 4, false, 0}}) {
        SCOPED_TRACE(testing::Message() << int(c.type) << " x " << c.amount);
        const CDHudValue& value = *CDHudDisplay::FindValue(c.type);
        // The call below raises this by the number of icons it makes; it stays 0 if there are
        // none.
        int32_t index = 0;
        if (c.type == ITEM) Icons().AddItem(plankItem, c.amount, value.DisplayValue(), index, c.isField, {});
        if (c.type == EXP) Icons().AddExp(c.amount, value.DisplayValue(), index, c.isField, {});
        // Prices have their own enum, so each reward type is paired with its price type here.
        // Types without a pair were added above.
        for (const auto& [reward, price] : {std::pair(GOLD, Ref_PriceType::GOLD),
                                            {HEART, Ref_PriceType::HEART},
                                            {STARJEWEL, Ref_PriceType::STARJEWEL}})
            if (c.type == reward) Icons().AddPrice(price, c.amount, value.DisplayValue(), index, c.isField, {});
        EXPECT_EQ(index, c.icons);
        EXPECT_EQ(Icons().GetResultObjectCount(c.type), c.icons);
        // Only icons were added and the wallet was left alone, so the number must stay the same
        // during the whole flight.
        const int64_t shown = value.DisplayValue();
        Until([&] {
            const bool isFlying = Icons().GetResultObjectCount(c.type) > 0;
            if (isFlying) EXPECT_EQ(value.Status(), eVtHudStatus::HaveResultObj);
            EXPECT_EQ(value.DisplayValue(), shown) << "the player's value has not changed";
            return !isFlying;
        });
        // The status is changed after the last icon is gone, not necessarily in the same frame, so
        // a few frames are allowed for it.
        game.Wait(0.1f);
        EXPECT_NE(value.Status(), eVtHudStatus::HaveResultObj);
    }
}

TEST_F(HudTest, IconsFlyToTheOpenWindowIfItHasATarget) {
    Start();
    // Finds the window that holds the current target for item icons by walking up from the
    // target's handler.
    const auto isIn = [](eVtWindowType window) {
        return Icons().GetHandler(eVtUIResultTargetKind::Item)->GetAbove<VtUIWindow>()->MyWindowType == window;
    };
    EXPECT_TRUE(isIn(eVtWindowType::Room_Hud_Menu));
    // The postbox has a target of its own, which takes over while it is open and gives way to the
    // HUD's when it closes.
    Play("tap Room_Hud_RightTop/Mail");
    EXPECT_TRUE(isIn(eVtWindowType::Postbox_main));
    Play("tap Postbox_main/Close");
    EXPECT_TRUE(isIn(eVtWindowType::Room_Hud_Menu));
}

TEST_F(HudTest, ANumberWaitsForEveryFlightThatHoldsIt) {
    Start();
    const auto shown = [] { return std::pair(Hud().StarJewel->DisplayValue(), Hud().Gold->DisplayValue()); };
    const auto [jewels, gold] = shown();
    // Each of the two flights holds this sum, so the wallet gets twice as much: 140 gold and 14
    // jewels.
    const UserMoney gained{.gold = 70, .starJewel = 7};
    // Optionals let the test end or hand over a flight at a chosen moment instead of at the end of
    // the scope.
    std::optional<RewardFlight> shownLater(std::in_place), dropped(std::in_place);
    shownLater->Add(gained);
    dropped->Add(gained);
    Wallet().AddStarJewel(14);
    Wallet().AddGold(140);
    // Far longer than a count takes, so a number that still stands is really being held.
    Play("wait 6");
    EXPECT_EQ(shown(), std::pair(jewels, gold));
    dropped.reset();
    EXPECT_EQ(shown(), std::pair(jewels, gold)) << "the other one still holds them";
    // Moves the remaining flight into the other optional. The hold must move with it, neither
    // released early nor kept by the emptied one.
    dropped = std::exchange(shownLater, {});
    // Ends the last hold. Jewels are right at once, while gold still waits for its icon and then
    // catches up with the whole wallet, not just with this flight's 70.
    dropped->Fly({});
    EXPECT_EQ(shown(), std::pair(jewels + 14, gold)) << "jewels have no icon";
    Play("wait 4");
    EXPECT_EQ(shown(), std::pair(jewels + 14, gold + 140));
}

TEST_F(HudTest, AValueWhoseIconsAreGoneFollowsThePlayerAgain) {
    Start();
    // Claims that icons are flying although none was added, so no landing icon will ever end this
    // status.
    Hud().Heart->SetStatus(eVtHudStatus::HaveResultObj);
    Wallet().SetHeart(33);
    // Slightly more than the half second of a count.
    Play("wait 0.6");
    EXPECT_EQ(Hud().Heart->DisplayValue(), 33);
}

TEST_F(HudTest, LevelAndBagFollowTheShownNumbers) {
    Start();
    CDHudLevelInfo& level = *Hud().LevelInfo;
    // Exactly the sum for level 3 is level 3 with nothing gained yet; the full bar is the
    // difference between the sums of levels 4 and 3.
    level.SetValue(ExpOf(3));
    EXPECT_THAT((std::array{level.DisplayLevel(), level.DisplayCurExp(), level.DisplayMaxExp()}),
                testing::ElementsAre(3, 0, ExpOf(4) - ExpOf(3)));
    // Beyond the table's last level there is no next sum to reach, so the bar's length is 0.
    level.SetValue(INT32_MAX);
    EXPECT_TRUE(level.IsMaxLevel());
    EXPECT_EQ(level.DisplayMaxExp(), 0);

    CDHudInventoryGageInfo& gauge = *Hud().InventoryGageInfo;
    // The percentage is rounded down, but free slots decide about the lack: 5 free of 100 are too
    // few and 6 are enough, while 2 free of 3 are too few at only 33 percent. No slots at all must
    // give 0 percent and not a division by zero.
    for (const auto& [slots, used, percent, isLack] : {std::tuple(100, 95, 95, true),
                                                       {100, 53, 53, false},
                                                       {100, 94, 94, false},
                                                       {3, 1, 33, true},
                                                       {0, 4, 0, true}}) {
        CDUser::Mine()->Inventory->SetInventorySlotCount(slots);
        gauge.SetValue(used);
        EXPECT_EQ(gauge.CurrentInventorySlotPercent(), percent);
        EXPECT_EQ(gauge.EnoughtInventoryType() == Type_EnoughInventory::LackInventory, isLack);
    }
}

TEST_F(HudTest, ANewLevelListsWhatItUnlocks) {
    Start();
    // The full sum for level 2 is enough whatever the player has already gained.
    Mail(expItem, int32_t(ExpOf(2)));
    Play(R"(tap Room_Hud_RightTop/Mail
            tap Postbox_main/Take
            until Room_Hud_Top/Level/Number 2
            tap CHR_LevelUP_Result/Slot
            expect ToolTip_String 토마토
            shot hud-level.png)");
}

TEST_F(HudTest, AJumpOverLevelTenOpensTheGuildAndPaysOnce) {
    Start();
    // Skips level 10 itself, so its effects must come from passing it and not from landing on it.
    Mail(expItem, int32_t(ExpOf(11)));
    Mail(goldItem, 7);
    const int64_t before = Wallet().Cash();
    Play("tap Room_Hud_RightTop/Mail\n tap Postbox_main/TakeAll\n until CHR_LevelUP_Result/Level 11\n wait 8");
    const UserGameData& server = *Player().info->gameData;
    EXPECT_TRUE(CDMainMenu::Get()->IsOpenGuild());
    EXPECT_EQ(Wallet().Gold(), server.gold);
    EXPECT_EQ(Wallet().Cash(), server.cashFree + server.cashPay);
    // The wallet already has the cash of the new levels, but its number is held back until the
    // level window closes.
    EXPECT_EQ(Hud().Cash->DisplayValue(), before);

    // Changes only the game's copy, so the server's sum stays 3 higher and the expected number
    // below subtracts them. It also shows that the held number catches up with the current wallet
    // and not with an older sum.
    Wallet().AddCashFree(-3);  // a purchase while the window is open
    Play("back\n wait 3");
    EXPECT_EQ(Hud().Cash->DisplayValue(), server.cashFree + server.cashPay - 3);

    // The window was used before with an amount of cash, which must not remain when the next level
    // brings none.
    LevelUpInfo withoutCash;
    withoutCash.level = 12;
    withoutCash.exp = ExpOf(12);
    CDLevelUpResult::Get()->ShowLevelUpInfo({withoutCash});
    Play("until CHR_LevelUP_Result/Level 12\n expect CHR_LevelUP_Result/Amount 0");
}

TEST_F(HudTest, ACraftsLevelIsShownAfterItsResult) {
    Start();
    // The result window has to be open before the level arrives; that is what makes the level
    // wait.
    Play("open Craft_Result");
    LevelUpInfo info;
    info.level = 2;
    info.exp = ExpOf(2);
    CDLevelUpResult::Get()->ShowWindowByCraftingResult_Nimbo({info});
    Play("wait 1\n expect !CHR_LevelUP_Result\n tap Craft_Result/Close\n until CHR_LevelUP_Result/Level 2");
}

TEST_F(HudTest, ANewLevelIsShownInTheSquareIfThePlayerHadJustSetOut) {
    LogIn(Account::Rich);
    // The level arrives while the player is on the way to the square, so its window has to survive
    // the change of scene.
    Play("tap Room_Hud_Menu/Menu\n line 1\n hurry tap MenuTray/Square");
    LevelUpInfo info;
    info.level = 12;
    info.exp = ExpOf(12);
    CDLevelUpResult::Get()->ShowLevelUpInfo({info});
    // The wait at the end makes sure that the level is shown once and does not come back after it
    // was closed.
    Play(R"(until Square_Hud_Group_RT
            until CHR_LevelUP_Result/Level 12
            tap CHR_LevelUP_Result/Close
            until !CHR_LevelUP_Result
            wait 3
            expect !CHR_LevelUP_Result)");
}

TEST_F(HudTest, TheGuildButtonTellsAnExpelledPlayerAndOffersTheContributionBack) {
    LogIn(Account::Rich);
    // Removes the player from the guild on the server, with the given contribution left to restore
    // and the given cash to pay for it.
    const auto sendAway = [&](int32_t contribution, int32_t cash) {
        ChangePlayer([&](RequestContext& context) {
            MembershipOf(context).userContribution = contribution;
            EndMembership(context, GuildMember::UserGuildState::kickout);
            // With no paid cash, `cashFree` is all the player has and the sum can be checked in
            // one field.
            InfoOf(context).gameData->cashPay = 0;
            InfoOf(context).gameData->cashFree = cash;
        });
    };
    const auto contribution = [&] { return Player().info->guildMember->userContribution; };
    // Without a contribution there is nothing to restore, so no offer follows the notice. The
    // second tap on the button shows that the notice comes only once.
    sendAway(0, 50);
    Play(R"(tap Room_Hud_Menu/Menu
            tap MenuTray/Guild
            tap Banned_From_Guild/One
            expect !Restore_Dpoint
            tap Guild_Join/Close
            tap Room_Hud_Menu/Menu
            tap MenuTray/Guild
            expect !Banned_From_Guild)");

    // Restoring costs 50: a player with 50 ends with 0 and one with 49 pays nothing. The
    // contribution stays at 10 both times, as a failed purchase does not give it up.
    for (const int32_t cash : {50, 49}) {
        sendAway(10, cash);
        Play(R"(restart
                tap Room_Hud_Menu/Menu
                tap MenuTray/Guild
                tap Banned_From_Guild/One
                tap Restore_Dpoint/Ok)");
        EXPECT_EQ(ServerWallet().cashFree, cash == 50 ? 0 : 49);
        EXPECT_EQ(contribution(), 10);
    }
    // Goes on with the player that the loop's last pass left behind, whose 10 points are still on
    // offer. Declining is what finally clears them.
    Play(R"(restart
            tap Room_Hud_Menu/Menu
            tap MenuTray/Guild
            tap Banned_From_Guild/One
            tap Restore_Dpoint/Cancel
            until Guild_Join/Contribution 0)");
    EXPECT_EQ(contribution(), 0);
}

TEST_F(HudTest, ALongColumnFoldsUntilThePlayerAsksForTheRest) {
    Start();
    VtUIWindowPanelhudGroupLT& column = *VtUIMode::WindowPanelhudGroupLT();
    // These first three icons still fit, so the column needs no button for more.
    column.GetNode().FindDeep("Story")->SetActive(true);
    column.ShowDailyMissionIcon(true);
    column.ShowLoginBonusRetentionIcon(true);
    Play("wait 1\n expect !Room_Hud_LeftTop/More\n expect Room_Hud_LeftTop/LoginBonus");
    // Two more icons make the column too long; the promotions must then be hidden although their
    // button is active.
    column.ShowRetentionQuestIcon(true);
    column.GetNode().FindDeep("Promotions")->Find("Button")->SetActive(true);
    Play(R"(wait 1
            expect !Room_Hud_LeftTop/Promotions/Button
            shot hud-folded.png
            tap Room_Hud_LeftTop/More
            expect Room_Hud_LeftTop/Promotions/Button
            shot hud-unfolded.png)");
    // Sent directly as input, so it counts as a tap on the ground wherever the windows are. It has
    // to fold the column again.
    VtInputManager::OnInputEvent(eVtInputEvent::OnDown_Ground, nullptr);
    Play("wait 0.1\n expect !Room_Hud_LeftTop/Promotions/Button");
}

TEST_F(HudTest, BadgesAndHintsAreShownAndATapOnTheGroundClosesTheTray) {
    Start();
    // The menu's number is expected to be 3 below, so the 12 of the social button must not be
    // added to it.
    CDMainMenu::Get()->SetAchievementAlarmCount(3);
    CDMainMenu::Get()->SetSocialAlarmCount(12);
    CDMainMenu::Get()->SetIsNewShopTab(true);
    CDUser::Mine()->SetDailyMissionIconShow(true);
    CDInventory& bag = *CDUser::Mine()->Inventory;
    // Fills the bag so that its hint appears. The slot count is only refreshed by the update call,
    // and the limit of 1000 ends the loop if the count never reaches 0.
    for (int32_t i = 0; i < 1000 && bag.RemainInventorySlotCount > 0; ++i) {
        bag.AddStackItem(plankItem, 50);
        bag.UpdateSlotCountInfo();
    }
    // The notice is set on the server while the game is already running, so the bar can show it
    // only after the game has heard of it.
    Server().notice = "오늘 밤 광장에 별똥별이 내려요!";
    Play("skip 60\nwait 1");
    EXPECT_TRUE(VtUIGlobalCommon::Get()->WindowNoticeBar()->IsShowState());
    Play(R"(tap Room_Hud_RightTop/Mail
            tap Postbox_main/Close
            expect Room_Hud_Menu/Menu/Number 3
            expect Room_Hud_Menu/BagHint
            wait 8
            shot hud-badges.png
            tap Room_Hud_Menu/Social
            expect SocialTray/Friends
            expect !Room_Hud_Menu/BagHint)");  // the tray would cover half of the hint
    // Moving the camera must leave the tray open; only the press on the ground that follows closes
    // it.
    VtInputManager::OnInputEvent(eVtInputEvent::OnDragMove, nullptr);
    Play("expect SocialTray/Friends");
    VtInputManager::OnInputEvent(eVtInputEvent::OnDown_Ground, nullptr);
    Play("expect !SocialTray/Friends");
}

TEST_F(HudTest, ConditionsAreShownOnTheSideOfTheTap) {
    Start();
    VtUIWindowOpenCondition& popup = *VtUIMode::WindowOpenCondition();
    // Half the screen's width if half its height is 1. A tap at 0.2 of the width is then at (2 *
    // 0.2 - 1) * 0.5625 = -0.3375, left of the middle.
    const float halfWidth = 720.0f / 1280;
    for (const auto& [x, root] : {std::pair(0.2f, popup.Left), {0.5f, popup.Center}, {0.8f, popup.Right}}) {
        // The same popup is filled again in each round, so the three items counted below also
        // prove that none remain from the round before.
        const auto conditions = std::make_shared<CDUIOpenConditionRoot>();
        for (const bool isMet : {true, false, false})
            conditions->OpenConditionItemCollection.Add(std::make_shared<CDUIOpenConditionItem>(isMet, "Level 5"));
        popup.SetOpenCondition({(2 * x - 1) * halfWidth, 0, 0}, conditions, Ref_OpenTooltipType::BUYCONDITION);
        Settle();
        EXPECT_EQ(popup.GetBelow<VtUIOpenConditionRoot>(), root.Get());
        EXPECT_EQ(popup.GetNode().GetAllBelow<VtUIOpenConditionItem>().size(), 3u);
        Play("expect Line1/Met\n expect Line2/Unmet\n tap at:360,1000\n expect !Tooltip_open_Condition");
    }
}

TEST_F(HudTest, AConditionShowsTheWorkbenchThatItAsksFor) {
    Start();
    constexpr int32_t level = 1, benchGrade = 11;  // ids in the table OpenData
    VtUIWindowOpenCondition& popup = *VtUIMode::WindowOpenCondition();
    // The level comes again after the workbench to check that the figure is hidden and the icon
    // returns when the popup is used again.
    for (const int32_t condition : {level, benchGrade, level}) {
        const auto conditions = std::make_shared<CDUIOpenConditionRoot>();
        // Called for the lines that it adds to the collection; whether the condition is met does
        // not matter here.
        ContextUtills::IsCheckOpenCondition({condition}, {2}, conditions.get());
        popup.SetOpenCondition({0, 0, 0}, conditions, Ref_OpenTooltipType::OPENCONDITION,
                               OpenConditionPosition::Center);
        Settle();
        const bool isBench = condition == benchGrade;
        const auto* figure = popup.GetBelow<VtObjectHandler>();
        ASSERT_TRUE(figure);
        EXPECT_EQ(figure->IsShowingObject(), isBench);
        Play(isBench ? "expect !Line1/Icon" : "expect Line1/Icon");
    }
}

TEST_F(HudTest, PerfumeNoticesComeOneAfterAnother) {
    Start();
    CDUser::Mine()->Perfume->UpdateShowPerfume(true);
    VtUIWindowRoomTop& bar = *VtUIMode::WindowRoomTop();
    // The same item twice in a row must still give two notices. If all last equally long, three
    // that end between 4 and 5.5 seconds take at most 1.84 each, so two would be over before the
    // first check.
    for (const int32_t itemId : {plankItem, nailItem, nailItem}) bar.AddPerfumeNotice(itemId, 0);
    Play("wait 4");
    EXPECT_TRUE(bar.IsUpdatePerfumeNotice());
    // After the last notice the bar also has to clear the player's flag that was set at the start.
    Play("wait 1.5");
    EXPECT_FALSE(bar.IsUpdatePerfumeNotice());
    EXPECT_FALSE(CDUser::Mine()->Perfume->IsShowPerfume());
}

}  // namespace
