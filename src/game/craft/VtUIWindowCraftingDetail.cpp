#include "game/craft/VtUIWindowCraftingDetail.h"

#include "game/NotBuilt.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowCraftingDetail, VtUIWindow)

void VtUIWindowCraftingDetail::ClearCraftDetail() { NotBuilt(); }

void VtUIWindowCraftingDetail::SetPublicObject(Node* object) { NotBuilt(); }

void VtUIWindowCraftingDetail::SetCraftingDetail(Ref_CraftType CraftingType, int32_t CraftingObjectItemId,
                                                 std::shared_ptr<CDFieldObject> CraftingObject, bool OnlyUpdate,
                                                 bool OnlyFocus) {
    NotBuilt();
}
