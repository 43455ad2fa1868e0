// The window of a seasonal expedition. It shows the season and the player's part in it, lets the player choose a crew,
// and shows which treasure boxes the crew may bring back. The windows of the ship and the hot-air balloon derive from
// this one.
#pragma once

#include "game/pet/expedition/CDExpedition.h"
#include "ui/window/VtUIWindow.h"

class Label;
class ProgressBar;
class Sprite;
class VtUIExploreRewardSlot;
class VtUIItemIcon;
class VtUILayoutDrawItem;
class VtUILayoutItem;
class VtUILayoutScrollView;
class VtUIMessageBox;
enum class eVtLayoutEvent : int32_t;
enum class Ref_MessageBox : int32_t;

class VtUIWindowExpeditionMain : public VtUIWindow {
    CLASS_TYPE(VtUIWindowExpeditionMain)

public:
    // Each of these refreshes a part of the window.
    void ShowSeason();                     // the season's name, dates and treasure boxes
    void UpdateMyInfo();                   // the player's expeditions and points, and everybody's progress
    virtual void UpdateExpeditionState();  // all that depends on the expedition's state
    void CalculateExplorePoint();          // the crew's points, and the chance for each treasure box

    void OpenReward(DisplayStateRewardType reward);

    void OnButton_Start();
    void OnButton_Exploring();
    void OnButton_Complete();
    // These show what is in a treasure box.
    void ShowBox(size_t level);
    void OnButton_Lv1() { ShowBox(0); }
    void OnButton_Lv2() { ShowBox(1); }
    void OnButton_Lv3() { ShowBox(2); }
    void OnButton_Lv4() { ShowBox(3); }
    void OnButton_Lv5() { ShowBox(4); }

    void OnAwakeUI() override;
    void OnUpdateUI() override;
    void OnHideAfter() override;

    // Set by the layout.
    Ref<Label> m_exploreAreaName, m_npcDesc, m_explorePeriod;
    Ref<Sprite> m_guide;
    Ref<Label> m_exploreCount, m_explorePoint;
    Ref<Label> m_explorePercent;
    Ref<ProgressBar> m_developProgressBar;
    Ref<Label> m_acquirePoint;
    List<Ref<VtUIExploreRewardSlot>> m_exploreRewardSlots;
    List<Ref<Label>> m_exploreRewardLabel;
    List<Ref<VtUIItemIcon>> m_boxIcons;
    Ref<Node> m_btnExploreFree, m_btnExploreCash, m_btnExploring, m_btnExplorComplete;
    Ref<Label> m_freeCount, m_cashPrice, m_exploringTime;
    Ref<Node> m_exploring, m_exploreComplete, m_seasonOff;  // shown instead of the list
    Ref<VtUILayoutScrollView> m_exploreScrollView;          // lists who can go
    Ref<Node> m_nobody;                                     // shown over an empty list
    Ref<Node> m_btnNobody;                                  // shown instead of the button that starts a trip

protected:
    struct SeasonWords {
        Text name, words;
        int32_t guideNpcId = 0;
    };
    struct Rating {
        int64_t captain = 0;  // 0 for none
        int64_t points = 0;
    };

    virtual CDExpedition& Expedition() const = 0;
    virtual SeasonWords GetSeasonWords() const = 0;
    virtual Rating RateCrew() const = 0;
    // Whether somebody can join the crew. If not, a message says why.
    virtual bool CanJoin(int64_t member) const { return true; }
    virtual Ref_MessageBox FullCrewMessage() const = 0;
    // Whether the crew is large enough to go. If not, the departure button is grey, and a tap on it shows the reason.
    virtual bool IsCrewComplete() const { return !crew.empty(); }
    // If the crew can go, calls `onReady`, perhaps after a question to the player. If not, shows a message.
    virtual void CheckCrew(Callback<> onReady) = 0;
    virtual void SendExpedition() = 0;
    virtual void UpdateMarks() {}  // refreshes the marks on chosen members
    virtual void AskForSeason();

    bool IsInCrew(int64_t member) const { return std::ranges::count(crew, member) > 0; }
    // Adds or removes a member. Returns whether the member is in the crew afterwards.
    bool ToggleMember(int64_t member);
    void SetCrew(std::vector<int64_t> members) { crew = std::move(members); }
    Rating GetRating() const;

    std::vector<int64_t> crew;   // in the order in which they were chosen
    bool isNobodyThere = false;  // there is nobody who could join

private:
    virtual void OnTapped(VtUILayoutDrawItem& cell) = 0;
    eExploreState GetState() const;
    int64_t GetSeasonLeft() const;  // in milliseconds
    void OnLayoutEvent(eVtLayoutEvent event, VtUILayoutItem* item, VtUILayoutDrawItem* cell);
    void Ask(Ref_MessageBox question, int32_t price, Callback<> onPaid);
    void CloseOldQuestion();

    std::vector<int32_t> m_getRewardItemIds;  // the item ids of the boxes that a crew may bring back
    Ref<VtUIMessageBox> m_messageBox;         // the last question; closed when the state changes
    Ref_MessageBox question{};
    eExploreState askedIn = eExploreState::Max;
    int64_t ratedSecond = 0;  // seconds left in the season when OnUpdateUI last updated the points
    bool isSeasonOn = false;
    bool hasAskedForNext = false;  // the time for taking rewards is over, so the next season was requested
};
