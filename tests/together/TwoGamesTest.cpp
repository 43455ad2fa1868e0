// Starts a server and two games as separate processes. What one player does must soon appear in the other game.
#include <fcntl.h>
#include <gmock/gmock.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <chrono>
#include <cstdio>

#include "engine/device/TempFolder.h"

namespace {

using Seconds = std::chrono::duration<double>;
// The seconds within which an action must appear in the other game. An idle machine usually needs less than a second.
constexpr double longestWay = 3;

// A program that reads commands from its standard input and writes answers to its standard output.
class Program {
public:
    explicit Program(std::vector<std::string> words) {
        int in[2], out[2];
        if (pipe2(in, O_CLOEXEC) != 0 || pipe2(out, O_CLOEXEC) != 0) throw std::runtime_error("There is no pipe");
        posix_spawn_file_actions_t actions;
        posix_spawn_file_actions_init(&actions);
        posix_spawn_file_actions_adddup2(&actions, in[0], 0);
        posix_spawn_file_actions_adddup2(&actions, out[1], 1);
        std::vector<char*> arguments;
        for (std::string& word : words) arguments.push_back(word.data());
        arguments.push_back(nullptr);
        const int error = posix_spawn(&id, arguments[0], &actions, nullptr, arguments.data(), environ);
        posix_spawn_file_actions_destroy(&actions);
        close(in[0]);
        close(out[1]);
        input = fdopen(in[1], "w");
        output = fdopen(out[0], "r");
        if (error != 0) throw std::runtime_error("Can't start " + words[0]);
    }
    ~Program() {
        if (id != 0) End(SIGTERM);
        fclose(input);
        fclose(output);
    }
    Program(const Program&) = delete;

    void End(int signal) {
        kill(id, signal);
        waitpid(std::exchange(id, 0), nullptr, 0);
    }
    void Write(const std::string& line) {
        std::fputs((line + "\n").c_str(), input);
        std::fflush(input);
    }
    std::string ReadLine() {
        std::string line;
        for (int letter; (letter = std::fgetc(output)) != EOF && letter != '\n';) line += char(letter);
        return line;
    }

private:
    pid_t id = 0;
    FILE *input, *output;
};

// A game in its own process. It is controlled by script steps, which docs/scripts.md lists.
class Game : Program {
public:
    Game(const std::string& port, const std::string& account)
        : Program({GAME_PROGRAM, "--server", port, "--account", account, "--language", "en", "--script", "-"}) {}
    using Program::End;

