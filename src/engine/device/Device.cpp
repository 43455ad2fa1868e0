/*
 * Serves a Linux desktop through /proc, /etc, environment variables and helper programs.
 * Device::Get() gives the installed device or else a built-in one; the constructor gathers the
 * system's name, language and time zone once. Links and file choosers go through RunProgram(),
 * which blocks, so each runs on a thread of its own and reports back through MainThread::Post.
 */
#include "engine/device/Device.h"

#include <fcntl.h>
#include <malloc.h>
#include <signal.h>
#include <spawn.h>
#include <sys/utsname.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cstdlib>
#include <filesystem>
#include <sstream>
#include <thread>

#include "engine/base/Log.h"
#include "engine/device/Files.h"
#include "engine/scene/MainThread.h"

namespace {

Device* current = nullptr;

std::string Environment(const char* name) {
    const char* value = std::getenv(name);
    return value ? value : "";
}

// The value of a line `name=value` or `name="value"` in a system file.
std::string SystemValue(const std::string& path, const std::string& name) {
    std::string content;
    Files::Read(path, content);
    // The newline in front lets the first line match, and stops "NAME" from matching inside
    // "PRETTY_NAME". It also shifts the text by one, so `start` is where the name begins in
    // `content`.
    size_t start = ("\n" + content).find("\n" + name + "=");
    if (start == std::string::npos) return {};
    start += name.size() + 1;
    std::string value = content.substr(start, content.find('\n', start) - start);
    std::erase(value, '"');
    return value;
}

std::string SystemDescription() {
    utsname names{};
    uname(&names);
    std::string name = SystemValue("/etc/os-release", "PRETTY_NAME");
    return (name.empty() ? std::string(names.sysname) + " " + names.release : name) + " (" + names.machine + ")";
}

// The system's language: "ko-KR" for the locale "ko_KR.UTF-8".
std::string Language() {
    std::string name;
    // The first variable that isn't empty wins, in the order of precedence that POSIX gives them.
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        if (name.empty()) name = Environment(variable);
    }
    // The encoding and modifier are cut off first, so "C.UTF-8" becomes "C" and then "en-US"
    // below.
    name = name.substr(0, name.find_first_of(".@"));
    std::replace(name.begin(), name.end(), '_', '-');
    return name.empty() || name == "C" || name == "POSIX" ? "en-US" : name;
}

std::string TimeZone() {
    if (std::string name = Environment("TZ"); !name.empty()) return name[0] == ':' ? name.substr(1) : name;
    char target[256];
    ssize_t length = readlink("/etc/localtime", target, sizeof(target));
    // readlink adds no zero at the end, so the length bounds the path. A failure (-1) leaves it
    // empty, which gives "UTC".
    std::string path(target, size_t(std::max<ssize_t>(length, 0)));
    size_t start = path.find("zoneinfo/");
    // "/usr/share/zoneinfo/Asia/Seoul" gives "Asia/Seoul"; 9 is the length of "zoneinfo/".
    return start == std::string::npos ? "UTC" : path.substr(start + 9);
}

// Lets the player choose a picture in zenity or kdialog. These programs print the path of the chosen file. If the
// player cancels, they return an error code.
PickedImage ChoosePicture(const std::string& title, std::atomic<int>& process) {
    const std::vector<std::string> choosers[] = {
        {"zenity", "--file-selection", "--title=" + title,
         "--file-filter=PNG, JPEG | *.png *.PNG *.jpg *.JPG *.jpeg *.JPEG"},
        {"kdialog", "--title", title, "--getopenfilename"},
    };
    for (const std::vector<std::string>& chooser : choosers) {
        PickedImage image;
        const int exitCode = RunProgram(chooser, &image.path, &process);
        if (exitCode == -1) continue;  // this file chooser is not installed
        if (image.path.ends_with('\n')) image.path.pop_back();
        if (exitCode != 0 || image.path.empty()) return {PickedImage::Cancelled};
        std::error_code ignored;
        // The length is checked before reading, to keep a huge file out of memory. The path is
        // returned even if the content stays empty.
        if (std::filesystem::is_regular_file(image.path, ignored) &&
            Files::Length(image.path).value_or(0) <= PickedImage::MaxBytes)
            Files::Read(image.path, image.content);
        return image;
    }
    LogWarning("A picture can't be chosen: this desktop has neither zenity nor kdialog");
    return {};
}

