/*
 * Fills a zone's balloon with its name and icons and switches it between selected and normal.
 * Prepare looks up the name and passes it to SetData, which stores the zone and draws it. A tap
 * goes through OnClick_EditBallon to SetState, which updates isSelect, the balloon's look and the
 * colour of the zone's items in the edit window.
 */
#include "game/field/balloons/VtUIZoneEditFieldBalloon.h"

#include "engine/asset/Fields.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "game/edit/zones/FocusZone.h"
#include "game/edit/zones/VtUIWindowZoneEdit.h"
#include "generated/data/DBC_ZoneIconType.h"
#include "generated/data/DBC_ZoneList.h"
#include "generated/enums/eVtUISubState.h"
#include "ui/render/VtUIAtlasManager.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIMode.h"

DESCRIBE(VtUIZoneEditFieldBalloon, VtUIFieldBalloon, FIELD(Icon_On), FIELD(Icon_Off), FIELD(Label_ZoneName),
         FIELD(Substate))
HANDLERS(VtUIZoneEditFieldBalloon, HANDLER(OnClick_EditBallon))

void VtUIZoneEditFieldBalloon::Prepare(Ref_BalloonIconType kind, int64_t key) {
    const Row<DBC_ZoneList> zone = DBC_ZoneList::GetData(int32_t(key), false);
    SetData(int32_t(key), zone ? zone->GetName() : Text(), false);
}

void VtUIZoneEditFieldBalloon::SetData(int32_t zoneId, const std::string& name, bool isSelected) {
    if (!Substate) Substate = Get<VtUISubState>();
    ZoneId = zoneId;
    ZoneName = name;
    isSelect = isSelected;
    const Row<DBC_ZoneIconType> icon = DBC_ZoneIconType::GetData(zoneId, false);
    // Without an icon row, the id, name and flag are already stored, but the sprites, label and
    // substate keep their previous look.
    if (!icon) return;
    if (const VtUIAtlasManager* atlases = VtUIAtlasManager::Get()) {
        std::string on = icon->IconSpriteName;
        // The table holds only the "Off" name, so "Zone_Off" gives "Zone_On". A name without "Off"
        // gives both sprites the same image.
        for (size_t at = 0; (at = on.find("Off", at)) != std::string::npos;) on.replace(at, 3, "On");
        atlases->SetSpriteInfo(Icon_On.Get(), icon->AtlasType, on);
        atlases->SetSpriteInfo(Icon_Off.Get(), icon->AtlasType, icon->IconSpriteName);
    }
    VtUtil::SetLabelText(Label_ZoneName.Get(), name);
    ShowSelected(isSelected);
}

void VtUIZoneEditFieldBalloon::SetState(bool selected, bool resetOther) {
    if (VtUIWindowZoneEdit* window = VtUIMode::WindowZoneEdit(); window && resetOther) window->ResetBallonMode();
    // Must come before SetZoneColor, which reads isSelect instead of taking a parameter.
    isSelect = selected;
    ShowSelected(selected);
    SetZoneColor();
}

void VtUIZoneEditFieldBalloon::ShowSelected(bool selected) const {
    if (Substate)
        Substate->SetState(selected ? eVtUISubState::ViewField_Icon_Select : eVtUISubState::ViewField_Icon_Nomal);
}

void VtUIZoneEditFieldBalloon::SetZoneColor() const {
    if (VtUIWindowZoneEdit* window = VtUIMode::WindowZoneEdit()) window->SetSelectZoneItemsColor(isSelect);
}

void VtUIZoneEditFieldBalloon::OnClick_EditBallon() {
    VtUIWindowZoneEdit* window = VtUIMode::WindowZoneEdit();
    if (!Substate || !window) return;
    window->ResetBallonMode();
    const bool selected = !isSelect;
    if (selected) window->UpdateInventoryOnlyZoneItem(ZoneId, false, true);
    if (ZoneObject) SetFocusZone(*ZoneObject);
    // Passes false because ResetBallonMode has already run above.
    SetState(selected, false);
}
