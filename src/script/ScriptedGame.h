// Runs the whole game without a screen, for scripts and tests: the client, a stand-in phone and the stand-in servers.
// Random numbers are seeded and the clock is simulated, so a script runs the same way every time.
//
// ScriptPlayer plays it. Only one ScriptedGame can exist at a time.
#pragma once

#include "data/text/VtLanguage.h"
#include "engine/base/Log.h"
#include "script/ScriptWords.h"
#include "standin/platform/StandInDevice.h"
#include "standin/web/LineProxy.h"
#include "standin/world/LocalWorld.h"

class VtUIMessageBox;
class Window;

class ScriptedGame {
public:
    static constexpr float FrameSeconds = 1 / 30.0f;

    // Without a folder, the game begins with new files, always on the same date, and deletes the files at the end. With
    // the port of a running standin_server, the game plays on that server with other players, in real time.
    explicit ScriptedGame(std::string folder = {}, uint16_t serverPort = 0);
    ~ScriptedGame();
    ScriptedGame(const ScriptedGame&) = delete;

    LocalWorld& World() { return *world; }
    // Whether the game plays on a shared server, whose replies can't be spoiled and whose clock can't be moved.
    bool SharesServer() const { return isInRealTime; }
    StandInDevice device;
    VtLanguage::eDefine language = VtLanguage::_Kor;  // the language of the next launch
    bool isLocal = false;                             // the next launches begin in the player's home, without servers

    // Sets the account for the next launch. May also install the content, so that the game needn't download it.
    void LogIn(Account account);

    // Starts the client with a scene, but doesn't run a frame yet.
    void Launch(const std::string& scene = "MainLogo");
    // Runs until the game first waits for the player. Confirms the download on the way.
    void RunToFirstInput();
    // Ends the client and forgets all that it held in memory. Its files stay, and the servers keep running.
    void Close();
    // Closes the client and moves all clocks forward by `seconds`.
    void StayAway(double seconds);
    bool IsLaunched() const { return isLaunched; }

    // Wait, WaitUntil and Settle run frames, and stop early when the game quits.
    void Wait(double seconds);
    // Waits until the condition holds. Returns false if the time runs out first.
    bool WaitUntil(const std::function<bool()>& isDone, double seconds);
    // Gives the game a few seconds to finish what it has begun: requests, loading, windows that come or go.
    void Settle();
    // Moves all clocks forward by `seconds` in a single frame.
    void Skip(double seconds);
    // Sends the application to the background for a while.
    void Pause(double seconds);

    // The message box that is waiting for an answer, or null.
    static VtUIMessageBox* GetTopBox();

    // Changes the simulated connection to the servers, whether they run in this program or in another.
    void ChangeLine(std::function<void(Line&)> change);

    // From now on, the device returns this picture when the player takes or chooses a photo. `name` is a file's path, a
    // picture on the image server, or "none" if the player cancels. False if the file doesn't exist.
    bool ChoosePhoto(const std::string& name);

    // Makes the next request fail in this way. TakeErrors leaves out the errors that this failure causes.
    void SpoilNextRequest(StandInGameServer::Fault fault);
    // From now on, TakeErrors leaves out errors that contain these words.
    void AllowError(std::string words);
    // Returns the unexpected errors that were logged since the last call.
    std::vector<std::string> TakeErrors();

    // Opens the graphics device, without which the game's own screenshots are blank. WritePicture also opens it.
    void OpenGraphics();
    // Writes the screen as a PNG file and returns its path. If `name` is relative, the file goes into shots/ in the
    // build folder.
    std::string WritePicture(const std::string& name);

private:
    void InstallContent();
    static bool IsAtRest();
    void OnLog(const LogLine& line);

    const bool isTemporary, isInRealTime;
    const std::string folder;
    std::optional<LineProxy> proxy;  // the connection to a shared server
    std::optional<LocalWorld> world;
    std::unique_ptr<Window> window;
    bool isLaunched = false;
    std::chrono::steady_clock::time_point frameDue{};  // when the next frame is due in real time

    std::mutex errorMutex;  // the servers report errors from their own threads
    std::vector<std::string> errors, allowedErrors;
    // Errors are expected while CountSpoiled() is above this number.
    std::optional<size_t> spoiledBefore;
    LogReceiver log{[this](const LogLine& line) { OnLog(line); }};
};
