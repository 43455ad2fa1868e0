#include "standin/game/SetBack.h"

#include <charconv>

#include "core/time/VtTimeSystem.h"
#include "engine/base/Json.h"
#include "engine/base/JsonMapper.h"
#include "engine/device/Files.h"
#include "standin/game/Day.h"

namespace {

constexpr int64_t hour = 3'600'000, day = 24 * hour;
constexpr int64_t earliestTime = 30 * 365 * day;  // any smaller number is a count, not a time
constexpr int64_t latestTime = 1000 * 365 * day;  // a larger number in a saved file is a key, not a time

std::string PathIn(const std::string& folder) { return folder + "/time"; }

// Subtracts `setBack` from all future times in a JSON value.
void MoveBack(Value& value, Date now, int64_t setBack) {
    if (value.IsList()) {
        for (Value& item : value.MakeItems()) MoveBack(item, now, setBack);
    } else if (value.IsMap()) {
        for (auto& [name, member] : value.MakeMembers()) {
            if (name != "expiryTime") MoveBack(member, now, setBack);  // so that no mail expires too early
            if (name == "dailyResetTime") member = std::min(member.ToInt(), NextDay(now));
        }
    } else if (const int64_t time = value.IsInt() ? value.ToInt() : 0;
               time > std::max(now.ToUnixMilliseconds(), earliestTime) && time < latestTime) {
        // A time on the full hour may be the end of a day or a week. Move it by whole days to keep the time of day.
        value = time - (time % hour == 0 ? setBack / day * day : setBack);
    }
}

// Subtracts `setBack` from all future times in the folder's JSON files. Returns false if a file can't be written. Skips
// unreadable files, because the code that loads them later deals with them.
bool MoveBackIn(const std::string& folder, Date now, int64_t setBack) {
    for (const std::string& name : Files::List(folder)) {
        std::string text;
        if (name.find(".json") == std::string::npos || Files::Read(folder + "/" + name, text) != FileResult::Done)
            continue;
        try {
            Value record = ParseJson(text);
            MoveBack(record, now, setBack);
            if (Files::Write(folder + "/" + name, JsonMapper::ToJson(record)) != FileResult::Done) return false;
        } catch (const JsonException&) {
        }
    }
    return true;
}

int64_t GetNotedTime(const std::string& folder) {
    std::string note;
    int64_t noted = 0;
    Files::Read(PathIn(folder), note);
    std::from_chars(note.data(), note.data() + note.size(), noted);
    return noted;
}

void Note(const std::string& folder, Date time) {
    Files::Write(PathIn(folder), std::to_string(time.ToUnixMilliseconds()));
}

}  // namespace

void NoteTime(const std::string& folder) {
    const Date now = VtTimeSystem::UtcNow();
    if (now.ToUnixMilliseconds() > GetNotedTime(folder)) Note(folder, now);
}

void MakeUpForSetBack(const std::string& folder) {
    const Date now = VtTimeSystem::UtcNow();
    const int64_t setBack = GetNotedTime(folder) - now.ToUnixMilliseconds();
    if (setBack > 0 && MoveBackIn(folder, now, setBack) && MoveBackIn(folder + "/posts", now, setBack))
        Note(folder, now);
}
