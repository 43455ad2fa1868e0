// A pet's figure in a window. An angry pet sulks now and then, until the figure is despawned or the pet is no longer
// angry.
#pragma once

#include <cstdint>
#include <memory>

class CDPet;
class VtObjectHandler;

// Shows the pet as it is, or as it will be some evolution steps later. A null pet empties the figure. The figure may be
// null, since not every layout has one.
void ShowPetFigure(VtObjectHandler* figure, const std::shared_ptr<CDPet>& pet, int32_t addEvolutionStep = 0);
