// Decides which music belongs to the field on screen: the field's own, or that of the music box which the owner of the
// home has chosen. Tells the music boxes' balloons and animations when the music changes.
#pragma once

#include "engine/bind/Context.h"
#include "engine/scene/Callback.h"
#include "game/player/SharedContext.h"

class VtFieldActionCtrl;
class VtFieldObject;
class VtObjectHandler;

class CDMusicBox final : public Context, public SharedContext<CDMusicBox> {
    CLASS_TYPE(CDMusicBox)

public:
    // Adds a listener for changes of the music. A listener is held once, however often it is added.
    void AddBGMChangeEvent(const Callback<>& listener);
    void RemoveBGMChangeEvent(const Callback<>& listener) { m_actionBGMChangeEvent.Remove(listener); }
    void OnChangedBGM() const { m_actionBGMChangeEvent(); }

    // Whether the player has switched music on in the options.
    static bool IsMusicSwitchedOn();
    // Whether no music is playing.
    bool IsBGMOff() const;
    // The client key of the music box that is playing; 0 for none.
    int64_t GetCurrentMusicboxClientKey() const;
    // The unique key of the chosen music box of the home on screen; 0 for none.
    int64_t GetCurrentUserMusicUniqueKey() const;

    // An object's first action that plays music; null if it has none.
    static VtFieldActionCtrl* GetMusicBoxFieldAction(const VtFieldObject* object);
    static VtFieldActionCtrl* GetMusicBoxFieldAction(const VtObjectHandler* handler);
    static bool IsMusicBoxFieldObject(const VtFieldObject* object) { return GetMusicBoxFieldAction(object); }
    static bool IsHandlerSpawnedMusicBox(const VtObjectHandler* handler) { return GetMusicBoxFieldAction(handler); }

    // Plays the field's own music, unless it is playing already. A room has the music of its group's main field.
    void PlayCurrentFieldBGM();
    // Plays the chosen music box or, without one, the field's music. In a room, does nothing while music is playing.
    void PlayCurrentUserBGM();

    // The edit mode calls MyBGMOffInEditmode when the player's music box is picked up or put away. When the edit ends,
    // it calls RollbackMyBGM if the box stands on the field again, or else ConfirmEditMyBGMOff.
    void MyBGMOffInEditmode();
    void RollbackMyBGM();
    void ConfirmEditMyBGMOff();
    bool IsMyBGMOffByEditmode() const { return _isBGMOffByEditmode; }

    // Tells the server which music box plays at home; 0 for none.
    void RequestMusicChange(int64_t objectUniqueKey);

    // Makes all music boxes ignore taps for a moment after one has been used.
    void StartMusicBoxDelay();
    bool IsWaitMusicBoxDelay() const;

    bool IsPassBGMCheck = false;  // the next PlayCurrentUserBGM clears this, and leaves the music as it is

private:
    Event<> m_actionBGMChangeEvent;
    bool _isBGMOffByEditmode = false;
    double delayEndTime = 0;
};
