// Settings of a web server that answers the developer mode's account requests, for developers who run such a server.
#pragma once

#include "engine/scene/Component.h"
#include "generated/net/localaccount.h"

class VtTestServer final : public Component {
    CLASS_TYPE(VtTestServer)

public:
    std::string Url = "http://127.0.0.1:8080/velmora/";
    std::string AddUrlLogin = "session/login", AddUrlCreateUser = "session/create";
    Req_Login ReqLogin;
    Req_CreateUser ReqCreateUser;
};
