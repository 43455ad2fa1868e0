// The guide book. It has three tabs: villagers, collections of items, and a search. A tap on a villager or a collection
// opens a page (VtUIWindowGuideBookDetail).
#pragma once

#include "game/quest/guide/CDGuideBookData.h"
#include "ui/window/VtUIWindow.h"

class VtCollectionSearchManager;
class VtUILayoutScrollView;

class VtUIWindowGuideBookMain final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuideBookMain)

public:
    // Requests the player's progress from the server. The replies refresh the window.
    void init();
    bool OpenByButton = false;  // init has already been called, so OnShowAfter doesn't call it
    int32_t OpenBookId = 0;     // the page that opens with the window, or 0

    void OnShowAfter() override;
    void OnHideBefore() override;
    // Called when the villagers, or the player's collected items, have been loaded.
    void Refresh();
    void OnResGetUserCollectionBookItems();

    // All pages in the book's order, including those that the list's filter hides.
    const GuideBookPages& NpcPages() const { return npcPages; }
    const GuideBookPages& CollectionPages() const { return collectionPages; }

    // Takes the player to the place where a daily mission is done.
    void OnClickShortCut(int32_t missionId, int32_t progress, int32_t target);

    void OnClick_Toggle_Total() { Filter(0); }
    void OnClick_Toggle_Craft() { Filter(1); }
    void OnClick_Toggle_FarmCraft() { Filter(2); }
    void OnClick_Toggle_Set() { Filter(3); }
    void OnClick_Toggle_Special() { Filter(4); }

    // Set by the layout.
    Ref<VtUILayoutScrollView> NpcScrollView, CollectionScrollView;
    Ref<VtCollectionSearchManager> Search;

private:
    void UpdateCollectionList(bool keepPosition);
    void Filter(int32_t collectionType);

    GuideBookPages npcPages, collectionPages;
    int32_t CurrentFilter = 0;  // a Type_CollectionType, or 0 for all
};
