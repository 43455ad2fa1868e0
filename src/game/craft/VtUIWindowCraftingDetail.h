// Lists what a workbench can make.
#pragma once

#include "ui/window/VtUIWindow.h"

class CDFieldObject;
enum class Ref_CraftType : int32_t;

class VtUIWindowCraftingDetail final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowCraftingDetail)

public:
    void ClearCraftDetail();
    // The spot of a workbench that belongs to the field's template.
    void SetPublicObject(Node* object);
    void SetCraftingDetail(Ref_CraftType CraftingType, int32_t CraftingObjectItemId,
                           std::shared_ptr<CDFieldObject> CraftingObject, bool OnlyUpdate = false,
                           bool OnlyFocus = false);

    bool isCraftingMode = false;  // the camera is in the close-up of the table
};
