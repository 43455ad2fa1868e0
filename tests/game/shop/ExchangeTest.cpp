#include "core/state/VtGameStatus.h"
#include "game/hud/CDHudDisplay.h"
#include "game/hud/VtUIPanelResultObjMgr.h"
#include "game/items/CDInventory.h"
#include "game/player/CDProfile.h"
#include "game/player/CDUser.h"
#include "game/RefusalOf.h"
#include "game/shop/exchange/VtUIWindowExchangeItemSelect.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_RewardType.h"
#include "generated/net/items.h"
#include "standin/game/player/PlayerState.h"
#include "tests/game/GameTest.h"
#include "ui/window/VtUIMode.h"

namespace {

using enum Ref_CmdResult;

class Exchange : public GameTest {
protected:
    // The bag is emptied before the ore goes in, so the order of the candidates depends only on
    // what a test adds itself.
    void SetUp() override {
        LogIn(Account::Known);
        Bag().clear();
        PutInBag(1033, 120);
    }
    // Puts the first things of the player's bag into the machine.
    void PutIn(int count = 1) {
        Play("open ExchangeMachine_Main\ntap ExchangeMachine_Main/Choose");
        // Candidates are counted from 1. PutIn(2) therefore taps Candidate[1] and Candidate[2],
        // and needs two kinds of items in the bag.
        for (int i = 1; i <= count; ++i) Play("tap ExchangeMachine_Select/Candidate[" + std::to_string(i) + "]");
        Play("tap ExchangeMachine_Select/PutIn");
    }
    // Returns a reference, so a test that writes through it changes the server's bag and not a
    // copy.
    Dict<int32_t, UserStackItem>& Bag() { return Player().info->stackItemInventory; }
};

// The requests skip the window, because these are choices that the server itself must refuse. All
// cases share one state, which works only as long as no refusal changes it.
TEST_F(Exchange, WhatIsNotAllowedChangesNothing) {
    UserInfo& info = *Player().info;
    // The key serves as dictionary key and as the id that a request names. The two pieces of
    // clothing differ only in key and avatar: 81 belongs to avatar 0 and can be given away, 82 is
    // worn by avatar 1.
    const auto wear = [&](int64_t key, int32_t avatarId) {
        UserDressroomItem cloth;
        cloth.id = key;
        cloth.itemId = 7101;
        cloth.avatarId = avatarId;
        info.dressroomItems.Set(key, cloth);
    };
    wear(81, 0);
    wear(82, 1);
    ServerWallet().gold = 100;
    Start();
    // For stacked items clothId stays 0. For clothes it names the one piece that is meant, so its
    // count can't be more than 1.
    struct Piece {
        int32_t itemId;
        int64_t clothId;
        int32_t count;
    };
    // A count of 100 is refused as invalid, while 99 gets as far as the price check, so 99 is the
    // largest count. The last case begins with a piece that is fine by itself. It must stay too
    // when the fee for the whole list, 99 * 5 = 495, exceeds the 100 gold.
    struct {
        std::vector<Piece> pieces;
        Ref_CmdResult refusal;
    } cases[] = {
        {{}, NIMBO_INVALIDPARAMETER},
        {{{1033, 0, 0}}, NIMBO_INVALIDPARAMETER},
        {{{1033, 0, -3}}, NIMBO_INVALIDPARAMETER},
        {{{1033, 0, 100}}, NIMBO_INVALIDPARAMETER},
        {{{7101, 81, 2}}, NIMBO_INVALIDPARAMETER},
        {{{7101, 81, 1}, {7101, 81, 1}}, NIMBO_INVALIDPARAMETER},
        {{{7101, 82, 1}}, EXCHANGE_DRESSROOMITEM_EQUIPED},
        {{{1041, 0, 1}}, UNKNOWN_ITEM},                      // this item can only be given to the guild
        {{{7101, 81, 1}, {1033, 0, 99}}, NOT_ENOUGH_PRICE},  // the fee for 99 pieces of ore is 495 gold
    };
    for (auto& [pieces, refusal] : cases) {
        ExchangeItemsReq req;
        req.reqList = List<ExchangeItemReq>::Empty();
        for (const Piece& piece : pieces) {
            // emplace_back returns the new element in the list, so the three values below are
            // written into the request. The first case adds nothing and sends an empty list.
            ExchangeItemReq& item = req.reqList.emplace_back();
            item.itemId = piece.itemId;
            item.dressroomItemId = piece.clothId;
            item.count = piece.count;
        }
        EXPECT_EQ(RefusalOf(game, req), refusal);
        EXPECT_EQ(ServerWallet().gold, 100);
        EXPECT_EQ(Bag()[1033].count, 120);
        EXPECT_TRUE(info.dressroomItems.Find(81));
    }
}

// Two candidates are tapped with a maximum of one. The second tap must have no effect, so the
// machine shows one item to remove.
TEST_F(Exchange, NoMoreThanTheMaximumCanBeChosen) {
    PutInBag(1036, 1);
    Start();
    VtUIMode::WindowExchangeSelect()->maxSelectCount = 1;
    PutIn(2);
    Play(R"(expect ExchangeMachine_Main/Remove[1]
            expect !ExchangeMachine_Main/Remove[2])");
}

// Most gives 99 of the 120 pieces of ore and all 5 of item 1036. After Minus the second count is
// 4, so the next tap on Most must fill it up to 5 again and not switch the largest counts off.
TEST_F(Exchange, TheSwitchForTheLargestCountsIsOffOnceOneItemHasLess) {
    PutInBag(1036, 5);
    Start();
    PutIn(2);
    Play(R"(tap ExchangeMachine_Main/Most
            tap ExchangeMachine_Main/Minus[2]
            expect ExchangeMachine_Main/Count[1] x99
            expect ExchangeMachine_Main/Count[2] x4
            tap ExchangeMachine_Main/Most
            expect ExchangeMachine_Main/Count[1] x99
            expect ExchangeMachine_Main/Count[2] x5)");
}

TEST_F(Exchange, TheSelectionOpensOnTheTabThatItsLayoutAsksFor) {
    using enum VtUIWindowExchangeItemSelect::eShowTabType;
    Start();
    VtUIWindowExchangeItemSelect& selection = *VtUIMode::WindowExchangeSelect();
    // Both fields are set before the tap on Choose, because the window picks its tab when it
    // opens. Each use must be followed by a "back", or the next Choose can't be reached.
    const auto openOn = [&](VtUIWindowExchangeItemSelect::eShowTabType type, int32_t index) {
        selection.onShowTabType = type;
        selection.defaultTabHandlerIndex = index;
        Play("tap ExchangeMachine_Main/Choose");
        return selection.currentTabItemType;
    };
    Play("open ExchangeMachine_Main");
    EXPECT_EQ(openOn(Reset, 0), Ref_ItemType::Max);
    Play("tap ExchangeMachine_Select/Furniture\nback");
    // Keep returns to the furniture tab that was tapped before, although the index asks for 0. The
    // bag holds only ore, so that tab has no candidates.
    EXPECT_EQ(openOn(Keep, 0), Ref_ItemType::PLACEITEM);
    Play("expect !ExchangeMachine_Select/Candidate\nback");
    EXPECT_EQ(openOn(Reset, 9), Ref_ItemType::CLOTHITEM);
}

// The item stays in the machine while the player visits the currency shop.
TEST_F(Exchange, WhoCannotPayIsLedToTheGoldAndBack) {
    // One piece of ore costs 5 gold, so 4 is just too little.
    ServerWallet().gold = 4;
    PutIn();
    Play(R"(tap ExchangeMachine_Main/Start
            tap NotEnough_Gold/Ok
            until Shop_Cash
            tap Shop_Cash/Close
            expect ExchangeMachine_Main/Count x1
            tap ExchangeMachine_Main/Start
            tap NotEnough_Gold/Cancel)");
    // Both taps on Start end at the message about the gold, before a request is sent.
    EXPECT_EQ(CountAsked<ExchangeItemsReq>(), 0);
}

// The machine turns iron ore into stones. The bag has no free slot for them.
TEST_F(Exchange, WhatDoesNotFitIntoTheBagComesByMail) {
    // This replaces the 120 pieces from SetUp, as the 19 at the end shows. Ore and item 1041 fill
    // both slots, and giving one piece of ore away leaves 19, so its slot doesn't become free.
    PutInBag(1033, 20);
    PutInBag(1041, 5);
    Player().info->currentSlotCountOfStackItemInventory = 2;
    PutIn();
    Play(R"(tap ExchangeMachine_Main/Start
            tap ExchangeItem_Confirm/Ok
            until ExchangeMachine_Result
            wait 1
            hurry tap ExchangeMachine_Result/Take
            wait 0.6)");
    // Nothing may fly into the bag, because the stone doesn't go there.
    EXPECT_EQ(VtUIPanelResultObjMgr::Get()->GetResultObjectCount(Ref_RewardType::ITEM), 0);
    Play("tap ExchangeItem_Inventory_Full/One");
    EXPECT_EQ(Bag()[1033].count, 19);
    EXPECT_FALSE(Bag().Find(1032));
}

// The machine first charges 6 gold. Then it pays 5 gold for the stone.
TEST_F(Exchange, TheFeeIsPaidBeforeTheGoldThatComesOutFlies) {
    // With the stone in the bag, PutIn(2) chooses ore and stone together. The numbers on the
    // display are 100 - 6 = 94 before Take, and 94 + 5 = 99 once the coins have landed.
    PutInBag(1032, 1);
    ServerWallet().gold = 100;
    Start();
    PutIn(2);
    Play(R"(tap ExchangeMachine_Main/Start
            tap ExchangeItem_Confirm/Ok
            until ExchangeMachine_Result
            wait 1)");
    EXPECT_EQ(CDHudDisplay::Get()->Gold->DisplayValue(), 94);
    Play("hurry tap ExchangeMachine_Result/Take\nwait 0.6");
    EXPECT_GT(VtUIPanelResultObjMgr::Get()->GetResultObjectCount(Ref_RewardType::GOLD), 0);
    Play("wait 4");
    EXPECT_EQ(CDHudDisplay::Get()->Gold->DisplayValue(), 99);
}

// The machine's work can be interrupted by a kick from the server, by a new login, or by a change of VtUIMode.
TEST_F(Exchange, AMachineThatIsLeftAtWorkLocksNothingAndKeepsNothing) {
    PutIn();
    Play(R"(tap ExchangeMachine_Main/Start
            hurry tap ExchangeItem_Confirm/Ok
            wait 1)");
    // Changes the mode under the running machine, without the result window that normally ends the
    // work.
    VtUIMode::Init(eVtUIMode::Room);
    VtUIMode::Begin(eVtUIMode::Room);
    Settle();
    EXPECT_EQ(Bag()[1033].count, 119);
    EXPECT_EQ(CDUser::Mine()->Inventory->GetMyItemCount(1033), 119);
    // The display may not hold back an amount for a result that is never shown. The tap on the
    // menu then succeeds only if input is free again.
    EXPECT_EQ(CDHudDisplay::Get()->Gold->GetOriginalValue(), ServerWallet().gold);
    Play("tap Room_Hud_Menu/Menu");
}

// While the exchange machine is working, another player logs in on the same device.
TEST_F(Exchange, OnePlayersThingsNeverReachTheNext) {
    // With a delay of 5 seconds, the server answers one player's request only after the next player has logged in.
    const std::pair<double, Account> nextPlayers[] = {{5, Account::Rich}, {0, Account::Known}};
    // The second round starts with the account that the first one ended with, so the players
    // change in both directions.
    for (const auto& [delay, next] : nextPlayers) {
        PutIn();
        Server().Spoil<ExchangeItemsReq>({.delay = delay});
        Play(R"(tap ExchangeMachine_Main/Start
                hurry tap ExchangeItem_Confirm/Ok
                wait 1)");
        LogIn(next);
        VtGameStatus::Set(eVtGameStatus::ReLogin);
        // The wait is as long as the longer delay, so the late answer has arrived before client
        // and server are compared.
        Play(R"(until Room_Hud_Menu
                wait 5
                compare)");
        EXPECT_EQ(CDUser::Mine()->Profile->UserID(), Player().playerId);
    }
}

}  // namespace
