/*
 * Declares the scroll view and the confirm handler of a reward list; both popup types inherit them
 * and add nothing.
 */
#include "game/pet/expedition/VtUIWindowExploreRewardPopup.h"

#include "engine/asset/Fields.h"
#include "ui/layout/VtUILayoutScrollView.h"

DESCRIBE(VtUIWindowExploreReward, VtUIWindow, FIELD(m_scrollView))
HANDLERS(VtUIWindowExploreReward, HANDLER(OnButton_Confirm))
DESCRIBE_EMPTY(VtUIWindowExploreRewardPopup, VtUIWindowExploreReward)
DESCRIBE_EMPTY(VtUIWindowVoyExploreRewardPopup, VtUIWindowExploreReward)
