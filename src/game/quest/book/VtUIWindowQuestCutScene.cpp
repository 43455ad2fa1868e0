/*
 * Plays the rows of DBC_QuestCutSceneTable that belong to one quest, one after the other.
 * OpenCutScene collects the rows and switches the UI mode, and OnShowAfter starts the first one.
 * Taps and finished walks then both lead to SetNextCutScene, which calls CutSceneExit when no row
 * is left. Names, lines and icons go through the shared CDQuestCutScene, while villagers and
 * tweens are driven directly. On hiding, the window resets them and hands the quest to the book.
 */
#include "game/quest/book/VtUIWindowQuestCutScene.h"

#include "data/text/VtString.h"
#include "engine/asset/Assets.h"
#include "engine/asset/Fields.h"
#include "engine/gfx/Texture.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Tween.h"
#include "game/characters/VtObjectHandler.h"
#include "game/dress/CDChar.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "game/player/CDUser.h"
#include "game/quest/book/CDQuestCutScene.h"
#include "game/quest/book/CDQuestInfo.h"
#include "game/quest/book/VtUIWindowQuestMain.h"
#include "generated/data/DBC_NpcData.h"
#include "generated/data/DBC_QuestCutSceneTable.h"
#include "generated/data/DBC_UserEmotion.h"
#include "generated/enums/eVtUIMode.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "generated/enums/Ref_UserEmotion.h"
#include "generated/enums/Type_NpcActionType.h"
#include "ui/tween/VtUITweenAnimPlayer.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIWindowQuestCutScene, VtUIWindow, FIELD(ObjectHandlerMe), FIELD(ObjectHandlerNpc), FIELD(TweenPositionNpc),
         FIELD(NpcDialogue), FIELD(NpcMoveTime), FIELD(NpcMoveDistance), FIELD(BgTexture))
HANDLERS(VtUIWindowQuestCutScene, HANDLER(OnClickNextScene), HANDLER(OnClickSkip), HANDLER(OnClickUserEmotion0),
         HANDLER(OnClickUserEmotion1), HANDLER(OnClickUserEmotion2), HANDLER(OnClickUserEmotion3),
         HANDLER(OnClickUserEmotion4), HANDLER(OnClickUserEmotion5))

namespace {

// Sets the direction in the handler too, because the animation control can be null.
void Turn(VtObjectHandler& npc, bool isLeft) {
    npc.StartDirIsLeft = isLeft;
    if (VtSkelAnimControl* control = npc.SkelAnimControl()) control->SetIsDirLeft(isLeft);
}

}  // namespace

// Does nothing without a quest, for example if the book's GetQuest has found none. A quest without
// rows still opens the window, and the first SetNextCutScene leaves it again.
void VtUIWindowQuestCutScene::OpenCutScene(const std::shared_ptr<CDQuestInfo>& QuestInfo) {
    const CDUser* me = CDUser::Mine();
    if (!QuestInfo || !me) return;
    mQuestInfo = QuestInfo;
    scenes.clear();
    for (const Row<DBC_QuestCutSceneTable> scene : DBC_QuestCutSceneTable::GetAll())
        if (scene->QuestId == QuestInfo->m_QuestId) scenes.push_back(scene);
    CurSceneIndex = 0;
    if (ObjectHandlerMe) ObjectHandlerMe->InitCustomObject(me->Char);
    VtUIMode::BeginList(VtUIMode::useWindowTask,
                        {eVtUIMode::Quest, eVtUIMode::Cut_Scene});  // after the scene, the player sees the quest's page
}

void VtUIWindowQuestCutScene::OnAwakeUI() {
    VtUIWindow::OnAwakeUI();
    for (size_t i = 0; i < TweenPositionNpc.size(); ++i) {
        if (!TweenPositionNpc[i]) continue;
        // IsAnybodyWalking takes an enabled tween for a walking villager, so the tweens stay off
        // until PlayNpcs starts them.
        TweenPositionNpc[i]->SetEnabled(false);
        TweenPositionNpc[i]->onFinished.Add({this, [this, i] { OnTweenPositionFinished(i); }});
    }
}

