/*
 * Turns a tutorial's JSON text into step objects and back. The text is nested: each list entry
 * carries the step's fields as a JSON string of its own, which ReadStep parses after it has made
 * an object of the named class. Load fills TutorialStepDic, the lookups read it, and Save rebuilds
 * the text from it.
 */
#include "game/tutorial/VtTutorialData.h"

#include "core/tasks/VtTaskGroupManager.h"
#include "engine/base/JsonMapper.h"
#include "engine/base/Log.h"
#include "game/tutorial/steps/VtTask_TutorialStep.h"

DESCRIBE(VtTutorialData, Component, FIELD(tutorialID), FIELD(tutorialJsonString))
DESCRIBE(TutorialJsonData, void, FIELD(classtype), FIELD(JsonString))

namespace {

std::shared_ptr<VtTask_TutorialStep> ReadStep(const TutorialJsonData& entry) {
    const auto& kinds = VtTaskUtils::TutorialTaskClassNameDic();
    const auto kind = kinds.find(entry.classtype);
    if (kind == kinds.end()) return nullptr;
    const Type& type = *kind->second.TaskType;
    void* made = ::operator new(type.size);
    type.construct(made);
    void* base = made;
    // Adjusts the address at each base class on the way up, because a base part may lie elsewhere
    // in the object. Each class in the dictionary must derive from VtTask_TutorialStep, since the
    // loop ends only there.
    for (const Type* at = &type; at != &VtTask_TutorialStep::type; at = at->base) base = at->toBase(base);
    // The pointer owns the step before its JSON is read, so a failed parse also destroys the step.
    std::shared_ptr<VtTask_TutorialStep> step(static_cast<VtTask_TutorialStep*>(base));
    return JsonMapper::ToObject(type, made, entry.JsonString) ? step : nullptr;
}

}  // namespace

void VtTutorialData::Load() {
    TutorialStepDic.clear();
    if (tutorialJsonString.empty()) return;
    const auto entries = JsonMapper::ToObject<List<TutorialJsonData>>(tutorialJsonString);
    // The steps were cleared above, so unreadable text leaves the tutorial without steps.
    if (!entries) return;
    for (const TutorialJsonData& entry : *entries) {
        const std::shared_ptr<VtTask_TutorialStep> step = ReadStep(entry);
        if (!step) continue;
        if (!step->NeedSave) step->SavePointId = 0;
        TutorialStepDic.emplace(step->TutorialStepId, step);
    }
}

void VtTutorialData::Save() {
    auto entries = List<TutorialJsonData>::Empty();
    for (auto& [id, step] : TutorialStepDic) {
        if (!step->NeedSave) step->SavePointId = 0;
        // The mapper needs the address of the whole object to go with GetType(). The cast to void
        // yields it, while step.get() may point to a base part.
        entries.push_back(
            {step->TutorialType, JsonMapper::ToJson(step->GetType(), dynamic_cast<const void*>(step.get()))});
    }
    tutorialJsonString = JsonMapper::ToJson(entries);
}

bool VtTutorialData::IsUsedSavePoint(int32_t savePointId, int32_t stepId) const {
    return std::ranges::any_of(TutorialStepDic, [=](const auto& entry) {
        return entry.first != stepId && entry.second->NeedSave && entry.second->SavePointId == savePointId;
    });
}

std::shared_ptr<VtTask_TutorialStep> VtTutorialData::GetStep(int32_t stepId) const {
    const auto found = TutorialStepDic.find(stepId);
    return found == TutorialStepDic.end() ? nullptr : found->second;
}
