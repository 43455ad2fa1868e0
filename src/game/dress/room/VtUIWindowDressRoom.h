// The dress room. It shows the avatar with its seven equip slots, the player's clothes, and how the buffs would change.
// In the scene CHARACTER_EDIT, the player buys another body or face. In AVATAR_PRESET, the player creates a new avatar.
//
// All changes are made to CDEditMode's working copies, and the layout shows these copies. The player's real look,
// inventory and balance change only when the server has replied.
#pragma once

#include "game/dress/BuffComparison.h"
#include "game/dress/room/VtDressroomFlagFilterInfo.h"
#include "generated/enums/Ref_ItemType.h"
#include "generated/enums/Type_CharPartType.h"
#include "generated/enums/Type_ItemCharSkinType.h"
#include "generated/enums/VtDBChar_eEquip.h"
#include "ui/window/VtUIWindow.h"

class Button;
class CDEditModeCharacterEquip;
class CDEquipItem;
class CDInventoryUniqItem;
class CDUser;
class Label;
class Toggle;
class VtObjectHandler;
class VtUIBaseItemSlotInfo;
class VtUICustomColorInfo;
class VtUILayoutScrollView;
class VtUISubStateHandler;
enum class eVtIndicatorOption : int32_t;
enum class Ref_PriceType : int32_t;
struct CharChangeEquipReq;
struct CharChangeEquipRes;
struct CharChangePartRes;
struct DBC_CharPartData;
struct Req_CharEquipChange;
struct Res_CharEquipChange;
struct Res_CharPartChange;

enum class DressRoomSceneType : int32_t { DRESS_ROOM = 0, CHARACTER_EDIT = 1, AVATAR_PRESET = 2 };

class VtUIWindowDressRoom final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowDressRoom)

