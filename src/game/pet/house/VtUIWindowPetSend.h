// The window in which the player gives away a pet for good. It shows the normal items that the server will mail in
// return, and the rare items that the server may add.
#pragma once

#include "data/store/Row.h"
#include "ui/window/VtUIWindow.h"

class CDPet;
class Label;
class VtObjectHandler;
class VtUIItemIcon;
struct DBC_PetData;

class VtUIWindowPetSend final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPetSend)

public:
    // Opens the window for a pet. Does nothing for a pet of an unknown kind.
    void ShowWindowPetSend(std::shared_ptr<CDPet> pet);

    void OnShowBefore() override;
    void OnHideAfter() override;

    // Lets the pet go, unless it is locked.
    void OnButton_Send();
    void OnButton_PetInfo();
    // The first five buttons show the names of the normal items. The other two show the names of the rare items.
    void OnButton_ItemInfo_01() { ShowItemInfo(GetNormalItemId(0), m_rewardItems, 0); }
    void OnButton_ItemInfo_02() { ShowItemInfo(GetNormalItemId(1), m_rewardItems, 1); }
    void OnButton_ItemInfo_03() { ShowItemInfo(GetNormalItemId(2), m_rewardItems, 2); }
    void OnButton_ItemInfo_04() { ShowItemInfo(GetNormalItemId(3), m_rewardItems, 3); }
    void OnButton_ItemInfo_05() { ShowItemInfo(GetNormalItemId(4), m_rewardItems, 4); }
    void OnButton_BonusItemInfo_01() { ShowItemInfo(GetRareItemId(0), m_bonusRewardItems, 0); }
    void OnButton_BonusItemInfo_02() { ShowItemInfo(GetRareItemId(1), m_bonusRewardItems, 1); }

    // Set by the layout. The first three have an entry for each normal item.
    List<Ref<Node>> m_rewardItemsWidget;
    List<Ref<VtUIItemIcon>> m_rewardItems;
    List<Ref<Label>> m_rewardCountLabel;
    List<Ref<VtUIItemIcon>> m_bonusRewardItems;
    Ref<Node> m_bonusWidget;
    Ref<VtObjectHandler> m_petObjHandler;

private:
    // The id of one of the shown items, or -1 if `index` is too large.
    int32_t GetNormalItemId(size_t index) const;
    int32_t GetRareItemId(size_t index) const;
    static void ShowItemInfo(int32_t itemId, const List<Ref<VtUIItemIcon>>& icons, size_t index);
    void ShowRewards();

    std::shared_ptr<CDPet> m_pet;
    Row<DBC_PetData> m_dbcPetData = nullptr;
};
