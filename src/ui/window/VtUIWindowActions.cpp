// The part of VtUIWindow that animates the window's elements on showing and hiding, and sets their sub-states.
#include "ui/tween/VtUITweenAnimPlayer.h"
#include "ui/widgets/VtUISubState.h"
#include "ui/window/VtUIWindow.h"

// Plays the tweens and sets the sub-states that go with showing and hiding a window. The
// collecting functions fill the lists that the others work on: all tween players, those with
// widget tweens grouped by executeOrder, and the sub-state parts. PlayAction either jumps the
// players to the end or starts a routine that plays the groups, waits, and then calls ChangeState
// itself. Its return value tells the caller whether the next state change is already taken care
// of. The sub-state functions apply the requested names on showing, and can save and restore what
// the parts had.
void VtUIWindow::CollectTweenPlayers() {
    mTweenPlayers.clear();
    mTweenPlayerPiriorityDic.clear();
    for (VtUITweenAnimPlayer* player : GetNode().GetAllBelow<VtUITweenAnimPlayer>(true)) {
        mTweenPlayers.emplace_back(player);
        if (player->IsHaveWidgetTween()) mTweenPlayerPiriorityDic[player->executeOrder].emplace_back(player);
    }
}

void VtUIWindow::CollectSubStates() {
    const std::vector<VtUISubState*> found = GetNode().GetAllBelow<VtUISubState>(true);
    mSubStates.assign(found.begin(), found.end());
}

void VtUIWindow::OnTweenPlay(UIState uiState, bool immediate) {
    for (const Ref<VtUITweenAnimPlayer>& player : mTweenPlayers) {
        // An element can be destroyed after it was collected. Its reference is then null and stays
        // in the list.
        if (!player) continue;
        switch (uiState) {
            case UIState::ShowAction:
                player->Play_Window_ShowAction(immediate);
                break;
            case UIState::Show:
                player->Play_Window_Show(immediate);
                break;
            case UIState::HideAction:
                player->Play_Window_HideAction(immediate);
                break;
            case UIState::Hide:
                player->Play_Window_Hide(immediate);
                break;
            default:
                break;
        }
    }
}

bool VtUIWindow::PlayAction(UIState action, bool immediate) {
    // False leaves the change to the next state to the caller. The same holds after an immediate
    // jump, which needs no waiting.
    if (mTweenPlayers.empty()) return false;
    if (immediate) {
        OnTweenPlay(action, true);
        return false;
    }
    // Ends an earlier action's routine, which would otherwise still call ChangeState later and set
    // the wrong state.
    StopAll();
    const eUITweenOption inOrder = action == UIState::ShowAction ? eUITweenOption::UseExecuteOrder_ShowAction
                                                                 : eUITweenOption::UseExecuteOrder_HideAction;
    // Tests one bit for each direction. With the default TweenOption of 1, showing gives 1 & 1, so
    // the groups move in sequence, and hiding gives 1 & 2 = 0, so they move together.
    const bool isInOrder = int32_t(TweenOption) & int32_t(inOrder);
    const uint32_t mine = changes;
    const RoutineHandle started = Start(isInOrder ? _OnTweenPlayActionPriority(action) : _OnTweenPlayAction(action));
    // If Start has already changed the window's state, returns true, so that the caller doesn't change it again.
    if (changes != mine) return true;
    // Stored only if no state change happened inside Start. Such a change may have started an
    // action of its own, whose handle must not be overwritten.
    mAction = started;
    return started.IsRunning();
}

// The groups in the order in which they move, which is reversed for hiding.
std::vector<const VtUIWindow::Group*> VtUIWindow::GroupsInOrder(UIState uiState) const {
    // The pointers lead into the map, so they are valid until CollectTweenPlayers clears it. The
    // map sorts by executeOrder: orders 0, 5 and 10 show as 0, 5, 10 and hide as 10, 5, 0.
    std::vector<const Group*> groups;
    for (const auto& [order, group] : mTweenPlayerPiriorityDic) groups.push_back(&group);
    if (uiState == UIState::HideAction) std::reverse(groups.begin(), groups.end());
    return groups;
}

// Starts a group's animations for showing or hiding the window. Returns the longest duration.
float VtUIWindow::PlayGroup(const Group& group, UIState uiState) {
    float longest = 0;
    for (const Ref<VtUITweenAnimPlayer>& player : group) {
        if (!player) continue;
        if (uiState == UIState::ShowAction)
            player->Play_Window_ShowAction(false);
        else
            player->Play_Window_HideAction(false);
        // Checks again, because starting the animation can destroy the player.
        if (!player) continue;
        longest = std::max(longest, uiState == UIState::ShowAction ? player->WidgetShowActionTotalDuration()
                                                                   : player->WidgetHideActionTotalDuration());
    }
    return longest;
}

