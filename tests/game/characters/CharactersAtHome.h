// The fixture for characters on the field: a new player's home with Mira's tea table in the yard, and no visitors
// unless a test calls them.
#pragma once

#include "engine/ui/Label.h"
#include "game/characters/VtNPCAICtrl.h"
#include "game/characters/VtNPCManager.h"
#include "game/field/HomeTest.h"
#include "game/field/skeletons/VtSkelAnimControl.h"
#include "ui/window/VtUIWindowBalloonDialog.h"

class CharactersAtHome : public HomeTest {
protected:
    using eStatus = VtFieldDepthTrigger::eStatus;
    static constexpr int32_t Mira = 3, Otto = 4, Robin = 8;
    static constexpr int32_t TeaTable = 4321, AppleTree = 2101;

    void SetUp() override {
        Put(TeaTable, {23, 21});
        Start();
        NPCs().StopAutoSpwan = true;
        Until([] { return NPCs().GetAIDataGroup(1000); });
    }

    static VtNPCManager& NPCs() { return *VtNPCManager::Get(); }
    static VtPlacementObject& Placed(int32_t itemId) { return *Objects().GetFurnituresByItemId(itemId).at(0); }
    static TileCoord TileOf(const VtObjectHandler& handler) { return handler.mCharObject->MyCoord(); }
    static std::string AnimationOf(const VtObjectHandler& handler) {
        return handler.SkelAnimControl()->CurrentAniStateName();
    }
    // Returns the text in the character's speech balloon, or an empty text if the balloon is hidden.
    static std::string SpeechOf(const VtObjectHandler& handler) {
        using enum VtUIWindowBalloonDialog::eDialogStatus;
        const VtUIWindowBalloonDialog* balloon = handler.BalloonDialog.Get();
        const bool isShown =
            balloon && (balloon->CurrentDialogStatus() == ShowAction || balloon->CurrentDialogStatus() == Show);
        return isShown ? balloon->Label_Dialog->GetText() : "";
    }
    // Counts all spawned NPCs, even if VtNPCManager doesn't list them.
    static int CountNPCs() {
        return int(std::ranges::count_if(VtObjectHandler::GetHandlers(VtObjectHandler::eDisplay::Npc),
                                         [](const auto& handler) { return handler && handler->mCharObject; }));
    }
};
