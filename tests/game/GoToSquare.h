// The steps from home to the square: Play(GoToSquare).
#pragma once

inline constexpr const char* GoToSquare = R"(
    tap Room_Hud_Menu/Menu
    tap Room_Hud_Menu/Square
    until Square_Hud_Group_RT
)";