void VtUIWindowQuestCutScene::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    SetContext(CDQuestCutScene::Get());
    if (ObjectHandlerMe) ObjectHandlerMe->SettingStartAnimInfo(Ref_AnimationLists::stand01);
    // Must come before SetNextCutScene, whose first row may already start a walk.
    for (const Ref<PositionTween>& walk : TweenPositionNpc) {
        if (!walk) continue;
        walk->duration = NpcMoveTime;
        walk->from = {NpcMoveDistance, 0, 0};
    }
    SetNextCutScene();
}

void VtUIWindowQuestCutScene::SetNextCutScene() {
    // The index goes up when a row is taken. With two rows, the calls show row 0, then row 1, and
    // the third call ends the scene.
    if (CurSceneIndex >= scenes.size()) return CutSceneExit();
    CDQuestCutScene::Get()->Init();
    const DBC_QuestCutSceneTable& scene = *scenes[CurSceneIndex++];
    PlayNpcs(scene);
    ShowAvatar(scene);
    // A row without a picture keeps the picture of the row before.
    if (!scene.CutSceneBg.empty()) ShowBackground(scene.CutSceneBg);
}

// Lets the villagers act. In the scene's lists, the entries with the same index describe one action.
void VtUIWindowQuestCutScene::PlayNpcs(const DBC_QuestCutSceneTable& scene) {
    for (size_t i = 0; i < scene.NpcIdArray.size(); ++i) {
        // Positions in the table count from 1, so position 2 gives place 1. A missing position
        // means place 0. A position of 0 wraps round to the largest size_t, fails the checks
        // against the list sizes, and the entry is skipped.
        const int32_t* position = scene.NpcPosArray.At(int64_t(i));
        const size_t place = position ? size_t(*position) - 1 : 0;
        VtObjectHandler* npc = place < ObjectHandlerNpc.size() ? ObjectHandlerNpc[place].Get() : nullptr;
        PositionTween* walk = place < TweenPositionNpc.size() ? TweenPositionNpc[place].Get() : nullptr;
        const Type_NpcActionType* action = scene.NpcActionArray.At(int64_t(i));
        if (!npc || !walk || !action) continue;
        // A villager who already stands here isn't spawned again, so he can walk in with one row
        // and talk in the next.
        if (npc->DisplayNpcID != scene.NpcIdArray[i]) {
            npc->SetDisplayType(VtObjectHandler::eDisplay::Npc);
            npc->DisplayNpcID = scene.NpcIdArray[i];
            npc->SpawnObject();
        }
        if (const Text* animation = scene.NpcAnimArray.At(int64_t(i))) npc->SettingStartAnimInfo(*animation);
        // Both directions use the same tween, forwards to come in and backwards to leave. Any
        // other action counts as talking.
        if (*action == Type_NpcActionType::IN) {
            Turn(*npc, true);
            walk->PlayForwardWithReset();
        } else if (*action == Type_NpcActionType::OUT) {
            Turn(*npc, false);
            walk->PlayReverseWithReset();
        } else if (CDQuestCutSceneNpc* speech = CDQuestCutScene::Get()->Npc(int32_t(place))) {
            const Row<DBC_NpcData> row = DBC_NpcData::GetData(scene.NpcIdArray[i], true);
            const Text* line = scene.GetNpcScriptArray().At(int64_t(i));
            speech->SetName(row ? row->GetNpcName() : Text(""));
            speech->SetDialogue(line ? VtString::GetWithFormat(*line) : Text(""));
            speech->SetIsVisible(true);
            if (place < NpcDialogue.size() && NpcDialogue[place]) NpcDialogue[place]->Play_Window_ShowActionShow();
        }
    }
}

void VtUIWindowQuestCutScene::ShowAvatar(const DBC_QuestCutSceneTable& scene) {
    CDQuestCutScene& shown = *CDQuestCutScene::Get();
    const List<Ref_UserEmotion>& emotions = scene.MyAvataAnimArray;
    // An empty list leaves the avatar visible. Only NOTHING as the first emotion hides it.
    const bool isShown = emotions.empty() || emotions[0] != Ref_UserEmotion::NOTHING;
    PositionTween* entry = ObjectHandlerMe ? ObjectHandlerMe->Get<PositionTween>() : nullptr;
    // Must be asked before SetIsShowMyAvata changes the flag, because the entry tween plays only
    // when the avatar goes from hidden to shown.
    if (entry && isShown && !shown.IsShowMyAvata()) entry->PlayForwardWithReset();
    shown.SetIsShowMyAvata(isShown);
    if (!isShown) return;
    for (size_t i = 0; i < emotions.size(); ++i) {
        const Row<DBC_UserEmotion> emotion = DBC_UserEmotion::GetData(emotions[i], true);
        if (Observable<Text>* icon = shown.Emotion(i); icon && emotion) icon->Set(emotion->MediumIcon);
    }
}

