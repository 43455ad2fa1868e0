// Says which photos a player has, and which photo is the main one. The contexts of both profile popups derive from this
// class.
#pragma once

#include "engine/bind/Context.h"

class CDProfilePhotos : public Context {
    CLASS_TYPE(CDProfilePhotos)

public:
    static constexpr int32_t PhotoCount = 5;

    OBSERVABLE(bool, IsProfileUrl, false)  // true if photo 1 exists and isn't the main photo
    OBSERVABLE(bool, IsProfile2Url, false)
    OBSERVABLE(bool, IsProfile3Url, false)
    OBSERVABLE(bool, IsProfile4Url, false)
    OBSERVABLE(bool, IsProfile5Url, false)
    OBSERVABLE(bool, IsMainProfileUrl, false)
    OBSERVABLE(bool, IsMainProfile2Url, false)
    OBSERVABLE(bool, IsMainProfile3Url, false)
    OBSERVABLE(bool, IsMainProfile4Url, false)
    OBSERVABLE(bool, IsMainProfile5Url, false)

protected:
    void SetPhoto(size_t index, bool isThere, bool isMain);
};
