// The hot-air balloon's window. On one tab, the player chooses the party's pets. The other tab shows the season's
// rewards.
#pragma once

#include "game/pet/expedition/VtUIWindowExpeditionMain.h"

class CDPet;
class Toggle;

class VtUIWindowAirBalloonMain final : public VtUIWindowExpeditionMain {
    CLASS_TYPE(VtUIWindowAirBalloonMain)

public:
    // Refreshes everything, and chooses the given pets if they can go on an expedition. During an expedition, `party`
    // is ignored.
    void UpdateInfo(std::vector<int64_t> party = {});
    void UpdateExpeditionState() override;
    // Refreshes the season. Chosen pets stay chosen if they can still join an expedition.
    void UpdateSeason() { UpdateInfo(crew); }
    // Called when the player opens the pets' tab. If the rewards' tab was open before, reloads the season's data.
    void OnButton_ExpeditionParty();
    void OnButton_ExpeditionState() { isStateOpen = true; }  // called when the player opens the rewards' tab
    // Whether the pet with this unique id is in the party.
    bool IsContainsPet(int64_t petUid) const { return IsInCrew(petUid); }
    // Called when a pet has been fed or renamed.
    void UpdatePetInfo(const std::shared_ptr<CDPet>& pet);

    void OnShowAfter() override;
    void OnHideAfter() override;

    // Set by the layout.
    Ref<Toggle> m_expeditionParty;
    Ref<Node> m_noticeIcon;  // on the rewards' tab
    Ref<VtUILayoutScrollView> m_stateScrollView;

private:
    CDExpedition& Expedition() const override;
    SeasonWords GetSeasonWords() const override;
    Rating RateCrew() const override;
    Ref_MessageBox FullCrewMessage() const override;
    bool IsCrewComplete() const override;
    void CheckCrew(Callback<> onReady) override;
    void SendExpedition() override;
    void UpdateMarks() override;
    void OnTapped(VtUILayoutDrawItem& cell) override;
    void UpdateStarPetScrollView();

    bool isStateOpen = false;  // whether the rewards' tab is open
};
