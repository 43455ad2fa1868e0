// A notice under the top bar's perfume slots. It says that a perfume has run out. PerfumeNoticeCtrl shows the notice.
#pragma once

#include "engine/ui/Binding.h"
#include "game/player/SharedContext.h"

class VtUITweenAnimPlayer;

// The perfume that is named in the notice on the screen.
class CDPerfumeNoticeData final : public Context, public SharedContext<CDPerfumeNoticeData> {
    CLASS_TYPE(CDPerfumeNoticeData)

public:
    OBSERVABLE(Text, ItemName, "")
    OBSERVABLE(Text, ItemIconId, "")
};

class VtUIPerfumeNotice final : public ContextHolder {
    CLASS_TYPE(VtUIPerfumeNotice)

public:
    void ShowUI(int32_t itemId, int32_t slotIndex);
    void CloseUI();
    // How long the notice's two animations take, in seconds.
    float ShowDuration() const;
    float CloseDuration() const;

    List<Ref<Node>> Tails;  // one for each slot that the notice can point at
    Ref<VtUITweenAnimPlayer> TweenPlayer;
};
