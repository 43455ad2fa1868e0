// Reads the desktop's key events before an input method gets them.
#pragma once

#include <optional>

#include "engine/gfx/Window.h"

// A key that goes down, with the text that it stands for. None for other messages.
std::optional<InputEvent> ReadRawKey(const struct SDL_SysWMmsg& message);

// Tells SDL whether the control key is held. An input method may keep that key's own event. SDL would then report the
// next key without Ctrl, and Ctrl+A would type a letter.
int NoteControlKey(void*, union SDL_Event* event);
