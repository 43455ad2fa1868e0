// Cells that every list can use: an empty one, a paging one and a text one.
#pragma once

#include "ui/layout/VtUILayoutDrawItem.h"

class Label;

// An empty cell, for the gaps in a list whose cells have different sizes.
class VtUILayoutEmptySlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutEmptySlot)
};

// The invisible last cell of a PagedList, which asks for the next page when it comes into view.
class VtUILayoutPagingSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutPagingSlot)

public:
    struct SlotData : VtUILayoutItem::DrawData {
        std::function<void()> onSeen;  // called whenever the cell comes into view
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
};

// A list entry for choosing the day, month or year of the player's birthday. Its colours tell whether others may see
// the birthday.
class VtUILayoutTextSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutTextSlot)

public:
    struct TextData : VtUILayoutItem::DrawData {
        explicit TextData(std::string text) : Text(std::move(text)) {}
        std::string Text;
    };
    Ref<Label> m_TextLabel, m_TextLabel_Disable;

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;

protected:
    void OnFrame() override;

private:
    void ShowLabels(bool shown);

    bool CurrentState = false;
};
