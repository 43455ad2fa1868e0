// How far the player has come in the tutorials.
#pragma once

#include "engine/bind/Context.h"

struct UserInfo;
struct VtDBTutorial;

class CDTutorial final : public Context {
    CLASS_TYPE(CDTutorial)

public:
    void SetByNimbo(const UserInfo& userInfo);
    void SetByDB(const VtDBTutorial& record);
};
