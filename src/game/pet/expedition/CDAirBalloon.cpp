#include "game/pet/expedition/CDAirBalloon.h"

#include "game/field/objects/ObjectManager.h"
#include "game/hud/CDMainMenu.h"
#include "game/pet/expedition/VtUIWindowAirBalloonMain.h"
#include "game/pet/expedition/VtUIWindowExploreRanking.h"
#include "generated/enums/Ref_AnimationLists.h"
#include "ui/window/VtUIMode.h"

DESCRIBE_EMPTY(CDAirBalloon, CDExpedition)

using enum Ref_AnimationLists;

static constexpr double TakeOffSeconds = 30;  // no take-off animation if the trip has less time left than this

void CDAirBalloon::SetHabExpedition(const Box<UserHabExpedition>& record) {
    members = record ? record->memberList : List<int64_t>();
    TakeExpedition(record);
}

std::optional<float> CDAirBalloon::GetExploringRemainSeconds() const {
    return isExploring() ? std::optional(float(expeditionTimer.RealRemainSeconds())) : std::nullopt;
}

void CDAirBalloon::RefreshWindows() const {
    if (VtUIWindowAirBalloonMain* window = VtUIMode::WindowAirBalloonMain().IfShown()) window->UpdateExpeditionState();
    if (VtUIWindowExploreRankingPopup* ranking = VtUIMode::WindowExploreRankingPopup().IfShown())
        ranking->UpdateSeasonState();
}

void CDAirBalloon::SetMenuMark(bool isNew) const { CDMainMenu::Get()->SetIsNewAirBalloon(isNew); }

// Plays an animation of the balloon. In a friend's home, the balloon always looks empty.
void CDAirBalloon::PlayAirBalloonAnimation(Ref_AnimationLists animation) {
    const FieldType field = ObjectManager::GetCurFieldType();
    if (field == FieldType::Velmora || field == FieldType::FriendHome)
        PlayAnimation(field == FieldType::Velmora ? animation : hab_obj_stand01);
}

void CDAirBalloon::PlayEmptyAirBalloonIdle() { PlayAirBalloonAnimation(hab_obj_stand01); }
void CDAirBalloon::PlayFullAirBalloonIdle() { PlayAirBalloonAnimation(hab_obj_stand02); }
void CDAirBalloon::PlayAirBalloonStand() { PlayAirBalloonAnimation(hab_obj_start02); }
void CDAirBalloon::PlayAirBalloonGo() { PlayAirBalloonAnimation(hab_obj_end01); }
void CDAirBalloon::PlayAirBalloonExploring() { PlayAirBalloonAnimation(hab_obj_ing01); }

void CDAirBalloon::ShowOnField() {
    if (!IsHaveExpedition())
        PlayEmptyAirBalloonIdle();
    else if (isExploring())
        PlayAirBalloonExploring();
    else
        PlayFullAirBalloonIdle();
}

void CDAirBalloon::ShowSettingOut() {
    if (expeditionTimer.RealRemainSeconds() >= TakeOffSeconds)
        PlayAirBalloonGo();
    else
        ShowOnField();
}

void CDAirBalloon::ShowReturn() { PlayAirBalloonStand(); }

void CDAirBalloon::PlayAirBalloonTouch() {
    if (!isExploring()) PlayAirBalloonAnimation(IsHaveExpedition() ? hab_obj_idle02 : hab_obj_idle01);
}
