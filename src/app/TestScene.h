// A small meadow under the game's name: shows at a glance that objects, meshes, colours and lettering are drawn.
#pragma once

void FillTestScene();
