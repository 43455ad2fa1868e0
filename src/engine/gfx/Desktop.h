// What only a desktop has around the game's window.
#pragma once

#include <string>

class Texture;

namespace Desktop {

// The picture that stands for the open window.
void SetIcon(const Texture& picture);
// Whether the desktop may darken and lock the screen while nobody touches anything.
void AllowScreenSaver(bool isAllowed);
// Tells in a box why the game can't start. It needs no window; without a desktop nothing happens.
void ShowError(const std::string& title, const std::string& text);

}  // namespace Desktop
