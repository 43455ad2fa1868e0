// The start condition of a base tutorial. A base tutorial is a series of several tutorials.
#pragma once

#include "engine/base/Type.h"
#include "generated/enums/TOpenCondition.h"

struct DBC_TutorialData;

struct TutorialOpenCondition {
    int32_t BaseTutorialID = 0;
    // If true, UIWindowType starts this tutorial only in a friend's home. If false, UIWindowType starts it only outside
    // friends' homes.
    bool isFriendTutorial = false;
    TOpenCondition openCondition = TOpenCondition::None;
    std::string SceneName;
    std::string UIWindowType;
    int32_t StartTutorialId = 0, EndTutorialId = 0;  // the first and the last tutorial of the series
    RECORD_TYPE(TutorialOpenCondition)

    // Sets BaseTutorialID and the start condition from a table row.
    void SetByDB(const DBC_TutorialData& row);
    bool Contains(int32_t tutorialId) const { return StartTutorialId <= tutorialId && tutorialId <= EndTutorialId; }
};
