/*
 * Copies the skin pointers into a new list, which shares the skins with the dictionary.
 */
#include "game/player/CDEnviroment.h"

DESCRIBE_EMPTY(CDEnviroment, Context)

std::vector<std::shared_ptr<CDSkinItem>> CDEnviroment::SkinItemList() const {
    std::vector<std::shared_ptr<CDSkinItem>> skins;
    for (const auto& [key, skin] : SkinItemDic) skins.push_back(skin);
    return skins;
}
