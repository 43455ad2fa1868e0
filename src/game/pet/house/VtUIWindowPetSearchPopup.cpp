/*
 * Adds a help panel to the search popup: its labels get their texts once, on awaking, and two
 * buttons open and close it.
 */
#include "game/pet/house/VtUIWindowPetSearchPopup.h"

#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "generated/enums/Ref_GameString.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(SearchDesc, void, FIELD(label), FIELD(gameStringType))
DESCRIBE(VtUIWindowPetSearchPopup, VtUIWindowSearchPopup, FIELD(_infoObject), FIELD(_searchDescs))
HANDLERS(VtUIWindowPetSearchPopup, HANDLER(OnButtonOpenInfo), HANDLER(OnButtonCloseInfo))

void VtUIWindowPetSearchPopup::OnAwakeUI() {
    VtUIWindowSearchPopup::OnAwakeUI();
    UpdateSearchDesc();
}

void VtUIWindowPetSearchPopup::UpdateSearchDesc() {
    // Each entry pairs a label with the id of its text, so the layout alone decides how many lines
    // the help has.
    for (const SearchDesc& line : _searchDescs)
        VtUtil::SetLabelText(line.label.Get(), VtString::Get(line.gameStringType));
}

void VtUIWindowPetSearchPopup::OnHideAfter() {
    VtUIWindowSearchPopup::OnHideAfter();
    // Closes the help along with the popup, so that the next opening starts without it.
    OnButtonCloseInfo();
}

void VtUIWindowPetSearchPopup::OnButtonOpenInfo() {
    VtUtil::SetActive(_infoObject.Get(), true);
    EventExecuteUpdateInfo();
}

void VtUIWindowPetSearchPopup::OnButtonCloseInfo() { VtUtil::SetActive(_infoObject.Get(), false); }
