// The HUD's list of quests, which the player folds out. A tap on a quest opens the quest book.
#pragma once

#include "engine/base/Geometry.h"
#include "ui/window/VtUIWindow.h"

class CDQuestInfo;
class UIRect;
class UIWidget;
class VtUILayoutScrollView;
class VtUISubState;

class VtUIWindowRoomQuest final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowRoomQuest)

public:
    void OnShowAfter() override;

    bool IsListOpenState() const;
    // Fills the list if it is shown and folded out.
    void UpdateQuestList();
    void OnClcikQuestListOpen();
    void OnClcikQuestListClose();

    List<std::shared_ptr<CDQuestInfo>> QuestInfoList;  // the listed quests, in the order shown

    // Set by the layout.
    Ref<VtUILayoutScrollView> QuestSlotLayout;
    Ref<UIRect> ListRect;
    Ref<UIWidget> Frame;         // the folded-out list, as high as its quests need
    List<int32_t> FrameHeights;  // for 1 quest, 2 quests and so on; longer lists get the last height
    Ref<VtUISubState> UISubState;
    Color QuestTypeMain{1}, QuestTypeSub{1}, QuestTypeEvent{1};
};
