/*
 * Finds an item to request by keyword and remembers the keywords that led to a result.
 * ShowRequestSelectWindow resets the search and starts the Request_Select mode. A typed search and
 * a search by item name both pass through OnButton_SearchProduct, and ShowResults then fills the
 * item list and the keyword list. The keywords live on the network with the live service and in a
 * local file otherwise; GetKeywords and SaveKeyword must agree on that choice.
 */
#include "game/quest/board/VtUIWindowRequestSelect.h"

#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/settings/VtServerConstants.h"
#include "core/text/VtUtilText.h"
#include "data/indexes/VtNetGameData.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/ui/UIInput.h"
#include "game/items/rewards/VtUILayoutSearchItemSlot.h"
#include "game/quest/board/CDRequestSelect.h"
#include "game/quest/board/VtUIWindowRequest.h"
#include "game/quest/board/VtUIWindowRequestReady.h"
#include "game/server/IsLive.h"
#include "game/shop/market/ProductSearch.h"
#include "game/shop/market/VtUIWindowMarket.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/eVtWindowType.h"
#include "generated/enums/Ref_GameString.h"
#include "net/EtcDataFormat.h"
#include "net/VtNetwork.h"
#include "net/VtNetworkEtcData.h"
#include "ui/layout/ListRows.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowRequestSelect, VtUIWindow, FIELD(RequestSelectLayoutScrollView), FIELD(m_SearchInput),
         FIELD(m_KeywordList), FIELD(m_KeywordAlign))
HANDLERS(VtUIWindowRequestSelect, HANDLER(OnButton_SearchProduct), HANDLER(OnButton_ShowKeywordWidget),
         HANDLER(OnButton_Close), HANDLER(OnButton_Back))

using SearchSlot = VtUILayoutSearchItemSlot;

void VtUIWindowRequestSelect::ShowRequestSelectWindow() {
    if (m_SearchInput) {
        m_SearchInput->SetValue("");
        m_SearchInput->SetPlaceholder(VtString::Get(Ref_GameString::Market_BuyList_Keyword));
    }
    CDRequestSelect::Get()->SetSearchInfo(eSearchInfoState::SearchReady);
    SetContext(CDRequestSelect::Get());
    // An empty list removes the results of an earlier search, and the remembered keywords are
    // offered instead.
    ShowResults({}, true);
    VtUIMode::Begin(eVtUIMode::Request_Select, VtUIMode::useWindowTask);
}

void VtUIWindowRequestSelect::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    VtUIWindowRequest* board = VtUIMode::WindowRequestMain();
    // Resets IsOpenGetItem while reading it, so the jump to the form happens once. Otherwise the
    // form would open again whenever this window is shown again.
    const Row<DBC_ItemData> item = board && std::exchange(board->IsOpenGetItem, false) ? board->GetItemData : nullptr;
    if (!item) return;
    SearchRequestItemByKeyword(item->GetName());
    VtUIWindowRequestReady* form = VtUIMode::WindowRequestReady();
    // The search above has already filled the list, so the item can still be found there if this
    // check keeps the form closed.
    if (form && !VtUIGlobalWindowMgr::Get()->IsCheckLimitOption(eVtWindowType::Request_Ready, false))
        form->ShowRequestReadyWindow(item);
}

void VtUIWindowRequestSelect::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    // The window can hide while its mode goes on. The list is then kept, so that the results are
    // still there when the window returns.
    if (RequestSelectLayoutScrollView && !VtUtil::IsExistModeNow({eVtUIMode::Request_Select}))
        RequestSelectLayoutScrollView->ClearLayout();
}

void VtUIWindowRequestSelect::SearchRequestItemByKeyword(const std::string& keyword) {
    if (!m_SearchInput) return;
    m_SearchInput->SetValue(keyword);
    OnButton_SearchProduct();
}

// Works with two versions of the text: the search ignores spaces, while the history keeps them.
// Typing " red apple " searches for "redapple" and saves "red apple". If nothing but spaces was
// typed, the previous results stay.
void VtUIWindowRequestSelect::OnButton_SearchProduct() {
    const std::string typed = m_SearchInput ? VtUtil::Trim(m_SearchInput->GetValue()) : "";
    std::string keyword = typed;
    std::erase(keyword, ' ');
    if (keyword.empty()) return;  // no message is needed, because the empty text field shows a hint
    const List<int32_t> itemIds = FindProducts(*VtNetGameData::Get().ProductItemDataList(), keyword,
                                               VtServerConstants::Get().MARKET_ITEM_LIMIT());
    CDRequestSelect::Get()->SetSearchInfo(itemIds.empty() ? eSearchInfoState::SearchFail
                                                          : eSearchInfoState::SearchSuccess);
    // Saved before ShowResults, so that the refreshed keyword list already contains the new word.
    // A search without a match is not saved.
    if (!itemIds.empty()) SaveKeyword(typed);
    ShowResults(itemIds, false);
}

// Replaces the item list on each call, so showing the keywords with an empty list also clears the
// results. The keyword widget stays hidden when there are no keywords, even if the caller asks for
// it.
void VtUIWindowRequestSelect::ShowResults(const List<int32_t>& itemIds, bool IsShowKeyword) {
    const List<Text>& keywords = GetKeywords();
    CDRequestSelect::Get()->SetIsShowKeywordWidget(IsShowKeyword && !keywords.empty());
    VtUIMarketKeywordHandler::ShowKeywords(m_KeywordList, keywords, m_KeywordAlign.Get());
    FillList<SearchSlot::ItemData>(RequestSelectLayoutScrollView.Get(), false, itemIds,
                                   SearchSlot::SearchUIType::RequestSelect);
    EventExecuteUpdateInfo();
}

// Returns a reference to the stored list, not a copy, so a later SaveKeyword shows through it.
const List<Text>& VtUIWindowRequestSelect::GetKeywords() {
    return IsLive() ? CDRequestSelect::Get()->RequestKeywordList
                    : VtGlobalLocalDBMgr::Get()->RequestKeywordLocal().CurrentKeywordList;
}

// Writes the history only when AddKeyword reports true. With the live service the whole list is
// sent, not just the new word.
void VtUIWindowRequestSelect::SaveKeyword(const std::string& keyword) {
    if (IsLive()) {
        List<Text>& words = CDRequestSelect::Get()->RequestKeywordList;
        if (CDProductSearch::AddKeyword(words, keyword))
            VtNetworkEtcData::RequestSetEtcData(eEtcDataType::RequestKeyword, VtNetwork::m_userID,
                                                EtcDataFormat::WriteWords(words));
    } else if (VtGlobalLocalDBMgr* files = VtGlobalLocalDBMgr::Get();
               files->RequestKeywordLocal().AddKeyword(keyword)) {
        files->SaveRequestKeywordLocalInfo();
    }
}

// Ends both modes in one call, whereas OnButton_Back ends Request_Select and leaves Request
// running.
void VtUIWindowRequestSelect::OnButton_Close() {
    VtUIMode::EndList(VtUIMode::useWindowTask, {eVtUIMode::Request_Select, eVtUIMode::Request});
}

void VtUIWindowRequestSelect::OnButton_Back() { VtUIMode::End(eVtUIMode::Request_Select, VtUIMode::useWindowTask); }
