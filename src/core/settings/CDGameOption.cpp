/*
 * Registers the names and numbers of ALLOW_GIFT and the members of CDGameOption, in the order of
 * their declaration. Members declared with OBSERVABLE are listed with OBSERVED.
 */
#include "core/settings/CDGameOption.h"

ENUM_VALUES(ALLOW_GIFT, {"Allow_All", 0}, {"Allow_Friend", 1}, {"Deny", 2})
DESCRIBE(CDGameOption, Context, FIELD(LastUserID), FIELD(IsLastServerNetwork), FIELD(NPC_Visit_Time),
         FIELD(SavedNGWordURL), OBSERVED(Sound_BGM_ON), OBSERVED(Sound_FX_ON), OBSERVED(Push_Alarm_ON),
         OBSERVED(Push_Night_ON), OBSERVED(Title_Show), OBSERVED(High_Spec_ON), OBSERVED(Set_High_Texture),
         OBSERVED(Allow_Gift), OBSERVED(DownloadProfileImg_ON), OBSERVED(Field_Icon_ON), OBSERVED(AllowedMessage))
