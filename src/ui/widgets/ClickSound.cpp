#include "ui/widgets/ClickSound.h"

#include <algorithm>

#include "ui/tween/VtUITweenAnimData.h"

namespace {

// Whether a sound only tells that a button was pressed, and not the result of the click, as "buy" does.
bool TellsOnlyThePress(const std::string& name) {
    static constexpr std::string_view PRESSES[] = {"", "None", "Default", "confirm", "cancel"};
    return name.starts_with("Btn_") || std::ranges::find(PRESSES, name) != std::end(PRESSES);
}

}  // namespace

void ClickSound::Play() const { VtUITweenAnimData::PlaySound(name); }

void ClickSound::SayPaid() {
    if (running) running->name = "buy";
}

void ClickSound::SayNothingDone() {
    if (running && !TellsOnlyThePress(running->name)) running->name = "Default";
}
