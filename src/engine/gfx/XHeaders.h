// Includes the headers of SDL and X11, and hides the X11 names that our own code uses: Font, Screen, Window and None.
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
