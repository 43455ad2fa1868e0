/*
 * Runs the market window, with one tab for the player's own sales and one for searching offers by
 * item name. CDMarket holds the sales and the search state; the window turns them into the lists
 * ProductItemDatas and SearchItemDatas, which SettingSellScrollView and SettingPurchaseScrollView
 * pass to the scroll views. A list must therefore be rebuilt before its scroll view is set, and
 * rebuilding alone changes nothing on screen. A search runs from the text field through
 * FindProducts to a server request, and SetMarketSearchList takes the resulting counts.
 */
#include "game/shop/market/VtUIWindowMarket.h"

#include <set>

#include "core/files/VtGlobalLocalDBMgr.h"
#include "core/settings/VtServerConstants.h"
#include "core/tasks/VtTask.h"
#include "core/text/VtUtilText.h"
#include "data/indexes/VtNetGameData.h"
#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UIInput.h"
#include "game/quest/board/VtUIWindowRequestSelect.h"
#include "game/quest/guide/VtCollectionSearchManager.h"
#include "game/server/IsLive.h"
#include "game/shop/market/CDMarket.h"
#include "game/shop/market/ProductSearch.h"
#include "game/shop/market/VtRequestMarket.h"
#include "game/shop/market/VtUIWindowMarketFriend.h"
#include "game/shop/market/VtUIWindowMarketProductDetail.h"
#include "game/shop/market/VtUIWindowMarketReady.h"
#include "generated/data/DBC_ItemData.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_GameString.h"
#include "generated/enums/Type_InvenTapType.h"
#include "ui/layout/VtUILayoutScrollView.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"
#include "ui/window/WindowReturn.h"

ENUM_VALUES(eMarketTabType, {"ProductSell", 0}, {"ProductPurchase", 1})
DESCRIBE(VtUIMarketTabHandler, Component, FIELD(m_TabType))
HANDLERS(VtUIMarketTabHandler, HANDLER(UpdateTabByType))
DESCRIBE(VtUIMarketKeywordHandler, Component, FIELD(KeywordLabel))
HANDLERS(VtUIMarketKeywordHandler, HANDLER(SearchMarketItemByKeyword), HANDLER(SearchRequestItemByKeyword),
         HANDLER(SearchBookItemByKeyword))
DESCRIBE(VtUIWindowMarket, VtUIWindow, FIELD(MarketSellLayoutScrollView), FIELD(MarketPurchaseLayoutScrollView),
         FIELD(m_SearchInput), FIELD(m_CommisionRateMessageLabel), FIELD(m_KeywordList), FIELD(m_KeywordAlign))
HANDLERS(VtUIWindowMarket, HANDLER(OnButton_SearchProduct), HANDLER(OnButton_ShowKeywordWidget))

void VtUIMarketTabHandler::UpdateTabByType() {
    // The button only reports its tab. The window decides whether the tap counts and sets all
    // toggles itself.
    if (VtUIWindowMarket* window = VtUIMode::WindowMarketMain()) window->UpdateRequestSelectTabByType(m_TabType);
}

void VtUIMarketKeywordHandler::SetKeyword(const std::string& word) {
    // Kept apart from the label, because the three search handlers pass this word on and the label
    // may be missing.
    keyword = word;
    VtUtil::SetLabelText(KeywordLabel.Get(), word);
}

void VtUIMarketKeywordHandler::ShowKeywords(const List<Ref<VtUIMarketKeywordHandler>>& buttons, List<Text> words,
                                            VtUIChildWidgetAlign* align) {
    std::set<std::string> searches;  // "wheat" and "Wheat" are the same search
    // The insertion fails for a word that is already in the set, so the first spelling wins:
    // "Wheat", "wheat", "Corn" leaves "Wheat" and "Corn". The set is captured by reference, so
    // copies of the predicate still share it.
    std::erase_if(words, [&](const Text& word) { return !searches.insert(VtUtil::ToLower(word)).second; });
    // With eight buttons and five words, the last three buttons are hidden; with more words than
    // buttons, the extra words are dropped. The alignment comes last, once it is settled which
    // buttons are visible.
    for (size_t i = 0; i < buttons.size(); ++i) {
        VtUtil::SetActive(buttons[i].Get(), i < words.size());
        if (buttons[i] && i < words.size()) buttons[i]->SetKeyword(words[i]);
    }
    if (align) align->ReAlign();
}

// This handler and the next two send the same word to different screens, and do nothing if their
// screen isn't there.
void VtUIMarketKeywordHandler::SearchMarketItemByKeyword() {
    if (VtUIWindowMarket* window = VtUIMode::WindowMarketMain()) window->SearchMarketItemByKeyword(keyword);
}

void VtUIMarketKeywordHandler::SearchRequestItemByKeyword() {
    if (VtUIWindowRequestSelect* window = VtUIMode::WindowRequestSelect()) window->SearchRequestItemByKeyword(keyword);
}