void VtUIWindowQuestCutScene::ShowBackground(const Text& pictureName) {
    if (BgTexture) BgTexture->SetTexture(Assets::Load<Texture>("Pictures/" + pictureName));
}

// OnTweenPositionFinished asks this from inside a tween's callback, so it relies on a finished
// tween being disabled by then.
bool VtUIWindowQuestCutScene::IsAnybodyWalking() const {
    return std::ranges::any_of(TweenPositionNpc,
                               [](const Ref<PositionTween>& walk) { return walk && walk->IsEnabled(); });
}

// If two villagers walk at once, the first to arrive only stands still, and the second starts the
// next row. A walk that ends while the window is hidden doesn't move the scene on.
void VtUIWindowQuestCutScene::OnTweenPositionFinished(size_t place) {
    if (place < ObjectHandlerNpc.size() && ObjectHandlerNpc[place])
        ObjectHandlerNpc[place]->SettingStartAnimInfo(Ref_AnimationLists::stand01);
    if (!IsAnybodyWalking() && IsShowWindow()) SetNextCutScene();
}

void VtUIWindowQuestCutScene::OnClickNextScene() {
    if (!IsAnybodyWalking()) SetNextCutScene();
}

void VtUIWindowQuestCutScene::OnClickSkip() { CutSceneExit(); }

void VtUIWindowQuestCutScene::SetUserEmotion(size_t index) {
    // The row on screen is at CurSceneIndex - 1, and 0 means that no row has been shown yet.
    if (CurSceneIndex == 0 || !ObjectHandlerMe) return;
    const Ref_UserEmotion* kind = scenes[CurSceneIndex - 1]->MyAvataAnimArray.At(int64_t(index));
    const Row<DBC_UserEmotion> emotion = kind ? DBC_UserEmotion::GetData(*kind, true) : nullptr;
    if (emotion) ObjectHandlerMe->SettingStartAnimInfo(emotion->AnimName);
}

void VtUIWindowQuestCutScene::CutSceneExit() {
    // Skipping leads here too, so a skipped scene counts as seen. QuestStepCheck must run before
    // End: it clears the book's isBeforeCutScene, without which the SetQuestInfo call in
    // OnHideAfter wouldn't report a new quest as read.
    if (VtUIWindowQuestMain* book = VtUIMode::WindowQuestMain()) {
        book->QuestStepCheck();
        book->ComesUnasked = true;  // the book ignores the first taps, which may be meant for the scene
    }
    VtUIMode::End(eVtUIMode::Cut_Scene, VtUIMode::useWindowTask);
}

void VtUIWindowQuestCutScene::OnHideAfter() {
    VtUIWindow::OnHideAfter();
    for (const Ref<VtObjectHandler>& npc : ObjectHandlerNpc) {
        if (!npc) continue;
        npc->DespawnObject(false);
        // PlayNpcs spawns only if this ID differs, so without the reset the same villager would be
        // missing next time.
        npc->DisplayNpcID = 0;
    }
    for (const Ref<PositionTween>& walk : TweenPositionNpc) {
        if (!walk) continue;
        walk->Sample(0, false);
        // After a skip in the middle of a walk, a tween left enabled would block OnClickNextScene
        // at the next opening.
        walk->SetEnabled(false);
    }
    if (BgTexture) BgTexture->SetTexture(nullptr);
    CDQuestCutScene::Get()->Init();
    const std::shared_ptr<CDQuestInfo> quest = std::exchange(mQuestInfo, nullptr);
    if (VtUIWindowQuestMain* book = VtUIMode::WindowQuestMain()) book->SetQuestInfo(quest);
}
