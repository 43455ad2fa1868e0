// The window at the bottom of the screen while the player furnishes the home, a room or the guild's field. It begins
// the edit, lists the items, changes CDEditMode's copies of field and inventory, and sends the changes to the server.
// The buttons around it are VtUIRoomEditHandlers; ObjectManager holds and moves the object in the player's hand.
#pragma once

#include <array>

#include "game/edit/EditCategoryStatus.h"
#include "game/field/grid/TileCoord.h"
#include "generated/enums/eVtUISubState.h"
#include "generated/enums/Type_ItemPlaceType.h"
#include "ui/window/VtUIWindow.h"

class Button;
class CDFieldObject;
class CDInventoryStackItem;
class Label;
class Toggle;
class UIInput;
class VtFieldDepthChecker;
class VtUIChildWidgetAlign;
class VtUILayoutDrawItem;
class VtUILayoutItem;
class VtUILayoutScrollView;
class VtUISwipeToggle;
enum class eVtInputEvent : int32_t;
enum class eVtLayoutEvent : int32_t;
enum class SELL_TYPE : int32_t;
enum class Type_ItemPlaceSkinType : int32_t;
class LayoutSave;
enum class eVtLock : int32_t;
enum class Ref_GameString : int32_t;
struct LayoutChanges;

class VtUIWindowRoomBottomEdit final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowRoomBottomEdit)

