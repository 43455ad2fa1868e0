/*
 * Describes the cheat console's context, which has no fields to register.
 */
#include "game/devtools/CDUICheatConsole.h"

DESCRIBE_EMPTY(CDUICheatConsole, Context)
