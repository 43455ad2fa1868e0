// Helps the player to find the items for a quest step or a daily mission. The window has a button for each place that
// has the items. If there is only one such place, the player goes there at once.
#pragma once

#include "game/items/VtGetItemMgr.h"
#include "ui/window/VtUIWindow.h"

class CDQuestStep;
class UIWidget;
class VtUIItemIcon;
enum class Type_ShortcutType : int32_t;
struct DBC_DailyMissionInfoTable;

class VtUIWindowQuestStepShortcut final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowQuestStepShortcut)

public:
    void OnShowAfter() override;

    // Take the player to the items for a quest step or a mission. If several places have them, open this window.
    void OpenStepShortCut(const CDQuestStepInfo& StepInfo, const CDQuestStep& Step);
    void OpenStepShortCut_Retention(const CDQuestStepInfo& StepInfo, const CDQuestStep& Step);
    void OpenStepShortCut_Mission(const DBC_DailyMissionInfoTable& mission, Type_ShortcutType shortCutType,
                                  int32_t ProgressValue, int32_t CompleteValue);

    // VtUIGetItemHandler reads these values when the player taps a button.
    Type_ShortcutType GetShortCutType() const { return shortCutType; }
    List<int32_t> itemIdlist;
    QuickMoves quickMoves;

    // Set by the layout.
    Ref<VtUIItemIcon> StepIcon;
    Ref<UIWidget> Body;  // as high as the buttons need

private:
    struct Wanted {
        Ref_StepType kind;
        int32_t value;
        Type_ShortcutType shortCutType;
        Text title, description;
        int32_t progress, target;
    };
    void Open(const Wanted& wanted, bool isOnQuestPage);
    void ShowPlaces(Ref_StepType kind);

    Type_ShortcutType shortCutType{};
};
