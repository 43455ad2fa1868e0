// Runs a script file from its first line to its last, for `./run --script` and for each test in tests/tours.
#pragma once

#include <iosfwd>
#include <string>

class ScriptedGame;

// The options of the command line. The script's first line can add some: "# --account rich --language en".
struct ScriptOptions {
    // The name of the player's account (see ReadAccount), or "local" to play without servers. Without a dataFolder, the
    // default is "known". With a dataFolder, the default is the account that was last used there.
    std::string account;
    std::string language;     // ko, en or ja
    std::string dataFolder;   // the game's files; by default a new temporary folder
    std::string screen;       // in pixels, as "1080x2400"; by default 720x1280
    uint16_t serverPort = 0;  // the port of a running standin_server; 0 gives the script a server of its own
};

// Sets the account, the language and the screen. Throws a ScriptFailure for options that are unknown.
void PrepareForScript(ScriptedGame& game, std::string_view script, ScriptOptions options = {});

// Runs a script file; "-" reads the standard input. True if every step succeeded and no unexpected error was logged.
bool RunScript(const std::string& file, ScriptOptions options, std::ostream& out);
