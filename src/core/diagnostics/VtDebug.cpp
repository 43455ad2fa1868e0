#include "core/diagnostics/VtDebug.h"

#include "core/diagnostics/VtUtilCrash.h"
#include "engine/base/Log.h"
#include "engine/base/Utf16.h"
#include "engine/scene/MainThread.h"

#define NAMED(NAME) {#NAME, int64_t(eVtDebug::NAME)}
ENUM_VALUES(eVtDebug, NAMED(UnDefine), NAMED(Normal), NAMED(Warning), NAMED(Error), NAMED(Critical), NAMED(PopUp),
            NAMED(Editor), NAMED(UILayout), NAMED(Singleton), NAMED(UIWindow), NAMED(Task), NAMED(ByDevA),
            NAMED(Network), NAMED(GameData), NAMED(Field), NAMED(AnimObject), NAMED(ByDevB), NAMED(Binding),
            NAMED(ContextData), NAMED(UI), NAMED(PathFinder), NAMED(RoomDepth), NAMED(FieldMgr), NAMED(FieldObject),
            NAMED(Patch), NAMED(ByDevC), NAMED(JsonMap), NAMED(Nimbo), NAMED(Tutorial), NAMED(CloudUpload),
            NAMED(ByDevD), NAMED(SpriteCollection), NAMED(Memory), NAMED(Attribution), NAMED(AtlasMaterial),
            NAMED(ByDevE), NAMED(ByDevF), NAMED(ByDevG), NAMED(Room), NAMED(FieldLoading), NAMED(GameDesign),
            NAMED(PzDebug), NAMED(Max))
#undef NAMED

eVtDebug VtDebug::BaseDrawMask = eVtDebug(0);
eVtDebug VtDebug::ForceDrawMask = eVtDebug::Error | eVtDebug::Critical;
bool VtDebug::IsApplicationRunning = false;
Event<eVtDebug, const std::string&> VtDebug::OnAddConsoleLog;

namespace {
std::map<int64_t, std::string> history;
int64_t lines = 0;
constexpr size_t keptLines = 4000, keptLetters = 4000;  // how many lines are kept, and how many characters of each

// A hash of the text's UTF-16 units. It groups the reports of the same error.
int32_t HashOf(const std::string& text) {
    std::u16string units = ToUtf16(text);
    uint32_t h1 = 5381, h2 = 5381;
    for (size_t i = 0; i < units.size() && units[i] != 0; i += 2) {
        h1 = (h1 * 33) ^ units[i];
        if (i + 1 >= units.size() || units[i + 1] == 0) break;
        h2 = (h2 * 33) ^ units[i + 1];
    }
    return int32_t(h1 + h2 * 1566083941u);
}
// Adds a line to the history and to the developers' consoles. Call this on the main thread only.
void Publish(eVtDebug categories, const std::string& text, bool isKept) {
    if (isKept) {
        history[lines++] = Utf16Prefix(text, keptLetters);
        if (history.size() > keptLines) history.erase(history.begin());
    }
    VtDebug::OnAddConsoleLog(categories, text);
}
}  // namespace

bool VtDebug::IsDraw(eVtDebug categories) {
    if ((categories & eVtDebug::Editor) != eVtDebug(0)) return false;
    if ((categories & ForceDrawMask) != eVtDebug(0)) return true;
    return (categories & BaseDrawMask) == categories;
}

const std::map<int64_t, std::string>& VtDebug::LogDict() { return history; }

void VtDebug::Write(eVtDebug level, eVtDebug categories, const Object* context, const std::string& text) {
    LogLevel logLevel = level == eVtDebug::Error     ? LogLevel::Error
                        : level == eVtDebug::Warning ? LogLevel::Warning
                                                     : LogLevel::Log;
    WriteLog(logLevel, "VtDebug " + text, context);
    if ((categories & eVtDebug::Critical) != eVtDebug(0)) Report(text);
    const bool isKept = level == eVtDebug::Normal && !context;
    if (MainThread::IsHere()) return Publish(categories, text, isKept);
    MainThread::Post([categories, text, isKept] { Publish(categories, text, isKept); });
}

void VtDebug::Report(const std::string& text) {
    if (IsApplicationRunning) VtUtil::Crash_Exception("VtDebug.Critical = " + std::to_string(HashOf(text)), text, 2);
}

void VtDebug::OutputCurrentMask() {
    for (auto [name, mask] : {std::pair("BaseDrawMask = ", BaseDrawMask), {"ForceDrawMask = ", ForceDrawMask}})
        for (const EnumValue& value : TypeOf<eVtDebug>().values)
            if ((eVtDebug(value.value) & mask) == eVtDebug(value.value)) ::LogWarning(std::string(name) + value.name);
}
