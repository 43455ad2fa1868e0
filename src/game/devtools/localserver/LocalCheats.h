// The cheat commands of the developer mode: words with dots between them.
//
//     gold.500  cash_f.100  heart.50         adds money
//     item.1001,1002.3,5  rmitem.1001.2      adds or takes items: ids, then counts; later counts default to 1
//     item.dye  itemver.12                   adds one of each dye, or of each item that is new in a version
//     mitem.20                               adds 20 of each material
//     uitem.1  pitem.1  fitem.1              the same for things to use, plots and furniture
//     citem.1  eitem.1                       and for clothes and food
//     rmitemall  rmitemver.12  rmitem.1001   takes all items, all of a version, or all with an id
//     ulv.20  ulv.20.50                      sets the level, and the experience that is left until the next one
//     uexp.100                               adds experience
//     quest.12  questclear                   opens a quest, or removes all quests
//     zoneopenall  invenslot                 opens all zones; gives the largest bag
//     dayofweek.3                            from now on, the villagers' shop picks new goods as on a Wednesday
#pragma once

#include <string_view>

struct RES_CHEAT_COMMAND;
struct VtDBUser;

namespace VtNetFunction {

// Carries out a command, and sets response.cheatCommand to its kind. If the command can't be read, the kind is None.
void CheatCommand(VtDBUser& user, std::string_view command, bool ignoreMaxCheck, RES_CHEAT_COMMAND& response);

}  // namespace VtNetFunction