Routine VtUIWindow::_OnTweenPlayActionPriority(UIState uiState) {
    // A group starts when the longest animation of the previous group is over. A group without a
    // duration adds no wait, so the next one starts in the same frame. Groups of 0.2, 0 and 0.3
    // seconds take 0.5 seconds in all.
    for (const Group* group : GroupsInOrder(uiState))
        if (const float duration = PlayGroup(*group, uiState); duration > 0) co_await Seconds(duration);
    ChangeState(uiState == UIState::ShowAction ? UIState::Show : UIState::Hide);
}

Routine VtUIWindow::_OnTweenPlayAction(UIState uiState) {
    float longest = 0;
    // Starts all groups in the same frame and waits once, for the longest. Groups of 0.2 and 0.3
    // seconds take 0.3 seconds.
    for (const Group* group : GroupsInOrder(uiState)) longest = std::max(longest, PlayGroup(*group, uiState));
    if (longest > 0) co_await Seconds(longest);
    ChangeState(uiState == UIState::ShowAction ? UIState::Show : UIState::Hide);
}

// Adds up the longest duration of each group, whatever TweenOption says. The result is exact for
// groups in sequence and an upper limit for groups that move together.
float VtUIWindow::SumOfGroups(UIState uiState) const {
    float sum = 0;
    for (const auto& [order, group] : mTweenPlayerPiriorityDic) {
        float longest = 0;
        for (const Ref<VtUITweenAnimPlayer>& player : group)
            if (player)
                longest = std::max(longest, uiState == UIState::ShowAction ? player->WidgetShowActionTotalDuration()
                                                                           : player->WidgetHideActionTotalDuration());
        sum += longest;
    }
    return sum;
}
float VtUIWindow::WidgetShowActionTotalDuration() const { return SumOfGroups(UIState::ShowAction); }
float VtUIWindow::WidgetHideActionTotalDuration() const { return SumOfGroups(UIState::HideAction); }

// Each VtUISubState takes the state that the caller requested, else the UI mode's state, else "Window_Show".

void VtUIWindow::SettingSubState_WindowShow(bool instant) {
    // Without parts, the requested names are kept for a later call.
    if (mSubStates.empty()) return;
    // Clears the requested names first, because SetState calls listeners that may request the next names.
    const std::string requested = std::exchange(mCustomSubStateName, {});
    const std::string requestedByMode = std::exchange(mCustomSubStateNameByUIMode, {});
    bool isKnown = false, isKnownByMode = false;
    // A listener may destroy the window. This reference then becomes null, and neither the loop
    // nor the code after it may touch a member.
    const Ref<VtUIWindow> self(this);
    for (size_t i = 0; self && i < mSubStates.size(); ++i) {
        const Ref<VtUISubState> part = mSubStates[i];
        if (!part || part->IgnoreWindowShowHideAction) continue;
        // SetState returns false for a name that the part doesn't know, so parts can end up with
        // names from different sources. One part may take the requested name while another falls
        // back to the mode's name.
        if (part->SetState(requested))
            isKnown = true;
        else if (part->SetState(requestedByMode))
            isKnownByMode = true;
        else
            part->SetStateByWindowShow(instant);
    }
    if (!self) return;
    // A name that no part accepted leaves the last name as it was. The mode's name counts as
    // accepted only if some part had to fall back to it.
    if (requested.empty() || isKnown) mLastSubStateName = requested;
    if (requestedByMode.empty() || isKnownByMode) mLastSubStateNameByUIMode = requestedByMode;
}

void VtUIWindow::SettingSubState_WindowHide(bool instant) {
    const Ref<VtUIWindow> self(this);
    for (size_t i = 0; self && i < mSubStates.size(); ++i) {
        const Ref<VtUISubState> part = mSubStates[i];
        if (part && !part->IgnoreWindowShowHideAction) part->SetStateByWindowHide(instant);
    }
    if (!self) return;
    // Forgets the names in use, but not the names requested for the next showing.
    mLastSubStateName.clear();
    mLastSubStateNameByUIMode.clear();
}

// Call this before SettingSubState_WindowShow, which empties both requested names.
void VtUIWindow::BackupSubStateByShowAction() {
    backupCustomSubState = mCustomSubStateName;
    backupCustomSubStateByUIMode = mCustomSubStateNameByUIMode;
    backupSubStateNames.clear();
    // A destroyed part gets an empty name, so that the indices still match those of mSubStates.
    for (const Ref<VtUISubState>& part : mSubStates)
        backupSubStateNames.push_back(part ? part->LastSubStateName() : std::string());
}

void VtUIWindow::RevertSubStateByShowAction() {
    // Takes the list out of the member, so a listener that makes a new backup can't change the
    // list during the loop. A backup restores the parts once.
    const std::vector<std::string> names = std::move(backupSubStateNames);
    const Ref<VtUIWindow> self(this);
    for (size_t i = 0; self && i < std::min(names.size(), mSubStates.size()); ++i) {
        const Ref<VtUISubState> part = mSubStates[i];
        if (part && !part->IgnoreWindowShowHideAction) part->SetState(names[i], true);
    }
    if (!self) return;
    // Restored after the loop, so these names replace any that listeners requested during it.
    mCustomSubStateName = backupCustomSubState;
    mCustomSubStateNameByUIMode = backupCustomSubStateByUIMode;
}
