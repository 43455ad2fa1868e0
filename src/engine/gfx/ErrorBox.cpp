/*
 * Shows an error message by running zenity, or kdialog if zenity can't be started, and falls back
 * to SDL's message box, with the English text, if neither starts.
 */
#include <SDL_messagebox.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include "engine/gfx/Desktop.h"

// Runs a program and waits until it ends. False if it doesn't exist.
static bool RunProgram(std::vector<std::string> words) {
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    pid_t process = 0;
    if (posix_spawnp(&process, arguments[0], nullptr, nullptr, arguments.data(), environ) != 0) return false;
    // The exit status is ignored: once a program has started, no other dialog is tried.
    waitpid(process, nullptr, 0);
    return true;
}

void Desktop::ShowError(const std::string& title, const std::string& text, const std::string& english) {
    if (RunProgram({"zenity", "--error", "--no-markup", "--title", title, "--text", text}) ||
        RunProgram({"kdialog", "--title", title, "--error", text}))
        return;
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), english.c_str(), nullptr);
}
