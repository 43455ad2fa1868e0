// Plays a scenario in the game, and makes its requests fail in many ways. When a request reaches the server, the
// process forks once for each mishap. Each child process lets one mishap happen, brings the player home, logs in again
// and reports the result. Then the parent process continues the scenario normally. docs/scripts.md lists the checks.
#pragma once

#include <random>
#include <set>
#include <sstream>

#include "script/ScriptPlayer.h"
#include "spoil/Mishaps.h"

class Spoiler {
public:
    // `requests` are names from ListRequests, such as "Login2#2" for the second Login2 request. Any error fails the
    // running test.
    explicit Spoiler(const std::vector<std::string>& requests);
    // Fails the test if the scenario has not sent all requests that the constructor was given.
    ~Spoiler();

    // Plays steps, one per line. Starts the game first if necessary. When all requests that were given to the
    // constructor have been tested, skips the remaining steps. Throws a ScriptFailure if a step fails.
    void Play(std::string_view steps);
    // Runs a C++ function as a step.
    void Do(const std::function<void()>& action);

    // Changes the player's data on the server.
    void ChangePlayer(const std::function<void(RequestContext&)>& change);
    ScriptedGame game;

private:
    using Things = std::multiset<std::string>;  // one text for each thing that the player owns or has in the mail
    // What a child process reports to its parent process.
    struct Report {
        std::string failure, reply;
        std::string noticed;  // the message box's text after the step, and a note if the game has logged in again
        Things shown, kept;   // the player's belongings before and after logging in again
        int attempts = 0;     // how often the request has come
        int64_t files = 0;    // HashFiles() just before the new login
    };
    // Tells a child process which request to spoil, and how. The child fills in the report.
    struct Trial {
        std::string address;
        Mishap mishap;
        bool quitsAtOnce = false;  // the child process restarts the game without first returning to the player's home
        int pipe = -1;
        std::mt19937 random;
        Report report;
    };
    struct BecameChild {};

    StandInGameServer::Fault OnRequest(const std::string& address);
    void TryMishaps(const std::string& name, const std::string& address);
    Report Fork(Trial task);
    StandInGameServer::Fault Suffer();
    [[noreturn]] void Conclude(const std::function<void()>& lastStep);
    void Recover(const std::function<void()>& lastStep);
    void OnLog(const LogLine& line);

    std::ostringstream printed;
    ScriptPlayer player{game, printed};
    // The names of the requests that are still to be spoiled. The key {address, 2} is the second request to an address.
    std::map<std::pair<std::string, int>, std::string> waiting;
    std::map<std::string, int> arrived;  // how many requests have come to each address
    // A cache of the player's belongings after a login. The key is HashFiles() just before the login.
    std::map<int64_t, Things> logins;
    std::optional<Trial> trial;  // only in a child process
    bool isLoggingInAnew = false;
    LogReceiver log{[this](const LogLine& line) { OnLog(line); }};
};
