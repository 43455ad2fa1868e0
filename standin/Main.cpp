// The local servers in one program. It runs until Ctrl-C or SIGTERM.
#include <charconv>
#include <csignal>
#include <cstdio>
#include <thread>

#include "core/collections/VtKeyGenerator.h"
#include "core/settings/VtBuildVersion.h"
#include "data/store/VtGameDataMgr.h"
#include "data/store/VtSqliteDBMgr.h"
#include "data/text/VtLanguage.h"
#include "engine/base/Log.h"
#include "engine/device/Files.h"
#include "engine/device/FolderLock.h"
#include "engine/scene/Engine.h"
#include "standin/content/Publisher.h"
#include "standin/content/StandInContentServer.h"
#include "standin/game/player/Accounts.h"
#include "standin/game/Rules.h"
#include "standin/game/StandInGameServer.h"

namespace {

// The defaults in brackets are plain text, so they must be changed together with Options and
// VtBuildVersion.
constexpr const char* Usage =
    "Options:\n"
    "  --players FOLDER  where the players are kept (players)\n"
    "  --tables FILE     the game's tables, as the content baker writes them: what a new player gets\n"
    "  --port N          the game server's port (8200)\n"
    "  --language NAME   what the made-up players speak: ko, en or ja (ko)\n"
    "  --notice TEXT     what the players read in their notice bar\n"
    "  --packs FOLDER    the game's bundles, as the packer writes them: starts the content server with them\n"
    "  --content FOLDER  where that server keeps what it gives out (PACKS-published)\n"
    "  --version NAME    the version of the game that it is for (android.2.5.0)\n"
    "  --content-port N  its port (8201)\n";

// If tables isn't given, main loads no tables, and if packs isn't given, it starts no content
// server. The default for content depends on packs, so main works it out later.
struct Options {
    std::string players = "players";
    std::string tables;
    uint16_t port = 8200;
    std::string notice;
    std::string packs, content;
    std::string version = std::string("android.") + VtBuildVersion::BuildVersion;
    uint16_t contentPort = 8201;
};

// The whole text must be a number that fits in 16 bits. "8200" passes, "82x" fails because a
// character is left over, and "70000" fails because it is out of range.
bool ReadPort(std::string_view text, uint16_t& port) {
    const auto [end, error] = std::from_chars(text.begin(), text.end(), port);
    return error == std::errc() && end == text.end();
}

// Reads the command line. Returns none if it can't be understood.
std::optional<Options> ReadOptions(int count, char** words) {
    Options options;
    // Words come in pairs of name and value, after the program's own name. A last name without a
    // value gets an empty one and is refused. If an option is repeated, the last value wins.
    for (int i = 1; i < count; i += 2) {
        const std::string_view name = words[i], value = i + 1 < count ? words[i + 1] : "";
        if (value.empty()) return std::nullopt;
        if (name == "--players") {
            options.players = value;
        } else if (name == "--tables") {
            options.tables = value;
        } else if (name == "--language") {
            const auto language = VtLanguage::FromCode(value);
            if (!language) return std::nullopt;
            // The language goes straight into a global setting instead of Options, so it is in
            // place before main creates any accounts.
            VtLanguage::CurrentLanguage = *language;
        } else if (name == "--notice") {
            options.notice = value;
        } else if (name == "--packs") {
            options.packs = value;
        } else if (name == "--content") {
            options.content = value;
        } else if (name == "--version") {
            options.version = value;
        } else if (name != "--port" && name != "--content-port") {
            // Only the two port options get past this test, so the next branch has to tell just
            // these two apart.
            return std::nullopt;
        } else if (!ReadPort(value, name == "--port" ? options.port : options.contentPort)) {
            return std::nullopt;
        }
    }
    return options;
}

// Creates the accounts that a game can log in with: velmora --server PORT --account NAME.
void MakeAccounts(StandInGameServer& server) {
    for (const Account account : {Account::Settled, Account::Known, Account::Rich, Account::Member}) {
        const auto [playerId, nickname] = HolderOf(account);
        PlayerState& player = server.players.Get(playerId);
        // This runs at each start with tables, so an account that already has its info is left as
        // it is. Only a new one is filled and saved.
        if (player.info) continue;
        RequestContext context{server, server.players, player, server.Now()};
        MakeAccount(context, account, nickname);
        server.players.Save(player);
    }
}

// A signal handler may write to this type. The loop in main reads it before each frame.
volatile std::sig_atomic_t isOver = 0;

}  // namespace

int main(int count, char** words) {
    const std::optional<Options> options = ReadOptions(count, words);
    if (!options) {
        std::fputs(Usage, stderr);
        // The exit code is 2 for a command line that can't be understood, 1 for an exception
        // during the run, and 0 after a signal has ended the loop.
        return 2;
    }
    try {
        // The lock is taken before the servers use the folder. As the first object in this block
        // it is destroyed last, so it is held until both servers are gone.
        const FolderLock lock(options->players);
        VtKeyGenerator::noteFile = options->players + "/keys";
        if (!options->tables.empty()) {
            std::string image;
            if (Files::Read(options->tables, image) != FileResult::Done)
                throw std::runtime_error("There are no tables in " + options->tables);
            VtGameDataMgr::m_IsDBCLoadComplete = VtSqliteDBMgr::Instance().MakeDefaultDBFile(false, image);
        }
        // The optional lets the server be created inside the condition and still live until the
        // end of the block.
        std::optional<StandInContentServer> content;
        if (!options->packs.empty()) {
            // For example, "--packs build/game" without --content gives "build/game-published".
            const std::string given = options->content.empty() ? options->packs + "-published" : options->content;
            // Publishing comes before the content server is created, so its folder is already
            // filled when it starts.
            const std::string folder = Publisher::Publish(options->packs, given, options->version);
            content.emplace(given, options->contentPort);
            std::printf("The content server listens at %s with %s\n", content->Address().c_str(), folder.c_str());
        }
        StandInGameServer server(options->players, options->port);
        server.notice = options->notice;
        if (VtGameDataMgr::m_IsDBCLoadComplete) MakeAccounts(server);
        std::printf("The game server listens at %s\n", server.Address().c_str());
        server.images.Offer(CONTENT_IMAGES);  // the made-up players' posts use these pictures
        std::printf("The image server listens at %s\n", server.images.Address().c_str());
        // Output to a file or a pipe is buffered, so without this a program that waits for the
        // addresses might not see them while the servers run.
        std::fflush(stdout);
        // Until here, Ctrl-C ends the program at once, as is the default. From here on it only
        // ends the loop, so that the servers' destructors run.
        std::signal(SIGINT, [](int) { isOver = 1; });
        std::signal(SIGTERM, [](int) { isOver = 1; });
        constexpr std::chrono::milliseconds step(4);
        // Each frame gets the fixed step of 0.004 s, not a measured time. The sleep limits the
        // loop to about 250 frames a second, and a signal takes effect when the current turn is
        // over.
        while (!isOver) {
            Engine::Frame(std::chrono::duration<float>(step).count());
            std::this_thread::sleep_for(step);
        }
    } catch (const std::exception& error) {
        LogError(error.what());
        return 1;
    }
    return 0;
}
