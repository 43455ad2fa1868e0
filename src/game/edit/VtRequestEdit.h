// The requests that save an edited field.
#pragma once

namespace VtRequest {

// Set while the result of a saved layout is applied: what goes back into the inventory then gets no new mark.
extern bool m_isAddInventoryEditMode;

}  // namespace VtRequest