    void Start(const std::string& step) { Write(step); }
    void Finish(const std::string& step) {
        std::string said, line;
        while ((line = ReadLine()) != "ok" && line != "failed" && !(line.empty() && said.size() > 100'000))
            said += line + "\n";
        if (line != "ok") throw std::runtime_error(step + " failed:\n" + said);
    }
    void Play(const std::string& step) {
        Start(step);
        Finish(step);
    }
};

class TwoGamesTest : public testing::Test {
protected:
    void SetUp() override {
        for (Game* game : {&mori, &hana}) game->Start("open Room_Hud_Menu");
        for (Game* game : {&mori, &hana}) game->Finish("the start");
        for (Game* game : {&mori, &hana}) GoToSquare(*game);
        for (Game* game : {&mori, &hana}) game->Play("wait 1");
    }
    // Finds the port in "The game server listens at ws://127.0.0.1:41234/game".
    static std::string PortIn(const std::string& line) {
        const size_t start = line.rfind(':') + 1;
        return line.substr(start, line.find('/', start) - start);
    }
    // Goes to the square's channel 7, which has no made-up players.
    static void GoToSquare(Game& game) {
        game.Play("tap Room_Hud_Menu/Menu");
        game.Play("tap Room_Hud_Menu/Square");
        game.Play("until Square_chat_List");
        game.Play("tap Square_chat_List/Channel");
        game.Play("tap Channel_Popup_info/Change");
        game.Play("type \"7\\n\"");
        game.Play("until Square_chat_List/Channel 7");
    }
    // Plays a step in the actor's game. The witness starts to watch before the step, because a short walk is soon over.
    void Expect(Game& actor, const std::string& step, Game& witness, const std::string& sight) {
        SCOPED_TRACE(step);
        using Clock = std::chrono::steady_clock;
        witness.Start("until " + sight);
        const Clock::time_point start = Clock::now();
        actor.Start(step);
        actor.Start("wait 1");  // keeps the game running, so that it can send everything
        witness.Finish("until " + sight);
        EXPECT_LT(Seconds(Clock::now() - start).count(), longestWay) << sight;
        actor.Finish(step);
        actor.Finish("wait 1");
    }

    TempFolder folder;
    Program server{{SERVER_PROGRAM, "--players", folder.path, "--port", "0", "--tables", TABLES}};  // on a free port
    const std::string port = PortIn(server.ReadLine());
    Game mori{port, "known"}, hana{port, "rich"};
};

TEST_F(TwoGamesTest, PlayersSeeWhatTheOtherDoes) {
    mori.Play("tap Square_chat_List/Field");
    Expect(mori, "type \"Good morning, Hana!\\n\"", hana, "Square_chat_List \"Good morning, Hana!\"");
    Expect(mori, "tap tile:19,10", hana, "player:Mori walk01");
    hana.Play("tap tile:25,21");  // Hana sits down on a bench
    hana.Play("wait 3");
    mori.Play("until player:Hana sit");

    mori.Play("tap Square_chat_List/Gesture");
    Expect(mori, "tap Square_Chat_Emoji/Dance", hana, "player:Mori dance");

    mori.Play("open Dressroom_main");
    mori.Play("drag Dress_inven_LayoutItem at:70,700 at:360,480");
    Expect(mori, "tap Dressroom_main/Save", hana, "player:Mori 7003");
    mori.Play("tap Dressroom_main/Close");
    hana.Play("open Pet_House");
    hana.Play("tap Pet_House/Grid/Pet");
    hana.Play("tap Pet_House_Tooltip/Equip");
    Expect(hana, "tap Pet_House_TogetherConfirm/Ok", mori, "player:Hana pet8");
    hana.Play("tap Pet_House/Close");

    hana.Play("tap Square_Hud_Group_RT/Home");
    Expect(hana, "tap Select_Move_Space3/Ok", mori, "!player:Hana");
    hana.Play("until Room_Hud_Menu");
    hana.Play("open Setting_main");
    hana.Play("tap Setting_main/Coupon");
    hana.Play("tap CouponPopup/Code");
    hana.Play("type \"velmora\\n\"");
    hana.Play("until Coupon_Success");
    hana.Play("tap Coupon_Success/One");
    hana.Play("tap Setting_main/Close");
    GoToSquare(hana);
    hana.Play("until player:Mori");

    // A login on another device ends the session on the first one. Avatars of ended games disappear for other players.
    Game second{port, "rich"};
    hana.Play("until Login_Conflict");
    mori.Play("until !player:Hana");
    GoToSquare(second);
    second.Play("until player:Mori");
    mori.End(SIGKILL);
    second.Play("until !player:Mori");
}

// The first device is offline when the player logs in on a second one, so it isn't told that its session has ended.
TEST_F(TwoGamesTest, WhoComesBackToADevicePlaysThereAgain) {
    mori.Play("line cut 60");
    Game second{port, "known"};
    second.Play("until Room_Hud_Menu");
    mori.Play("line good");
    mori.Play("pause 30");
    mori.Play("until Room_Hud_Menu");
    mori.Play("wait 2");
    mori.Play("expect !Login_Conflict");
    second.Play("until Login_Conflict");
}

// Mori quickly sends two messages, walks and sits down. Hana must see the messages in order, and Mori on the bench.
TEST_F(TwoGamesTest, OverASlowLineQuickDeedsArriveInTheirOrder) {
    for (Game* game : {&mori, &hana}) game->Play("line 0.4 jitter 0.1");
    mori.Play("tap Square_chat_List/Field");
    for (const char* step :
         {"type \"first\\n\"", "type \"second\\n\"", "tap tile:23,13", "tap tile:21,14", "tap tile:25,21"})
        mori.Play(std::string("hurry ") + step);  // the last tap sends Mori to a bench
    for (Game* game : {&mori, &hana}) game->Start("wait 8");
    for (Game* game : {&mori, &hana}) game->Finish("wait 8");
    hana.Play("expect player:Mori sit");
    hana.Play("expect Square_chat_List \"first Mori:second\"");
}

}  // namespace
