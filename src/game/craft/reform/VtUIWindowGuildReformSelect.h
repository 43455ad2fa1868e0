// Lists what the guild's reform bench can work on (CDCraftingDetail), with a filter and a search.
#pragma once

#include "ui/window/VtUIWindowItemSelect.h"

class CDFieldObject;
class CDReformDetailSlot;
class VtReformFlagFilterInfo;
enum class eVtUIMode : int32_t;

class VtUIWindowGuildReformSelect final : public VtUIWindowItemSelect<std::shared_ptr<CDReformDetailSlot>> {
    CLASS_TYPE(VtUIWindowGuildReformSelect)

public:
    using Entries = std::vector<std::shared_ptr<CDReformDetailSlot>>;

    void ShowReformSelectWindow(int32_t craftItemId, std::shared_ptr<CDFieldObject> craftingObject);
    // Rebuilds the entries, and opens the window if there are any.
    void ShowItemSelect() override;
    // Closes the windows of the given modes, and opens this window again.
    static void ReturnFrom(const std::vector<eVtUIMode>& modes);
    void CloseReformSelectWindow() { CloseWindow(); }

    void UpdateLayoutScroll(bool isSaveScrollPos) override;
    void UpdateLayoutScrollDataList(const Entries& list, bool isSaveScrollPos) override;
    // Opens the reform window for an entry.
    void SetSelectedReformSlot(std::shared_ptr<CDReformDetailSlot> entry);
    void OnSelectItem() override;
    void OnGuildReformFilter(const VtReformFlagFilterInfo& filter);
    void OnGuildReformSearch(const std::string& keyword);

    void OnHideAfter() override;

    void OnClick_Filter();
    void OnClick_Search();

    int32_t CraftingObjectItemId = 0;

private:
    std::shared_ptr<CDFieldObject> CraftingObjectContext;
    std::shared_ptr<CDReformDetailSlot> SelectedReformSlot;
};
