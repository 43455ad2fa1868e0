#include "game/dress/CDAvatarPreset.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(CDAvatarPreset, Context)

void CDAvatarPreset::ClearAvartDic() { NotBuilt(); }
