// The requests of farming.
#pragma once

#include <cstdint>
#include <optional>

namespace VtRequest {

// Set while a harvest spawns its icons: the used slots that the HUD counts to when they land. The harvest shows its
// items before the server has answered, so the bag can't tell.
inline std::optional<int32_t> HarvestDirectionInventoryCount;

}  // namespace VtRequest
