// Shows the download's progress in a loading window.
#pragma once

#include "engine/scene/Component.h"

class Label;
class ProgressBar;

class VtUIPatcher final : public Component {
    CLASS_TYPE(VtUIPatcher)

public:
    Ref<Label> laPatchInfo;  // "42.50% (4/8)"
    Ref<Label> laDownFileName;
    Ref<ProgressBar> CurProgress, TotalProgress;  // for the current file, and for the whole download
    float fTotalDownprogress = 0;

private:
    void OnFirstFrame() override;
    void OnFrame() override;
};
