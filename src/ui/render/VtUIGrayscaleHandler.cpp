/*
 * Passes button and animation calls on to Change, which switches sprites through
 * VtUtil::SetGrayScale. The On and Off functions hand over a fixed state, the Toggle functions an
 * empty one.
 */
#include "ui/render/VtUIGrayscaleHandler.h"

#include "engine/asset/Messages.h"
#include "ui/render/VtUtilAtlas.h"

DESCRIBE(VtUIGrayscaleHandler, Component, FIELD(WaitSeconds))
DESCRIBE(VtUISetNonAtlasName, Component, FIELD(m_nonAtlasName))
HANDLERS(VtUIGrayscaleHandler, HANDLER(Self_GrayScale_On), HANDLER(Self_GrayScale_Off), HANDLER(Self_GrayScale_Toggle),
         HANDLER(All_GrayScale_On), HANDLER(All_GrayScale_Off), HANDLER(All_GrayScale_Toggle))

void VtUIGrayscaleHandler::Self_GrayScale_On() { Change(true, false); }
void VtUIGrayscaleHandler::Self_GrayScale_Off() { Change(false, false); }
void VtUIGrayscaleHandler::Self_GrayScale_Toggle() { Change({}, false); }
void VtUIGrayscaleHandler::All_GrayScale_On() { Change(true, true); }
void VtUIGrayscaleHandler::All_GrayScale_Off() { Change(false, true); }
void VtUIGrayscaleHandler::All_GrayScale_Toggle() { Change({}, true); }

// After the delay, makes the sprites gray or coloured. If `gray` is empty, toggles them.
void VtUIGrayscaleHandler::Change(std::optional<bool> gray, bool all) {
    // The state of this node's sprite is read when the lambda runs, so a delayed toggle reverses
    // what is shown after the wait, not at the call. Without a sprite on this node, a toggle
    // always means gray.
    const auto change = [this, gray, all] {
        VtUtil::SetGrayScale(&GetNode(), gray.value_or(!VtUtil::IsGrayScale(&GetNode())), all);
    };
    if (WaitSeconds > 0)
        CallLater(WaitSeconds, change);
    else
        change();
}
