/*
 * Turns a row of the tutorial table into a start condition: start type 0 puts the start value into
 * SceneName, any other type into UIWindowType, and the other name keeps its value.
 */
#include "game/tutorial/TutorialOpenCondition.h"

#include "generated/data/DBC_TutorialData.h"

DESCRIBE(TutorialOpenCondition, void, FIELD(BaseTutorialID), FIELD(isFriendTutorial), FIELD(openCondition),
         FIELD(SceneName), FIELD(UIWindowType), FIELD(StartTutorialId), FIELD(EndTutorialId))

void TutorialOpenCondition::SetByDB(const DBC_TutorialData& row) {
    BaseTutorialID = row.TutorialId;
    openCondition = row.TutorialStartType == 0 ? TOpenCondition::OPEN_SCENE : TOpenCondition::OPEN_UI;
    (row.TutorialStartType == 0 ? SceneName : UIWindowType) = row.TutorialStartValue;
}
