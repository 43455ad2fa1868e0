// The market's main window. The sell tab shows the slots of the player's stall; the purchase tab finds items by name
// and tells how many offers each has. The window is bound to CDMarket.
#pragma once

#include "game/shop/market/VtUILayoutMarketSlots.h"
#include "ui/window/VtUIWindow.h"

class UIInput;
class VtUIChildWidgetAlign;
class VtUILayoutScrollView;

enum class eMarketTabType : int32_t { ProductSell, ProductPurchase };
ENUM_TYPE(eMarketTabType)

// A component on the toggle of each tab, which switches the window to that tab.
class VtUIMarketTabHandler final : public Component {
    CLASS_TYPE(VtUIMarketTabHandler)

public:
    void UpdateTabByType();

    eMarketTabType m_TabType = eMarketTabType::ProductSell;
};

// A button with a recent search word. The request board and the guide book use it as well.
class VtUIMarketKeywordHandler final : public Component {
    CLASS_TYPE(VtUIMarketKeywordHandler)

public:
    void SetKeyword(const std::string& word);
    // Gives each button a word, and hides the buttons for which there is none. Leaves out words that differ from an
    // earlier one only in upper and lower case.
    static void ShowKeywords(const List<Ref<VtUIMarketKeywordHandler>>& buttons, List<Text> words,
                             VtUIChildWidgetAlign* align);
    void SearchMarketItemByKeyword();
    void SearchRequestItemByKeyword();
    void SearchBookItemByKeyword();

    Ref<Label> KeywordLabel;

private:
    std::string keyword;
};

class VtUIWindowMarket final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowMarket)

public:
    // Shows the stall with the sales and slots that CDMarket has now.
    void ShowMarketWindow();
    // Opens the purchase tab and searches for the item.
    void ShowMarketWindowByGetItem(Row<DBC_ItemData> item);

    void OnAwakeUI() override;
    void OnShowAfter() override;
    void ClearLayoutScrollView(bool withDrawData) override;

    void SetMarketToggleButton(eMarketTabType tab, bool instant);
    void UpdateRequestSelectTabByType(eMarketTabType tab);
    // Refreshes the current tab. In the purchase tab this clears the search.
    void UpdateLayoutScrollView(bool showKeywords);

    void SetMarketMyList();
    void SettingSellScrollView();
    // Marks one of the player's sales as sold, and refreshes the windows that show it.
    static void UpdateByMarketPush(const Text& saleId, const Text& buyerId, const Text& buyerNickname,
                                   const Text& buyerProfileUrl);
    // Refreshes the field's market stands, and also this window if it is open.
    static void ShowSalesNews();

    void OnButton_SearchProduct();
    void SearchMarketItemByKeyword(const std::string& keyword);
    void OnButton_ShowKeywordWidget() { UpdateLayoutScrollView(true); }
    void SetMarketSearchList(const List<SaleSummaryInfo>& summaries);
    void SetMarketSearchList(const Dict<int32_t, int32_t>& countsByItemId);
    void ClearMarketSearchList() { SearchItemDatas.clear(); }
    void SettingPurchaseScrollView();
    void SetCountSearchSlotByItemId(int32_t itemId, int32_t count);
    // Lowers an item's number of offers in the search results by one.
    void TakeFromSearchCount(int32_t itemId);

    bool IsOpenMarket = false;        // if true, the next opening doesn't load the sales again
    glm::vec3 RewardGoldPosition{0};  // the point from which collected gold starts to fly

    // Set by the layout.
    Ref<VtUILayoutScrollView> MarketSellLayoutScrollView, MarketPurchaseLayoutScrollView;
    Ref<UIInput> m_SearchInput;
    Ref<Label> m_CommisionRateMessageLabel;
    List<Ref<VtUIMarketKeywordHandler>> m_KeywordList;
    Ref<VtUIChildWidgetAlign> m_KeywordAlign;

private:
    void SettingKeywordList(bool show);
    void SaveCurrentKeyWord();

    std::vector<std::shared_ptr<VtUILayoutMarketSlot::MarketSlotData>> ProductItemDatas;
    std::vector<std::shared_ptr<VtUILayoutMarketProductSlot::ProductSlotData>> SearchItemDatas;
    eMarketTabType m_CurrentTabType = eMarketTabType::ProductSell;
    bool IsOpenGetItem = false;
    std::string CurrentSearchValue;
};