public:
    using Stack = std::shared_ptr<CDInventoryStackItem>;
    using FieldObject = std::shared_ptr<CDFieldObject>;

    // Entering and leaving (VtUIWindowRoomBottomEdit.cpp)

    // Begins the edit with an item from the inventory or an object from the field. If an edit is open already, that
    // edit continues with the item or object. Returns false if the item may not be placed.
    bool SetEditModeValue(const Stack& cdInvenItem, const FieldObject& cdFieldObject, bool withFocusEditState);
    // Call this before opening the shop. When the player comes back, an edit of the walls and floors begins.
    void BeginLaterWithSkins();
    void OnAwakeUI() override;
    void OnShowBefore() override;
    void OnShowActionFinish() override;
    void OnHideAfter() override;
    void ClearLayoutScrollView(bool withDrawData) override;
    // Starts the edit on a copy of the saved field. With `isRollback`, starts the current edit over.
    bool InitRoomEditMode(bool isRollback);
    // Ends the edit, drops its working copies, and shows the real field again.
    void LeaveEdit(bool isSaved);

    // Window_Show is for choosing an item, FocusEdit for moving an object, and SkinEdit for changing walls and floors.
    void SetSubState(eVtUISubState state);
    eVtUISubState GetCurrentSubState() const { return currentSubstate; }
    // Called when the player no longer holds an object. Shows the list again, in this window or in the zone editor.
    void ShowListAgain(bool hasChanged);
    // Starts skin editing if the focused item is a skin, or if BeginLaterWithSkins has begun this edit.
    void SetCurrentSkinsInvenSlot();
    void ShowNoticeBar(bool forSkins);
    // Whether the decoration rules apply. They don't apply in the guild's field.
    static bool IsUseDecoPanelty();

    // Show or hide the list's panel. With `abs`, the panel slides in even if it is already shown.
    void showEditUI(bool abs);
    void hideEditUI();
    void OnToggle_Panel();
    void ShowBottomInven();  // shows the panel that lists the skins
    // Closes the filters and the sort list.
    void InitEditPanels();
    // Ends the dragging of an item out of the list, and lets the list scroll again.
    void EndItemDrag();
    void OnClick_OpenZoneEdit();

    // The lists (VtUIWindowRoomBottomEditLists.cpp)

    void UpdateInventoryUI(bool saveScrollPos);
    void UpdateInventoryUIOnlySkinItem(bool saveScrollPos, Type_ItemPlaceSkinType type, bool loadAllSkins);
    void SetScrollBySkinKind(Type_ItemPlaceSkinType skinType);
    std::string Search_Keyword() const;
    // Whether the player has hidden the marks on items that take no inventory slot.
    bool IsForceHideFree() const;
    bool IsForceHideSkinFree() const;

    void OnClick_Toggle_Total() { SelectCategory(EditSearchType::TOTAL, false); }
    void OnClick_Toggle_Food() { SelectCategory(EditSearchType::FOOD, false); }
    void OnClick_Toggle_Furniture() { SelectCategory(EditSearchType::FURNITURE, false); }
    void OnClick_Toggle_FarmCraft() { SelectCategory(EditSearchType::FARMCRAFT, false); }
    void OnClick_Filter();
    void OnToggle_Furniture_INDOOR();
    void OnToggle_Furniture_OUTDOOR();
    void OnToggle_Furniture_FLOOR();
    void OnToggle_Furniture_WALL();
    void OnToggle_FarmCraft_INDOOR();
    void OnToggle_FarmCraft_OUTDOOR();
    void OnClick_SortList();
    void OnToggle_SortList_AMOUNT() { SortBy(EditSortType::TOTALCOUNT); }
    void OnToggle_SortList_SIZE() { SortBy(EditSortType::SIZE); }
    void OnToggle_SortList_DECO() { SortBy(EditSortType::DECO); }
    void OnClick_SearchByKeyword();
    void OnClick_SearchToggle();
    void OnClick_SearchEnd();
    void OnButton_Toggle_FreeIven();
    void OnButton_Toggle_FreeSkinIven();

    // Changing the layout (VtUIWindowRoomBottomEditOperations.cpp). All keys are client keys.

    // Put one piece of a stack into the player's hand. Without `startCoord`, the game looks for a free place.
    bool OnEdit_InvenToFieldObjectStart(int64_t itemClientKey);
    bool OnEdit_InvenToFieldObjectStart(int64_t itemClientKey, TileCoord startCoord);
    // Called after a piece was put down. If the stack has another piece, puts it into the player's hand.
    bool OnEdit_InvenToSameFieldObject(int32_t ItemId);
    // Places a piece on the working copy of the field. Returns the piece's new record, or null if the piece may not be
    // placed.
    FieldObject OnEdit_InvenToFieldObject(int64_t itemClientKey, int64_t parentClientKey, bool isFlip, TileCoord tile,
                                          bool byDrag, bool IsContinue);
    // Call this after moving an object. Copies all values of `fieldObjectPos` to the object's record, unless
    // `fieldObjectPos` is null or is this record.
    void OnEdit_FieldObjectMove(int64_t fieldObjectClientKey, const FieldObject& fieldObjectPos);
    // Puts an object into the inventory. If isTempItem is true, the object has only just come out of the inventory, so
    // there is no check for space.
    bool OnEdit_FieldObjectToInven(int64_t fieldObjectClientKey, bool isTempItem);
    // Moves objects from the working field to the inventory, without checks or messages.
    static void PutAway(const std::vector<FieldObject>& records);
    void ShowItemInfo(int64_t fieldObject_clientkey);

    // These two open the sell popup, which then calls ShowContentsOfPopupSell.
    bool Call_Room_Popup_Sell(int64_t fieldObjectClientKey);
    bool Call_Inven_Popup_Sell(int64_t itemClientKey);
    bool ShowContentsOfPopupSell(SELL_TYPE sellType);
    bool OnEdit_FieldObjectSell(int64_t fieldObjectClientKey);
    bool OnEdit_InvenSell(int64_t itemClientKey, int32_t count);

    // Drops all changes if the player agrees.
    void CallPopup_RollBack();
    // Loads the guild hall and its items again, if the player agrees to lose all changes.
    void OnButton_Refresh();
    void RequestRefreshItemLIst();
    void ResponseRefreshItemList() { StartOver(); }
    // Drops the working copies without asking the player. Called when this window and the zone editor are closed.
    void DropEdit();

    // Saving (VtUIWindowRoomBottomEditSave.cpp)

    // Whether the bag has room for all that was put away. If not, the player is told.
    bool CheckBag();
    // Saves the changes. If objects are misplaced, asks the player first. The edit ends when the server has accepted
    // the changes, or at once if nothing has changed.
    void OnEdit_Complete();
    // Called when the game ends. Saves the changes even if the skin or zone editor is open. If the player is holding an
    // object, it returns to its old place. Returns true if a save request is running.
    static bool SaveWithoutQuestions();
    static bool HasUnsaved();
    // These save the changes, and return whether a request is running.
    bool OnEdit_Complete_Nimbo();        // for the home
    bool OnEdit_Guild_Complete_Nimbo();  // for the guild's field
    bool OnEdit_Complete_Client();       // for the home in the developer mode

    // The item and the object that the edit works on; 0 for none.
    int64_t FocusedItemClientKey = 0, FocusedFieldObjectClientKey = 0;
    bool OnItemDrag = false;                // an item is being dragged out of the list
    bool IsSettingSameFieldObject = false;  // after placing an item, the player gets another of the same item
    bool UseCollectAll = false;             // a zone was cleared, so the edit can't be saved if the bag is too full
    bool ChangeZoneEdit = false;            // the zone editor has taken over this edit

    static constexpr float ListTop = 190;  // y of the item list's upper edge, relative to BottomInven

    // Set by the layout.
    Ref<VtUILayoutScrollView> ItemLayoutScrollView, SkinEditScrollView;
    Ref<Node> BottomInven, BottomInven_Skin, NoticeBar_Edit, NoticeBar_SkinEdit, NoticeBar_BG;
    Ref<Node> Filter_Furniture, Filter_FarmCraft, Filter_SortList, Btn_Filter;
    Ref<Node> FilterMark;  // shown on the filter button while the filter hides something
    Ref<Node> Sprite_Empty, Sprite_Empty_Skin;
    Ref<Label> Label_Empty, Label_Empty_Skin, Label_Edit_SortList;
    List<Ref<Node>> Widget_Space_Gauge, Widget_Space_Refresh;  // Gauge is shown at home, Refresh in the guild's field
    Ref<Toggle> Btn_Toggle_Total, Btn_Toggle_Food, Btn_Toggle_Furniture, Btn_Toggle_FarmCraft;
    Ref<VtUIChildWidgetAlign> Widget_Sort_List;
    Ref<Toggle> Btn_Sort_Deco, Btn_Sort_Size, Btn_Sort_Amount;
    Ref<Node> Arrow_SortList_Main, Arrow_SortList_Deco, Arrow_SortList_Size, Arrow_SortList_Amount;
    Ref<Toggle> Toggle_Furniture_INDOOR, Toggle_Furniture_OUTDOOR, Toggle_Furniture_FLOOR, Toggle_Furniture_WALL;
    Ref<Toggle> Toggle_FarmCraft_INDOOR, Toggle_FarmCraft_OUTDOOR;
    Ref<Toggle> Toggle_Search, m_FreeWidgetToggle, m_FreeSkinWidgetToggle;
    Ref<UIInput> Input_Keyword;
    Ref<Node> SkinEntry;                 // begins skin editing; hidden if the field has no walls or floors
    Ref<Button> Button_Confirm;          // ends skin editing
    Ref<VtUISwipeToggle> Button_Toggle;  // on while the list's panel is hidden

