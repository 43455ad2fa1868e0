/*
 * Collects a line for each event rate that differs from 1, as a rate of 1 changes nothing, and
 * then fills the labels from the first one on. Labels left over are hidden, which without an event
 * means all of them.
 */
#include "game/quest/board/VtUIWindowRequestEventTooltip.h"

#include "data/text/VtString.h"
#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "game/quest/board/CDRequest.h"
#include "generated/enums/Ref_GameString.h"
#include "ui/widgets/VtUtilUI.h"

DESCRIBE(VtUIWindowRequestEventTooltip, VtUIWindow, FIELD(LabelList))

void VtUIWindowRequestEventTooltip::OnShowBefore() {
    VtUIWindow::OnShowBefore();
    std::vector<Text> lines;
    const auto add = [&](Ref_GameString text, float rate, float value) {
        if (rate != 1) lines.push_back(VtString::Get(text, value));
    };
    if (const RequestBoardHotTime* event = CDRequest::Get()->GetRunningEvent()) {
        // The first two rates are shown as reductions: 0.75 gives (1 - 0.75) * 100 = 25. The
        // rewards below show the factor itself, such as 1.5.
        add(Ref_GameString::Request_Buff_Cooltime, event->coolTimeBuffRate, (1 - event->coolTimeBuffRate) * 100);
        add(Ref_GameString::Request_Buff_Cnt, event->requestCountBuffRate, (1 - event->requestCountBuffRate) * 100);
        add(Ref_GameString::Request_Buff_Gold, event->rewardGoldBuffRate, event->rewardGoldBuffRate);
        add(Ref_GameString::Request_Buff_EXP, event->rewardExpBuffRate, event->rewardExpBuffRate);
        add(Ref_GameString::Request_Buff_GFPoint, event->rewardNpcGfBuffRate, event->rewardNpcGfBuffRate);
    }
    for (size_t i = 0; i < LabelList.size(); ++i) {
        VtUtil::SetActive(LabelList[i].Get(), i < lines.size());
        if (i < lines.size()) VtUtil::SetLabelText(LabelList[i].Get(), lines[i]);
    }
}
