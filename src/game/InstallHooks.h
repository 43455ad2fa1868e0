// Connects the hooks in core/Hooks.h, through which the layers below src/game call the game.
#pragma once

// Runs by itself before main. A test that has replaced hooks calls it to restore them.
void InstallHooks();
