// The data for a quest's cut scene: three speech boxes, and the emotions with which the avatar can answer.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class CDQuestCutSceneNpc final : public Context {
    CLASS_TYPE(CDQuestCutSceneNpc)

public:
    OBSERVABLE(Text, Name, "")
    OBSERVABLE(Text, Dialogue, "")
    OBSERVABLE(bool, IsVisible, false)
};

class CDQuestCutScene final : public Context, public SharedContext<CDQuestCutScene> {
    CLASS_TYPE(CDQuestCutScene)

public:
    // Hides the speech boxes and the emotions.
    void Init();
    // These return null if `place` is out of range.
    CDQuestCutSceneNpc* Npc(int32_t place) const;  // a speech box; the places are 0 to 2
    Observable<Text>* Emotion(size_t place);       // an emotion's icon; the places are 0 to 5

    OBSERVABLE(bool, IsShowMyAvata, true)
    // The icons of the emotions' buttons. A button without an icon is hidden.
    OBSERVABLE(Text, Emotion0, "")
    OBSERVABLE(Text, Emotion1, "")
    OBSERVABLE(Text, Emotion2, "")
    OBSERVABLE(Text, Emotion3, "")
    OBSERVABLE(Text, Emotion4, "")
    OBSERVABLE(Text, Emotion5, "")

    std::shared_ptr<CDQuestCutSceneNpc> Npc0 = std::make_shared<CDQuestCutSceneNpc>(),
                                        Npc1 = std::make_shared<CDQuestCutSceneNpc>(),
                                        Npc2 = std::make_shared<CDQuestCutSceneNpc>();
};
