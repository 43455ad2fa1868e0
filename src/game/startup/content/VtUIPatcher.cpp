/*
 * Touches the patcher on the window's first frame, then polls it on each frame of a running
 * download and writes the progress to whichever of the label and bars are set.
 */
#include "game/startup/content/VtUIPatcher.h"

#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "game/startup/content/VtPatcher.h"

DESCRIBE(VtUIPatcher, Component, FIELD(laPatchInfo), FIELD(laDownFileName), FIELD(CurProgress), FIELD(TotalProgress))

void VtUIPatcher::OnFirstFrame() { VtPatcher::Get(); }

void VtUIPatcher::OnFrame() {
    VtPatcher* patcher = VtPatcher::IsInstancing() ? VtPatcher::Get() : nullptr;
    if (!patcher || !patcher->IsDownLoading()) return;
    fTotalDownprogress = patcher->GetProgress();
    // The count includes the file in progress: with 3 of 8 files done it reads 4/8.
    if (laPatchInfo)
        laPatchInfo->SetText(Format("{0:F2}% ({1}/{2})", fTotalDownprogress * 100, patcher->downSuccessCount + 1,
                                    patcher->nDownNeedFileCount));
    if (CurProgress) CurProgress->SetValue(patcher->fCurDownprogress);
    if (TotalProgress) TotalProgress->SetValue(fTotalDownprogress);
}
