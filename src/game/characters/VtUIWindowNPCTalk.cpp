/*
 * Sets up one speech balloon for a plain line or for a question with answer buttons and a
 * countdown. The TalkArrive and TalkAsk functions set the buttons, the timer and the texts, and
 * then ShowNPCTalk places and opens the window. A tap on an answer stores the next step's id and
 * sets ReplyState before the window closes, so the result can be read afterwards.
 */
#include "game/characters/VtUIWindowNPCTalk.h"

#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/gfx/Camera.h"
#include "engine/physics/Collider.h"
#include "game/characters/VtNPCAIData.h"
#include "ui/tween/VtUIProgressTimer.h"
#include "ui/widgets/VtUIButton.h"
#include "ui/widgets/VtUIChildWidgetAlign.h"

DESCRIBE(VtUIWindowNPCTalk, VtUIWindow, FIELD(MainBGAlign), FIELD(Bubble), FIELD(Tail), FIELD(Label_NPC_Name),
         FIELD(Lable_Question), FIELD(Progress_TimeAlarm), FIELD(Btn_Answer_Group), FIELD(Btn_Answer),
         FIELD(Label_Answer))

void VtUIWindowNPCTalk::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    // Each handler captures its index by value; the index later picks the entry in
    // Talk_Reply_AI_Id_ListArray.
    for (size_t i = 0; i < Btn_Answer.size(); ++i)
        if (Btn_Answer[i]) Btn_Answer[i]->onClick.Add({this, [this, i] { OnClickAnswerButton(i); }});
}

void VtUIWindowNPCTalk::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    if (MainBGAlign) MainBGAlign->ReAlign();
    EventExecuteUpdateInfo();
}

void VtUIWindowNPCTalk::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    Progress_TimeAlarm->StopTimer();
}

void VtUIWindowNPCTalk::TalkArrive(const std::string& NpcName, Step data, glm::vec3 pos) {
    AIData = std::move(data);
    // Reads from AIData, because data has just been moved from.
    TalkArrive(NpcName, AIData->GetMove_ArriveText(), pos);
}

void VtUIWindowNPCTalk::TalkArrive(const std::string& NpcName, const std::string& line, glm::vec3 pos) {
    ActivateButtons(0);
    Progress_TimeAlarm->GetNode().SetActive(false);
    SetTexts(NpcName, line);
    ShowNPCTalk(pos);
}

void VtUIWindowNPCTalk::TalkAsk(const std::string& NpcName, Step data, glm::vec3 pos) {
    ReplyState = false;  // forgets an answer that the player gave to an earlier NPC
    if (data->GetTalk_AskText().empty()) return TalkArrive(NpcName, std::move(data), pos);
    AIData = std::move(data);
    const List<Text>& answers = AIData->GetTalk_ReplyTextListArray();
    ActivateButtons(answers.size());
    // The shorter list sets the limit: 3 answers and 5 labels fill 3 labels. ActivateButtons has
    // hidden the buttons beyond the answers.
    for (size_t i = 0; i < std::min(answers.size(), Label_Answer.size()); ++i) Label_Answer[i]->SetText(answers[i]);
    Progress_TimeAlarm->GetNode().SetActive(true);
    // Each question brings its own limit, set before StartTimer begins the countdown.
    Progress_TimeAlarm->MaxTime = AIData->Talk_RestTime;
    SetTexts(NpcName, AIData->GetTalk_AskText());
    ShowNPCTalk(pos);
    Progress_TimeAlarm->StartTimer();
}

void VtUIWindowNPCTalk::SetTexts(const std::string& NpcName, const std::string& line) {
    Label_NPC_Name->SetText(NpcName);
    Lable_Question->SetText(VtString::GetWithFormat(line));
}

// Shows `cnt` answer buttons. If there are any, taps beside them don't reach the objects behind the speech balloon.
void VtUIWindowNPCTalk::ActivateButtons(size_t cnt) {
    // SetPosition reads this state to tell a question from a plain line, so the buttons are set
    // before ShowNPCTalk.
    Btn_Answer_Group->SetActive(cnt > 0);
    if (Collider* touchArea = Bubble->Get<Collider>()) touchArea->SetEnabled(cnt > 0);
    for (size_t i = 0; i < Btn_Answer.size(); ++i)
        if (Btn_Answer[i]) Btn_Answer[i]->GetNode().SetActive(i < cnt);
}

void VtUIWindowNPCTalk::ShowNPCTalk(glm::vec3 pos) {
    SetPosition(pos);
    ShowWindow();
    if (MainBGAlign) MainBGAlign->ReAlign();
}

// Puts the speech balloon over the speaker. A question stays on the screen even if the speaker is outside the view.
void VtUIWindowNPCTalk::SetPosition(glm::vec3 pos) {
    GetNode().SetPosition({pos.x, pos.y, 0});
    const Camera* camera = BaseCamera();
    if (!camera) return;
    const glm::vec3 seen = camera->WorldToViewport(pos);
    const bool isSpeakerSeen = seen.x >= 0 && seen.x <= 1 && seen.y >= 0 && seen.y <= 1;
    if (isSpeakerSeen || Btn_Answer_Group->IsActive()) SetRestrictInCamera();
    constexpr float corner = 56;
    // Keeps the tail off the corners: a width of 300 gives 150 - 56 = 94 to either side. A width
    // of 100 would give -6, and std::clamp needs a lower bound that isn't above the upper one, so
    // the reach stops at 0.
    const float reach = std::max(float(Bubble->GetWidth()) / 2 - corner, 0.f);
    // Worked out last, because SetRestrictInCamera may have shifted the window away from the
    // speaker.
    Tail->SetLocalPosition({std::clamp(GetNode().ToLocal(pos).x, -reach, reach), 0, 0});
}

void VtUIWindowNPCTalk::OnClickAnswerButton(size_t index) {
    if (!AIData || index >= AIData->Talk_Reply_AI_Id_ListArray.size()) return;
    selectedReplyAIID = AIData->Talk_Reply_AI_Id_ListArray[index];
    ReplyState = true;
    Close();
}
