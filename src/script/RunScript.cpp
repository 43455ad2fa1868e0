/*
 * Sets up a game for one script, plays it and reduces the outcome to true or false. The script's
 * first line fills in options that the command line left open, and PrepareForScript applies them
 * before the game is launched. RunScript owns the game and hands it to a ScriptPlayer, which
 * carries out the steps and reports those that fail. Failures outside the steps arrive here as
 * exceptions and become one line of output.
 */
#include "script/RunScript.h"

#include <fcntl.h>
#include <signal.h>
#include <unistd.h>

#include <iostream>

#include "engine/device/Files.h"
#include "engine/device/FolderLock.h"
#include "engine/gfx/Screen.h"
#include "script/ScriptEnd.h"
#include "script/ScriptPlayer.h"

namespace {

void ReadFirstLine(std::string_view script, ScriptOptions& options) {
    if (!script.starts_with("# --")) return;
    const std::vector<std::string> words = ScriptWords::Read(ScriptWords::Split(script.substr(1), '\n')[0]);
    for (size_t i = 0; i < words.size(); i += 2) {
        std::string* option = words[i] == "--account"    ? &options.account
                              : words[i] == "--language" ? &options.language
                              : words[i] == "--screen"   ? &options.screen
                                                         : nullptr;
        // An odd number of words leaves the last option without a value.
        if (!option || i + 1 == words.size())
            throw ScriptFailure("expected --account NAME, --language NAME or --screen SIZE");
        // Fills only an empty option, so the command line wins over the script.
        if (option->empty()) *option = words[i + 1];
    }
}

// Ctrl-C ends the script in an orderly way, which also removes its temporary folder. A second Ctrl-C ends the process.
void StopOnSignal() {
    // Opened before the handlers are installed, so that the handler itself needs nothing but dup2,
    // which is allowed in a signal handler.
    static const int noInput = open("/dev/null", O_RDONLY | O_CLOEXEC);
    struct sigaction action{};
    action.sa_handler = [](int) {
        isScriptStopped = 1;
        dup2(noInput, STDIN_FILENO);  // from now on, the standard input is empty, so nothing waits for it
    };
    action.sa_flags = int(SA_RESETHAND);  // without SA_RESTART, the signal interrupts a wait for input
    for (const int signal : {SIGINT, SIGTERM}) sigaction(signal, &action, nullptr);
}

}  // namespace

void PrepareForScript(ScriptedGame& game, std::string_view script, ScriptOptions options) {
    ReadFirstLine(script, options);
    game.isLocal = options.account == "local";
    const std::optional<Account> account =
        game.isLocal ? Account::None : ReadAccount(options.account.empty() ? "known" : options.account);
    if (!account) throw ScriptFailure("there is no account " + options.account);
    // Without a login, a given data folder keeps the account it already holds.
    if (!options.account.empty() || options.dataFolder.empty()) game.LogIn(*account);
    game.language = ScriptWords::ToLanguage(options.language.empty() ? "ko" : options.language);
    if (!options.screen.empty()) Screen::SetSize(ScriptWords::ToScreenSize(options.screen));
}

bool RunScript(const std::string& file, ScriptOptions options, std::ostream& out) try {
    const bool isInput = file == "-";
    std::string script;
    if (!isInput && Files::Read(file, script) != FileResult::Done) throw ScriptFailure("the file can't be read");

    StopOnSignal();
    std::optional<FolderLock> lock;
    // Declared before the game and so destroyed after it: the folder stays locked until the game
    // is gone.
    if (!options.dataFolder.empty()) lock.emplace(options.dataFolder + "/servers/players");
    ScriptedGame game(options.dataFolder, options.serverPort);
    PrepareForScript(game, script, options);
    // Steps from the standard input aren't known in advance, so any of them may need graphics.
    if (isInput || script.find("\nshot ") != script.npos) game.OpenGraphics();
    ScriptPlayer player(game, out);
    if (!(isInput ? player.Converse(std::cin) : player.Play(script, file))) return false;
    game.Close();
    // Read after Close, so that errors logged while closing count too.
    const auto errors = game.TakeErrors();
    if (!errors.empty()) throw ScriptFailure("an error was logged at the end: " + errors.front());
    return true;
} catch (const ScriptFailure& failure) {
    out << file << ": " << failure.what() << std::endl;
    return false;
} catch (const ScriptEnd&) {
    out << file << ": stopped" << std::endl;
    return false;
}
