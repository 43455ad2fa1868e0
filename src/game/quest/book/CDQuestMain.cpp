/*
 * Resets and fills the parts of a quest page that need more than a plain setter. DataInit prepares
 * the shared page for another quest by clearing the bonuses and the steps' icons, SetBuffs keeps
 * each bonus and its visibility in step, and GetQuestStep finds a step by its index.
 */
#include "game/quest/book/CDQuestMain.h"

DESCRIBE(CDQuestStep, Context, OBSERVED(IsVisible), OBSERVED(IconName), OBSERVED(IconSkinA), OBSERVED(IconSkinB),
         OBSERVED(SkinColorA), OBSERVED(SkinColorB), OBSERVED(NpcIconName), OBSERVED(AtlasType),
         OBSERVED(ProgressValue), OBSERVED(ComplateValue), OBSERVED(Desc), OBSERVED(IsPass), OBSERVED(PassPriceValue),
         OBSERVED(IsGoFindItem), OBSERVED(IsClear))
DESCRIBE(CDQuestMain, Context, OBSERVED(PrevQuestID), OBSERVED(NextQuestID), OBSERVED(QuestTitle), OBSERVED(NpcName),
         OBSERVED(NpcIconName), OBSERVED(QuestScript), OBSERVED(IsCutScene), OBSERVED(IsEnableComplate),
         OBSERVED(IsLimitTime), OBSERVED(RemainTime), OBSERVED(IsTypeMain), OBSERVED(RewBuffGold),
         OBSERVED(IsShowRewBuffGold), OBSERVED(RewBuffExp), OBSERVED(IsShowRewBuffExp), OBSERVED(RewDesc), FIELD(Step1),
         FIELD(Step2), FIELD(Step3))

void CDQuestStep::InitItemIcon() {
    for (Observable<Text>* icon : {&IconNameProperty, &IconSkinAProperty, &IconSkinBProperty, &NpcIconNameProperty})
        icon->Set("");
}

void CDQuestMain::DataInit() {
    SetBuffs(0, 0);
    for (const auto& step : {Step1, Step2, Step3}) step->InitItemIcon();
}

void CDQuestMain::SetBuffs(int32_t gold, int32_t exp) {
    // A negative bonus is stored as 0 and hidden: SetBuffs(-5, 20) gives a hidden gold bonus of 0
    // and a visible experience bonus of 20.
    SetRewBuffGold(std::max(gold, 0));
    SetIsShowRewBuffGold(gold > 0);
    SetRewBuffExp(std::max(exp, 0));
    SetIsShowRewBuffExp(exp > 0);
}

CDQuestStep* CDQuestMain::GetQuestStep(int32_t index) const {
    // The index starts at 0 but the names start at 1, so index 2 is Step3.
    return index == 0 ? Step1.get() : index == 1 ? Step2.get() : index == 2 ? Step3.get() : nullptr;
}
