/*
 * Sends JSON mapping errors to the crash reporter, picks an index by probability, and packs texts
 * as LZF in Base64. InitJsonMap has to run before the mapper meets its first error, since it
 * installs the functions that report it. The other functions keep no state here and answer through
 * their result, with -1 for no choice and an empty text for a failure.
 */
#include "net/VtNetFunction.h"

#include <numeric>

#include "core/diagnostics/VtUtilCrash.h"
#include "engine/device/Compress.h"
#include "engine/device/Crypto.h"
#include "net/VtNetRandom.h"

namespace {

// Removes the value from an error's text, since it may be a player's words or id. Developers' builds keep the value.
std::string WithoutValue(const std::string& reason) {
    // Without the marker, find returns npos, and substr keeps the whole text.
    return Engine::IsDevelopmentBuild() ? reason : reason.substr(0, reason.find(", value = "));
}

void ReportTrouble(JsonMapper::Trouble trouble, const std::string& reason, const std::string& error) {
    switch (trouble) {
        case JsonMapper::Trouble::Lost:
            // The full error text goes only to the log of a developers' build. The report gets
            // `reason` alone.
            if (Engine::IsDevelopmentBuild())
                VtUtil::Crash_Log("VtNetFunction.ToObjectByDic Exception [ ex = " + error + " ]");
            return VtUtil::Crash_Exception("VtNetFunction.ToObjectByDic Exception", reason, 2);
        case JsonMapper::Trouble::ListExpected:
            return VtUtil::Crash_Exception("VtNetFunction.ReadValueByObject [ List is null ]", WithoutValue(reason), 2);
        case JsonMapper::Trouble::ReadFromText:
            return VtUtil::Crash_Exception(
                "VtNetFunction.ReadValueByObject [ Use ToObject(instType, value.ToString()) ]", WithoutValue(reason),
                2);
    }
}

}  // namespace

void VtNetFunction::InitJsonMap() {
    JsonMapper::logCriticalFunc = [](const std::string& text) { VtDebug::Crash_Critical_Exception(text); };
    JsonMapper::troubleFunc = ReportTrouble;
}

int32_t VtNetFunction::SelectChance(std::span<const int32_t> rates, int32_t maxRate, bool normalize) {
    std::vector<int32_t> scaled(rates.begin(), rates.end());
    int64_t sum = std::accumulate(rates.begin(), rates.end(), int64_t(0));
    if (sum > maxRate && normalize) {
        int32_t left = maxRate;
        // For rates of 50, 50, 50 and a maxRate of 100, each becomes 33. The 1 lost by rounding
        // goes to the first rate, so that the scaled rates fill maxRate.
        for (int32_t& rate : scaled) left -= rate = int32_t(int64_t(rate) * maxRate / sum);
        scaled.front() += std::max(left, 0);
    }
    int32_t drawn = VtNetRandom::CreateRandomNumber(0, maxRate);
    int64_t total = 0;
    for (size_t index = 0; index < scaled.size(); ++index)
        if (drawn < (total += scaled[index])) return int32_t(index);
    // Rates of 10 and 20 with a maxRate of 100 end here for draws from 30 to 99.
    return -1;
}

std::string VtNetFunction::Compress(std::string_view text) {
    std::string packed = Compress::PackLzf(text);
    return int64_t(packed.size()) <= MAX_PACKET_SIZE ? Crypto::ToBase64(packed) : std::string();
}

std::string VtNetFunction::Decompress(std::string_view text) {
    std::optional<std::string> packed = Crypto::FromBase64(text);
    return packed ? Compress::UnpackLzf(*packed, MAX_PACKET_SIZE).value_or("") : std::string();
}
