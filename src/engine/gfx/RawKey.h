// The keys of the desktop as they are before an input method gets them.
#pragma once

#include <optional>

#include "engine/gfx/Window.h"

// A key that goes down, with the text that it stands for. None for other messages.
std::optional<InputEvent> ReadRawKey(const struct SDL_SysWMmsg& message);

// A watch for SDL's events. An input method that has kept the control key gets the next one without it, and takes
// Ctrl+A for a letter, unless SDL learns beforehand that it is held.
int NoteControlKey(void*, union SDL_Event* event);
