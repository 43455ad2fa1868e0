// Registers the local server's rules. A rule is a function that answers one type of request. Each file of rules ends
// with an object that registers its rules:
//
//     VtCmdResult RoomSetName(const REQ_ROOM_SETNAME& req) {
//         std::optional<VtDBUser> user = VtNetFunction::GetUserInfo(req.userId, true);
//         if (!user) return VtCmdResult(Ref_CmdResult::DB_USER_FIND_FAILED);
//         ...
//         VtNetFunction::SaveUserInfo(*user, true);
//         return VtCmdResult(res);
//     }
//
//     const LocalRules rules{RoomSetName, RoomUpgrade};
//
// A request without a rule fails at once with UNDEFINED_REQUEST, and the log names it.
#pragma once

#include "net/VtCmdResult.h"
#include "net/VtNetwork.h"

class LocalRules {
public:
    template <class... REQ>
    explicit LocalRules(VtCmdResult (*... rules)(const REQ&)) {
        (All().push_back([rules](VtNetwork& network) { network.Register<REQ>(rules); }), ...);
    }

    // Registers all rules with the network, unless it has them already.
    static void Install(VtNetwork& network);

private:
    static std::vector<std::function<void(VtNetwork&)>>& All();
};
