// Chooses the music for the field on the screen. If the owner of the home has chosen a music box, the music box plays.
// Otherwise, the field's own music plays. Calls the registered callbacks when the music changes.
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
    // Adds a listener for changes of the music. If the listener was added before, it is still called only once.
    void AddBGMChangeEvent(const Callback<>& listener);
    void RemoveBGMChangeEvent(const Callback<>& listener) { m_actionBGMChangeEvent.Remove(listener); }
    void OnChangedBGM() const { m_actionBGMChangeEvent(); }

    // Whether the player has switched music on in the options.
    static bool IsMusicSwitchedOn();
    // Whether no music is playing.
    bool IsBGMOff() const;
    // The client key of the music box that is playing; 0 for none.
    int64_t GetCurrentMusicboxClientKey() const;
    // The unique key of the music box chosen for the home on screen; 0 for none.
    int64_t GetCurrentUserMusicUniqueKey() const;

    // An object's first action that plays music. Null if the object has no such action.
    static VtFieldActionCtrl* GetMusicBoxFieldAction(const VtFieldObject* object);
    static VtFieldActionCtrl* GetMusicBoxFieldAction(const VtObjectHandler* handler);
    static bool IsMusicBoxFieldObject(const VtFieldObject* object) { return GetMusicBoxFieldAction(object); }
    static bool IsHandlerSpawnedMusicBox(const VtObjectHandler* handler) { return GetMusicBoxFieldAction(handler); }

    // Plays the field's own music if it isn't playing yet. A room has the music of the field to which the room belongs.
    void PlayCurrentFieldBGM();
    // In a room, starts the field's music, unless some music is already playing. Elsewhere, plays the chosen music box.
    // If there is no such box, plays the field's music.
    void PlayCurrentUserBGM();

    // Stops the player's music box, because the edit mode is picking it up or putting it away.
    void MyBGMOffInEditmode();
    // Plays the music box again if the edit mode has stopped it.
    void RollbackMyBGM();
    // Forgets the music box, because the edit has removed it.
    void ConfirmEditMyBGMOff();
    bool IsMyBGMOffByEditmode() const { return _isBGMOffByEditmode; }

    // Tells the server which music box plays at home; 0 for none.
    void RequestMusicChange(int64_t objectUniqueKey);

    // Makes all music boxes ignore taps for a moment after one has been used.
    void StartMusicBoxDelay();
    bool IsWaitMusicBoxDelay() const;

    bool IsPassBGMCheck = false;  // if true, the next PlayCurrentUserBGM doesn't replace music that is playing

private:
    Event<> m_actionBGMChangeEvent;
    bool _isBGMOffByEditmode = false;
    double delayEndTime = 0;
};