public:
    using eEquip = VtDBChar_eEquip;
    using Unique = std::shared_ptr<CDInventoryUniqItem>;

    // The look that is being edited.
    static CDEditModeCharacterEquip& EditLook();

    // The window, its scenes and its buttons (VtUIWindowDressRoom.cpp)

    void OnAwakeUI() override;
    void OnShowBefore() override;
    void OnShowAfter() override;
    void OnUpdateUI() override;
    void OnHideBefore() override;
    void ClearLayoutScrollView(bool withDrawItem) override;
    void OnListViewItemChanged(VtUIListViewItem* item) override { m_ItemBuffs.Fill(item); }

    // Shows a scene, and fills its lists.
    void SetScene(DressRoomSceneType type);
    void SetSceneType(DressRoomSceneType type) { CurSceneType = type; }
    // Drops the changes made in the current scene.
    void RollBack();
    // Returns to the dress scene, and drops all unsaved changes.
    void RollBackDressRoom();
    // Leaves the AVATAR_PRESET scene. If stayAtHome is true and the player is at home, shows the DRESS_ROOM scene.
    // Otherwise closes the dress room.
    void LeaveAvatarPreset(bool stayAtHome);
    // If there are unsaved changes, asks the player about them. Then closes the dress room if bClose is true, and
    // otherwise switches the scene. If there are no unsaved changes, closes the dress room if bClose is true, and
    // otherwise does nothing. In the scene AVATAR_PRESET, calls LeaveAvatarPreset instead.
    void OpenComfirmPopup(bool bClose);
    // Depending on the scene, saves the outfit, buys the body, or asks for the new avatar's name.
    void OnCharPreviewItemEquip();
    // Shows the player's look again after a reply has changed it.
    void UpdatePreviewChar(bool changedCharId);
    void UpdateCharacterEffectBuff();
    // Shows how the edited look would change the player's buffs.
    void EditEquipBuffValue();
    // Offers more slots for clothes. Returns false if the player can't buy any more.
    bool DressRoomSlotExtend();

    void OnClickClose() { OpenComfirmPopup(true); }
    void OnClickChangePopUp() { OpenComfirmPopup(false); }
    void OnClickSceneDressRoom() { SetScene(DressRoomSceneType::DRESS_ROOM); }
    void OnClickSceneCharacter() { SetScene(DressRoomSceneType::CHARACTER_EDIT); }
    void OnClickRollBack();
    void OnClickOpenDye();
    void OnClickCharRotCW();
    void OnClickCharRotCCW();
    void OnClickDressRoomSlotExtend() { DressRoomSlotExtend(); }
    void OnClickShare();
    void OnClickAvatarPreset();

    // The list of clothes (DressRoomList.cpp)

    // Sorts the player's clothes, and lists those that are neither worn nor marked for sale.
    void UpdateDressItemList();
    void SelectSkinType(Type_ItemCharSkinType SkinType);
    // A search clears the filter, and a filter clears the search. Choosing a tab clears the search and the filter.
    void OnClick_ItemSearch();
    void OnClick_ItemFilter();
    void OnClick_ShowAll() { SelectSkinType(Type_ItemCharSkinType::ALL); }
    void OnDressroomSearch(const std::string& searchKeyword);
    void OnDressroomFilterSelected(const VtFlagFilterInfo<eDressroomFilterFlag>& flagFilterInfo);
    // Choose the items that are highlighted whenever the list is filled. Hiding the window clears this choice.
    void FocusIndicatorByItemID(int32_t itemID, eVtIndicatorOption option);
    void FocusIndicatorByItemID(const List<int32_t>& itemIDList, eVtIndicatorOption option);
    void FocusIndicatorByItemType(Ref_ItemType itemType, eVtIndicatorOption option);

    // Trying on, selling and saving (DressRoomEquip.cpp)

    // Tries an item on. For an accessory, `Equip` is the slot that the player has chosen, or Max for none. A dragged
    // accessory (bDrag) may go into another slot, such as a free one.
    void ItemEquip(Unique inventoryItem, eEquip Equip, bool bDrag);
    // Take an item off. Return false if the avatar doesn't wear the item, or if the dress room has no free slot for it.
    bool EquipItemClear(eEquip ClearEquip);
    bool EquipItemClear(Unique ClearItem, bool bInvelCheck);  // bInvelCheck: fails if the dress room is full
    // Handles a tap on an equip slot. Shows information about the slot's item, and lists clothes for the slot.
    void SelectEquipSlot(eEquip equip, bool bSlotEmpty);
    // Lets the player choose an accessory slot for the current item, or ends this choice.
    void SetAccTargetClose(bool b);
    void OnClickAccTargetClose() { SetAccTargetClose(false); }
    void SelectNewEquipSlot(eEquip Equip);
    // Marks the equip slots that a dragged item can go to.
    void SetIndicator(const CDInventoryUniqItem& DragItem);
    // Opens the item information, and makes the item the current one.
    void ShowItemInfo(Unique ItemInfo);
    bool Click_InfoItem_Sell(int64_t item_UniqueKey);
    // Marks the current item for sale; it is sold when the outfit is saved. False if it is marked already.
    bool AddItemSell();

    // The body (DressRoomBody.cpp)

    void SelectPartType(Type_CharPartType PartType, bool bReSet);
    void OnClickItemPartBodytype() { SelectPartType(Type_CharPartType::BODYTYPE, false); }
    void OnClickItemPartBodyColor() { SelectPartType(Type_CharPartType::BODYCOLOR, false); }
    void OnClickItemPartFaceSkin() { SelectPartType(Type_CharPartType::FACESKIN, false); }
    void SelectPartItem(const DBC_CharPartData& CharPartData);
    // Lets the player edit the character, starting from the player's saved look.
    void ShowCharEditUI();

    DressRoomSceneType CurSceneType = DressRoomSceneType::DRESS_ROOM;
    int32_t nSelectCharPartId = 0;

    // Set by the layout.
    Ref<VtObjectHandler> ObjectHandler;
    Ref<VtUILayoutScrollView> SlotLayout, CharacterEditSlotLayout;
    Ref<Button> btn_edit, btn_dress;
    Ref<VtUISubState> SubState;
    Ref<VtUISubStateHandler> SubStateHandlerEdit, SubStateHandlerDress;
    List<Ref<VtUIBaseItemSlotInfo>> EquipSlotInfo;  // indexed by eEquip
    Ref<VtUICustomColorInfo> HairCustomColor;
    Ref<Node> AccTargetClose;
    List<Ref<Toggle>> ToggleDressSkinType;  // clothes, hair, eyes, accessories, all
    // NothingNote says that nothing was found. NarrowedNote says that a search or filter is on.
    Ref<Node> NothingNote, NarrowedNote;
    Ref<Label> NarrowedWord;
    Ref<Toggle> ToggleEditBodyType, ToggleEditSkinType, ToggleEditFaceType;
    Ref<VtUIListView> m_BuffListView;
    Ref<VtUITweenAnimPlayer> BuffTweenAnimPlayer;
    // VtUIListViewItemBuff uses these colours in all windows, not only in this one.
    Color BuffPlusColor{1}, BuffMinusColor{1}, BuffZeroColor{1};
    Color BuffBgPlusColor{1}, BuffBgMinusColor{1}, BuffBgZeroColor{1};

