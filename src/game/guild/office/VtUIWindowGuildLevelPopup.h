// A window that lists the levels of a guild with their benefits.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"
#include "ui/layout/VtUILayoutDrawItem.h"
#include "ui/window/VtUIWindow.h"

class Label;
class VtUILayoutScrollView;

struct CDGuildLevelPopupInfo {
    Text LevelBenefits;
    int32_t GuildLevel;
    int32_t Member;  // how many members the guild can have
};

class CDGuildLevelPopup final : public Context, public SharedContext<CDGuildLevelPopup> {
    CLASS_TYPE(CDGuildLevelPopup)

public:
    void SetLevelTableData();

    List<CDGuildLevelPopupInfo> BenfitsGuildInfo;  // all levels, from the first
};

class VtUILayoutGuildLevelBenefitsSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutGuildLevelBenefitsSlot)

public:
    struct GuildBenefitsListSlotData final : VtUILayoutItem::DrawData {
        explicit GuildBenefitsListSlotData(CDGuildLevelPopupInfo info) : level(std::move(info)) {}
        CDGuildLevelPopupInfo level;
    };
    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;

    // Set by the layout.
    Ref<Label> m_LevelLabel, m_BenefitLabel, m_MembersLabel;
    Ref<Node> m_ReachedMark;
};

class VtUIWindowGuildLevelPopup final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowGuildLevelPopup)

public:
    void ShowGuildLevelPopup() { ShowWindow(); }
    void OnShowBefore() override;
    void OnHideAfter() override;

    Ref<VtUILayoutScrollView> BenefitsLayoutScrollView;  // set by the layout
};
