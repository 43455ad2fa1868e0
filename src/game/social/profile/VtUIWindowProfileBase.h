// What the windows of the player's own profile and of another player's have in common: the avatar with star tree and
// pet, the five photos, and the strip of those who have visited.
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
    Ref<Sprite> m_TreeSprite;  // the star tree's icon, shown if the tree has no field object
    // The photos, large and small. The context says which of them are shown.
    Ref<VtUIUrlImageLoader> m_MainUrlLoader, m_MainUrlLoader2, m_MainUrlLoader3, m_MainUrlLoader4, m_MainUrlLoader5;
    Ref<VtUIUrlImageLoader> m_UrlLoader, m_UrlLoader2, m_UrlLoader3, m_UrlLoader4, m_UrlLoader5;
    Ref<VtUILayoutScrollView> VisitFriendLayout;
    Ref<VtUISubStateHandler> m_VisitSubStateHandler;  // closes the strip of visitors
    Ref<VtUISubStateHandler> m_OpenVisitorsHandler;   // opens the strip, once the visitors are loaded

    void OnHideBefore() override;
    void OnHideAfter() override;

    // Adds a page of those who have visited this player's home. The strip opens with the first page.
    void SetVisitFriendLayoutView(const ListPage& page, List<UserVisitHistoryEx> historys);

protected:
    static constexpr int32_t VisitorPage = 50;

    // Shows the star tree and the pet. An id of 0 removes the one that was shown before.
    void ShowCompanions(int32_t starTree, int32_t petId, int32_t petEvolutionStep);
    // Updates the empty places, too, so that no earlier photo stays.
    void ShowPhotos(const std::array<Text, 5>& photos);
    void OpenVisitors();

    PagedList visitors;
};
