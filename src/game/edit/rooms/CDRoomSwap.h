// The context of VtUIWindowRoomSwap, in which the player can swap the furnishings of a room with those of the home.
// Call CheckRoomSwap first, since the other functions use its results.
#pragma once

#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"
#include "generated/enums/Type_AtlasType.h"

class CDField;
class CDRoomInfo;
class VtFieldActionCtrl;

class CDRoomSwap final : public Context, public SharedContext<CDRoomSwap> {
    CLASS_TYPE(CDRoomSwap)

public:
    enum class ResultType : int32_t {
        Success = 0,
        Error_Craft = 1,
        Error_Food = 2,
        Error_CrossFuniture = 3,
        Error_DecoPenalty = 4,
        Error_WorngPosition = 5,
        Unknown = 6,
        Error_DecoPoint = 7  // the home's decoration points would fall below 0
    };

    // Checks whether the room can be swapped. If so, fills in the values that the window shows.
    bool CheckRoomSwap(std::shared_ptr<CDRoomInfo> roominfo);
    bool IsSuccess() const { return m_Result == ResultType::Success; }
    // Tells the player why the swap is impossible. OK opens the edit mode for the object that prevents the swap.
    void ShowErrorMsgBox() const;
    // Asks the server to swap the room's furnishings with those of the home.
    void RoomSwap() const;
    // If the swap would take away the music box that is playing, returns the VtFieldActionCtrl that plays the box's
    // music. Otherwise returns null.
    VtFieldActionCtrl* GetActiveMusicBoxActionCtrl() const;

    // Returns the number with an up or down arrow, or an empty text for 0.
    static std::string ChangeValueText(int32_t n);
    // CalcDecoPenalty returns how crowded a home is if `nUse` of `nTotal` tiles are in use. CalcDecoPenaltyRate
    // converts this value into a percentage of the allowed limit.
    static float CalcDecoPenalty(int32_t nUse, int32_t nTotal);
    static float CalcDecoPenaltyRate(float decoPenalty);

    OBSERVABLE(Type_AtlasType, RoomIconAtlas, Type_AtlasType())
    OBSERVABLE(Text, RoomIconName, "")
    OBSERVABLE(Text, RoomName, "")
    OBSERVABLE(int32_t, RoomLevel, 0)
    OBSERVABLE(int32_t, PrevDecoPenalty, 0)
    OBSERVABLE(int32_t, NextDecoPenalty, 0)
    OBSERVABLE(int32_t, ChangeDecoPenalty, 0)
    OBSERVABLE(bool, IsChangedDecoPenalty, false)
    OBSERVABLE(Text, ChangeDecoPenaltyText, "")
    OBSERVABLE(int32_t, PrevDecoPoint, 0)
    OBSERVABLE(int32_t, NextDecoPoint, 0)
    OBSERVABLE(int32_t, ChangeDecoPoint, 0)
    OBSERVABLE(bool, IsChangedDecoPoint, false)
    OBSERVABLE(Text, ChangeDecoPointText, "")

    ResultType m_Result = ResultType::Unknown;
    int64_t m_ErrorObjectClientKey = 0;  // the object that prevents the swap, or else the music box that is playing
    bool isHaveActiveMusicBox = false;   // a music box is playing, and the swap would take it out of the home

private:
    ResultType CheckRoomSwap_FieldObjects();
    ResultType CheckRoomSwap_DecoPenalty();
    List<int64_t> GetLeavingKeys() const;
    void ShowValues();

    std::shared_ptr<CDRoomInfo> m_Roominfo;
    std::shared_ptr<CDField> m_VelmoraField;  // the home
    float m_PrevDecoPenalty = 0, m_NextDecoPenalty = 0;
    int32_t m_PrevDecoPoint = 0, m_NextDecoPoint = 0;
};
