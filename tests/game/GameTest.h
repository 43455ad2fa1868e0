// The fixture for tests that play the game. The real client runs with its content, and talks to the stand-in servers.
// docs/scripts.md describes the steps for Play. Each test starts a new game, and fails if the game logs an error. To
// allow an error, call AllowError.
//
//     TEST_F(GameTest, MailCanBeTaken) {
//         LogIn(Account::Rich);                  // without this line: Account::Known
//         Player().info->gameData->gold = 5;     // the server's record, before the game has started
//         Play(R"(open Postbox_main
//                 tap Postbox_main/TakeAll)");   // the first steps start the game
//         EXPECT_EQ(CDUser::Mine()->Profile->Gold(), 505);
//     }
#pragma once

#include <gmock/gmock.h>

#include <sstream>

#include "generated/net/field.h"
#include "generated/net/items.h"
#include "generated/net/profile.h"
#include "generated/net/shop.h"
#include "script/GlobalState.h"
#include "script/ScriptPlayer.h"
#include "standin/game/Rules.h"
#include "tests/engine/device/TempFolder.h"

// Records the initial values of static variables before the program's first test. Each GameTest restores them.
inline const testing::Environment* const initialState = [] {
    struct InitialState : testing::Environment {
        void SetUp() override { ResetGlobalState(); }
    };
    return testing::AddGlobalTestEnvironment(new InitialState);
}();

// Gives each test a temporary folder for its files, even if it doesn't play the game. Otherwise it would write into the
// user's home directory, and find files there from an earlier run or a parallel one.
inline const bool hasOwnFolders = [] {
    struct OwnFolders : testing::EmptyTestEventListener {
        void OnTestStart(const testing::TestInfo&) override { folder.emplace(); }
        void OnTestEnd(const testing::TestInfo&) override { folder.reset(); }
        std::optional<TempFolder> folder;
    };
    testing::UnitTest::GetInstance()->listeners().Append(new OwnFolders);
    return true;
}();

class GameTest : public testing::Test {
protected:
    ~GameTest() override {
        game.Close();
        for (const std::string& error : game.TakeErrors()) ADD_FAILURE() << "An error was logged: " << error;
    }

    // Chooses the account with which the game starts.
    void LogIn(Account account) {
        game.LogIn(account);
        isAccountChosen = true;
    }
    // Starts the game and runs it until it waits for the player.
    void Start() { Play(""); }
    // Plays steps, one per line. A step that fails ends the test.
    void Play(std::string_view steps) {
        const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
        if (!isAccountChosen) LogIn(Account::Known);
        printed.str("");
        if (!script.Play(steps, test.name())) Abort(printed.str() + "in these steps:\n" + std::string(steps));
    }
    // Runs frames until isDone() is true. If this takes more than a minute of game time, the test fails.
    void Until(const std::function<bool()>& isDone) {
        if (!game.WaitUntil(isDone, 60)) Abort("What the test waits for did not come.\n" + ScriptPlayer::Look());
    }
    // Lets requests and animations finish. Play() already does this after taps and most other steps, but not after
    // `wait` or `hurry`.
    void Settle() { game.Settle(); }
    // Logged errors that contain these words are no failure.
    void AllowError(std::string words) { game.AllowError(std::move(words)); }

    StandInGameServer& Server() { return game.World().game; }
    StandInServices& Platform() { return game.World().services; }
    // The server's data about the logged-in player.
    PlayerState& Player() {
        if (!isAccountChosen) LogIn(Account::Known);
        return Server().players.Get(Platform().playerId);
    }
    UserGameData& ServerWallet() { return *Player().info->gameData; }
    // Sets how many of an item are in the player's bag. Call this before the game starts, or the game won't notice.
    void PutInBag(int32_t itemId, int32_t count) {
        Dict<int32_t, UserStackItem>& bag = Player().info->stackItemInventory;
        bag[itemId].itemId = itemId;
        bag[itemId].count = count;
        if (count == 0) bag.Remove(itemId);
    }
    // How many requests of this type the server has received.
    template <class REQ>
    long CountAsked() {
        return std::ranges::count(Server().asked, std::string(REQ().GetUrl()));
    }
    // Changes the player's data on the server. `change` may call the functions that the server's request handlers call.
    void ChangePlayer(const std::function<void(RequestContext&)>& change) {
        game.World().Change(Player().playerId, change);
    }

    ScriptedGame game;
    std::ostringstream printed;  // the output of the last Play
    ScriptPlayer script{game, printed};

private:
    [[noreturn]] static void Abort(const std::string& report) {
        ADD_FAILURE() << report;
        throw testing::AssertionException({testing::TestPartResult::kFatalFailure, __FILE__, __LINE__, ""});
    }

    bool isAccountChosen = false;
};
