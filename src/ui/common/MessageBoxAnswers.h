// Makes callbacks for the questions that message boxes ask.
#pragma once

#include "data/text/VtString.h"
#include "generated/enums/Type_MessageBoxResult.h"

// Runs the action if the answer is OK or Yes.
template <class Action>
VtString::ReceiveFun OnOkYes(Action action) {
    return [action = std::move(action)](VtUIMessageBox*, Type_MessageBoxResult answer) {
        if (answer == Type_MessageBoxResult::OkYes) action();
    };
}

// Runs the action if the answer is OK or Yes and the owner still exists.
template <class Action>
VtString::ReceiveFun OnOkYes(Object* owner, Action action) {
    return {owner, OnOkYes(std::move(action))};
}
