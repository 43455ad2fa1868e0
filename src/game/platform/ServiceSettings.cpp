/*
 * Loads the credentials from JSON into one record, using the field lists below, whose names serve
 * as the JSON keys. A failure at any stage gives default settings, so callers get no error and
 * must check for empty values.
 */
#include "game/platform/ServiceSettings.h"

#include "engine/base/JsonMapper.h"
#include "engine/base/Log.h"
#include "engine/device/Files.h"

DESCRIBE(HelpDeskInstallParam, void, FIELD(apiKey), FIELD(domain), FIELD(appid))
DESCRIBE(ServiceSettings, void, FIELD(supportAndroid), FIELD(supportIos), FIELD(adRewardServer),
         FIELD(adRewardKeyAndroid), FIELD(adRewardKeyIos), FIELD(messengerChannel), FIELD(localPassword),
         FIELD(gameDataKey), FIELD(developerMail))

ServiceSettings ServiceSettings::Read() {
    std::string text;
    if (Files::Read(Files::Folders().application + "/services.json", text) != FileResult::Done) return {};
    try {
        // An empty optional from the mapper is treated like an absent file.
        return JsonMapper::ToObject<ServiceSettings>(text).value_or(ServiceSettings());
    } catch (const JsonException&) {
        LogError("services.json can't be read.");  // the message doesn't quote the file, which holds secret keys
        return {};
    }
}
