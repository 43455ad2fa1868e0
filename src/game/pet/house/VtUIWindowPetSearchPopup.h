// Asks for a search word for the pet house. A help text explains what the player can search for.
#pragma once

#include "ui/common/VtUIWindowSearchPopup.h"

class Label;
enum class Ref_GameString : int32_t;

// A label of the popup, and the text that this label shows.
struct SearchDesc {
    Ref<Label> label;
    Ref_GameString gameStringType{};
    RECORD_TYPE(SearchDesc)
};

class VtUIWindowPetSearchPopup final : public VtUIWindowSearchPopup {
    CLASS_TYPE(VtUIWindowPetSearchPopup)

public:
    void OnAwakeUI() override;
    void OnHideAfter() override;
    void OnButtonOpenInfo();
    void OnButtonCloseInfo();

    // Set by the layout.
    Ref<Node> _infoObject;
    List<SearchDesc> _searchDescs;

private:
    void UpdateSearchDesc();
};
