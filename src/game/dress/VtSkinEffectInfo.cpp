/*
 * Registers the fields of a skin effect record, including its UniqueKey.
 */
#include "game/dress/VtSkinEffectInfo.h"

DESCRIBE(VtSkinEffectInfo, void, FIELD(SkinName), FIELD(EffectTemplateName), FIELD(AttachType), FIELD(AttachTargetName),
         FIELD(UniqueKey))
