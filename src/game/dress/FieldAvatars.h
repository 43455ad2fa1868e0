// Shows or hides the player's avatar and the visitors on the field. They are hidden while the player changes clothes,
// uses dyes, crafts items or places goods.
#pragma once

void ShowFieldAvatars(bool isShown);
