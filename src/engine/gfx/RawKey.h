// The keys of the desktop as they are before an input method gets them.
#pragma once

#include <optional>

#include "engine/gfx/Window.h"

// A key that goes down, with the text that it stands for. None for other messages.
std::optional<InputEvent> ReadRawKey(const struct SDL_SysWMmsg& message);

// Watches SDL's events to tell SDL whether the control key is held. When an input method has kept that key, SDL would
// pass on the next one without it, and Ctrl+A would become a letter.
int NoteControlKey(void*, union SDL_Event* event);
