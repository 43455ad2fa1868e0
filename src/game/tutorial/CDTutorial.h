// How far the player has come in the tutorials.
#pragma once

#include "engine/bind/Context.h"

struct UserInfo;
struct UserTutorial;
struct VtDBTutorial;

class CDTutorial final : public Context {
    CLASS_TYPE(CDTutorial)

public:
    void SetByNimbo(const UserInfo& userInfo);
    void SetByDB(const VtDBTutorial& record);

    void SetByNimbo(const List<UserTutorial>& userTutorials);
    bool isTutorialComplete_MainRoom() const;
    bool isCompletedAllTutorial() const;
};