// The file chooser that is currently open. The player may leave it open for long, so it runs on its own thread, not on
// one of the few workers. It is closed when the game ends or another chooser is opened.
class OpenChooser {
public:
    ~OpenChooser() { Close(); }

    void Open(const std::string& title, std::function<void(const PickedImage&)> answer) {
        Close();
        // Set before the thread starts, so that a Close() straight afterwards can't miss it.
        isOpen = true;
        thread = std::thread([this, title, answer = std::move(answer)] {
            const PickedImage image = ChoosePicture(title, process);
            MainThread::Post([=] { answer(image); });
            isOpen = false;
        });
    }

private:
    void Close() {
        // The thread may not have started the program yet, so one signal isn't enough: this tries
        // again every millisecond until the thread is done. A program that SIGTERM ends has a
        // nonzero exit code, which ChoosePicture reports as cancelled.
        for (; isOpen; std::this_thread::sleep_for(std::chrono::milliseconds(1))) {
            if (const int running = process) kill(running, SIGTERM);
        }
        // A thread that has finished is still joinable, and assigning to it or destroying it
        // unjoined would end the game.
        if (thread.joinable()) thread.join();
    }

    std::atomic<bool> isOpen = false;
    std::atomic<int> process = 0;
    std::thread thread;
};

}  // namespace

Device& Device::Get() {
    if (current) return *current;
    // Never deleted, so it can still be used while other static objects are destroyed.
    static Device& own = *new Device;
    return own;
}

Device* Device::Use(Device* device) { return std::exchange(current, device); }

Device::Device() : system(SystemDescription()), language(Language()), timeZone(TimeZone()) {}

const char* Device::GetPlatformName() const {
    // These follow the order of DevicePlatform, whose value is the index.
    static constexpr const char* names[] = {"Desktop", "Android", "IPhone"};
    return names[size_t(platform)];
}

// Always reports a local network, because the game's servers may run on this machine.
Reachability Device::GetReachability() const { return Reachability::LocalNetwork; }

bool Device::ReadMemory(MemoryFigures& figures) const {
    int file = open("/proc/meminfo", O_RDONLY | O_CLOEXEC);
    if (file < 0) return false;
    char content[8192];
    ssize_t length = read(file, content, sizeof(content));
    close(file);
    std::map<std::string, int64_t> values;
    std::istringstream lines(std::string(content, size_t(std::max<ssize_t>(length, 0))));
    // For "MemTotal: 16384 kB", this reads the name with its colon and then the number, and
    // getline drops the unit.
    for (std::string name, rest; lines >> name; std::getline(lines, rest)) lines >> values[name];
    // A name that the system doesn't list gives 0, and larger values are capped at INT32_MAX.
    auto value = [&](const char* name) { return int32_t(std::min<int64_t>(values[name], INT32_MAX)); };
    // The order must match the fields of MemoryFigures.
    figures = {value("MemTotal:"), value("MemFree:"),    value("MemAvailable:"), value("Active:"),  value("Inactive:"),
               value("Cached:"),   value("SwapCached:"), value("SwapTotal:"),    value("SwapFree:")};
    return figures.total > 0;
}

void Device::ReleaseMemory() { malloc_trim(0); }
int64_t Device::GetFreeStorage() const { return Files::FreeSpace(Files::Folders().persistent); }

// Desktop programs need no permissions.
bool Device::IsPermissionGranted(const std::string&) const { return true; }

void Device::RequestPermission(const std::string& permission, std::function<void(const std::string&)> granted,
                               std::function<void(const std::string&)>) {
    MainThread::Post([=] { granted(permission); });
}

