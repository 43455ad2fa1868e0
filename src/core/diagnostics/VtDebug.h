// Writes the game's diagnostic lines and reports critical errors. A line can have several categories, including its
// level, such as Warning. The line is shown if one category is in ForceDrawMask, or if all are in BaseDrawMask.
#pragma once

#include "engine/base/Format.h"
#include "engine/scene/Engine.h"

enum class eVtDebug : uint64_t {
    UnDefine = 1ull << 0,
    Normal = 1ull << 1,
    Warning = 1ull << 2,
    Error = 1ull << 3,
    Critical = 1ull << 4,
    PopUp = 1ull << 5,
    Editor = 1ull << 6,
    UILayout = 1ull << 7,
    Singleton = 1ull << 8,
    UIWindow = 1ull << 9,
    Task = 1ull << 10,
    ByDevA = 1ull << 11,
    Network = 1ull << 12,
    GameData = 1ull << 13,
    Field = 1ull << 14,
    AnimObject = 1ull << 15,
    ByDevB = 1ull << 17,
    Binding = 1ull << 18,
    ContextData = 1ull << 19,
    UI = 1ull << 20,
    PathFinder = 1ull << 21,
    RoomDepth = 1ull << 22,
    FieldMgr = 1ull << 23,
    FieldObject = 1ull << 24,
    Patch = 1ull << 25,
    ByDevC = 1ull << 26,
    JsonMap = 1ull << 27,
    Nimbo = 1ull << 28,
    Tutorial = 1ull << 29,
    CloudUpload = 1ull << 30,
    ByDevD = 1ull << 31,
    SpriteCollection = 1ull << 32,
    Memory = 1ull << 33,
    Attribution = 1ull << 34,
    AtlasMaterial = 1ull << 35,
    ByDevE = 1ull << 36,
    ByDevF = 1ull << 37,
    ByDevG = 1ull << 38,
    Room = 1ull << 39,
    FieldLoading = 1ull << 40,
    GameDesign = 1ull << 45,
    PzDebug = 1ull << 46,
    Max = ~0ull
};
ENUM_TYPE(eVtDebug)
constexpr eVtDebug operator|(eVtDebug a, eVtDebug b) { return eVtDebug(uint64_t(a) | uint64_t(b)); }
constexpr eVtDebug operator&(eVtDebug a, eVtDebug b) { return eVtDebug(uint64_t(a) & uint64_t(b)); }

class VtDebug {
public:
    // BaseDrawMask has the categories that developers have enabled. ForceDrawMask has those that are always shown.
    static eVtDebug BaseDrawMask;
    static eVtDebug ForceDrawMask;
    static bool IsDraw(eVtDebug categories);

    // Write a line to the engine's log. In release builds, this overload of Log() writes nothing. Without values,
    // `format` is plain text.
    template <class... Values>
    static void Log(eVtDebug categories, std::string_view format, const Values&... values) {
        if (Engine::IsDevelopmentBuild() && IsDraw(categories | eVtDebug::Normal))
            Write(eVtDebug::Normal, categories, nullptr, Fill(format, values...));
    }
    template <class... Values>
    static void LogWarning(eVtDebug categories, std::string_view format, const Values&... values) {
        if (IsDraw(categories | eVtDebug::Warning))
            Write(eVtDebug::Warning, categories, nullptr, Fill(format, values...));
    }
    template <class... Values>
    static void LogError(eVtDebug categories, std::string_view format, const Values&... values) {
        if (IsDraw(categories | eVtDebug::Error)) Write(eVtDebug::Error, categories, nullptr, Fill(format, values...));
    }
    // Write a line about the scene object `context`.
    template <class... Values>
    static void Log(eVtDebug categories, const Object* context, std::string_view format, const Values&... values) {
        if (IsDraw(categories | eVtDebug::Normal))
            Write(eVtDebug::Normal, categories, context, Fill(format, values...));
    }
    template <class... Values>
    static void LogWarning(eVtDebug categories, const Object* context, std::string_view format,
                           const Values&... values) {
        if (Engine::IsDevelopmentBuild() && IsDraw(categories | eVtDebug::Warning))
            Write(eVtDebug::Warning, categories, context, Fill(format, values...));
    }
    template <class... Values>
    static void LogError(eVtDebug categories, const Object* context, std::string_view format, const Values&... values) {
        if (IsDraw(categories | eVtDebug::Error)) Write(eVtDebug::Error, categories, context, Fill(format, values...));
    }

    // Reports a critical error to the crash reporter. The report's name contains a hash of the error's text.
    template <class... Values>
    static void Crash_Critical_Exception(std::string_view format, const Values&... values) {
        Report(Fill(format, values...));
    }

    // Writes the names of the categories in BaseDrawMask and ForceDrawMask to the engine's log.
    static void OutputCurrentMask();

    // The latest lines of Log, by line number. Lines with a `context` are left out.
    static const std::map<int64_t, std::string>& LogDict();
    static Event<eVtDebug, const std::string&> OnAddConsoleLog;  // fires for every line

    // Critical errors are reported only while this is true.
    static bool IsApplicationRunning;

private:
    template <class... Values>
    static std::string Fill(std::string_view format, const Values&... values) {
        if constexpr (sizeof...(Values) == 0) {
            return std::string(format);
        } else {
            try {
                return Format(format, values...);
            } catch (const FormatException&) {
                return std::string(format);  // a line with a broken format is still worth reading
            }
        }
    }
    static void Write(eVtDebug level, eVtDebug categories, const Object* context, const std::string& text);
    static void Report(const std::string& text);
};

// An error that the game has handled, in the form that the crash reporter takes.
struct VtCrashException {
    std::string name;
    std::string reason;
    std::string stackTrace;
};
