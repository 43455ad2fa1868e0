// The window in which the player crafts an item that they have chosen in the crafting list. It shows the product, the
// materials, the count and the price. VtUIWindowCraftingMake is for recipes, VtUIWindowReformMake for reforms.
#pragma once

#include "data/store/Row.h"
#include "ui/window/VtUIWindow.h"

class CDCraftEntry;
class CDFieldObject;
class CDMakeBase;
class Slider;
class VtUICommonItemInfo;
class VtUIItemMaterialSlot;
class VtUIWindowCraftingDetail;
enum class eVtUIMode : int32_t;
struct DBC_ItemData;

struct MakeWindowOptions {
    bool SetFirstTarget = false;    // shows how many items the open quest, request, zone or upgrade needs
    bool IsUpdateOnly = false;      // fills the window without opening it
    bool UseMoveBtn = false;        // the recipe is already a step of VtCraftingStepMgr's chain
    bool IsSetTarget = true;        // calls VtCraftingStepMgr::SettingStep, unless UseMoveBtn is true
    bool IsRecipeCrafting = false;  // from a recipe in the bag, without a workbench
};

class VtUIWindowMakeBase : public VtUIWindow {
    CLASS_TYPE(VtUIWindowMakeBase)

public:
    // Fills the window anew after the player's items have changed. The count returns to 1.
    void UpdateCraftingMakeWindow();
    // Updates the price and the experience for the chosen count. Call this when a buff has ended.
    void UpdateValues();
    int32_t GetCurrentMakeCount() const;
    // Some items have a limit on how many a player may own. If the craft would exceed the limit, shows a message
    // and returns false.
    virtual bool CheckLimitCount() const = 0;

    void OnAwakeUI() override;
    void OnShowBefore() override;
    void OnShowAfter() override;
    void OnHideBefore() override;
    void OnHideAfter() override;

    void OnButton_AddMakeCount() { StepCount(1); }
    void OnButton_MinusMakeCount() { StepCount(-1); }
    void OnChanged_SetMakeCountValue();
    virtual void OnButton_MakeItem() = 0;
    // For the button that replaces the crafting button while materials are missing.
    void OnButton_LackMatertal();
    void OnButton_ExpLimitAlarm();
    // Explains why crafting gives more or less experience than usual.
    void OnButton_ExpTooltip();
    void OnButton_SetFavorite();
    virtual void OnButton_BackToCraftingSelect();
    void OnButton_Close();
    // Sets whether the count's slider can be dragged. In the tutorial, only the buttons beside it work.
    void SetSliderTouch(bool isFree);

    std::shared_ptr<CDFieldObject> CraftingObject;  // the placed workbench, or null

    // Set by the layout. Only m_TopDataInfo is required.
    Ref<VtUICommonItemInfo> m_TopDataInfo;
    List<Ref<VtUIItemMaterialSlot>> m_ItemMaterialSlots, m_CraftingRareSlots;
    List<Ref<Node>> OddPosition, EvenPosition;
    Ref<Slider> m_CountSlider;
    Ref<Node> ExpTooltip;

protected:
    // Shows `entry`, which must have a recipe.
    void Show(std::shared_ptr<CDCraftEntry> entry, std::shared_ptr<CDFieldObject> workbench, MakeWindowOptions options);
    // Whether the item's limit lets the player own `addCount` more. If not, a message says so.
    static bool CheckLimitCount(int32_t itemId, int64_t addCount);
    // Whether the player can order the chosen number of crafts. If not, a message says why.
    bool CheckCount() const;

    virtual eVtUIMode GetMode() const = 0;
    virtual std::shared_ptr<CDMakeBase> GetData() const = 0;
    // How many more crafts the player can order in one go because of buffs.
    virtual int32_t GetAddCraftCount() const { return 0; }
    // The highest count that the player can choose now.
    virtual int32_t GetMakePossibleCount() const { return 1; }
    // The crafting list, to which the player can go back. Null if VtUIWindowGuildReformSelect has opened this window.
    virtual VtUIWindowCraftingDetail* GetList() const;
    // If CraftingObject is null, the window's title shows the name of this workbench.
    virtual Row<DBC_ItemData> GetWorkbenchItem() const;

    std::shared_ptr<CDCraftEntry> m_detailInfo;

private:
    void SetMakeValueInfo();
    void StepCount(int32_t step);
    static Routine _SetFavorite(Ref<VtUIWindowMakeBase> window, std::shared_ptr<CDCraftEntry> entry);
    void OnResSetFavorite(const CDCraftEntry& entry, bool IsFavorite);
};
