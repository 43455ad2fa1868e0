// The bar of buttons under the field, with two trays that unfold from it: the menu and the social entries. Its badges
// and locks come from CDMainMenu. Entries that only switch the UI mode are wired in the layout.
#pragma once

#include "ui/window/VtUIWindow.h"

class VtFieldDepthChecker;
class VtUIMessageBox;
enum class eVtInputEvent : int32_t;
enum class eVtUISubState : int32_t;

class VtUIWindowMainMenu final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowMainMenu)

public:
    void OnAwakeUI() override;
    void OnShowBefore() override;
    void OnShowAfter() override;
    void OnShowActionFinish() override;

    void SetMenuSubState(eVtUISubState subState);
    void FoldTrays();
    // Shows or hides the warning that the bag is nearly full.
    void InventoryTooltipSubState(bool IsActive);
    void ShowFriendEventTooltip();
    void ShowTempPetEventTooltip();

    void OnButton_ToggleMenu();
    void OnButton_ToggleSocial();
    void OnButton_OpenInventory();
    void OnButton_FriendNewsSummaryLog();
    void OnButton_Square();
    void OnButton_Collection();
    void OnButton_TempPet();
    // Enters the player's guild. If the player has none, calls LookForGuild.
    void OnButton_Guild();
    // Opens the list of guilds. If the player lost contribution points with the former guild, a message box asks
    // whether to buy them back.
    void LookForGuild();
    // Asks the player again whether to buy back the lost guild contribution, if they lacked the gems the first time.
    void ResumeRecovery();
    // Shows a message if a guild has declined the player's application. Once confirmed, the message doesn't return.
    void TellOfRefusal();
    void OnButton_AirBalloon();
    // Opens the neighbour's shop, if its zone is open.
    void OnButton_RobinShop();
    // Shows which zone the player must open to unlock the neighbour's shop.
    void OnButton_RobinShopLock();

    // Set by the layout.
    Ref<VtUISubState> MenuSubState, SocialSubState, InventorySubState;
    Ref<Node> FriendEventWidget, TempPetEventWidget, RobinShopLock;

private:
    void OnEnabled() override;
    void OnDisabled() override;
    void OnInputEvent(eVtInputEvent inputEvent, VtFieldDepthChecker* obj);
    void AskRecoverContribution();

    Ref<VtUIMessageBox> m_msgrecovercontribox;  // asks whether to buy back the lost guild contribution
    bool lacksGemsToRecover = false;
};
