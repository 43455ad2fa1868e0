#include "game/items/slots/VtUILayoutInventorySlot.h"
#include "game/NotBuilt.h"

void VtUILayoutInventorySlot::ShowInZone(const ItemSlotData& data) { NotBuilt(); }
bool VtUILayoutInventorySlot::IsCanDragDrop() { return NotBuilt(false); }
void VtUILayoutInventorySlot::OnDragDropClone(Node& source) { NotBuilt(); }
void VtUILayoutInventorySlot::OnDragDropStart() { NotBuilt(); }
void VtUILayoutInventorySlot::OnDragDropMove(glm::vec2 delta) { NotBuilt(); }
void VtUILayoutInventorySlot::OnDragDropEvent(eDragDropEvent evt) { NotBuilt(); }
void VtUILayoutInventorySlot::OnDragDropRelease(Node* surface, bool cloneOnDrag) { NotBuilt(); }
void VtUILayoutInventorySlot::OnDragDropEnd() { NotBuilt(); }