private:
    struct Filters {
        EditCategoryStatus& Of(EditSearchType category) { return categories[size_t(category) - 1]; }
        EditCategoryStatus& Current() { return Of(CurrentSearchType); }

        EditSearchType CurrentSearchType = EditSearchType::TOTAL;
        std::array<EditCategoryStatus, 4> categories{
            EditCategoryStatus(EditSearchType::TOTAL), EditCategoryStatus(EditSearchType::FURNITURE),
            EditCategoryStatus(EditSearchType::FOOD), EditCategoryStatus(EditSearchType::FARMCRAFT)};
    };

    Routine CheckTouchCount();
    void FocusOnHeldObject();
    bool ComesFromZoneEdit();
    void StartWithSkin();
    void BeginWithCopies(bool isRollback);
    void SlidePanel(bool isShown);
    void OnInputEvent(eVtInputEvent, VtFieldDepthChecker*) { InitEditPanels(); }

    void SelectCategory(EditSearchType category, bool isFilter);
    void SetFilter(EditSearchType category, bool EditCategoryStatus::* location, const Ref<Toggle>& toggle);
    void SortBy(EditSortType key);
    void FillItemList(bool saveScrollPos);
    void SetInventorySort(bool saveScrollPos);
    void SearchByKeyword(bool saveScrollPos);
    void ShowItems(const std::vector<Stack>& stacks, bool saveScrollPos, bool showSize, Ref_GameString whenEmpty);
    void TogglePanel(const Ref<Node>& panel);
    void SetTotalList();
    void ShowFilters();
    // Selects TOTAL if the current category has nothing that can be placed here.
    void LeaveEmptyCategory();
    void InitSortList();
    void OnLayoutEvent(eVtLayoutEvent layoutEvent, VtUILayoutItem* item, VtUILayoutDrawItem* drawItem);

    bool StartPlacing(int64_t itemClientKey, TileCoord tile, bool byDrag);
    void CallPopup_Sell(int32_t Item_ID, SELL_TYPE sellType, int32_t itemCount);
    void RemoveSoldObject(int64_t clientKey);
    void StartOver();

    using MakeRequest = Routine (*)(LayoutChanges changes, std::unique_ptr<LayoutSave> save);
    void SaveByFieldKind();
    bool Save(eVtLock lock, MakeRequest makeRequest);
    bool GiveUpSaving();

    eVtUISubState currentSubstate = eVtUISubState::Window_Show;
    Ref<VtUISubState> subState;
    bool startWithFocusEdit = false;  // the window is being opened for one item or object
    bool startWithSkins = false;      // the window is being opened for the walls and floors
    Type_ItemPlaceType currentObjectType{};
    bool isShowUI = true;  // the list's panel is shown
    bool isSearchKeyword = false;
    bool isFoundSorted = false;  // the player has chosen how to sort the search results
    Filters filters, filtersAtStart;
    std::vector<std::shared_ptr<VtUILayoutItem>> m_ItemDatas_Skin;
    int64_t Room_Popup_Sell_FieldObject_UniqueKey = 0;  // the client key of the object that the sell popup is for
};
