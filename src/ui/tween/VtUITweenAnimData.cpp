/*
 * Plays the sounds named by animation records, and checks a button's five records for colour
 * changes so that a caller can tell whether the set affects colour at all.
 */
#include "ui/tween/VtUITweenAnimData.h"

#include "core/Hooks.h"
#include "engine/asset/Fields.h"

DESCRIBE(VtUITweenAnimData, VtUITweenTransformData, FIELD(UseData), FIELD(DrawOption), FIELD(SoundTypeName))
DESCRIBE(VtUITweenButtonData, void, FIELD(TweenName), FIELD(normalData), FIELD(hoverData), FIELD(pressedData),
         FIELD(disableData), FIELD(clickData))
DESCRIBE(VtUITweenWidgetData, void, FIELD(TweenName), FIELD(showData), FIELD(showActionData), FIELD(hideData),
         FIELD(hideActionData))
DESCRIBE(VtUITweenSelfData, void, FIELD(TweenName), FIELD(enableData), FIELD(disableData), FIELD(loopData))

void VtUITweenAnimData::PlaySound(const std::string& soundTypeName) {
    // An empty name and "None" both mean silence and don't reach the hook.
    if (!soundTypeName.empty() && soundTypeName != "None") Hooks::playSound(soundTypeName);
}

bool VtUITweenButtonData::IsTweenColor() const {
    // A record with UseData off doesn't count, whatever its calculateType says.
    for (const VtUITweenAnimData* record : {&normalData, &hoverData, &pressedData, &disableData, &clickData})
        if (record->UseData && Animates(record->calculateType, eCalculateType::Color)) return true;
    return false;
}
