#include "core/state/VtGameReset.h"

#include <array>
#include <vector>

namespace {

// Initialised before all other static objects, which register their resets here.
constinit std::array<std::vector<std::function<void()>>, VtGameReset::StageCount> lists;

}  // namespace

VtGameReset::VtGameReset(Stage stage, std::function<void()> clear) { lists[stage].push_back(std::move(clear)); }

void VtGameReset::Clear(Stage stage) {
    for (const std::function<void()>& clear : lists[stage]) clear();
}
