/*
 * Shows the people who have eaten from one dish, as rows in a scroll view with their number in a
 * label. The rows are built anew at each opening and cleared when the window hides.
 */
#include "game/social/food/VtUIWindowFoodEatFriendList.h"

#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "game/social/food/VtUILayoutFoodEatFriendSlot.h"
#include "generated/enums/Ref_UIString.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIWindowFoodEatFriendList, VtUIWindow, FIELD(m_friendsLayout), FIELD(m_friendCountLabel))

void VtUIWindowFoodEatFriendList::ShowFoodEatFriendList(
    const List<std::shared_ptr<CDProfileImageSlot>>& eatFriendList) {
    ShowWindow();
    FillList<VtUILayoutFoodEatFriendSlot::SlotData>(m_friendsLayout.Get(), false, eatFriendList);
    VtUtil::SetLabelText(m_friendCountLabel.Get(),
                         VtString::GetWithFormat(VtString::Get(Ref_UIString::Dsc_Food_Eaters), eatFriendList.size()));
}

void VtUIWindowFoodEatFriendList::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    if (m_friendsLayout) m_friendsLayout->ClearLayout();
}

// Several rows are checked, as the search does not stop at the first match. Only the matching
// row's state is updated, so the list keeps its rows and the count label its number.
void VtUIWindowFoodEatFriendList::RefreshBlockUser(const Text& playerId) {
    if (!m_friendsLayout) return;
    for (VtUILayoutFoodEatFriendSlot* row : m_friendsLayout->FindDrawItems<VtUILayoutFoodEatFriendSlot>(true, false))
        if (row->playerID() == playerId) row->UpdateSlotState();
}
