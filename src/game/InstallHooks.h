// Connects the hooks of the strict layers (core/Hooks.h) to the game.
#pragma once

// Runs by itself before main. A test calls it again to undo its own hooks.
void InstallHooks();
