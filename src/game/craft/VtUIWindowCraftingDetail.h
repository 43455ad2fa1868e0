// Lists what a workbench can make or reform, while the camera shows the workbench above the list. The entries come from
// CDCraftingDetail.
#pragma once

#include "data/store/Row.h"
#include "generated/enums/eWidgetRectKind.h"
#include "generated/enums/Ref_CraftType.h"
#include "ui/window/VtUIWindow.h"

class CDCraftEntry;
class CDFieldObject;
class Toggle;
class UIWidget;
class VtFieldDepthChecker;
class VtUILayoutItem;
class VtUILayoutScrollView;
enum class eVtIndicatorOption : int32_t;
enum class eVtInputEvent : int32_t;
struct DBC_ItemData;
struct TIndicatorOption;

class VtUIWindowCraftingDetail final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowCraftingDetail)

public:
    // Forgets the workbench and empties the list.
    void ClearCraftDetail();
    // Sets the node of a public workbench. Such a bench is part of the field itself; no player has placed it.
    void SetPublicObject(Node* object) { currentPublicObject = object; }
    // Whether another UI mode has just begun while the list is still open. Until the list closes, taps on workbenches
    // do nothing.
    bool IsCovered() const;
    // Opens the list of a workbench, and moves the camera there. CraftingObject is null for a public workbench. With
    // OnlyUpdate, only fills the list. With OnlyUpdate and OnlyFocus, fills the list and moves the camera.
    void SetCraftingDetail(Ref_CraftType CraftingType, int32_t CraftingObjectItemId,
                           std::shared_ptr<CDFieldObject> CraftingObject, bool OnlyUpdate = false,
                           bool OnlyFocus = false);
    // Switches the list back to `workbench` if the player has meanwhile used another workbench.
    void ReturnTo(std::shared_ptr<CDFieldObject> workbench);
    // Call this when crafting is over. It moves the camera back and empties the list.
    void Leave();

    // Turns the filter off.
    void ShowAllCraftingList();
    // Builds the list anew, with the filter off. Does nothing without a workbench.
    void UpdateCraftingDetailList();

    // Selects the entry whose CDCraftEntry::GetListId returns this id.
    void SetSelectSlot(int32_t id);
    void OffCurrentSlot();
    // Acts as if the player had tapped the entry with this id. Does nothing if the entry isn't in view.
    void DrawItemClickByGetItem(int32_t id);
    // Chooses the entry that the tutorial highlights. CheckFocusIndicator then shows the highlight.
    void FocusIndicatorSlotByCraftId(int32_t id, eVtIndicatorOption option);
    void CheckFocusIndicator(const TIndicatorOption* tutorialOption = nullptr);

    // The workbench whose recipes are listed, and its item data. Both may be null.
    std::shared_ptr<CDFieldObject> CurrentCraftingObject() const { return currentCraftingObject.lock(); }
    Row<DBC_ItemData> ItemDataByCraftingObjectItemId() const;
    // Whether the player's finger is on a workbench that can make the listed recipes.
    bool IsPointerOverWorkbench() const;

    void OnAwakeUI() override;
    void OnShowAfter() override;
    void OnShowActionFinish() override;
    void OnHideAfter() override;

    void OnButton_Close();
    void OnButton_Upgrade();
    void OnButton_UpgradeMax();
    void OnButton_UpgradeCondition();
    void OnChanged_FilterCraftingList();

    int32_t FocusCraftId = 0;         // the entry to select and scroll to when the list has appeared
    bool IsNotOpenByGetItem = false;  // the entry FocusCraftId is locked, and the list will show why
    bool isCraftingMode = false;      // the camera shows the workbench close up
    bool IsMoveAterEnd = false;       // the list closes, and then opens again for another workbench
    eVtUIMode modeBelow{};            // the list opens again only if this UI mode is still the current one

    // Set by the layout; each may be missing.
    Ref<VtUILayoutScrollView> CraftingSelectLayout, ReformSelectLayout;
    Ref<Node> CraftingPage, ReformPage, EmptyNote, m_UpgradeConditionTransform, m_eff_Rise_twinkle;
    Ref<Toggle> m_CraftingListToggle;
    Ref<UIWidget> ObjectFrame;  // the camera shows the workbench inside this frame
    eWidgetRectKind TargetWidgetRectKind = eWidgetRectKind::Large;

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnInputEvent(eVtInputEvent inputEvent, VtFieldDepthChecker* object);

    bool IsReform() const { return currentCraftingType == Ref_CraftType::REFORM; }
    VtUILayoutScrollView* ActiveLayout() const {
        return (IsReform() ? ReformSelectLayout : CraftingSelectLayout).Get();
    }
    void DrawList(bool keepPosition);
    void UpdateCounts();
    VtUILayoutItem* FindItem(int32_t id) const;
    void MoveToObject();

    Ref_CraftType currentCraftingType = Ref_CraftType::Max;
    int32_t currentCraftingObjectItemId = 0;
    std::weak_ptr<CDFieldObject> currentCraftingObject;
    Ref<Node> currentPublicObject;

    List<std::shared_ptr<VtUILayoutItem>> ItemDatas;
    std::shared_ptr<CDCraftEntry> CheckedSlotData;
    int32_t FocusIndicatorCraftID = 0;
    eVtIndicatorOption FocusIndicatorOption{};
};
