// The device that the game runs on: what it is, and what the game may ask of it. This class is the desktop itself;
// a test puts a StandInDevice in its place. For the main thread; every callback comes once, on the main thread.
#pragma once

#include "engine/base/Value.h"

enum class DevicePlatform : uint8_t { Desktop, Android, IPhone };
enum class Reachability : uint8_t { None, Carrier, LocalNetwork };

// In kB, as the system tells them.
struct MemoryFigures {
    int32_t total = 0;
    int32_t free = 0;
    int32_t available = 0;
    int32_t active = 0;
    int32_t inactive = 0;
    int32_t cached = 0;
    int32_t swapCached = 0;
    int32_t swapTotal = 0;
    int32_t swapFree = 0;
};

// In pixels, with the origin in the lower left corner. Kept up to date by whoever owns the window.
struct ScreenFigures {
    glm::ivec2 size{720, 1280};
    glm::ivec2 safePlace{0, 0};  // the part that no notch or rounded corner covers
    glm::ivec2 safeSize{720, 1280};
    int32_t visibleHeight = 1280;  // what the on-screen keyboard leaves free
};

struct PickedImage {
    static constexpr const char* Cancelled = "Cancelled";  // the path when the player took no picture

    std::string path;
    std::string content;  // the bytes of the picture's file; empty when there is no picture
};

class Device {
public:
    // The device in use.
    static Device& Get();
    // Puts another in its place, null for the desktop itself; gives back the one before.
    static Device* Use(Device* device);

    Device();
    virtual ~Device() = default;
    Device(const Device&) = delete;
    Device& operator=(const Device&) = delete;

    DevicePlatform platform = DevicePlatform::Desktop;
    int32_t sdkLevel = 0;            // Android's level of its interfaces, 0 elsewhere
    std::string applicationVersion;  // set by the application at its start
    std::string system;              // "Debian GNU/Linux 12 (x86_64)"
    std::string language;            // "ko-KR"
    std::string timeZone;            // "Asia/Seoul"
    ScreenFigures screen;
    int32_t sleepTimeout = -2;  // seconds until the screen goes dark, -1 for never, -2 for as the player has set it

    // The platform's name, as the servers are told it.
    const char* GetPlatformName() const;

    virtual Reachability GetReachability() const;
    // False when the system doesn't tell.
    virtual bool ReadMemory(MemoryFigures& figures) const;
    // Gives memory that the program has freed back to the system.
    virtual void ReleaseMemory();
    // The bytes left for the game's files.
    virtual int64_t GetFreeStorage() const;

    virtual bool IsPermissionGranted(const std::string& permission) const;
    // Asks the player. One of the two is called, with the permission's name.
    virtual void RequestPermission(const std::string& permission, std::function<void(const std::string&)> granted,
                                   std::function<void(const std::string&)> denied);

    // Opens a web page in the browser, or a new mail ("mailto:...") in the mail program. Any other kind of link may
    // come from outside and is refused.
    bool OpenLink(const std::string& url);

    // Lets the player take a photo, or pick a picture of their own. The game is usually paused meanwhile.
    virtual void TakePhoto(std::function<void(const PickedImage&)> answer);
    virtual void PickImage(std::function<void(const PickedImage&)> answer);

    // Writes what the screen shows into a picture file. Put in by whoever draws; does nothing without it.
    std::function<bool(const std::string& path)> captureScreen;

    // Calls a function of a plug-in that only this platform has, such as the one for notifications; none where there
    // is no such plug-in.
    virtual Value CallPlugin(const std::string& plugin, const std::string& function, const Value::Items& arguments);

    // Ends the program at once and starts it again.
    virtual void Restart();

protected:
    virtual bool ShowLink(const std::string& url);
};

// Runs a program with arguments (no shell reads them), waits for its end, and gives its exit code, or -1 when it can't
// be run. Its output is kept if asked for. Not for the main thread unless it ends soon.
int RunProgram(const std::vector<std::string>& arguments, std::string* output = nullptr);
