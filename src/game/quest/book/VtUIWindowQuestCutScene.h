// A quest's cut scene: in front of a picture, up to three villagers come in, talk and leave. The player's avatar can
// answer with emotions. The scene continues after a tap, or by itself when all villagers have stopped walking. After
// the scene, the quest is shown.
#pragma once

#include "data/store/Row.h"
#include "ui/window/VtUIWindow.h"

class CDQuestInfo;
class Picture;
class PositionTween;
class VtObjectHandler;
class VtUITweenAnimPlayer;
struct DBC_QuestCutSceneTable;

class VtUIWindowQuestCutScene final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowQuestCutScene)

public:
    void OpenCutScene(const std::shared_ptr<CDQuestInfo>& QuestInfo);

    void OnAwakeUI() override;
    void OnShowAfter() override;
    void OnHideAfter() override;

    // Goes on to the next line, unless a villager is walking.
    void OnClickNextScene();
    void OnClickSkip();
    void OnClickUserEmotion0() { SetUserEmotion(0); }
    void OnClickUserEmotion1() { SetUserEmotion(1); }
    void OnClickUserEmotion2() { SetUserEmotion(2); }
    void OnClickUserEmotion3() { SetUserEmotion(3); }
    void OnClickUserEmotion4() { SetUserEmotion(4); }
    void OnClickUserEmotion5() { SetUserEmotion(5); }

    // Set by the layout. Each list has one entry for each place where a villager can stand.
    Ref<VtObjectHandler> ObjectHandlerMe;
    List<Ref<VtObjectHandler>> ObjectHandlerNpc;
    List<Ref<PositionTween>> TweenPositionNpc;
    List<Ref<VtUITweenAnimPlayer>> NpcDialogue;
    float NpcMoveTime = 0.6f;      // how many seconds a villager takes to walk in or out
    float NpcMoveDistance = -600;  // the x at which villagers enter and leave, relative to where they stand
    Ref<Picture> BgTexture;

private:
    void SetNextCutScene();
    void PlayNpcs(const DBC_QuestCutSceneTable& scene);
    void ShowAvatar(const DBC_QuestCutSceneTable& scene);
    void ShowBackground(const Text& pictureName);
    void OnTweenPositionFinished(size_t place);
    bool IsAnybodyWalking() const;
    void SetUserEmotion(size_t index);
    void CutSceneExit();

    std::shared_ptr<CDQuestInfo> mQuestInfo;
    std::vector<Row<DBC_QuestCutSceneTable>> scenes;
    size_t CurSceneIndex = 0;  // despite its name, the index of the next scene
};
