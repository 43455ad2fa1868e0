// The offer window, and the functions of TallyPlayManager that show offers.
#include "game/analytics/TallyPlayOffer.h"

#include "core/diagnostics/VtDebug.h"
#include "core/scene/VtUtilTemplate.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Messages.h"
#include "engine/asset/Template.h"
#include "engine/base/JsonMapper.h"
#include "engine/base/Log.h"
#include "engine/device/Device.h"
#include "engine/device/Services.h"
#include "engine/gfx/Camera.h"
#include "engine/scene/Engine.h"
#include "engine/ui/Toggle.h"
#include "game/analytics/TallyPlayManager.h"
#include "game/pictures/VtUtilPicture.h"
#include "game/platform/MaskId.h"
#include "game/platform/VtDeepLinkUrl.h"
#include "generated/enums/eBundleNameType.h"
#include "generated/enums/TPMessageStatus.h"
#include "generated/enums/TPOperation.h"
#include "ui/widgets/VtUtilUI.h"
#include "ui/window/VtUIGlobalWindowMgr.h"

DESCRIBE(TPOffer, void, FIELD(offer_id), FIELD(player_slug), FIELD(offer), FIELD(offer_expires_in), FIELD(has_opened),
         FIELD(offer_type))
DESCRIBE(TallyPlayOffer, Component, FIELD(MessagePanel), FIELD(DoNotShowToday))
HANDLERS(TallyPlayOffer, HANDLER(GoToOfferEvent), HANDLER(CloseOfferEvent), HANDLER(CheckAndCloseOfferEvent),
         HANDLER(CheckDoNotShowToday))

namespace {

constexpr const char* OfferLanguage = "jp";
constexpr const char* TPPersonalizedOfferControllerTemplate = "OfferController";
constexpr int32_t HasOffers = 1;  // a result of QueryOffers

Analytics& Service() { return *Services::Get().analytics; }

// Writes to the log only in development builds, because lines about offers can contain the player's id.
void LogOffer(std::string_view format, const auto&... values) { VtDebug::Log(eVtDebug::Normal, format, values...); }

// Reads a text from the service. Invalid JSON reads as an empty value.
Value ReadJson(std::string_view text) {
    // A response that can't be parsed must not throw into the caller. The empty value has no
    // usable fields, so OnShowAnswered shows nothing and GoToOfferEvent finds no link.
    try {
        return ParseJson(text);
    } catch (const std::exception&) {
        return {};
    }
}

// Makes the callback for the service's response. The response is a TPOffer in JSON if there is an offer to show.
std::function<void(const std::string&)> OnShowAnswered(Callback<> callback) {
    // The manager is looked up through Instance() when the response arrives, so the lambda has to
    // hold only the caller's callback.
    return [callback](const std::string& response) {
        LogOffer("TallyPlay:Offer shown, response {0}", response);
        TallyPlayManager& manager = TallyPlayManager::Instance();
        // A response without an integer offer_id means that there is nothing to show.
        // CheckPersonalizedOfferController is tested last, so a window is created only for an
        // offer that could be read.
        if (const Value record = ReadJson(response); record["offer_id"].IsInt())
            if (const std::optional<TPOffer> offer = JsonMapper::ToObject<TPOffer>(response);
                offer && manager.CheckPersonalizedOfferController())
                manager.tpPersonalizedOfferController->PlaceOffer(*offer, manager.player_uuid(), OfferLanguage);
        // The callback runs whether or not an offer was placed, so a caller that waits for it can
        // go on. The last result is cleared after that, and ShowLatestOffer then needs a new
        // GetOfferAsync before it asks the service again.
        callback();
        manager.lastOfferSuccess = 0;
    };
}

}  // namespace

// Returns true if tpPersonalizedOfferController can be used. It takes the known window first, then
// one that is already in the scene, and only then copies the template under the node of the HUD
// camera. The result is kept in the field, so later calls return at once.
bool TallyPlayManager::CheckPersonalizedOfferController() {
    if (!tpPersonalizedOfferController) tpPersonalizedOfferController = Engine::Find<TallyPlayOffer>();
    if (tpPersonalizedOfferController) return true;
    const Ref<Template> source =
        VtUtil::ResourcesLoad<Template>(TPPersonalizedOfferControllerTemplate, eBundleNameType::UI);
    const VtUIGlobalWindowMgr* windows = VtUIGlobalWindowMgr::Get();
    // The camera is null if the template didn't load or there is no window manager. Nothing is
    // copied then, and the error below is logged.
    if (Camera* camera = source && windows ? windows->GetHudCamera() : nullptr)
        tpPersonalizedOfferController = source->Copy(&camera->GetNode()).Get<TallyPlayOffer>();
    if (!tpPersonalizedOfferController) LogError("Can't Load Personalized Offer Controller");
    return bool(tpPersonalizedOfferController);
}

