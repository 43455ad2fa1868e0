/*
 * Gives access by number to the separate properties of a cut scene, so that a caller can pick a
 * speech box or an icon by its place.
 */
#include "game/quest/book/CDQuestCutScene.h"

DESCRIBE(CDQuestCutSceneNpc, Context, OBSERVED(Name), OBSERVED(Dialogue), OBSERVED(IsVisible))
DESCRIBE(CDQuestCutScene, Context, OBSERVED(IsShowMyAvata), OBSERVED(Emotion0), OBSERVED(Emotion1), OBSERVED(Emotion2),
         OBSERVED(Emotion3), OBSERVED(Emotion4), OBSERVED(Emotion5), FIELD(Npc0), FIELD(Npc1), FIELD(Npc2))

void CDQuestCutScene::Init() {
    // Emotion returns null for place 6, which ends the loop after places 0 to 5.
    for (size_t i = 0; Observable<Text>* icon = Emotion(i); ++i) icon->Set("");
    for (const auto& npc : {Npc0, Npc1, Npc2}) npc->SetIsVisible(false);
}

CDQuestCutSceneNpc* CDQuestCutScene::Npc(int32_t place) const {
    return place == 0 ? Npc0.get() : place == 1 ? Npc1.get() : place == 2 ? Npc2.get() : nullptr;
}

Observable<Text>* CDQuestCutScene::Emotion(size_t place) {
    // The order of this array defines the places, and its size sets the limit for Init's loop.
    Observable<Text>* const icons[] = {&Emotion0Property, &Emotion1Property, &Emotion2Property,
                                       &Emotion3Property, &Emotion4Property, &Emotion5Property};
    return place < std::size(icons) ? icons[place] : nullptr;
}
