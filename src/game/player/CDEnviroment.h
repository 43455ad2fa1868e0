// A set of floor and wall skins.
#pragma once

#include "engine/bind/Context.h"

class CDSkinItem;

class CDEnviroment final : public Context {
    CLASS_TYPE(CDEnviroment)

public:
    std::vector<std::shared_ptr<CDSkinItem>> SkinItemList() const;

    Dict<int64_t, std::shared_ptr<CDSkinItem>> SkinItemDic;
};
