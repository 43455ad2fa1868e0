// The engine's log. Any thread may write. Receivers are called synchronously on the writing thread; without receivers,
// lines go to stderr.
#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

class Object;

// The numbers are indices into the names in WriteToStderr.
enum class LogLevel : uint8_t { Error = 0, Assert = 1, Warning = 2, Log = 3, Exception = 4 };

struct LogLine {
    LogLevel level;
    std::string_view text;
    const Object* object;          // what the line is about, or null; valid during the call only
    std::string_view thrownStack;  // the stack at which an exception was thrown, if known

    // Returns `thrownStack`, or the log call's stack if `thrownStack` is empty. Finding out the log call's stack is
    // slow.
    std::string Stack() const;
};

// Calls `receive` for each log line, on the thread that logs the line. Two calls never run at the same time. If
// `receive` itself logs lines, they go to stderr only.
class LogReceiver {
public:
    explicit LogReceiver(std::function<void(const LogLine&)> receive);
    ~LogReceiver();  // waits while `receive` runs on another thread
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

// Writes a log line to stderr, for example as "Warning: text". A LogReceiver can take this function as its `receive`.
void WriteToStderr(const LogLine& line);

// The current call stack, innermost first, one function per line, without the first `skip` frames.
std::string CallStack(int skip = 0);
