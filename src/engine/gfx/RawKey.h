// Reads the desktop's key events before an input method gets them.
#pragma once

#include <optional>

#include "engine/gfx/Window.h"

// A key that goes down, with the text that it stands for. None for other messages.
std::optional<InputEvent> ReadRawKey(const struct SDL_SysWMmsg& message);

// Tells SDL whether the control key is down. Some input methods hide this key's events from SDL, and Ctrl+A would then
// type a letter.
int NoteControlKey(void*, union SDL_Event* event);
