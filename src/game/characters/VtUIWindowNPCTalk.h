// Shows what an NPC says on the field: a line, or a question with up to five answers and a countdown. One window serves
// all NPCs. VtNPCAICtrl opens it, keeps it over the NPC's head and reads the player's answer.
#pragma once

#include "ui/window/VtUIWindow.h"

class Label;
class UIWidget;
class VtUIButton;
class VtUIChildWidgetAlign;
class VtUIProgressTimer;
struct VtNPCAIData;

class VtUIWindowNPCTalk final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowNPCTalk)

public:
    using Step = std::shared_ptr<const VtNPCAIData>;

    void OnAwakeUI() override;
    void OnShowAfter() override;
    void OnHideAfter() override;

    // Shows what the NPC says on arrival: the text from `data`, or the given line.
    void TalkArrive(const std::string& NpcName, Step data, glm::vec3 pos);
    void TalkArrive(const std::string& NpcName, const std::string& line, glm::vec3 pos);
    // Asks the question from `data`, and shows up to five answers. If there is no question, calls TalkArrive instead.
    void TalkAsk(const std::string& NpcName, Step data, glm::vec3 pos);
    void SetPosition(glm::vec3 pos);
    void Close() { CloseWindow(); }

    // Records the answer and closes the window. Does nothing if no step follows that answer.
    void OnClickAnswerButton(size_t index);
    // GetReplyState tells whether the player has answered. GetReplyAIID then returns the id of the NPC's next step.
    bool GetReplyState() const { return ReplyState; }
    void SetReplyState(bool state) { ReplyState = state; }
    int32_t GetReplyAIID() const { return selectedReplyAIID; }

    // Set by the layout.
    Ref<VtUIChildWidgetAlign> MainBGAlign;
    Ref<UIWidget> Bubble;
    Ref<Node> Tail;  // slides along the speech balloon, towards the speaker
    Ref<Label> Label_NPC_Name, Lable_Question;
    Ref<VtUIProgressTimer> Progress_TimeAlarm;
    Ref<Node> Btn_Answer_Group;
    List<Ref<VtUIButton>> Btn_Answer;
    List<Ref<Label>> Label_Answer;

private:
    void SetTexts(const std::string& NpcName, const std::string& line);
    void ActivateButtons(size_t cnt);
    void ShowNPCTalk(glm::vec3 pos);

    Step AIData;
    bool ReplyState = false;
    int32_t selectedReplyAIID = 0;
};
