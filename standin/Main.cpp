// The servers to play against on one machine. They run until they are told to end (Ctrl-C).
#include <charconv>
#include <csignal>
#include <cstdio>
#include <thread>

#include "data/VtSqliteDBMgr.h"
#include "engine/base/Log.h"
#include "engine/device/Files.h"
#include "engine/scene/Engine.h"
#include "standin/game/StandInGameServer.h"

namespace {

constexpr const char* Usage =
    "Options:\n"
    "  --players FOLDER  where the players are kept (players)\n"
    "  --tables FILE     the game's tables, as the content baker writes them: what a new player gets\n"
    "  --port N          the game server's port (8200)\n";

struct Options {
    std::string players = "players";
    std::string tables;
    uint16_t port = 8200;
};

// None when the command line can't be understood.
std::optional<Options> ReadOptions(int count, char** words) {
    Options options;
    for (int i = 1; i < count; i += 2) {
        const std::string_view name = words[i], value = i + 1 < count ? words[i + 1] : "";
        if (value.empty()) return std::nullopt;
        if (name == "--players") {
            options.players = value;
        } else if (name == "--tables") {
            options.tables = value;
        } else if (name == "--port") {
            const auto [end, error] = std::from_chars(value.begin(), value.end(), options.port);
            if (error != std::errc() || end != value.end()) return std::nullopt;
        } else {
            return std::nullopt;
        }
    }
    return options;
}

volatile std::sig_atomic_t isOver = 0;

}  // namespace

int main(int count, char** words) {
    const std::optional<Options> options = ReadOptions(count, words);
    if (!options) {
        std::fputs(Usage, stderr);
        return 2;
    }
    try {
        if (!options->tables.empty()) {
            std::string image;
            if (Files::Read(options->tables, image) != FileResult::Done)
                throw std::runtime_error("There are no tables in " + options->tables);
            VtSqliteDBMgr::Instance().MakeDefaultDBFile(false, image);
        }
        const StandInGameServer server(options->players, options->port);
        std::printf("The game server listens at %s\n", server.Address().c_str());
        std::fflush(stdout);
        std::signal(SIGINT, [](int) { isOver = 1; });
        std::signal(SIGTERM, [](int) { isOver = 1; });
        constexpr std::chrono::milliseconds step(4);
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
