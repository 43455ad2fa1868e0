/*
 * Links a list of toggles to slot indexes in both directions: Watch reports the player's choice,
 * and Show displays a choice made by code.
 */
#include "game/dress/perfume/PerfumeToggles.h"

#include "engine/ui/Toggle.h"

void PerfumeToggles::Watch(const List<Ref<Toggle>>& toggles, Callback<int32_t> onChosen) {
    for (int32_t index = 0; const Ref<Toggle>& toggle : toggles) {
        if (toggle)
            toggle->onChange.Add([toggle, index, onChosen] {
                // Moving from toggle 0 to 2 changes both, but only 2 is reported.
                if (toggle->GetValue()) onChosen(index);
            });
        ++index;
    }
}

void PerfumeToggles::Show(const List<Ref<Toggle>>& toggles, int32_t index) {
    for (size_t i = 0; i < toggles.size(); ++i)
        if (toggles[i]) toggles[i]->Set(int32_t(i) == index, false);
}
