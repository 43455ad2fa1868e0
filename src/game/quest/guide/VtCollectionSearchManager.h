// The guide book's search for items by a part of their name. The last search words are kept on the device.
#pragma once

#include "engine/scene/Component.h"

class UIInput;
class VtUIChildWidgetAlign;
class VtUILayoutScrollView;
class VtUIMarketKeywordHandler;

class VtCollectionSearchManager final : public Component {
    CLASS_TYPE(VtCollectionSearchManager)

public:
    static inline Ref<VtCollectionSearchManager> Current;

    // Clears the search, and shows the player's recent search words.
    void init();
    void OnToggleChange();  // calls init when the player opens the search's tab
    void OnSubmit();
    void OnChangeInput();  // calls init when the player empties the text field
    void SearchItemByKeyword(const std::string& keyword);

    // Set by the layout.
    Ref<UIInput> SearchInput;
    Ref<VtUILayoutScrollView> ResultScrollView;
    List<Ref<VtUIMarketKeywordHandler>> m_KeywordList;
    Ref<VtUIChildWidgetAlign> m_KeywordAlign;

private:
    void OnCreated() override { Current = this; }
    void ShowSearchProductWindow(const std::string& name);
    void SaveCurrentKeyWord(const std::string& word);
    void SettingKeywordList(bool show);
};
