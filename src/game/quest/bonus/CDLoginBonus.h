// The weekly login bonus: a repeating cycle of seven days. The server says which day's reward the player has just
// received.
#pragma once

#include <optional>

#include "engine/bind/Context.h"
#include "game/player/CDUpdateTimer.h"
#include "game/quest/bonus/CDLoginBonusRewardInfo.h"
#include "game/quest/bonus/CDLoginBonusRewardResult.h"

struct CheckInGamePromotionRes;
struct RES_LOGINBONUS;
struct VtUIModeArgs;

class CDLoginBonus final : public Context {
    CLASS_TYPE(CDLoginBonus)

public:
    static constexpr int32_t MaxDayCount = 7;

    ~CDLoginBonus() override;

    // These functions handle the reply to a daily check-in. If the reply contains a reward, the weekly bonus's window
    // opens.
    void SetByNimbo(const CheckInGamePromotionRes& res);
    void SetByClient(const RES_LOGINBONUS& res);  // for the developer mode

    // Shows a message if the device's tables have another version than the server's.
    static void MasterDataVersionCheck();

    // From now on, a return to the home screen starts the daily check-in if dailyReset is true.
    void SetEventCallback();
    bool dailyReset = false;  // the daily check-in is due

    int32_t dayNum = -1;       // today's day of the cycle, from 0; -1 if it isn't known
    bool hasReceived = false;  // the last check-in brought no reward, because the player already had today's
    std::optional<CDLoginBonusRewardResult> curResult;
    List<CDLoginBonusRewardInfo> rewardList;

private:
    void OnEvent_ShowHideBatchProcessingAfter(const std::string& keyName, const VtUIModeArgs& args);
    void ShowWindow() const;
    void WaitForNextDay();

    bool isListening = false;
    CDUpdateTimer nextDay;  // only in the developer mode; otherwise the server says when a day begins
};
