// The achievements of a local player.
#pragma once

struct VtDBUser;

namespace LocalDB {

// Opens what is open to a new player.
void InitAchievements(VtDBUser& user);

}  // namespace LocalDB