void VtUIMarketKeywordHandler::SearchBookItemByKeyword() {
    if (VtCollectionSearchManager* search = VtCollectionSearchManager::Current.Get())
        search->SearchItemByKeyword(keyword);
}

// Starts on the sell tab with the sales that CDMarket already holds, and requests nothing itself.
// The list has to be built before UpdateLayoutScrollView, which hands it to the scroll view.
void VtUIWindowMarket::ShowMarketWindow() {
    IsOpenMarket = false;
    m_CurrentTabType = eMarketTabType::ProductSell;
    SetMarketMyList();
    UpdateLayoutScrollView(false);
    // Needed here because UpdateLayoutScrollView returns early for the sell tab and leaves the
    // search state alone.
    CDMarket::Get()->SetSearchInfo(eSearchInfoState::SearchReady);
    SetContext(CDMarket::Get());
    CDMarket::Get()->CheckChangeAnimObject(nullptr);
    EventExecuteUpdateInfo();
    VtUIMode::Begin(eVtUIMode::Market, VtUIMode::useWindowTask);
}

void VtUIWindowMarket::ShowMarketWindowByGetItem(Row<DBC_ItemData> item) {
    if (!item) return;
    // Read before ShowMarketWindow starts to show the window. If the window is already open, the
    // flag must stay false, or it would be left over and make a later OnShowAfter skip its work.
    IsOpenGetItem = !IsShowState();
    ShowMarketWindow();
    // ShowMarketWindow has just chosen the sell tab, so the switch comes after it. The search must
    // be last, because UpdateLayoutScrollView clears the text field and the results.
    m_CurrentTabType = eMarketTabType::ProductPurchase;
    SetMarketToggleButton(m_CurrentTabType, true);
    UpdateLayoutScrollView(false);
    SearchMarketItemByKeyword(item->GetName());
}

void VtUIWindowMarket::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    // The rate is a fraction: 0.05 is shown as 5 percent.
    const float percent = VtServerConstants::Get().MARKET_COMMISION_RATE() * 100;
    VtUtil::SetLabelText(m_CommisionRateMessageLabel.Get(),
                         VtString::Get(Ref_GameString::Market_SellList_Commision, percent));
}

void VtUIWindowMarket::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    // Reads and clears the flag in one step, so it covers a single opening. The code below would
    // go back to the sell tab and discard the search that ShowMarketWindowByGetItem has started.
    if (std::exchange(IsOpenGetItem, false)) return;
    // When the player returns, for instance from the currency shop, the results of a search are kept.
    if (WindowReturn::IsNow() && !IsOpenMarket && m_CurrentTabType == eMarketTabType::ProductPurchase)
        return SetMarketMyList();
    const VtUIWindowMarketReady* registration = VtUIMode::WindowMarketReady();
    const bool isBelowOffers = registration && registration->IsMoveMarketSearch;
    SetMarketToggleButton(isBelowOffers ? eMarketTabType::ProductPurchase : eMarketTabType::ProductSell, true);
    // Shows the sales that are already loaded. If they are out of date, requests them again. If the request fails, the
    // old ones stay.
    const bool isStale = !IsOpenMarket && CDMarket::Get()->IsUpdateList();
    // Has to follow the computation of isStale, because it resets IsOpenMarket. In the other
    // order, that flag could no longer prevent the request.
    ShowMarketWindow();
    if (isStale) VtTask::Request(VtRequest::_Get_Market_MyList());
}

// The parameter affects just the scroll views; the window's own two lists are emptied either way.
void VtUIWindowMarket::ClearLayoutScrollView(bool withDrawData) {
    if (MarketSellLayoutScrollView) MarketSellLayoutScrollView->ClearLayout(withDrawData);
    if (MarketPurchaseLayoutScrollView) MarketPurchaseLayoutScrollView->ClearLayout(withDrawData);
    ProductItemDatas.clear();
    SearchItemDatas.clear();
}

void VtUIWindowMarket::SetMarketToggleButton(eMarketTabType tab, bool instant) {
    for (VtUIMarketTabHandler* handler : GetNode().GetAllBelow<VtUIMarketTabHandler>(true)) {
        Toggle* toggle = handler->Get<Toggle>();
        if (!toggle) continue;
        // The toggle's own setting is replaced for this one change and then put back, so later
        // changes behave as the layout defines.
        const bool wasInstant = std::exchange(toggle->instant, instant);
        toggle->SetValue(handler->m_TabType == tab);
        toggle->instant = wasInstant;
    }
    if (m_KeywordAlign) m_KeywordAlign->ReAlign();
}

