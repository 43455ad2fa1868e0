// The player's avatar and the visitors on the field stay hidden behind the windows that dress or dye a character.
#pragma once

void ShowFieldAvatars(bool isShown);
