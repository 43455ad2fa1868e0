// Runs a script file from its first line to its last: `./run --script`, and each tour of the tests.
#pragma once

#include <iosfwd>
#include <string>

class ScriptedGame;

// What the command line says. What it leaves empty, the script's first line may say: "# --account rich --language en".
struct ScriptOptions {
    std::string account;      // see ReadAccount, or local; else known, or with a folder whoever was logged in last
    std::string language;     // ko, en or ja
    std::string dataFolder;   // else everything is new
    std::string screen;       // in pixels, as "1080x2400"; else 720x1280
    uint16_t serverPort = 0;  // of the standin_server to play on; else one of its own
};

// Sets the account, the language and the screen. Throws a ScriptFailure for options that are unknown.
void PrepareForScript(ScriptedGame& game, std::string_view script, ScriptOptions options = {});

// "-" is the standard input. Whether every step held and no unexpected error was logged.
bool RunScript(const std::string& file, ScriptOptions options, std::ostream& out);