void VtUIWindowMarket::UpdateRequestSelectTabByType(eMarketTabType tab) {
    // Ignores taps while the window opens. The tapped toggle turns on after this call, so it is reset a frame later.
    if (CurUIState() != UIState::Show) return CallLater(0, [this] { SetMarketToggleButton(m_CurrentTabType, true); });
    // A tap on the open tab must not go further, since UpdateLayoutScrollView would clear the
    // typed text and the results.
    if (tab == m_CurrentTabType) return;
    // Set first, because UpdateLayoutScrollView uses it to choose the list.
    m_CurrentTabType = tab;
    SetMarketToggleButton(tab, false);
    UpdateLayoutScrollView(true);
}

void VtUIWindowMarket::UpdateLayoutScrollView(bool showKeywords) {
    if (m_CurrentTabType == eMarketTabType::ProductSell) {
        SettingSellScrollView();
        return CDMarket::Get()->SetIsShowKeywordWidget(false);
    }
    if (m_SearchInput) {
        m_SearchInput->SetValue("");
        m_SearchInput->SetPlaceholder(VtString::Get(Ref_GameString::Market_BuyList_Keyword));
    }
    CDMarket::Get()->SetSearchInfo(eSearchInfoState::SearchReady);
    ClearMarketSearchList();
    SettingPurchaseScrollView();
    // Keywords are offered only after a tap on the tab. When the window opens for a given item, a
    // search follows immediately, so they stay hidden.
    SettingKeywordList(showKeywords);
}

void VtUIWindowMarket::SetMarketMyList() {
    const CDMarket& market = *CDMarket::Get();
    // Each entry holds its own copy of the MarketSale, so a slot that changes later needs another
    // run of this function.
    const auto add = [this](const MarketSale& sale) {
        ProductItemDatas.push_back(std::make_shared<VtUILayoutMarketSlot::MarketSlotData>(sale));
    };
    ProductItemDatas.clear();
    // The order here is the order on screen. Two free slots, three sales and a possible expansion
    // give six cells: two SignUp, the three sales, then AddSlot. A count of zero or less adds no
    // free slot.
    for (int32_t free = market.GetEmptyMyMarketSlot(); free > 0; --free) add(MarketSale(eMarketSlotState::SignUp));
    for (const MarketSale& sale : market.GetSales()) add(sale);
    if (market.IsPossibleAddSlot) add(MarketSale(eMarketSlotState::AddSlot));
}

void VtUIWindowMarket::SettingSellScrollView() {
    if (MarketSellLayoutScrollView)
        MarketSellLayoutScrollView->AutoSettingLayout(true, int(ProductItemDatas.size()), ProductItemDatas);
}

void VtUIWindowMarket::UpdateByMarketPush(const Text& saleId, const Text& buyerId, const Text& buyerNickname,
                                          const Text& buyerProfileUrl) {
    CDMarket& market = *CDMarket::Get();
    UserMarketSale* sale = market.FindNimboMarketSale(saleId);
    // A sale that isn't in the player's list is ignored.
    if (!sale) return;
    // The sale and the buyer's name are stored before ShowSalesNews, because the cells it rebuilds
    // read them.
    sale->buyerId = buyerId;
    sale->state = SaleSold;
    market.AddSellerInfo(buyerId, buyerNickname, buyerProfileUrl);
    VtUIWindowMarketProductDetail* details = VtUIMode::WindowMarketProductDetail().IfShown();
    // While a friend's stall is open, the popup is left alone and ShowSalesNews returns early. The
    // sale is still marked as sold, and the player's list shows it after the next rebuild.
    if (details && !VtUIWindowMarketFriend::GetHost()) details->CloseFor(saleId);
    ShowSalesNews();
}

void VtUIWindowMarket::ShowSalesNews() {
    if (VtUIWindowMarketFriend::GetHost()) return;
    // Only an open window is rebuilt, but the check after this block runs even if the window is
    // closed.
    if (VtUIWindowMarket* window = VtUIMode::WindowMarketMain().IfShown()) {
        window->SetMarketMyList();
        window->SettingSellScrollView();
    }
    CDMarket::Get()->CheckChangeAnimObject(nullptr);
}

void VtUIWindowMarket::OnButton_SearchProduct() {
    CurrentSearchValue = m_SearchInput ? VtUtil::Trim(m_SearchInput->GetValue()) : "";
    if (CurrentSearchValue.empty()) return;  // no message needed: an empty text field shows what to type
    // Inner spaces go too, so " oak wood " becomes "oakwood". This form is used for the match,
    // sent with the request and saved as a keyword.
    std::erase(CurrentSearchValue, ' ');
    const List<int32_t> itemIds = FindProducts(*VtNetGameData::Get().ProductItemDataList(), CurrentSearchValue,
                                               VtServerConstants::Get().MARKET_ITEM_LIMIT());
    // A word that matches no product fails right here, without a request. The emptied list is then
    // passed to the scroll view, so earlier results don't remain.
    if (itemIds.empty()) {
        CDMarket::Get()->SetSearchInfo(eSearchInfoState::SearchFail);
        ClearMarketSearchList();
        return SettingPurchaseScrollView();
    }
    CDMarket::Get()->SetIsShowKeywordWidget(false);
    VtTask::Request(VtRequest::_Market_Product_List(itemIds, CurrentSearchValue));
}

