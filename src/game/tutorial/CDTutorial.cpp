#include "game/tutorial/CDTutorial.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CDTutorial, Context)

void CDTutorial::SetByNimbo(const UserInfo& userInfo) { NotBuilt(); }

void CDTutorial::SetByDB(const VtDBTutorial& record) { NotBuilt(); }

void CDTutorial::SetByNimbo(const List<UserTutorial>& userTutorials) { NotBuilt(); }

bool CDTutorial::isTutorialComplete_MainRoom() const { return NotBuilt(true); }

bool CDTutorial::isCompletedAllTutorial() const { return NotBuilt(true); }
