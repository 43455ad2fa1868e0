#include "game/shop/CDWelcomeEventPromotion.h"

DESCRIBE_EMPTY(CDWelcomeEventPromotion, Context)