private:
    using Outfit = Dict<eEquip, std::shared_ptr<CDEquipItem>>;
    struct UnsavedOutfit {
        Outfit worn;
        std::vector<Unique> sold;
    };
    // What follows a successful save.
    enum class AfterSave { Stay, OpenDye, EditCharacter };
    // The state of one of the lists from which the player chooses a body, its colour or its face.
    struct PartList {
        std::vector<int32_t> partIds;
        glm::vec2 scrollPosition{0};
        bool isOpened = false;  // the player has seen the list's "new" tag
    };

    void BeginEdit();
    void EnterCharacterEdit();
    void LeaveDressScene(bool bClose);
    void LeaveCharacterEdit(bool bClose);
    void OpenDyeUI();
    void UpdateButtonState(bool bCharItemChange);
    void UpdateCharacterEquip();

    void RefreshDressItemList();
    void SetByUniqueItem();
    void SetSkinTypeTab(Type_ItemCharSkinType SkinType);
    void UpdateLayoutScroll(const std::vector<Unique>& DisplayItems, bool bShowPosSave);
    void ShowNotes(bool isEmpty);
    int32_t GetItemBuffValueWithFilterInfo(const DBC_ItemData& itemData) const;
    void SettingIndicator();
    bool FocusDressItem(const std::function<bool(const CDInventoryUniqItem&)>& isWanted);

    void PreviewCharAddEquip(eEquip equip, std::shared_ptr<CDEquipItem> EquipItem, bool bUpdate);
    void RollBackCharacter();
    void UpdateButtonState();
    bool IsMarkedForSale(int64_t uniqueKey) const;
    void AddToSale(Unique item);
    void SaveOutfit(AfterSave next);
    CharChangeEquipReq MakeEquipRequest() const;
    Req_CharEquipChange MakeLocalEquipRequest() const;
    static Routine _CharPreviewItemEquip(CharChangeEquipReq req, AfterSave next);
    static Routine _CharPreviewItemEquip(Req_CharEquipChange req, Outfit outfit, AfterSave next);
    static void Res_CharPreviewItemEquip_Nimbo(CDUser& me, const CharChangeEquipRes& res, AfterSave next);
    static void Res_CharPreviewItemEquip_Client(CDUser& me, const Res_CharEquipChange& res, Outfit outfit,
                                                AfterSave next);
    void ShowSavedOutfit(AfterSave next);

    PartList* FindPartList(Type_CharPartType type);
    void UpdateCharEditItemList();
    void UpdateCharEditTagState();
    void SetPartTypeToggles(Type_CharPartType type);
    void SetDefaultChar(int32_t CharId);
    void DefaultAvatarPreset(Type_CharPartType charPartType);
    void CharacterEditRollBack();
    void CharacterEditChangeInfoCheck();
    void RefreshGuideText();
    void TakeUpLook(DressRoomSceneType scene);
    void TakeUpOutfit(const UnsavedOutfit& outfit);
    void OnModeShown(const std::string&, const VtUIModeArgs& args);
    void Leave(eVtUIMode);
    void UpdatePrice();
    void CharacterEditSetPrice();
    void AvatarPresetSetPrice();
    void AskCharacterEditBuy();
    static Routine _CharacterEditChangeBuy(Dict<Type_CharPartType, int32_t> parts, Ref_PriceType priceType,
                                           int32_t price);
    static void Res_CharacterEditChangeBuy_Nimbo(CDUser& me, const CharChangePartRes& res);
    static void Res_CharacterEditChangeBuy_Client(CDUser& me, const Res_CharPartChange& res);
    static void ShowChangedBody(CDUser& me);

    BuffRows m_ItemBuffs;

    std::map<Type_ItemCharSkinType, std::vector<Unique>> SkinItemDic;  // the listed items of each tab
    std::map<Type_ItemCharSkinType, glm::vec2> ScrollPositions;
    Type_ItemCharSkinType CurListItemCharSkinType = Type_ItemCharSkinType::ALL;
    std::string LastSearchKeyword;
    std::optional<VtDressroomFlagFilterInfo> LastFilterInfo;
    List<int32_t> FocusItemIDList;
    Ref_ItemType FocusItemType = Ref_ItemType::Max;
    eVtIndicatorOption FocusIndicatorOption{};

    Unique m_CurrentUniqItem;
    std::vector<Unique> SellItemList;

    Type_CharPartType CurListCharPartType = Type_CharPartType::BODYTYPE;
    PartList CharPartBodyTypeList, CharPartBodyColorList, CharPartFaceSkinList;
    // The player's unsaved choices. They survive a visit to another window, such as the currency shop.
    std::vector<int32_t> chosenParts;
    std::optional<UnsavedOutfit> unsavedOutfit;
};
