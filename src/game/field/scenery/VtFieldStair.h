// A flight of steps in a field's template. Characters on it are drawn in front of the steps and behind the rail.
#pragma once

#include "game/field/scenery/VtFieldStaticObject.h"

class VtObjectChar;

class VtFieldStair final : public VtFieldStaticObject {
    CLASS_TYPE(VtFieldStair)

public:
    // Whether `other` is a character who stands wholly on the stair.
    bool IsOverTileCoord(const VtFieldDepthChecker& other) const override;
    // Characters call these as they step on and off.
    void RegisterObjectChar(VtObjectChar& character);
    void UnRegisterObjectChar(const VtObjectChar& character);
    // Shows another sprite of the same collection.
    void ChangeSkin(const std::string& spriteName);

    eVtPlaceOption PlaceOption() const override { return eVtPlaceOption::None; }
    void SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth) override;
    void SetSpriteZPos(const std::string& sortinglayerName, int32_t depth, glm::vec3& zPos) override;

    std::vector<Ref<VtObjectChar>> OnOverCharList;

private:
    void OnCreated() override;

    template <class Part, class Characters>
    void InDrawingOrder(Part part, Characters characters);
};
