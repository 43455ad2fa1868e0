// The player's own profile: the avatar, photos, title, message of the day and today's visitors. The player can also
// edit the profile here. Each time the window opens, it loads the profile again.
#pragma once

#include "game/social/profile/VtUIWindowProfileBase.h"

class VtUIChildWidgetAlign;
struct FriendInfo;
struct VtDBProfile;
struct VtFriendInfo;

class VtUIWindowPopupProfile final : public VtUIWindowProfileBase {
    CLASS_TYPE(VtUIWindowPopupProfile)

public:
    Ref<VtUIChildWidgetAlign> m_NameWidget;  // the player's name, and the button to change it

    // Loads the profile. With IsShowWindow, also opens the window.
    void _Get_MyProfile(bool IsShowWindow);
    // Fill the window with a loaded profile. These functions don't open the window.
    void ShowProfileWindow(const FriendInfo& info, int32_t todayVisitCount);
    void ShowProfileWindow(const VtDBProfile& profile, const List<VtFriendInfo>& visitors);  // for the developer mode
    // Realigns the nickname and the button to change it. Call this after the nickname has changed.
    void ReAlignName();
    // Loads the photos again.
    void SetProfileUrl();

    void OnAwakeUI() override;
    void OnShowBefore() override;
    void OnShowActionFinish() override;

    void OnButton_ShowEditWindow();
    void OnButton_ShowEditAchievementWindow();
    void OnButton_SelectFirstSlot() { SelectSlot(1); }
    void OnButton_SelectSecondSlot() { SelectSlot(2); }
    void OnButton_SelectThirdSlot() { SelectSlot(3); }
    void OnButton_SelectFourthSlot() { SelectSlot(4); }
    void OnButton_SelectFifthSlot() { SelectSlot(5); }
    void OnButton_EditMessage();
    void OnButton_GreetingMessage();
    void OnButton_ShowVisitorList();
    void OnButton_ShareOrrinBadge();

private:
    void SelectSlot(int32_t idx);
    void ShowFacts();
    static Routine OrrinFriendsWaitProcess(Ref<VtUIWindowPopupProfile> popup);
};
