// The window of a personalised offer. It reports to the analytics service whether the offer was opened, followed or
// dismissed.
#pragma once

#include "engine/base/Containers.h"
#include "engine/scene/Component.h"

class Toggle;
enum class TPMessageStatus : int32_t;

// An offer as the service describes it.
struct TPOffer {
    int32_t offer_id = 0;
    Text player_slug;
    Text offer;  // JSON: {"message": {LANGUAGE: {"url": LINK}}}
    int64_t offer_expires_in = 0;
    bool has_opened = false;
    int32_t offer_type = 0;
    RECORD_TYPE(TPOffer)
};

class TallyPlayOffer : public Component {
    CLASS_TYPE(TallyPlayOffer)

public:
    Ref<Node> MessagePanel;
    Ref<Toggle> DoNotShowToday;
    bool is_dont_show_today_checked = false;

    // Shows an offer. Returns 1, or -1 if the window can't be shown.
    int32_t PlaceOffer(const TPOffer& my_offer, const std::string& player_id, const std::string& language);

    // Handlers of the buttons. GoToOfferEvent opens the offer's link. If the offer has no link, the window stays open.
    void GoToOfferEvent();
    void CloseOfferEvent();
    void CheckAndCloseOfferEvent();
    void CheckDoNotShowToday();

protected:
    virtual void OnGoToOfferEvent() { Close(); }
    virtual void OnCloseOfferEvent() { Close(); }

private:
    void Report(TPMessageStatus status) const;
    void Close();

    std::optional<TPOffer> thisOffer;
    std::string thisPlayerUUID, thisLanguage;
};
