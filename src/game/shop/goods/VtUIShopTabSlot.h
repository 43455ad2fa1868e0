// A tab of a shop. VtUIShopTabSlot shows the tab, and VtUIShopTabHandler switches to it after a tap.
#pragma once

#include "data/store/Row.h"
#include "generated/enums/Type_ShopTapType.h"
#include "ui/layout/VtUIListView.h"
#include "ui/widgets/VtTutorialState.h"

class Label;
class Sprite;
enum class Ref_IconTagType : int32_t;
struct DBC_ShopInfo;

class VtUIShopTabSlot final : public VtUIListViewItem {
    CLASS_TYPE(VtUIShopTabSlot)

public:
    // Shows a tab. Null is ignored.
    void SetShopTabSlot(Row<DBC_ShopInfo> tab);
    int32_t TabID() const;
    // A tab shows one of its goods' tags. Returns goodsTag if it may replace the tab's current tag, else `current`.
    static Ref_IconTagType SetTagType(Ref_IconTagType current, Ref_IconTagType goodsTag, int32_t itemId);

    // Each widget exists twice. The one with Off in its name is for a tab that isn't selected.
    Ref<Label> m_TabName, m_OffTabName;
    Ref<Sprite> m_TabIconSprite, m_OffTabIconSprite;
    Ref<Sprite> m_TagSprite, m_OffTagSprite;
    Ref<Label> m_TagNameLabel, m_OffTagNameLabel;

private:
    // Marks the tab with NEW, SALE or another tag that one of its goods has.
    void ShowTag();

    Row<DBC_ShopInfo> m_ShopInfo = nullptr;
};

class VtUIShopTabHandler final : public Component, public VtTutorialClickReceiver {
    CLASS_TYPE(VtUIShopTabHandler)

public:
    // Switches the window to this tab, and removes the tab's "new" tag.
    void UpdateTabByType();
    // Gives all tabs below a node their names from the table ShopInfo, and shows one of them as selected.
    static void ShowTabs(Node& tabs, Type_ShopTapType selected);
    // Whether the player can open a tab of this type. `tabs` is the node above all tabs, or null.
    static bool IsActiveTab(const Node* tabs, Type_ShopTapType tab);

    Type_ShopTapType TabType = Type_ShopTapType::Max;
};
