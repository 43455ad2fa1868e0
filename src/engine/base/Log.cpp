/*
 * Hands log lines to registered receivers, or to stderr if there are none. A LogReceiver shares
 * its Entry with a global list; WriteLog copies that list under its lock and then calls the
 * receivers one by one, holding only the entry's own mutex. LogLine::Stack and CallStack give the
 * call stack as text, one function per line.
 */
#include "engine/base/Log.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <mutex>
#include <vector>

struct LogReceiver::Entry {
    std::function<void(const LogLine&)> receive;
    std::recursive_mutex busy;  // recursive: a receiver may destroy itself while it runs
    bool gone = false;
};

namespace {

using Entry = LogReceiver::Entry;

struct Receivers {
    std::mutex lock;
    std::vector<std::shared_ptr<Entry>> entries;
};

// All receivers. Never destroyed, since threads may log while the program ends.
Receivers& All() {
    static Receivers& receivers = *new Receivers;
    return receivers;
}

// Set while this thread runs receivers, so that a receiver that logs gets stderr instead of
// calling itself without end.
thread_local bool receiving = false;

std::string FunctionAt(void* address) {
    Dl_info info{};
    if (!dladdr(address, &info) || !info.dli_sname) return "?";
    int failed = 0;
    char* plain = abi::__cxa_demangle(info.dli_sname, nullptr, nullptr, &failed);
    // Demangling fails for names that aren't mangled, such as main, and then the plain symbol is
    // used.
    std::string name = failed ? info.dli_sname : plain;
    std::free(plain);
    return name;
}

}  // namespace

LogReceiver::LogReceiver(std::function<void(const LogLine&)> receive) : entry(std::make_shared<Entry>()) {
    entry->receive = std::move(receive);
    std::lock_guard guard(All().lock);
    All().entries.push_back(entry);
}

LogReceiver::~LogReceiver() {
    {
        std::lock_guard guard(All().lock);
        std::erase(All().entries, entry);
    }
    // Waits until a call in another thread has ended. The list's lock is released before this,
    // because the running receiver may need it.
    std::lock_guard guard(entry->busy);
    entry->gone = true;
}

void WriteLog(LogLevel level, std::string_view text, const Object* object, std::string_view thrownStack) {
    LogLine line{level, text, object, thrownStack};
    std::vector<std::shared_ptr<Entry>> entries;
    if (!receiving) {
        std::lock_guard guard(All().lock);
        entries = All().entries;
    }
    if (entries.empty()) return WriteToStderr(line);
    // Comes after the early return, so a nested call doesn't clear the flag; the destructor resets
    // it even if a receiver throws.
    struct Receiving {
        Receiving() { receiving = true; }
        ~Receiving() { receiving = false; }
    } guard;
    for (auto& entry : entries) {
        std::lock_guard busy(entry->busy);
        // The copied list may still hold a receiver that was destroyed meanwhile.
        if (!entry->gone) entry->receive(line);
    }
}

void WriteToStderr(const LogLine& line) {
    static constexpr const char* names[] = {"Error", "Assert", "Warning", "Log", "Exception"};
    std::string text = std::string(names[size_t(line.level)]) + ": " + std::string(line.text) + "\n";
    if (!line.thrownStack.empty()) text += std::string(line.thrownStack) + "\n";
    std::fwrite(text.data(), 1, text.size(), stderr);  // one write, so that threads do not mix their lines
}

std::string LogLine::Stack() const {
    if (!thrownStack.empty()) return std::string(thrownStack);
    // Removes the log's own functions from the top of the stack.
    std::string stack = CallStack(1);
    // The last match is the outermost WriteLog, so if a receiver logs too, the stack starts at the
    // code that logged first.
    size_t own = stack.rfind("WriteLog(LogLevel");
    size_t end = own == std::string::npos ? own : stack.find('\n', own);
    return end == std::string::npos ? stack : stack.substr(end + 1);
}

std::string CallStack(int skip) {
    void* addresses[64];
    int count = backtrace(addresses, int(std::size(addresses)));
    std::string text;
    // Frame 0 is CallStack itself, and skip counts the callers to leave out after it.
    for (int i = 1 + std::max(skip, 0); i < count; i++) {
        if (!text.empty()) text += '\n';
        text += FunctionAt(addresses[i]);
    }
    return text;
}