void TallyPlayManager::GetOfferAsync(Callback<int32_t> callback) {
    LogOffer("TallyPlay:GetOfferAsync");
    // Without a window the service isn't asked, and `callback` isn't called.
    if (!CheckPersonalizedOfferController()) return;
    Service().QueryOffers(player_uuid(), [callback](int32_t code) {
        LogOffer("TallyPlay:GetOfferAsync, result {0}", code);
        // The result is stored before the callback runs, because the callback may call
        // ShowLatestOffer, which reads it.
        Instance().lastOfferSuccess = code;
        callback(code);
    });
}

void TallyPlayManager::GetTestAndShowOfferAsync(Callback<>) {
    LogOffer("TallyPlay:GetTestAndShowOfferAsync");
    CheckPersonalizedOfferController();
}

Routine TallyPlayManager::ShowAllOfferRoutine() {
    LogOffer("TallyPlay:ShowAllOfferRoutine, last result {0}", Instance().lastOfferSuccess);
    co_return;
}

void TallyPlayManager::ShowLatestOffer(Callback<> callback) {
    LogOffer("TallyPlay:ShowLatestOffer, last result {0}", lastOfferSuccess);
    // Any result other than HasOffers ends the call here. The callback still runs, at once and
    // without a request to the service.
    if (lastOfferSuccess != HasOffers) return callback();
    Service().ShowLatestOffer(player_uuid(), OfferLanguage, OnShowAnswered(std::move(callback)));
}

// Unlike ShowLatestOffer, this doesn't look at lastOfferSuccess, so it needs no earlier
// GetOfferAsync.
void TallyPlayManager::ShowOfferById(int32_t offerId, Callback<> callback) {
    LogOffer("TallyPlay:ShowOfferById {0}", offerId);
    Service().ShowOffer(player_uuid(), OfferLanguage, offerId, OnShowAnswered(std::move(callback)));
}

int32_t TallyPlayOffer::PlaceOffer(const TPOffer& my_offer, const std::string& player_id, const std::string& language) {
    LogOffer("TallyPlay:PlaceOffer for {0}", MaskId(player_id));
    // These three fields must be set before Report, which reads the offer and the player's id from
    // them. The language is needed later, when GoToOfferEvent looks for the link.
    thisOffer = my_offer;
    thisPlayerUUID = player_id;
    thisLanguage = language;
    Report(TPMessageStatus::Open);
    Service().ReportOfferOpened(my_offer.offer_id, [] {});
    // The window object is reused, so the choice made for the previous offer is reset here, and
    // the toggle is reset to match below.
    is_dont_show_today_checked = false;
    if (!MessagePanel) return -1;
    MessagePanel->SetActive(true);
    VtUtil::SetToggle(DoNotShowToday.Get(), false);
    return 1;
}

void TallyPlayOffer::GoToOfferEvent() {
    if (!thisOffer) return;
    Report(TPMessageStatus::Interact);
    // Report only stashes the event, so an upload is requested right after it.
    Service().Upload(false);
    const Value offer = ReadJson(thisOffer->offer);
    if (offer.Contains("message") && !offer["message"].Contains(thisLanguage))
        LogOffer("TPError||Key Error. Check your language parameter.");
    // With thisLanguage "jp", the link is the text at message, then jp, then url. If a key is
    // missing, the result isn't a text and the method returns before OnGoToOfferEvent, which would
    // close the window.
    const Value& link = offer["message"][thisLanguage]["url"];
    if (!link.IsText()) return;
    // A web address goes to the device. Any other text is handled as a deep link into the game.
    if (VtUtil::IsWebAddress(link.ToText()))
        Device::Get().OpenLink(link.ToText());
    else
        VtDeepLinkUrl::VelmoraDeppLinkUrl(link.ToText());
    OnGoToOfferEvent();
}

void TallyPlayOffer::CloseOfferEvent() {
    if (!thisOffer) return;
    Report(TPMessageStatus::Dismiss);
    Service().Upload(false);
    // This passes on the flag, not the toggle, so the flag must be up to date before this method
    // runs.
    Service().SetOfferHiddenToday(thisOffer->offer_id, is_dont_show_today_checked);
    OnCloseOfferEvent();
}

void TallyPlayOffer::CheckAndCloseOfferEvent() {
    // The flag is set first, because CloseOfferEvent sends it to the service.
    is_dont_show_today_checked = true;
    CloseOfferEvent();
}

void TallyPlayOffer::CheckDoNotShowToday() {
    // Copies the toggle's state to the flag that CloseOfferEvent reads. Without a toggle the flag
    // keeps its value.
    if (DoNotShowToday) is_dont_show_today_checked = DoNotShowToday->GetValue();
}

// Needs thisOffer to be set, because it reads the optional without a test. PlaceOffer sets it
// first, and the button handlers return early without it.
void TallyPlayOffer::Report(TPMessageStatus status) const {
    TPStashEvent().Stash(TPOperation::StashOfferEvent, thisPlayerUUID, thisOffer->offer_id, status, Value());
}

void TallyPlayOffer::Close() {
    TallyPlayManager::Instance().CloseOfferWindow();
    VtUtil::SetActive(MessagePanel.Get(), false);
}
