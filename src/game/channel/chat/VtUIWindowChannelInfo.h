// Shows who is in the channel. The square and the guild hall have a window each. From the square's window, the player
// can change to another channel.
#pragma once

#include "ui/window/VtUIWindow.h"

class Button;
class CDChannelMembers;
class UIInput;
class VtChannelMgr;
class VtUILayoutScrollView;
struct ChannelPlayerInfo;
struct GetChannelInfo2Res;

class VtUIWindowChannelMembers : public VtUIWindow {
    CLASS_TYPE(VtUIWindowChannelMembers)

public:
    void OnAwakeUI() override;
    void OnShowBefore() override;
    void OnHideAfter() override;

    // Takes the server's answer: updates the players on the field and, while the window is shown, its list.
    void SetChannelInfo_New(const GetChannelInfo2Res& res);
    void UpdateLayoutScroll();
    // Opens the window for writing a timeline post that invites friends to the channel.
    void OnButton_Timeline();

    Ref<VtUILayoutScrollView> m_SlotLayout;  // set by the layout

protected:
    virtual VtChannelMgr* Channel() const = 0;
    virtual std::shared_ptr<CDChannelMembers> Info() const = 0;
    virtual bool IsListed(const ChannelPlayerInfo& player) const = 0;
};

class VtUIWindowChannelInfo final : public VtUIWindowChannelMembers {
    CLASS_TYPE(VtUIWindowChannelInfo)

public:
    void OnShowBefore() override;

protected:
    VtChannelMgr* Channel() const override;
    std::shared_ptr<CDChannelMembers> Info() const override;
    bool IsListed(const ChannelPlayerInfo& player) const override;
};

class VtUIGuildChannelInfo final : public VtUIWindowChannelMembers {
    CLASS_TYPE(VtUIGuildChannelInfo)

protected:
    VtChannelMgr* Channel() const override;
    std::shared_ptr<CDChannelMembers> Info() const override;
    bool IsListed(const ChannelPlayerInfo&) const override { return true; }
};

// Asks for the number of another channel of the square.
class VtUIWindowChannelChange final : public VtUIWindow {
    CLASS_TYPE(VtUIWindowChannelChange)

public:
    void OnShowBefore() override;
    void OnShowAfter() override;
    void OnChange_Input();  // enables the button while the number is valid
    void OnClick_ChannelChange();

    // Set by the layout.
    Ref<UIInput> ChannelInput;
    Ref<Button> GoButton;

private:
    std::optional<int32_t> ReadChannel() const;
};
