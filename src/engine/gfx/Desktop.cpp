#include "engine/gfx/Desktop.h"

#include <SDL.h>

#include "engine/gfx/Texture.h"

void Desktop::SetIcon(const Texture& picture) {
    const int width = picture.GetWidth(), height = picture.GetHeight();
    std::vector<Color32> pixels;  // from the top
    for (int y = height - 1; y >= 0; --y) {
        const std::vector<Color32> row = picture.Read(0, y, width, 1);
        pixels.insert(pixels.end(), row.begin(), row.end());
    }
    SDL_Surface* surface =
        SDL_CreateRGBSurfaceWithFormatFrom(pixels.data(), width, height, 32, width * 4, SDL_PIXELFORMAT_RGBA32);
    if (SDL_Window* window = SDL_GL_GetCurrentWindow(); window && surface) SDL_SetWindowIcon(window, surface);
    SDL_FreeSurface(surface);
}

void Desktop::ShowError(const std::string& title, const std::string& text) {
    SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, title.c_str(), text.c_str(), nullptr);
}
