// SDL with the X desktop's own headers, whose types and macros clash with names of ours. For sources that need them.
#pragma once

#define Font XFont
#define Screen XScreen
#define Window XWindow
#include <SDL.h>
#include <SDL_syswm.h>
#include <X11/extensions/scrnsaver.h>
#include <X11/keysym.h>
#include <X11/Xutil.h>
#undef Font
#undef Screen
#undef Window
#undef None
