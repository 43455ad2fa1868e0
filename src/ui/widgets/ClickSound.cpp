#include "ui/widgets/ClickSound.h"

#include <algorithm>

#include "ui/tween/VtUITweenAnimData.h"

namespace {

// Whether a sound only tells that a button was pressed. Others, such as "buy", tell what the click has done.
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
