/*
 * Searches the item table by name and shows the matches, or offers earlier search words while
 * there is nothing to search for. The text field and a tapped keyword both end in
 * ShowSearchProductWindow, which fills the result list, saves a successful word and hides the
 * keywords. CDGuidebookMain holds the search state and the flag that shows or hides the keyword
 * list.
 */
#include "game/quest/guide/VtCollectionSearchManager.h"

#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/text/VtUtilText.h"
#include "data/indexes/VtUtilTestData.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UIInput.h"
#include "game/items/rewards/VtUILayoutSearchItemSlot.h"
#include "game/quest/guide/CDGuidebookMain.h"
#include "game/shop/market/VtUIWindowMarket.h"
#include "generated/data/DBC_ItemData.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"

DESCRIBE(VtCollectionSearchManager, Component, FIELD(SearchInput), FIELD(ResultScrollView), FIELD(m_KeywordList),
         FIELD(m_KeywordAlign))
HANDLERS(VtCollectionSearchManager, HANDLER(OnToggleChange), HANDLER(OnSubmit), HANDLER(OnChangeInput))

void VtCollectionSearchManager::init() {
    SearchInput->SetValue("");
    ResultScrollView->ClearLayout();
    CDGuidebookMain::Get()->SetSearchInfo(eSearchInfoState::SearchReady);
    SettingKeywordList(true);
}

// Switching the toggle off only hides the keywords. The text and results stay until the next init.
void VtCollectionSearchManager::OnToggleChange() {
    if (Toggle::current && Toggle::current->GetValue())
        init();
    else
        CDGuidebookMain::Get()->SetIsShowKeywordWidget(false);
}

void VtCollectionSearchManager::OnSubmit() { ShowSearchProductWindow(SearchInput->GetValue()); }

void VtCollectionSearchManager::OnChangeInput() {
    // If the keywords are already showing, the search isn't reset again.
    if (SearchInput->GetValue().empty() && !CDGuidebookMain::Get()->IsShowKeywordWidget()) init();
}

void VtCollectionSearchManager::SearchItemByKeyword(const std::string& keyword) {
    SearchInput->SetValue(keyword);
    OnSubmit();
}

void VtCollectionSearchManager::ShowSearchProductWindow(const std::string& name) {
    // The trimmed word keeps its capitals for the saved list, while the lower-case copy serves the
    // comparison. Typing " Red Rose " saves "Red Rose" and matches any name that contains "red
    // rose" in whatever case.
    const std::string word = VtUtil::Trim(name), wanted = VtUtil::ToLower(word);
    // Blank input returns here, so the previous results and state remain.
    if (wanted.empty()) return;
    std::vector<Row<DBC_ItemData>> found;
    for (const Row<DBC_ItemData> item : DBC_ItemData::GetAll())
        if (item->BookIsShow && VtUtil::IsDBCShow(item->IsShow, item->IsTestData) &&
            VtUtil::ToLower(item->GetName()).find(wanted) != std::string::npos)
            found.push_back(item);
    // Items with an equal SortIndex keep their table order.
    std::ranges::stable_sort(found, {}, &DBC_ItemData::SortIndex);
    std::vector<int32_t> itemIds;
    for (const Row<DBC_ItemData> item : found) itemIds.push_back(item->ItemId);
    FillList<VtUILayoutSearchItemSlot::ItemData>(ResultScrollView.Get(), false, itemIds,
                                                 VtUILayoutSearchItemSlot::SearchUIType::None);
    CDGuidebookMain::Get()->SetSearchInfo(found.empty() ? eSearchInfoState::SearchFail
                                                        : eSearchInfoState::SearchSuccess);
    // Words without a match are not saved. Saving comes before SettingKeywordList, so that the
    // keyword widgets receive the updated list.
    if (!found.empty()) SaveCurrentKeyWord(word);
    SettingKeywordList(false);
}

void VtCollectionSearchManager::SaveCurrentKeyWord(const std::string& word) {
    VtGlobalLocalDBMgr* files = VtGlobalLocalDBMgr::Get();
    // Writes the file only when AddKeyword returns true.
    if (files && files->BookKeywordLocal().AddKeyword(word)) files->SaveBookKeywordLocalInfo();
}

void VtCollectionSearchManager::SettingKeywordList(bool show) {
    VtGlobalLocalDBMgr* files = VtGlobalLocalDBMgr::Get();
    if (!files) return;
    const List<Text>& words = files->BookKeywordLocal().CurrentKeywordList;
    // The widget stays hidden without saved words, even if show is true. The keywords themselves
    // are refreshed either way.
    CDGuidebookMain::Get()->SetIsShowKeywordWidget(show && !words.empty());
    VtUIMarketKeywordHandler::ShowKeywords(m_KeywordList, words, m_KeywordAlign.Get());
}
