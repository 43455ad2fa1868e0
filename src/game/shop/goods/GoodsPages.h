// Functions shared by the windows of the main shop and the guild's shop.
#pragma once

#include "generated/enums/Type_ShopTapType.h"

class Node;
class VtUIChildWidgetAlign;
class VtUILayoutScrollView;
enum class eVtIndicatorOption : int32_t;
struct TIndicatorOption;

// Fills the lists of goods that are sold individually, not in sets.
class GoodsPages {
public:
    // Highlights these goods the next time a list is filled.
    void Focus(int32_t goodsId, eVtIndicatorOption option);
    bool HasFocus() const { return FocusShopID > 0; }
    // Lists the goods of a tab. Large trees and animals take several cells. The CRAFT tab always keeps its scroll
    // position.
    void Fill(VtUILayoutScrollView& list, Type_ShopTapType tab, const TIndicatorOption* indicator, bool keepScroll);

private:
    int32_t FocusShopID = 0;
    eVtIndicatorOption FocusIndicatorOption{};
};

// Shows or hides the bar that filters a list of sets. The list leaves room for the bar only while the bar is shown.
void ShowSetFilter(VtUILayoutScrollView& list, Node* bar, VtUIChildWidgetAlign* align, int32_t room, bool isShown);
// Stops the characters on the field when a shop opens, and lets them walk again when the shop closes.
void LockWandering(bool isLocked);
