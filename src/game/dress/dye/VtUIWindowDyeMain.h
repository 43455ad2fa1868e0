// The dye screen: the player chooses a dye and a piece of clothing.
#pragma once

#include "data/Row.h"
#include "ui/window/VtUIWindow.h"

class CDInventoryStackItem;
class CDInventoryUniqItem;
class VtObjectHandler;
enum class Type_ItemCharSkinType : int32_t;
struct DBC_ItemData;

class VtUIWindowDyeMain final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowDyeMain)

public:
    // Opens it with a dye or a target chosen; either may be null.
    void OpenDyeItemUI(std::shared_ptr<CDInventoryStackItem> dye, std::shared_ptr<CDInventoryUniqItem> target,
                       bool bDyeShowPosSave);
    // Null clears the choice.
    void SetDyeItem(std::shared_ptr<CDInventoryStackItem> StackItem);
    void SelectItem(std::shared_ptr<CDInventoryUniqItem> UniqueItem);
    void SelectSkinType(Type_ItemCharSkinType SkinType);

    // The choices; 0 and null while there is none.
    int64_t SelectDyeItem_ClientKey() const;
    Row<DBC_ItemData> DyeStackItemData() const;
    int64_t SelectItem_UniqueKey() const;
    Row<DBC_ItemData> TargetItemData() const;

    Ref<VtObjectHandler> ObjectHandler;  // the preview
};
