// Lets the player choose an item to ask for, and search for it by a part of its name.
#pragma once

#include "ui/window/VtUIWindow.h"

class UIInput;
class VtUIChildWidgetAlign;
class VtUILayoutScrollView;
class VtUIMarketKeywordHandler;

class VtUIWindowRequestSelect final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowRequestSelect)

public:
    void ShowRequestSelectWindow();

    // If the player has opened the board to request a certain item, finds this item and opens the form for it.
    void OnShowAfter() override;
    void OnHideAfter() override;

    void SearchRequestItemByKeyword(const std::string& keyword);
    void OnButton_SearchProduct();
    void OnButton_ShowKeywordWidget() { ShowResults({}, true); }
    // Closes this window and the board.
    void OnButton_Close();
    // Returns to the board.
    void OnButton_Back();

    // Set by the layout.
    Ref<VtUILayoutScrollView> RequestSelectLayoutScrollView;
    Ref<UIInput> m_SearchInput;
    List<Ref<VtUIMarketKeywordHandler>> m_KeywordList;
    Ref<VtUIChildWidgetAlign> m_KeywordAlign;

private:
    void ShowResults(const List<int32_t>& itemIds, bool IsShowKeyword);
    static const List<Text>& GetKeywords();
    static void SaveKeyword(const std::string& keyword);
};
