// What each level of a guild brings.
#pragma once

#include "generated/data/DBC_GuildLevelTable.h"
#include "ui/layout/VtUILayoutDrawItem.h"
#include "ui/window/VtUIWindow.h"

class Label;
class VtUILayoutScrollView;

class VtUILayoutGuildLevelBenefitsSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutGuildLevelBenefitsSlot)

public:
    struct GuildBenefitsListSlotData final : VtUILayoutItem::DrawData {
        explicit GuildBenefitsListSlotData(Row<DBC_GuildLevelTable> row) : level(std::move(row)) {}
        Row<DBC_GuildLevelTable> level;
    };
    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;

    // Set by the layout.
    Ref<Label> m_LevelLabel, m_BenefitLabel, m_MembersLabel;
    Ref<Node> m_ReachedMark;
};

class VtUIWindowGuildLevelPopup final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuildLevelPopup)

public:
    void OnShowBefore() override;
    void OnHideAfter() override;

    Ref<VtUILayoutScrollView> BenefitsLayoutScrollView;  // set by the layout
};
