// A row of the HUD's list of quests. If the quest has a time limit, the row shows the time left. When the time is up,
// the row removes the quest, unless the quest can already be finished.
#pragma once

#include "engine/base/Geometry.h"
#include "ui/layout/VtUILayoutDrawItem.h"

class CDQuestInfo;
class Label;
class ProgressBar;
class Sprite;
class UIRect;
class UIWidget;
class VtObjectHandler;
enum class Type_QuestType : int32_t;

class VtUILayoutQuestSlot final : public VtUILayoutDrawItem {
    CLASS_TYPE(VtUILayoutQuestSlot)

public:
    struct ItemSlotData final : VtUILayoutItem::DrawData {
        ItemSlotData(std::shared_ptr<CDQuestInfo> quest, UIRect* rect) : QuestInfo(std::move(quest)), Rect(rect) {}
        std::shared_ptr<CDQuestInfo> QuestInfo;
        Ref<UIRect> Rect;  // clips the villager
    };

    eVtLayoutSpawnResult OnSpawnedDrawItem(VtUILayoutItem& ownerItem) override;
    void OnDespawnedDrawItem() override;
    void OnDrawItemClick();
    // Hides the row. An event in the layout can call this.
    void Empty() { GetNode().SetActive(false); }

    // Set by the layout.
    Ref<VtObjectHandler> ObjectHandler;
    Ref<Sprite> NpcShieldFg, NpcFg, QuestGaugeFg;  // in the colour of the quest's kind
    Ref<Label> Title, LeftTimeValue;
    Ref<UIWidget> WidgetRemainTime;
    Ref<Node> TagTimeAlarm, TagClear, TagNew, eventTag, GroupEvent, QuestType;
    Ref<ProgressBar> GaugeProgress;
    Color ColorTimeNormal{1}, ColorTimeAlarm{1};

private:
    void SetSlotInfo(CDQuestInfo& quest, UIRect* rect);
    void PlayAnnouncement(CDQuestInfo& quest);
    void ShowRemainTime();
    static Color GetQuestTypeColor(Type_QuestType type);
};
