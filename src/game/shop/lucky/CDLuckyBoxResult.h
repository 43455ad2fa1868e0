// The values that the result window of a lucky box shows in addition to the prizes.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

class VtLuckyBoxData;

class CDLuckyBoxResult final : public Context, public SharedContext<CDLuckyBoxResult> {
    CLASS_TYPE(CDLuckyBoxResult)

public:
    void UpdateLuckyBoxResult(const VtLuckyBoxData& box, bool useTen);

    OBSERVABLE(std::string, TitleName, "")
    OBSERVABLE(int32_t, OpenItemCount, 0)
    OBSERVABLE(bool, LBButtonEnable, false)
    OBSERVABLE(bool, IsBtnShare, false)
    OBSERVABLE(bool, IsGetMPoint, false)     // the draw has earned mileage points
    OBSERVABLE(bool, IsChangeMPoint, false)  // the player has exchanged mileage points for the prize
    OBSERVABLE(std::string, MPointValue, "")
};
