#include "game/dress/dye/VtUIWindowDyeMain.h"

#include "game/items/CDInventoryItem.h"
#include "game/NotBuilt.h"
#include "generated/data/DBC_ItemData.h"
#include "ui/window/VtUIPlainWindow.h"

DESCRIBE_NOT_BUILT(VtUIWindowDyeMain, VtUIWindow)

void VtUIWindowDyeMain::OpenDyeItemUI(std::shared_ptr<CDInventoryStackItem> dye,
                                      std::shared_ptr<CDInventoryUniqItem> target, bool bDyeShowPosSave) {
    NotBuilt();
}

void VtUIWindowDyeMain::SetDyeItem(std::shared_ptr<CDInventoryStackItem> StackItem) { NotBuilt(); }

void VtUIWindowDyeMain::SelectItem(std::shared_ptr<CDInventoryUniqItem> UniqueItem) { NotBuilt(); }

int64_t VtUIWindowDyeMain::SelectDyeItem_ClientKey() const { return NotBuilt(0); }

Row<DBC_ItemData> VtUIWindowDyeMain::DyeStackItemData() const { return NotBuilt(nullptr); }

int64_t VtUIWindowDyeMain::SelectItem_UniqueKey() const { return NotBuilt(0); }

Row<DBC_ItemData> VtUIWindowDyeMain::TargetItemData() const { return NotBuilt(nullptr); }

void VtUIWindowDyeMain::SelectSkinType(Type_ItemCharSkinType SkinType) { NotBuilt(); }
