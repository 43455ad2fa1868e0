// Loads the price that players usually pay for an item. Include this header only in source files.
#pragma once

#include "data/text/VtString.h"
#include "engine/base/Format.h"
#include "game/player/Saturate.h"
#include "game/server/IsLive.h"
#include "generated/enums/eVtLock.h"
#include "generated/enums/Ref_CmdResult.h"
#include "generated/enums/Ref_MessageBox.h"
#include "net/PacketWait.h"
#include "net/VtNetwork.h"
#include "ui/common/MessageBoxAnswers.h"
#include "ui/window/VtUIMode.h"

// The price as the form shows it. 0 stands for an unknown price.
inline std::string GetRecentPriceText(int32_t price) { return price == 0 ? "-" : Format("{0:#,0}", price); }

// Asks the server for the price, and calls `show`. After a failure, a message offers to ask again.
template <class REQ, class Window>
Routine AskForRecentPrice(int32_t itemId, void (*show)(int32_t price), VtUIWindowOf<Window> form,
                          void (Window::*askAgain)()) {
    const PacketWait wait(eVtLock::CheckOnce);
    if (!IsLive()) co_return;
    REQ req;
    req.itemId = itemId;
    co_await VtNetwork::RequestNimbo(req, [=](Ref_CmdResult cmdResult, const typename REQ::Reply& res) {
        if (cmdResult == Ref_CmdResult::SUCCESS) {
            show(SaturateToInt32(std::max<int64_t>(res.popularPrice, 0)));
            return eCommonResponse::PassThrough;
        }
        if (Window* window = form)
            VtString::MsgBox(Ref_MessageBox::Market_GetPrice_Fail,
                             OnOkYes(window, [window, askAgain] { (window->*askAgain)(); }));
        return eCommonResponse::NextExecute;
    });
}
