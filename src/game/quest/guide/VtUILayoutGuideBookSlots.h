// The cells of the guide book's two lists. Each cell stands for a page, and a tap opens that page.
#pragma once

#include "game/quest/guide/CDGuideBookData.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class Label;
class ProgressBar;
class Sprite;
class VtUIBookPeriod;
class VtUIItemIcon;

struct GuideBookPageData : VtUILayoutItem::DrawData {
    explicit GuideBookPageData(std::shared_ptr<CDGuideBookData> page) : page(std::move(page)) {}

    std::shared_ptr<CDGuideBookData> page;
};

class VtUILayoutGuideBookNPCSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutGuideBookNPCSlot)

public:
    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    // If the player hasn't met the villager, a tap tells how to meet them.
    void OnClick() override;

    // Set by the layout.
    Ref<Sprite> Portrait, TagSprite;
    Ref<Label> NameLabel, LevelLabel, TagLabel;
    Ref<Node> LevelGroup;
    Ref<ProgressBar> LevelBar;
    Ref<VtUIBookPeriod> Period;
};

class VtUILayoutGuideBookCollectionSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutGuideBookCollectionSlot)

public:
    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    void OnClick() override;

    // Set by the layout.
    Ref<VtUIItemIcon> ItemIcon;
    Ref<Sprite> TagSprite;
    Ref<Label> NameLabel, AmountLabel, TagLabel;
    Ref<ProgressBar> Gauge;
    Ref<Node> CompleteMark;
    Ref<VtUIBookPeriod> Period;
};
