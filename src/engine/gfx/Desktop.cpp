#include "engine/gfx/Desktop.h"

#include <unistd.h>

#include <atomic>

#include "engine/gfx/Texture.h"
#include "engine/gfx/XHeaders.h"

void Desktop::SetIcon(const Texture& picture) {
    const int width = picture.GetWidth(), height = picture.GetHeight();
    std::vector<Color32> pixels;  // the top row first
    for (int y = height - 1; y >= 0; --y) {
        const std::vector<Color32> row = picture.Read(0, y, width, 1);
        pixels.insert(pixels.end(), row.begin(), row.end());
    }
    SDL_Surface* surface =
        SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), width, height, 32, width * 4, SDL_PIXELFORMAT_RGBA32);
    if (SDL_Window* window = SDL_GL_GetCurrentWindow(); window && surface) SDL_SetWindowIcon(window, surface);
    SDL_FreeSurface(surface);
}

void Desktop::RaiseWindow() {
    SDL_Window* window = SDL_GL_GetCurrentWindow();
    if (!window) return;
    // Restoring a window that is merely maximised would shrink it.
    if (SDL_GetWindowFlags(window) & SDL_WINDOW_MINIMIZED) SDL_RestoreWindow(window);
    SDL_RaiseWindow(window);
}

// The connection to the X server. Null without a window, and where the desktop has no X server.
static Display* FindDisplay() {
    SDL_SysWMinfo info;
    SDL_VERSION(&info.version);
    SDL_Window* window = SDL_GL_GetCurrentWindow();
    const bool isX = window && SDL_GetWindowWMInfo(window, &info) && info.subsystem == SDL_SYSWM_X11;
    return isX ? info.info.x11.display : nullptr;
}

void Desktop::AllowScreenSaver(bool isAllowed) {
    if (isAllowed == bool(SDL_IsScreenSaverEnabled())) return;
    if (!isAllowed) return SDL_DisableScreenSaver();
    SDL_EnableScreenSaver();
    // SDL may have suspended the X server's screen saver, and SDL_EnableScreenSaver doesn't resume it.
    Display* display = FindDisplay();
    if (!display) return;
    int event, error;
    if (XScreenSaverQueryExtension(display, &event, &error)) XScreenSaverSuspend(display, False);
    XFlush(display);
}

static std::atomic<bool> isGone = false;

void Desktop::SurviveDisconnect() {
    Display* display = FindDisplay();
    if (!display) return;
    const auto noteEnd = [](Display*, void*) {
        if (!isGone.exchange(true)) alarm(10);
    };
    XSetIOErrorHandler([](Display*) { return 0; });
    XSetIOErrorExitHandler(display, noteEnd, nullptr);
}

bool Desktop::IsGone() { return isGone; }

void Desktop::Try(const std::function<void()>& action) {
    const XErrorHandler before = XSetErrorHandler([](Display*, XErrorEvent*) { return 0; });
    action();
    XSetErrorHandler(before);
}
