// Lets artists see all of the game's wearable items on a figure, one after another.
#pragma once

#include "data/store/Row.h"
#include "generated/enums/Ref_CharData.h"
#include "ui/window/VtUIWindow.h"

class Button;
class CDEditModeCharacterEquip;
class CDEnumCharAccCheat;
class CDEnumCharAccList;
class Label;
class Toggle;
class VtObjectHandler;
class VtUIBaseItemSlotInfo;
class VtUIPopupList;
class VtUISwipeToggle;
// The fixed underlying type makes these two enums complete here, so they can serve as map keys
// below without their headers. It has to match the type in their definitions.
enum class Ref_AccPartType : int32_t;
enum class Type_ItemCharSkinType : int32_t;
struct DBC_ItemData;

class VtUIWindowCharCheatViewer final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowCharCheatViewer)

public:
    // The enum is unscoped so that a slot can index arrays directly. The slots run from 0 to 6,
    // and Max, which is 7, is also the size of the per-slot arrays. The layout's lists follow the
    // same order, so a new or moved slot needs a matching change there.
    enum Play_SkinType : int32_t { Eye, Hair, Clothes, Acc01, Acc02, Acc03, Acc04, Max };  // Max means all slots
    enum class Shop_Category : int32_t { All, Shop, NPC_Shop, LuckyBox, Max };
    using Items = std::vector<Row<DBC_ItemData>>;
    static constexpr int32_t GirlBody = int32_t(Ref_CharData::GIRL01), BoyBody = int32_t(Ref_CharData::BOY01);

    void OnAwakeUI() override;
    void OnShowBefore() override;
    void OnUpdateUI() override;
    void OnHideBefore() override;

    // The buttons for one slot and for all slots share a private method, and Max as the argument
    // selects all of them.
    void OnButton_Previous(Play_SkinType slot) { PreviousSlot(slot); }
    void OnButton_PreviousAll() { PreviousSlot(Max); }
    void OnButton_Rewind(Play_SkinType slot) { RewindSlot(slot); }
    void OnButton_RewindAll() { RewindSlot(Max); }
    void OnButton_PlayAll();
    void OnButton_Random();
    void OnButton_SpeedUp();
    void OnButton_SpeedDown();
    void OnButton_CharFilip();
    void OnToggle_ShopCategory(Shop_Category category);
    void SetGender();

    // The slots' lists (CharCheatLists.cpp)
    void SetItemListByShopCategory(Shop_Category category);
    void GetCharSkinByGender();
    // There is no range check, and Max would read past the end of the array. The result is a
    // reference, so it shows later changes to the slot's list.
    const Items& GetItems(Play_SkinType slot) const { return m_playSkinTypeDic[slot]; }
    int32_t GetIndex(Play_SkinType slot) const { return m_currIndex[slot]; }  // index in GetItems(slot); -1 at first

    // Set by the layout.
    Ref<VtObjectHandler> m_charFrontObj, m_charBackObj;
    List<Ref<VtUIBaseItemSlotInfo>> m_baseItemSlots;  // one entry per slot, as in the next four lists
    List<Ref<Label>> m_pageValueLabels;
    List<Ref<Button>> m_previousButtons, m_rewindButtons;
    List<Ref<Toggle>> m_playToggle;
    Ref<VtUIPopupList> m_accPart01PopupList, m_accPart02PopupList, m_accPart03PopupList, m_accPart04PopupList;
    List<Ref<Toggle>> m_shopCategoryToggle;
    Ref<Label> m_speedLabel, m_playStateLabel;
    Ref<Toggle> m_playAllToggle;
    Ref<VtUISwipeToggle> m_genderSwipeToggle;  // on if the character is a boy

private:
    static CDEditModeCharacterEquip& EditLook();

    void UpdateAccList();
    void SelectedPopupItem(Play_SkinType slot);
    // The event passes just a Context, which doesn't name the slot, so the four popup lists need a
    // handler each.
    void OnPart01PopupItemSelectChangedAtClose(Context*) { SelectedPopupItem(Acc01); }
    void OnPart02PopupItemSelectChangedAtClose(Context*) { SelectedPopupItem(Acc02); }
    void OnPart03PopupItemSelectChangedAtClose(Context*) { SelectedPopupItem(Acc03); }
    void OnPart04PopupItemSelectChangedAtClose(Context*) { SelectedPopupItem(Acc04); }
    CDEnumCharAccList& AccListOf(Play_SkinType slot) const;

    void ClassificationCharItemBySkinTyp(Row<DBC_ItemData> item);
    void AddFitting(Play_SkinType slot, const Items& items);
    void Shuffle(Play_SkinType slot);

    void PlayAll(bool isPlaying);
    void UpdateNextItem();
    void PreviousSlot(Play_SkinType slot);
    void RewindSlot(Play_SkinType slot);
    void ShowCurrent(int32_t slot);
    void UpdateSlot(int32_t slot, const DBC_ItemData& item);
    void UpdateCountLabel(int32_t slot);
    void UpdatePlayState();
    void UpdateCharacterEquip();
    void SetDefaultChar(int32_t bodyType);

    bool m_isRandomPlaying = false;
    int32_t m_speedValue = 1;  // how many seconds each item is shown
    float m_deltaTime = 0;     // seconds since the latest item appeared
    std::map<Type_ItemCharSkinType, Items> m_charSkinAllItems;
    std::map<Ref_AccPartType, Items> m_charAccSkinAllItems;
    // Indexed by Play_SkinType, in step with m_currIndex: an index there refers to the list at the
    // same place here, so replacing a list means setting its index again.
    std::array<Items, Max> m_playSkinTypeDic;
    std::array<int32_t, Max> m_currIndex{};
    // A shared_ptr can hold a type that is only declared here, because it stores its deleter when
    // it is created. A unique_ptr would need the full type wherever this window is destroyed.
    std::shared_ptr<CDEnumCharAccCheat> m_charAccCheat;
};