bool Device::OpenLink(const std::string& url, const std::function<void()>& failed) {
    std::string kind = url.substr(0, url.find(':'));
    std::transform(kind.begin(), kind.end(), kind.begin(), [](unsigned char c) { return std::tolower(c); });
    // Without a colon, `kind` is the whole text, so the length comparison refuses a bare "https".
    bool known = kind.size() < url.size() && (kind == "http" || kind == "https" || kind == "mailto");
    if (!known) {
        LogWarning("A link of an unknown kind was not opened");
        return false;
    }
    return ShowLink(url, failed);
}

// Runs xdg-open on a new thread. On some desktops, xdg-open only ends when the player closes the browser, and would
// block one of the few workers until then.
bool Device::ShowLink(const std::string& url, const std::function<void()>& failed) {
    // Copies both arguments, since the detached thread may outlive them. The result true only
    // means that the thread was started.
    std::thread([url, failed] {
        if (RunProgram({"xdg-open", url}) == 0) return;
        LogWarning("The desktop could not open a link");
        if (failed) MainThread::Post(failed);
    }).detach();
    return true;
}

void Device::TakePhoto(std::function<void(const PickedImage&)> answer) {
    MainThread::Post([=] { answer({PickedImage::Cancelled}); });
}

void Device::PickImage(const std::string& title, std::function<void(const PickedImage&)> answer) {
    static OpenChooser chooser;
    chooser.Open(title, std::move(answer));
}

Value Device::CallPlugin(const std::string&, const std::string&, const Value::Items&) { return {}; }

void Device::Restart() {
    std::string path = "/proc/self/exe";
    int file = open("/proc/self/cmdline", O_RDONLY | O_CLOEXEC);
    std::string line;
    for (char c; file >= 0 && read(file, &c, 1) == 1;) line += c;
    std::vector<char*> arguments;
    // A zero ends each argument, so the next one starts at strlen + 1. The pointers lead into
    // `line`, which must not change from here on.
    for (size_t at = 0; at < line.size(); at += std::strlen(&line[at]) + 1) arguments.push_back(&line[at]);
    arguments.push_back(nullptr);
    execv(path.c_str(), arguments.data());
    // Only reached if execv fails. Neither way runs destructors or exit handlers, so queued work
    // isn't finished here.
    std::_Exit(0);
}

int RunProgram(const std::vector<std::string>& arguments, std::string* output, std::atomic<int>* process) {
    if (arguments.empty()) return -1;
    std::vector<char*> words;
    for (auto& argument : arguments) words.push_back(const_cast<char*>(argument.c_str()));
    words.push_back(nullptr);
    int ends[2];
    // With O_CLOEXEC, programs that other threads start meanwhile don't keep the pipe open, which
    // would stop the read below from ending. The copy that dup2 makes lacks the flag, so the child
    // keeps its output.
    if (pipe2(ends, O_CLOEXEC) != 0) return -1;
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    if (output) posix_spawn_file_actions_adddup2(&actions, ends[1], STDOUT_FILENO);
    pid_t child = 0;
    int error = posix_spawnp(&child, words[0], &actions, nullptr, words.data(), environ);
    posix_spawn_file_actions_destroy(&actions);
    // Reading ends only when no write end is open, so this process must close its own first.
    close(ends[1]);
    if (process && !error) *process = child;
    char part[4096];
    for (ssize_t length; output && !error && (length = read(ends[0], part, sizeof(part))) > 0;)
        output->append(part, size_t(length));
    if (process) *process = 0;  // after waitpid, the id may be another program's
    close(ends[0]);
    int status = 0;
    if (error || waitpid(child, &status, 0) != child) return -1;
    // As in a shell, a program ended by SIGTERM (15) gives 128 + 15 = 143.
    return WIFSIGNALED(status) ? 128 + WTERMSIG(status) : WEXITSTATUS(status);
}
