// Information about the device, and its system services. This class serves desktop computers; tests replace it with a
// StandInDevice. Main thread only; every callback is called once, on the main thread.
#pragma once

#include "engine/base/Value.h"

enum class DevicePlatform : uint8_t { Desktop, Android, IPhone };
enum class Reachability : uint8_t { None, Carrier, LocalNetwork };

// The device's memory in kB, as the system reports it.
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

struct PickedImage {
    static constexpr const char* Cancelled = "Cancelled";  // the value of `path` if no picture was taken or chosen
    static constexpr int64_t MaxBytes = 64 << 20;

    std::string path;     // empty when the device has no file chooser
    std::string content;  // the bytes of the picture's file; empty if it can't be read or exceeds MaxBytes
};

class Device {
public:
    // The device in use.
    static Device& Get();
    // Installs another device (null for the desktop) and returns the previous one.
    static Device* Use(Device* device);

    Device();
    virtual ~Device() = default;
    Device(const Device&) = delete;
    Device& operator=(const Device&) = delete;

    DevicePlatform platform = DevicePlatform::Desktop;
    int32_t sdkLevel = 0;       // the Android API level, 0 elsewhere
    std::string system;         // "Debian GNU/Linux 12 (x86_64)"
    std::string language;       // "ko-KR"
    std::string timeZone;       // "Asia/Seoul"
    int32_t sleepTimeout = -2;  // seconds until the screen dims; -1 for never, -2 for the system setting

    // The platform's name as sent to the servers.
    const char* GetPlatformName() const;

    virtual Reachability GetReachability() const;
    // Reads the device's memory usage. False if the system doesn't report it.
    virtual bool ReadMemory(MemoryFigures& figures) const;
    // Gives unused memory back to the system.
    virtual void ReleaseMemory();
    // How many bytes are free for the game's files.
    virtual int64_t GetFreeStorage() const;

    virtual bool IsPermissionGranted(const std::string& permission) const;
    // Asks the player, then calls one of the two callbacks with the permission's name.
    virtual void RequestPermission(const std::string& permission, std::function<void(const std::string&)> granted,
                                   std::function<void(const std::string&)> denied);

    // Opens a web page in the browser, or a new mail ("mailto:...") in the mail program. Refuses other schemes and
    // returns false, since links may come from untrusted input. Calls `failed` if no program opens an accepted link.
    bool OpenLink(const std::string& url, const std::function<void()>& failed = {});

    virtual bool HasCamera() const { return false; }  // a desktop has no camera program that hands back a photo
    // Lets the player take a photo.
    virtual void TakePhoto(std::function<void(const PickedImage&)> answer);
    // Opens a window with this title, in which the player chooses a picture.
    virtual void PickImage(const std::string& title, std::function<void(const PickedImage&)> answer);

    // Calls a function of one of the platform's plug-ins, such as the one for notifications. Returns none if the device
    // lacks the plug-in.
    virtual Value CallPlugin(const std::string& plugin, const std::string& function, const Value::Items& arguments);

    // Ends the program at once and starts it again. Call Files::FinishWriting first, or queued files are lost.
    virtual void Restart();

protected:
    virtual bool ShowLink(const std::string& url, const std::function<void()>& failed);
};

// Runs a program without a shell, and waits for the end. Returns the exit code, or -1 if the program can't be run.
// `process` is the program's id while RunProgram reads the output, and 0 afterwards.
int RunProgram(const std::vector<std::string>& arguments, std::string* output = nullptr,
               std::atomic<int>* process = nullptr);
