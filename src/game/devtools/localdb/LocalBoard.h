// The request board of a local player.
#pragma once

struct VtDBUser;

namespace LocalDB {

// Makes the board when there is none or its day is over, and ends what has waited long enough. Friends' requests are
// only gathered again without isUpdateOnly. True when anything has changed.
bool CheckRequestItems(VtDBUser& user, bool isUpdateOnly);

}  // namespace LocalDB
