// The rows of the gift shop and of the list of sent presents. A tap on a row opens the item's information.
#pragma once

#include "data/store/Row.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class Label;
class Sprite;
class UIRect;
class VtUIItemIcon;
class VtUIFace;
struct DBC_PresentShopInfo;
struct UserBriefProfile;
struct UserPresentHistory;

class VtUILayoutGiftShopSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutGiftShopSlot)

public:
    Ref<VtUIItemIcon> m_ItemIcon;
    Ref<Label> m_Name, m_Desc, m_Count, m_DecoPoint, m_EndDate, m_TagName, m_SaleRate, m_Price, m_OriginalPrice;
    Ref<Sprite> m_Tag, m_PriceIcon;
    Ref<Node> m_DecoBadge, m_SaleMark;
    Color m_TagColorNew{1}, m_TagColorHot{1}, m_TagColorEvent{1}, m_TagColorPremium{1};

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void SetSlotInfo(Row<DBC_PresentShopInfo> Data, UIRect* ClippingRect);

    void OnClick() override;
    void OnDrawItemClick();
    // Opens the popup that sends the present.
    void OnDrawGiftClick();

private:
    void ShowTag(const DBC_PresentShopInfo& row);

    Row<DBC_PresentShopInfo> present = nullptr;
};

class VtUILayoutGiftHistorySlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutGiftHistorySlot)

public:
    Ref<VtUIItemIcon> m_ItemIcon;
    Ref<Label> m_Name, m_Desc, m_Time;
    Ref<VtUIFace> m_Face;

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    // The profile is null for a receiver who has deleted their account.
    void SetSlotInfo(const UserPresentHistory& history, const UserBriefProfile* receiverProfileInfo,
                     UIRect* ClippingRect);

    void OnClick() override;
    void OnDrawItemClick();

private:
    Row<DBC_PresentShopInfo> present = nullptr;
};
