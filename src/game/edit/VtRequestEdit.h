// The requests that save an edited field.
#pragma once

namespace VtRequest {

// Set while the result of a saved layout is applied: what goes back into the inventory then gets no new mark.
inline bool m_isAddInventoryEditMode = false;

}  // namespace VtRequest
