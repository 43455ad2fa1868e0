/*
 * Describes the settings component and its five fields to the engine.
 */
#include "game/devtools/localserver/VtTestServer.h"

DESCRIBE(VtTestServer, Component, FIELD(Url), FIELD(AddUrlLogin), FIELD(ReqLogin), FIELD(AddUrlCreateUser),
         FIELD(ReqCreateUser))
