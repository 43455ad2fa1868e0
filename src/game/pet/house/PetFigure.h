// Shows a pet's figure in a window. While the pet is angry, the figure sulks every few seconds.
#pragma once

#include <cstdint>
#include <memory>

class CDPet;
class VtObjectHandler;

// Shows what the pet will look like after `addEvolutionStep` more evolutions. If `pet` is null, removes the figure from
// the window. If `figure` is null, does nothing.
void ShowPetFigure(VtObjectHandler* figure, const std::shared_ptr<CDPet>& pet, int32_t addEvolutionStep = 0);
