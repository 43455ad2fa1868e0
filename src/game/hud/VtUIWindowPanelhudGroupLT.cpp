/*
 * Keeps the HUD's icon column short by clipping it. Fold works out the visible height from
 * iconCount and isUnfolded, then applies it to the clip region and the More button, so ReAlign has
 * to refresh iconCount before it calls Fold. The Show methods store a flag on the player and
 * realign at once, while OnUpdateUI catches icons that change in other ways. OnUpdateUI also gives
 * the dialog manager the column's lower right corner, and OnDisabled takes it back.
 */
#include "game/hud/VtUIWindowPanelhudGroupLT.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Panel.h"
#include "engine/ui/Sprite.h"
#include "game/field/camera/VtInputManager.h"
#include "game/player/CDCompleteCallbackTimer.h"
#include "game/player/CDUser.h"
#include "game/quest/bonus/CDLoginBonusRetention.h"
#include "game/quest/book/CDQuest.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIGlobalDialogMgr.h"

DESCRIBE(VtUIWindowPanelhudGroupLT, VtUIWindow, FIELD(buttonAlign), FIELD(Column), FIELD(MoreButton))
HANDLERS(VtUIWindowPanelhudGroupLT, HANDLER(OnButton_More))

void VtUIWindowPanelhudGroupLT::OnEnabled() {
    VtInputManager::OnInputEvent.Add({this, &VtUIWindowPanelhudGroupLT::OnInputEvent});
}

void VtUIWindowPanelhudGroupLT::OnDisabled() {
    VtInputManager::OnInputEvent.Remove({this, &VtUIWindowPanelhudGroupLT::OnInputEvent});
    if (VtUIGlobalDialogMgr* speech = VtUIGlobalDialogMgr::IsInstancing() ? VtUIGlobalDialogMgr::Get() : nullptr)
        speech->ButtonsCorner = std::nullopt;
}

void VtUIWindowPanelhudGroupLT::OnInputEvent(eVtInputEvent, VtFieldDepthChecker*) {
    // The exchange resets the flag before Fold reads it. Input while the column is already folded
    // costs nothing.
    if (std::exchange(isUnfolded, false)) Fold();
}

void VtUIWindowPanelhudGroupLT::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    ReAlign();
}

void VtUIWindowPanelhudGroupLT::OnUpdateUI() {
    VtUIWindow::OnUpdateUI();
    // ReAlign stores the new count, so this runs once per change and not in each frame.
    if (CountIcons() != iconCount) ReAlign();  // a promotion's icon has come or gone
    if (VtUIGlobalDialogMgr* speech = VtUIGlobalDialogMgr::IsInstancing() ? VtUIGlobalDialogMgr::Get() : nullptr)
        speech->ButtonsCorner = GetCorner(0);
    const CDUser* me = CDUser::Mine();
    if (me && me->Quest->QuestRetentionIconShow() && me->Quest->RetentionQuestEndTimer)
        me->Quest->RetentionQuestEndTimer->UpdateTimeText();
}

void VtUIWindowPanelhudGroupLT::ShowDailyMissionIcon(bool isShow) {
    if (CDUser* me = CDUser::Mine()) me->SetDailyMissionIconShow(isShow);
    ReAlign();
}

void VtUIWindowPanelhudGroupLT::ShowLoginBonusRetentionIcon(bool isShow) {
    if (CDUser* me = CDUser::Mine()) me->LoginBonusRetention->SetLoginBonusRetentionIconShow(isShow);
    ReAlign();
}

void VtUIWindowPanelhudGroupLT::ShowRetentionQuestIcon(bool isShow) {
    if (CDUser* me = CDUser::Mine()) me->Quest->SetQuestRetentionIconShow(isShow);
    ReAlign();
}

void VtUIWindowPanelhudGroupLT::ReAlign() {
    if (buttonAlign) buttonAlign->ReAlign();
    iconCount = CountIcons();
    Fold();
}

void VtUIWindowPanelhudGroupLT::OnButton_More() {
    isUnfolded = !isUnfolded;
    Fold();
}

glm::vec3 VtUIWindowPanelhudGroupLT::GetCorner(float margin) const {
    constexpr float side = 52;  // from the column's middle to its edge
    // The corner lies `height` below the column's origin, so it moves whenever Fold changes the
    // height. Without a column, the window's own position has to do.
    return Column ? Column->GetNode().ToWorld({side + margin, -height - margin, 0}) : GetNode().GetPosition();
}

// The number of icons that are visible. Empty places in the column don't count.
int32_t VtUIWindowPanelhudGroupLT::CountIcons() const {
    const auto isActive = [](const Node* node) { return node->IsActive(); };
    int32_t count = 0;
    if (buttonAlign)
        for (const Node* place : buttonAlign->GetNode().GetChildren())
            count += isActive(place) && std::ranges::any_of(place->GetChildren(), isActive);
    return count;
}

void VtUIWindowPanelhudGroupLT::Fold() {
    if (!Column || !buttonAlign || !MoreButton) return;
    const bool isLong = iconCount > MostIcons;
    // The More button takes the place of one icon. With six icons, the folded column is three
    // cells high and the unfolded one six. With four icons, all four fit and no button is needed.
    height = buttonAlign->cellHeight * float(isLong && !isUnfolded ? MostIcons - 1 : iconCount);
    const glm::vec4 region = Column->GetBaseClipRegion();
    constexpr float badge = 14;  // how far the badge sticks out above the first icon
    // The region holds a centre and a size. This centre and height make it reach from `badge`
    // above the origin down to -height.
    Column->SetBaseClipRegion({region.x, (badge - height) / 2, region.z, height + badge});
    VtUtil::SetActive(MoreButton.Get(), isLong);
    // The button sits a quarter of a cell below the lower edge of the visible icons.
    MoreButton->SetLocalPosition({0, -height - buttonAlign->cellHeight / 4, 0});
    if (const Node* sign = MoreButton->Find("Sign"))
        VtUtil::SetSpriteName(sign->Get<Sprite>(), isUnfolded ? "sign_up" : "sign_down");
}
