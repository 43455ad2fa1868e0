// The fixture for tests of the running game: the real client with its content, against the stand-in servers, played
// with the steps of docs/scripts.md. Each test starts from nothing, and fails on any logged error that it doesn't
// allow.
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

// Records the initial values of static variables before the program's first test, even if that one isn't a GameTest.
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
    // Plays steps, one a line. A step that fails ends the test.
    void Play(std::string_view steps) {
        const testing::TestInfo& test = *testing::UnitTest::GetInstance()->current_test_info();
        if (!isAccountChosen) LogIn(Account::Known);
        printed.str("");
        if (!script.Play(steps, test.name())) Abort(printed.str() + "in these steps:\n" + std::string(steps));
    }
    // Runs frames until something holds. A minute of game time without it ends the test.
    void Until(const std::function<bool()>& isDone) {
        if (!game.WaitUntil(isDone, 60)) Abort("What the test waits for did not come.\n" + ScriptPlayer::Look());
    }
    // Lets requests and animations finish after a direct call into the game. Play does so after each step.
    void Settle() { game.Settle(); }
    // Logged errors that contain these words are no failure.
    void AllowError(std::string words) { game.AllowError(std::move(words)); }

    StandInGameServer& Server() { return game.World().game; }
    StandInServices& Platform() { return game.World().services; }
    // What the server knows of the player who is logged in.
    PlayerState& Player() {
        if (!isAccountChosen) LogIn(Account::Known);
        return Server().players.Get(Platform().playerId);
    }
    UserGameData& ServerWallet() { return *Player().info->gameData; }
    // Sets how many of an item are in the player's bag. Call it before the game starts: a running game isn't told.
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
    // Changes the player's data on the server with the functions that its rules use.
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
