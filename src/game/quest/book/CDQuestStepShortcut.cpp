/*
 * Registers the observed properties of the step shortcut window's context: its texts, its progress
 * and the flags that choose its buttons.
 */
#include "game/quest/book/CDQuestStepShortcut.h"

DESCRIBE(CDQuestStepShortcut, Context, OBSERVED(QuestTitle), OBSERVED(StepDesc), OBSERVED(ProgressValue),
         OBSERVED(ComplateValue), OBSERVED(IsToInven), OBSERVED(ToInvenParent), OBSERVED(IsToFarming),
         OBSERVED(IsToCrafting), OBSERVED(IsToShop), OBSERVED(IsToNpcShop), OBSERVED(IsToMarket),
         OBSERVED(IsToRequestBoard), OBSERVED(IsToField), OBSERVED(IsToDressroom), OBSERVED(IsFarmStart),
         OBSERVED(IsToLuckyBox))
