// One tutorial. It is an object in the template "Prefabs/TutorialManager". The steps are a JSON list. Each entry
// has the class name of a step, and the step's fields.
#pragma once

#include <map>
#include <memory>

#include "engine/scene/Component.h"

class VtTask_TutorialStep;

struct TutorialJsonData {
    std::string classtype;
    std::string JsonString;
    RECORD_TYPE(TutorialJsonData)
};

class VtTutorialData final : public Component {
    CLASS_TYPE(VtTutorialData)

public:
    // Reads the steps. Skips entries of an unknown class. If several entries have the same step id, keeps only the
    // first.
    void Load();
    void Save();
    // Whether a step other than `stepId` has this save point.
    bool IsUsedSavePoint(int32_t savePointId, int32_t stepId) const;

    std::shared_ptr<VtTask_TutorialStep> GetStep(int32_t stepId) const;

    int32_t tutorialID = 0;  // a multiple of 100
    int32_t baseTutorialID = 0;
    std::string tutorialJsonString;
    std::map<int32_t, std::shared_ptr<VtTask_TutorialStep>> TutorialStepDic;
};
