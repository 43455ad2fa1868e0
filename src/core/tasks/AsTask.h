// Makes a task of a routine, for functions that take only tasks:
//
//     VtTask::AddTaskAtNext(AsTask(ShowResult()));
#pragma once

#include "core/tasks/VtTask.h"

inline VtTaskPtr AsTask(Routine routine, int amount = VtTask::SMALL_TASK_AMOUNT, int childAmount = 0) {
    return std::make_shared<VtTask_Enumerator>(std::move(routine), amount, childAmount);
}
