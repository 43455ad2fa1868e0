// The base of the two profile windows, one for the player's own profile and one for other players' profiles. Shows the
// avatar with star tree and pet, the five photos, and the recent visitors.
#pragma once

#include "ui/layout/PagedList.h"
#include "ui/window/VtUIWindow.h"

class Sprite;
class VtObjectHandler;
class VtUILayoutScrollView;
class VtUISubStateHandler;
class VtUIUrlImageLoader;
struct UserVisitHistoryEx;

class VtUIWindowProfileBase : public VtUIWindow {
    CLASS_TYPE(VtUIWindowProfileBase)

public:
    Ref<VtObjectHandler> m_CharacterObjectHandler, m_TreeObjectHandler, m_PetObjectHandler;
    Ref<Sprite> m_TreeSprite;  // the star tree's icon, shown if the window doesn't draw the tree itself
    // Each of the five photos has a large view (m_MainUrlLoader to m_MainUrlLoader5) and a small one. The large views
    // lie in the same place, and only that of the main photo is visible.
    Ref<VtUIUrlImageLoader> m_MainUrlLoader, m_MainUrlLoader2, m_MainUrlLoader3, m_MainUrlLoader4, m_MainUrlLoader5;
    Ref<VtUIUrlImageLoader> m_UrlLoader, m_UrlLoader2, m_UrlLoader3, m_UrlLoader4, m_UrlLoader5;
    Ref<VtUILayoutScrollView> VisitFriendLayout;
    Ref<VtUISubStateHandler> m_VisitSubStateHandler;  // closes the strip of visitors
    Ref<VtUISubStateHandler> m_OpenVisitorsHandler;   // opens the strip of visitors once they are loaded

    void OnHideBefore() override;
    void OnHideAfter() override;

    // Adds a page to the list of recent visitors. Adding the first page also opens the list.
    void SetVisitFriendLayoutView(const ListPage& page, List<UserVisitHistoryEx> historys);

protected:
    static constexpr int32_t VisitorPage = 50;

    // Shows the star tree and the pet. An id of 0 removes the one that was shown before.
    void ShowCompanions(int32_t starTree, int32_t petId, int32_t petEvolutionStep);
    // Shows the photos at these addresses. An empty address removes the photo that was shown before.
    void ShowPhotos(const std::array<Text, 5>& photos);
    void OpenVisitors();

    PagedList visitors;
};
