// The dye screen. The player chooses a dye, a piece of clothing and one of the clothing's colour areas. A copy of the
// character then shows the dye's colours in this area, one after the other. The dye button opens VtUIWindowDyeReady,
// which asks whether to use the dye.
#pragma once

#include "game/dress/dye/DyeColorCycle.h"
#include "generated/enums/Type_ItemCharSkinType.h"
#include "ui/window/VtUIWindow.h"

class CDInventoryStackItem;
class CDInventoryUniqItem;
class Toggle;
class VtObjectHandler;
class VtUICustomColorInfo;
class VtUILayoutScrollView;

class VtUIWindowDyeMain final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowDyeMain)

public:
    using Stack = std::shared_ptr<CDInventoryStackItem>;
    using Unique = std::shared_ptr<CDInventoryUniqItem>;

    // Whether the bag holds a dye. If not, the player is asked whether to look for one in the shop.
    static bool CheckDyes();
    // Opens the dye screen with a dye and a target chosen; either may be null. bDyeShowPosSave keeps the dyes' scroll
    // position.
    void OpenDyeItemUI(Stack dye, Unique target, bool bDyeShowPosSave);
    // Chooses a dye. Null clears the choice.
    void SetDyeItem(Stack StackItem);
    // Chooses a piece of clothing. Null does nothing.
    void SelectItem(Unique UniqueItem);
    void SelectSkinType(Type_ItemCharSkinType SkinType);
    // Puts a colour on the selected area.
    void SetDyeSkinColorID(int32_t colorId);
    // Removes the dye's colours from the preview until SetDyeItem is called again.
    void EndTrying();
    // Scroll a list until the item is in the middle. If the list doesn't contain the item, nothing happens.
    void FocusDyeItem(const Stack& StackItem);
    void FocusTargetItem(const Unique& TargetItem);
    // Redraws the character with the look in CDEditMode::EditCharactrEquip.
    void UpdateCharacterEquip();

    // The chosen dye and the chosen target; 0 or null if there is none.
    int64_t SelectDyeItem_ClientKey() const;
    Row<DBC_ItemData> DyeStackItemData() const;
    int64_t SelectItem_UniqueKey() const;
    Row<DBC_ItemData> TargetItemData() const;
    bool IsDyeSkinColorA = true;  // true if area A is selected, false if area B is

    void OnAwakeUI() override;
    void OnShowAfter() override;
    void OnUpdateUI() override;
    void OnHideAfter() override;
    void ClearLayoutScrollView(bool withDrawItem) override;

    void OnTogglePartA() { SelectArea(true); }
    void OnTogglePartB() { SelectArea(false); }
    // Opens VtUIWindowDyeReady, if the dye has colours and fits the target.
    void OnClickDye();
    void OnClickCharRotCW();
    void OnClickCharRotCCW();
    void OnClickExit();

    // Set by the layout.
    Ref<VtObjectHandler> ObjectHandler;
    Ref<VtUILayoutScrollView> ItemSlotLayout, DyeItemSlotLayout;
    Ref<Toggle> ToggleColorPartA, ToggleColorPartB;
    Ref<VtUICustomColorInfo> NewCustomColor;
    List<Ref<Toggle>> ToggleDressSkinType;  // the first tab shows all clothes
    Ref<Node> EmptyNote;
    float ChangeTime = 1;  // how long the preview shows each of the dye's colours, in seconds

private:
    void Fill();
    void MakeDyeItemlist();
    void UpdateUniqueItem();
    Unique FindFirstTarget() const;
    void ResetTabs();
    // isChooseDyeItem means that the player has just chosen the dye. If that dye doesn't fit the target, a message box
    // appears.
    void ShowChoices(bool isChooseDyeItem);
    bool CheckCorrectDyeSetting(bool isChooseDyeItem);
    void ResetWorkingCopy();
    void SelectArea(bool isAreaA);
    void UpdateEquipItemDye();
    void UpdateSlots();

    Stack m_DyeStackItem;
    Unique m_TargetItem;  // the inventory's own record, which this window doesn't change
    int32_t m_DyeSkinColorID = 0;
    DyeColorCycle colors;
    bool m_bDyeShowPosSave = false;

    std::vector<Unique> targets;  // all clothes, in the order of the list
    Type_ItemCharSkinType CurListItemCharSkinType = Type_ItemCharSkinType::ALL;
    std::map<Type_ItemCharSkinType, glm::vec2> ScrollPosDict;
};
