#include "game/hud/CDHudDisplay.h"

#include "game/hud/CDLevelInfo.h"
#include "game/items/CDInventory.h"
#include "game/NotBuilt.h"
#include "game/player/CDProfile.h"

DESCRIBE(CDHudValue, Context, OBSERVED(DisplayValue))
DESCRIBE(CDHudDisplay, Context, FIELD(Gold), FIELD(Cash), FIELD(Heart), FIELD(StarJewel), FIELD(LevelInfo),
         FIELD(InventoryGageInfo))

void CDHudValue::OnResultObjectIsZero() { NotBuilt(); }

bool CDHudValue::SetValue(int64_t value) {
    if (mStatus != eVtHudStatus::ForceUpdate) return false;
    SetDisplayValue(value);
    return true;
}

CDHudDisplay::CDHudDisplay(CDProfile& profile, CDLevelInfo& lvInfo, CDInventory& inventory)
    : OriginalProfile(profile), OriginalLevelInfo(lvInfo), OriginalInventory(inventory) {
    profile.SetHudDisplay(this);
    lvInfo.SetHudDisplay(this);
    inventory.SetHudDisplay(this);
    current = this;
}

void CDHudDisplay::UpdateForce() {
    if (!OriginalProfile || !OriginalLevelInfo || !OriginalInventory) return;
    Gold->SetValue(OriginalProfile->Gold());
    Cash->SetValue(OriginalProfile->Cash());
    Heart->SetValue(OriginalProfile->Heart());
    StarJewel->SetValue(OriginalProfile->StarJewel());
    LevelInfo->SetValue(OriginalLevelInfo->UserExp());
    InventoryGageInfo->SetValue(OriginalInventory->CurrentInventorySlotCount());
}

void CDHudDisplay::FrameStep() { NotBuilt(); }

void CDHudDisplay::SettingBegin(bool exp, bool gold, bool cash, bool heart, bool starjewel, bool item) { NotBuilt(); }

void CDHudDisplay::SettingEnd() { NotBuilt(); }
