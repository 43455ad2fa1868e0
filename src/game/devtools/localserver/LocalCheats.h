// The cheat commands of the developer mode: words with dots between them.
//
//     gold.500  cash_f.100  heart.50         adds money
//     item.1001,1002.3,5  rmitem.1001.2      adds or takes items: their ids, and how many of each (1)
//     item.dye  itemver.12                   adds one of each dye, or of what came with a version
//     mitem.20                               adds 20 of each material
//     uitem.1  pitem.1  fitem.1              the same for things to use, plots and furniture
//     citem.1  eitem.1                       and for clothes and food
//     rmitemall  rmitemver.12  rmitem.1001   takes all of them
//     ulv.20  ulv.20.50                      sets the level, also with this much experience left to the next
//     uexp.100                               adds experience
//     quest.12  questclear                   opens a quest, or forgets all
//     zoneopenall  invenslot                 opens all zones; the largest bag
//     dayofweek.3                            the villagers' shop of a Wednesday
#pragma once

#include <string_view>

struct RES_CHEAT_COMMAND;
struct VtDBUser;

namespace VtNetFunction {

// Carries out a command. The reply names what that has changed; None for a command that can't be read.
void CheatCommand(VtDBUser& user, std::string_view command, bool ignoreMaxCheck, RES_CHEAT_COMMAND& response);

}  // namespace VtNetFunction
