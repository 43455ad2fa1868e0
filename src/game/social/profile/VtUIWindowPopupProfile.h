// The player's own profile: the avatar, photos, title, message of the day and today's visitors. From here the player
// edits them. Each opening loads the profile anew.
#pragma once

#include "ui/layout/PagedList.h"
#include "ui/window/VtUIWindow.h"

class Sprite;
class VtObjectHandler;
class VtUIChildWidgetAlign;
class VtUILayoutScrollView;
class VtUISubStateHandler;
class VtUIUrlImageLoader;
struct FriendInfo;
struct UserVisitHistoryEx;
struct VtDBProfile;
struct VtFriendInfo;

class VtUIWindowPopupProfile final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowPopupProfile)

public:
    Ref<VtObjectHandler> m_CharacterObjectHandler, m_TreeObjectHandler, m_PetObjectHandler;
    Ref<Sprite> m_TreeSprite;  // for a star tree without an object
    // The five photos, large and small.
    Ref<VtUIUrlImageLoader> m_MainUrlLoader, m_MainUrlLoader2, m_MainUrlLoader3, m_MainUrlLoader4, m_MainUrlLoader5;
    Ref<VtUIUrlImageLoader> m_UrlLoader, m_UrlLoader2, m_UrlLoader3, m_UrlLoader4, m_UrlLoader5;
    Ref<VtUIChildWidgetAlign> m_NameWidget;  // the name with what stands beside it
    Ref<VtUILayoutScrollView> VisitFriendLayout;
    Ref<VtUISubStateHandler> m_VisitSubStateHandler;  // closes the strip of visitors
    Ref<VtUISubStateHandler> m_OpenVisitorsHandler;   // opens it, once they are there

    // Loads the profile, and shows the window at once if wanted.
    void _Get_MyProfile(bool IsShowWindow);
    void ShowProfileWindow(const FriendInfo& info, int32_t todayVisitCount);
    void ShowProfileWindow(const VtDBProfile& profile, const List<VtFriendInfo>& visitors);  // in the developer mode
    // After the nickname has changed.
    void ReAlignName();
    // Loads the photos again.
    void SetProfileUrl();
    // A page of those who have visited the player's home.
    void SetVisitFriendLayoutView(const ListPage& page, List<UserVisitHistoryEx> historys);

    void OnAwakeUI() override;
    void OnShowBefore() override;
    void OnShowActionFinish() override;
    void OnHideBefore() override;
    void OnHideAfter() override;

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
    void ShowCompanions(int32_t starTree, int32_t petId, int32_t petEvolutionStep);
    void ShowFacts();
    static Routine OrrinFriendsWaitProcess(Ref<VtUIWindowPopupProfile> popup);

    PagedList visitors;
};