// The word travels through the text field, where OnButton_SearchProduct reads it. Without a field,
// the search value is empty and nothing is searched.
void VtUIWindowMarket::SearchMarketItemByKeyword(const std::string& keyword) {
    if (m_SearchInput) m_SearchInput->SetValue(keyword);
    OnButton_SearchProduct();
}

void VtUIWindowMarket::SetMarketSearchList(const List<SaleSummaryInfo>& summaries) {
    Dict<int32_t, int32_t> counts;
    // The first entry for an item counts and later ones are ignored: counts of 3 and 1 for the
    // same item give 3, not 4.
    for (const SaleSummaryInfo& summary : summaries)
        if (!counts.Contains(summary.itemId)) counts.Set(summary.itemId, summary.saleCount);
    SetMarketSearchList(counts);
}

void VtUIWindowMarket::SetMarketSearchList(const Dict<int32_t, int32_t>& countsByItemId) {
    ClearMarketSearchList();
    // Items without a row in DBC_ItemData are left out. The scroll view isn't touched, so
    // SettingPurchaseScrollView must follow before the results appear.
    for (const auto& [itemId, count] : countsByItemId)
        if (DBC_ItemData::GetData(itemId, false))
            SearchItemDatas.push_back(std::make_shared<VtUILayoutMarketProductSlot::ProductSlotData>(itemId, count));
    // Saved at this point, so a word that matches no product is never stored. CurrentSearchValue
    // must still be the word that these results belong to.
    SaveCurrentKeyWord();
}

void VtUIWindowMarket::SettingPurchaseScrollView() {
    if (MarketPurchaseLayoutScrollView)
        MarketPurchaseLayoutScrollView->AutoSettingLayout(false, int(SearchItemDatas.size()), SearchItemDatas);
}

void VtUIWindowMarket::SetCountSearchSlotByItemId(int32_t itemId, int32_t count) {
    // The draw data is changed first, for cells that spawn later. The loop below then copies the
    // count into the existing cells, so the list needn't be rebuilt.
    for (const auto& data : SearchItemDatas)
        if (data->ItemId == itemId) data->SearchCount = count;
    if (!MarketPurchaseLayoutScrollView) return;
    for (auto* cell : MarketPurchaseLayoutScrollView->FindDrawItems<VtUILayoutMarketProductSlot>(true, false))
        if (const auto* data = cell->GetDrawData<VtUILayoutMarketProductSlot::ProductSlotData>())
            cell->UpdateSearchCount(data->SearchCount);
}

void VtUIWindowMarket::TakeFromSearchCount(int32_t itemId) {
    // Goes from 3 to 2, but never below 0. It returns at the first match because
    // SetCountSearchSlotByItemId updates all entries of the item; going on could subtract twice.
    for (const auto& data : SearchItemDatas)
        if (data->ItemId == itemId && data->SearchCount > 0)
            return SetCountSearchSlotByItemId(itemId, data->SearchCount - 1);
}

// Shows buttons with the player's recent search words. The remaining buttons get the names of materials.
void VtUIWindowMarket::SettingKeywordList(bool show) {
    // This is a copy, so adding materials doesn't alter the saved words. Recent words come first,
    // which lets them win when ShowKeywords removes duplicates or runs out of buttons.
    List<Text> keywords = IsLive() ? CDMarket::Get()->MarketKeywordList
                                   : VtGlobalLocalDBMgr::Get()->MarketKeywordLocal().CurrentKeywordList;
    for (const Row<DBC_ItemData> item : *VtNetGameData::Get().ProductItemDataList())
        if (item->InvenTapType == Type_InvenTapType::MATERIALTAP) keywords.push_back(item->GetName());
    CDMarket::Get()->SetIsShowKeywordWidget(show && !keywords.empty());
    VtUIMarketKeywordHandler::ShowKeywords(m_KeywordList, keywords, m_KeywordAlign.Get());
}

// In the developer mode, saves the search word on the device. The live service saves search words on the server.
void VtUIWindowMarket::SaveCurrentKeyWord() {
    VtGlobalLocalDBMgr* files = IsLive() ? nullptr : VtGlobalLocalDBMgr::Get();
    // The file is written only if AddKeyword returns true.
    if (files && files->MarketKeywordLocal().AddKeyword(CurrentSearchValue)) files->SaveMarketKeywordLocalInfo();
}
