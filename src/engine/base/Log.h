// The engine's log. Any thread may write; every receiver is told of each line at once, on the thread that
// wrote it. While nobody receives, lines go to stderr.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

class Object;

// The numbers are known to the receivers of crash reports and to the developers' log window.
enum class LogLevel : uint8_t { Error = 0, Assert = 1, Warning = 2, Log = 3, Exception = 4 };

struct LogLine {
    LogLevel level;
    std::string_view text;
    const Object* object;          // what the line is about, or null; valid during the call only
    std::string_view thrownStack;  // where an exception came from, when its catcher knows it

    // Where the line was written, one function a line. Worked out on demand, so ask only for lines that matter.
    std::string Stack() const;
};

// Receives lines from its construction to its destruction. Calls come one at a time, from any thread; none
// is running once the destructor has returned, unless the receiver destroys itself from inside one. What it
// logs while it receives goes to stderr only.
class LogReceiver {
public:
    explicit LogReceiver(std::function<void(const LogLine&)> receive);
    ~LogReceiver();
    LogReceiver(const LogReceiver&) = delete;
    LogReceiver& operator=(const LogReceiver&) = delete;

    struct Entry;

private:
    std::shared_ptr<Entry> entry;
};

void WriteLog(LogLevel level, std::string_view text, const Object* object = nullptr, std::string_view thrownStack = {});
inline void LogInfo(std::string_view text, const Object* object = nullptr) { WriteLog(LogLevel::Log, text, object); }
inline void LogWarning(std::string_view text, const Object* object = nullptr) {
    WriteLog(LogLevel::Warning, text, object);
}
inline void LogError(std::string_view text, const Object* object = nullptr) { WriteLog(LogLevel::Error, text, object); }

// A receiver for the console: "Warning: text".
void WriteToStderr(const LogLine& line);

// The functions that led here, the innermost first, one a line, without the first `skip` of them.
std::string CallStack(int skip = 0);
