/*
 * Keeps the settings in memory as a map of typed values and mirrors them to a text file. Every
 * public function goes through Current, which loads the file on first use, so nothing has to be
 * opened beforehand. Setters and deletions alter the map and mark it as changed. The disk sees
 * this only at Flush, which turns the whole map into text and hands it to Files::WriteLater. The
 * store also holds on to that save, so that a later Flush can look at its outcome and repeat it.
 */
#include "engine/device/Preferences.h"

#include <charconv>
#include <map>
#include <variant>

#include "engine/base/Log.h"
#include "engine/device/FileWriting.h"

namespace {

// The file has a line for each setting: its kind ("i", "f" or "t"), name and value, separated by tabs. Tabs, line
// breaks and backslashes in a name or text are written "\t", "\n" and "\\".
struct Store {
    std::string path;
    std::map<std::string, std::variant<int32_t, float, std::string>> values;
    bool changed = false;
    std::shared_ptr<FileWriting> writing;  // the latest save of the file
};

// Leaves no raw tab or line break in the result. Current can therefore split the file at line
// breaks, and ReadLine can split a line at tabs.
std::string Escaped(std::string_view text) {
    std::string line;
    for (char c : text) {
        if (c == '\\')
            line += "\\\\";
        else if (c == '\t')
            line += "\\t";
        else if (c == '\n')
            line += "\\n";
        else
            line += c;
    }
    return line;
}

// Reverses Escaped. After a backslash, "t" and "n" are translated and other characters stand for
// themselves, which covers the doubled backslash. A lone backslash at the end is kept.
std::string Plain(std::string_view line) {
    std::string text;
    for (size_t i = 0; i < line.size(); i++) {
        if (line[i] != '\\' || i + 1 == line.size())
            text += line[i];
        else if (char c = line[++i]; c == 't')
            text += '\t';
        else
            text += c == 'n' ? '\n' : c;
    }
    return text;
}

template <class T>
std::string Number(T value) {
    // An int32_t takes at most 11 characters, and a float's shortest form fits too. Without a
    // precision, to_chars writes a float so that from_chars gets exactly the same value back,
    // whatever the locale.
    char digits[32];
    return std::string(digits, std::to_chars(digits, std::end(digits), value).ptr);
}

template <class T>
void ReadNumber(Store& store, const std::string& name, std::string_view digits) {
    T value{};
    auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value);
    // Digits that can't be parsed or are out of range add no entry, so the getters return the
    // caller's default.
    if (error == std::errc()) store.values[name] = value;
}

void ReadLine(Store& store, std::string_view line) {
    // The search starts behind the kind and its tab. In "i\tlevel\t7" it finds index 7, so the
    // name is the 5 characters from index 2 and the value is "7".
    size_t valueAt = line.find('\t', 2);
    if (line.size() < 3 || line[1] != '\t' || valueAt == std::string_view::npos) return;
    std::string name = Plain(line.substr(2, valueAt - 2));
    std::string_view value = line.substr(valueAt + 1);
    if (line[0] == 'i')
        ReadNumber<int32_t>(store, name, value);
    else if (line[0] == 'f')
        ReadNumber<float>(store, name, value);
    else if (line[0] == 't')
        store.values[name] = Plain(value);
}

// The settings from the file in the game's persistent folder. Reads the file on the first call, and again if
// Files::UseFolders has set another folder since the last call.
Store& Current() {
    static Store store;
    std::string path = Files::Folders().persistent + "/preferences";
    if (store.path == path) return store;
    // The path is set before reading, so a failed read is not repeated on each call. No values
    // carry over from the previous folder.
    store = Store{path};
    std::string content;
    FileResult result = Files::Read(path, content);
    // A missing file is normal and gives an empty store. After other failures the old file is
    // moved away, because the next save would write to the same path.
    if (result != FileResult::Done && result != FileResult::Missing) {
        LogError("The preferences can't be read; they start anew, and the old file is kept as " + path + ".unreadable");
        Files::Rename(path, path + ".unreadable");
    }
    std::string_view rest = content;
    while (!rest.empty()) {
        // Without a line break, find returns npos, and min makes it the remaining length. A last
        // line of 5 characters gives end = 5, and the prefix removed below is min(6, 5) = 5.
        size_t end = std::min(rest.find('\n'), rest.size());
        ReadLine(store, rest.substr(0, end));
        rest.remove_prefix(std::min(end + 1, rest.size()));
    }
    return store;
}

template <class T, class Value>
T Get(const std::string& name, Value otherwise) {
    Store& store = Current();
    auto it = store.values.find(name);
    // get_if gives null for another type, so GetInt on a key that holds a float returns the
    // default.
    const T* value = it == store.values.end() ? nullptr : std::get_if<T>(&it->second);
    return value ? *value : T(otherwise);
}

template <class T>
void Set(const std::string& name, T value) {
    // Replaces the type along with the value: after SetFloat, GetInt no longer finds a number
    // under this name.
    Current().values[name] = std::move(value);
    Current().changed = true;
}

}  // namespace

namespace Preferences {

int32_t GetInt(const std::string& name, int32_t otherwise) { return Get<int32_t>(name, otherwise); }
float GetFloat(const std::string& name, float otherwise) { return Get<float>(name, otherwise); }
std::string GetText(const std::string& name, std::string_view otherwise) { return Get<std::string>(name, otherwise); }
void SetInt(const std::string& name, int32_t value) { Set(name, value); }
void SetFloat(const std::string& name, float value) { Set(name, value); }
void SetText(const std::string& name, std::string_view value) { Set(name, std::string(value)); }
bool Has(const std::string& name) { return Current().values.contains(name); }

void Delete(const std::string& name) {
    // Deleting a key that doesn't exist causes no save.
    if (Current().values.erase(name)) Current().changed = true;
}

void DeleteAll() {
    Current().values.clear();
    Current().changed = true;
}

void Flush() {
    Store& store = Current();
    // A save that is still running doesn't count as failed; a later Flush will see its result. The
    // check is needed because `changed` was cleared when that save began.
    const bool hasFailed = store.writing && store.writing->IsDone() && store.writing->result != FileResult::Done;
    if (!store.changed && !hasFailed) return;
    std::string content;
    for (auto& [name, value] : store.values) {
        const char* kind = std::holds_alternative<int32_t>(value) ? "i"
                           : std::holds_alternative<float>(value) ? "f"
                                                                  : "t";
        // The parentheses make a std::string first, since two character pointers can't be added.
        content += kind + ("\t" + Escaped(name)) + "\t";
        if (auto* text = std::get_if<std::string>(&value))
            content += Escaped(*text);
        else if (auto* whole = std::get_if<int32_t>(&value))
            content += Number(*whole);
        else
            content += Number(std::get<float>(value));
        content += "\n";
    }
    store.changed = false;
    store.writing = Files::WriteLater(store.path, std::move(content));
}

}  // namespace Preferences
