/*
 * Builds the book's villager and collection pages from the player's data and fills the two lists
 * with them. On opening, it first draws what is already known and then asks the server for news,
 * and the replies run the same refresh methods again. The full page lists are kept apart from the
 * filtered view, because the detail window finds its pages and their neighbours in them.
 */
#include "game/quest/guide/VtUIWindowGuideBookMain.h"

#include "core/settings/Constants.h"
#include "core/tasks/VtTask.h"
#include "engine/asset/Fields.h"
#include "game/hud/CDMainMenu.h"
#include "game/player/CDUser.h"
#include "game/quest/achievements/CDAchievement.h"
#include "game/quest/achievements/VtRequestAchievement.h"
#include "game/quest/book/QuestActions.h"
#include "game/quest/guide/CDGuidebookMain.h"
#include "game/quest/guide/VtCollectionSearchManager.h"
#include "game/quest/guide/VtRequestGuideBook.h"
#include "game/quest/guide/VtUILayoutGuideBookSlots.h"
#include "game/quest/guide/VtUIWindowGuideBookDetail.h"
#include "game/server/IsLive.h"
#include "generated/data/DBC_BookData.h"
#include "generated/data/DBC_DailyMissionInfoTable.h"
#include "net/VtNetworkEtcData.h"
#include "ui/layout/ListRows.h"
#include "ui/window/VtUIMode.h"
#include "ui/window/WindowReturn.h"

DESCRIBE(VtUIWindowGuideBookMain, VtUIWindow, FIELD(NpcScrollView), FIELD(CollectionScrollView), FIELD(Search))
HANDLERS(VtUIWindowGuideBookMain, HANDLER(OnClick_Toggle_Total), HANDLER(OnClick_Toggle_Craft),
         HANDLER(OnClick_Toggle_FarmCraft), HANDLER(OnClick_Toggle_Set), HANDLER(OnClick_Toggle_Special))

void VtUIWindowGuideBookMain::init() {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    if (IsLive()) VtTask::Request(VtRequest::_GetNPCGFinfo());
    // Achievements are requested only if they haven't been loaded yet, while the collected items
    // are requested on each call.
    if (IsLive() && !me->Achievement->IsLoaded()) VtTask::Request(VtRequest::GetAchievementMapForCollection());
    VtTask::Request(VtRequest::GetUserCollectionBookItems(false));
}

void VtUIWindowGuideBookMain::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    SetContext(CDGuidebookMain::Get());
    // When the player comes back from another window, the search is left as it was.
    if (!WindowReturn::IsNow()) Search->init();
    Refresh();
    // Called directly here, without waiting for a reply, so that the collections are drawn at once
    // from the data at hand.
    OnResGetUserCollectionBookItems();
    // The exchange also resets the flag, so it counts for one opening only. The next one requests
    // the data again unless the flag is set anew.
    if (!std::exchange(OpenByButton, false)) init();
    // This comes last because SetData looks for the page in the lists built above. The id is reset
    // as it is handed over, so the page isn't opened a second time.
    VtUIWindowGuideBookDetail* page = OpenBookId != 0 ? VtUIMode::WindowGuideBookDetail().Get() : nullptr;
    if (page) page->SetData(std::exchange(OpenBookId, 0));
}

void VtUIWindowGuideBookMain::OnHideBefore() {
    VtUIWindow::OnHideBefore();
    OpenBookId = 0;
    CDMainMenu::Get()->SetGuideBook_ShowNewBadge(false);
}

void VtUIWindowGuideBookMain::Refresh() {
    const CDUser* me = CDUser::Mine();
    if (!me) return;
    npcPages = ListNpcPages(*me);
    FillList<GuideBookPageData>(NpcScrollView.Get(), true, npcPages);

    std::vector<int32_t> newNpcs;
    // Collects the villagers whose stored tag is exactly "false" and whom the player has met.
    // SaveNpcBookTags then sets these tags to "true".
    for (const auto& page : npcPages)
        if (page->hasNPC &&
            VtNetworkEtcData::TryGetLoadedEtcData(eEtcDataType::NPCBookTagInfo, std::to_string(page->NpcId)) == "false")
            newNpcs.push_back(page->NpcId);
    if (IsLive() && !newNpcs.empty()) VtTask::StartRoutine(VtRequest::SaveNpcBookTags(std::move(newNpcs)));
}

void VtUIWindowGuideBookMain::OnResGetUserCollectionBookItems() {
    CDUser* me = CDUser::Mine();
    if (!me) return;
    Constants::GetNewItem = false;
    // The new pages must be in place before the detail window refreshes below, since it looks up
    // its page by id in this list.
    collectionPages = ListCollectionPages(*me);
    UpdateCollectionList(true);
    me->CheckCollectionAchievement(false, false);
    if (VtUIWindowGuideBookDetail* page = VtUIMode::WindowGuideBookDetail().IfShown()) page->RefreshCollection();
}

void VtUIWindowGuideBookMain::UpdateCollectionList(bool keepPosition) {
    // Filters a copy, so CollectionPages() stays complete and the detail window's page numbers and
    // its previous and next buttons ignore the filter.
    GuideBookPages shown = collectionPages;
    std::erase_if(shown, [this](const auto& page) {
        // With a filter of 2, pages of types other than 2 are removed. With 0, nothing is.
        return CurrentFilter != 0 && int32_t(page->BookData()->CollectionType) != CurrentFilter;
    });
    FillList<GuideBookPageData>(CollectionScrollView.Get(), keepPosition, shown);
}

void VtUIWindowGuideBookMain::OnClickShortCut(int32_t missionId, int32_t progress, int32_t target) {
    if (const Row<DBC_DailyMissionInfoTable> mission = DBC_DailyMissionInfoTable::GetData(missionId, true))
        QuestActions::OpenMissionPlace(*mission, progress, target);
}

void VtUIWindowGuideBookMain::Filter(int32_t collectionType) {
    // The exchange stores the new filter and returns the old one. Choosing the same filter twice
    // does nothing, while going from 0 to 3 refills the list without keeping its position.
    if (std::exchange(CurrentFilter, collectionType) != collectionType) UpdateCollectionList(false);
}
