// Limits, prices and switches that the server can tune without a client update. Each keeps its default until the server
// sends a value at login; the developer mode always uses the defaults.
//
//     if (friends >= VtServerConstants::Get().USER_FOLLOW_MAX()) ...
#pragma once

#include "engine/bind/Context.h"

// Each entry is X(type, name, default value) and declares an Observable with the name <name>Property. An AS entry gives
// its Observable another name.
#define VT_SERVER_CONSTANTS(X, AS)                                                                                   \
    X(int32_t, DAILY_RESET_TIME, 5)  /* the hour in Korea at which daily counts start anew */                        \
    X(int32_t, USER_HEART_MAX, 5000) /* what a wallet holds at most */                                               \
    X(int64_t, USER_GOLD_MAX, 9'000'000'000'000'000'000)                                                             \
    X(int32_t, USER_FREE_CASH_MAX, 2'000'000'000)                                                                    \
    X(int32_t, USER_PAY_CASH_MAX, 2'000'000'000)                                                                     \
    X(int64_t, USER_STARJEWEL_MAX, 9'000'000'000'000'000'000)                                                        \
    X(bool, COUPON_BTN_STATUS, false) /* the options window has a coupon button */                                   \
    X(int32_t, POSTBOX_SLOT_MAX, 100) /* mails */                                                                    \
    X(int32_t, AMPLE_SLOT_LIMIT_COUNT, 1)                                                                            \
    X(int32_t, USER_PROFILE_SLOT_MAX, 3)                                                                             \
    X(int32_t, USER_SLEEPING_TIME_DAY, 7) /* days without a login until a friend counts as asleep */                 \
    X(int32_t, NICK_MIN_COUNT, 2)                                                                                    \
    X(int32_t, NICK_MAX_COUNT, 10)                                                                                   \
    X(int32_t, USER_GREETING_TEXT_MAX, 30) /* lengths of texts that players write */                                 \
    X(int32_t, TIMELINE_BODY_TEXT_MAX, 140)                                                                          \
    X(int32_t, TIMELINE_REPLY_TEXT_MAX, 140)                                                                         \
    X(int32_t, TIMELINE_BODY_LOADING_COUNT, 50) /* how many one request asks for */                                  \
    X(int32_t, TIMELINE_REPLY_LOADING_COUNT, 20)                                                                     \
    X(int32_t, TIMELINE_ALARM_KEEP_TIME_DAY, 10) /* days of notices that a request asks for */                       \
    X(int32_t, GUESTBOOK_BODY_TEXT_MAX, 140)                                                                         \
    X(int32_t, GUESTBOOK_REPLY_TEXT_MAX, 140)                                                                        \
    X(int32_t, GUESTBOOK_LOADING_COUNT, 50)                                                                          \
    X(int32_t, GUESTBOOK_ALARM_KEEP_TIME_DAY, 10) /* days of activity that a request asks for */                     \
    X(int32_t, GUESTBOOK_REPLY_SLOT_MAX, 1)                                                                          \
    X(int32_t, GUESTBOOK_NOTICE_SLOT_MAX, 1)                                                                         \
    X(int32_t, USER_FOLLOW_MAX, 50) /* friends followed, players blocked */                                          \
    X(int32_t, USER_BLOCK_MAX, 100)                                                                                  \
    X(int32_t, USER_QUIT_AND_RETURN_WAIT_TIME_DAY, 90)                                                               \
    X(int32_t, ORRIN_INVITE_WAIT_TIME_DAY, 31) /* days until a friend may be invited again */                        \
    X(int32_t, ORRIN_INVITE_DAY_MAX, 30)       /* invitations a day */                                               \
    X(int32_t, ORRIN_INVITE_EVENT_MAX, 40)     /* invitations that the event counts */                               \
    X(bool, WAKEUP_PROMOTION, false)           /* sleeping friends can be woken */                                   \
    X(int32_t, ORRIN_INVITE_REWARD_TYPE, 0)    /* what the event gives, and how much */                              \
    X(int32_t, ORRIN_INVITE_REWARD_VALUE, 0)                                                                         \
    X(int32_t, DAILY_HEART_BALLOON_MAX_PER_FRIEND, 3) /* hearts that a player may take a day */                      \
    X(int32_t, DAILY_HEART_BALLOON_MAX_TOTAL, 150)                                                                   \
    X(int32_t, DAILY_FOOD_BALLOON_MAX_PER_FRIEND, 1) /* meals that a player may eat a day */                         \
    X(int32_t, DAILY_FOOD_BALLOON_MAX_TOTAL, 50)                                                                     \
    X(int32_t, FOOD_BALLOON_HEART_REWARD_COUNT, 1) /* hearts for each guest who ate from a plate */                  \
    X(int32_t, REQUEST_MY_LIMIT_COUNT, 1)          /* open requests of a player */                                   \
    X(int32_t, REQUEST_NPC_LIMIT_COUNT, 6)         /* villagers' requests on the board */                            \
    X(int32_t, REQUEST_FRIEND_LIMIT_COUNT, 9)                                                                        \
    X(int32_t, REQUEST_WAIT_TIME_SECOND, 600)        /* seconds until a request's place is free again */             \
    X(int32_t, REQUEST_PASS_WAIT_TIME_CASH_PRICE, 1) /* gems to skip that wait */                                    \
    X(int32_t, REQUEST_MIN_COUNT, 1)                                                                                 \
    X(int32_t, REQUEST_MAX_COUNT, 10)            /* items in one request */                                          \
    X(float, REQUEST_MIN_PRICE_RATE, 2)          /* lowest price: times the sell price */                            \
    X(float, REQUEST_COMMISION_RATE, 2)          /* fee: the price above the sell price, divided by this */          \
    X(float, MARKET_MIN_SELL_PRICE_RATE, 1.111f) /* lowest price: times the sell price */                            \
    X(float, MARKET_MAX_SELL_PRICE_RATE, 10)     /* highest price: times the lowest one */                           \
    X(float, MARKET_COMMISION_RATE, 0.1f)        /* fractions of the price */                                        \
    X(float, MARKET_CANCEL_RATE, 0.05f)                                                                              \
    X(int32_t, MARKET_ITEM_LIMIT, 20) /* items that a search finds */                                                \
    X(int32_t, MARKET_USE_LIMIT, 100) /* purchases a day */                                                          \
    X(int32_t, SHOPNPC_MAX_GOODS_COUNT, 20)                                                                          \
    X(int32_t, SHOPNPC_GOODSLIST_IMMEDIATELY_UPDATE_PRICE, 10) /* hearts for new goods at once */                    \
    X(int32_t, NPC_VISIT_WAIT_TIME_SECOND, 10'800)             /* between two visits of a villager */                \
    X(int32_t, NPC_VISIT_MAX, 1)                                                                                     \
    X(int32_t, ZONE_OPEN_CASH_RATE, 100)   /* percent of the price when a zone is paid in gems alone */              \
    X(float, GOLD_CASH_EXCHANGE_RATE, 100) /* the gold (below: the hearts) that one gem replaces there */            \
    X(float, HEART_CASH_EXCHANGE_RATE, 10)                                                                           \
    X(int32_t, DEVICE_SPARE_DISC, 100) /* megabytes that must be free before a download */                           \
    X(int32_t, TIMELINE_HOT_HASHTAG_COUNT, 25)                                                                       \
    X(float, GOLD_SECOND_EXCHANGE_RATE, 0.027777778f)                                                                \
    X(float, CRAFTING_PRICE_ANIMTIME_ADDRATE, 1.6f)                                                                  \
    X(float, CRAFTING_PRICE_MULTIVALUE_COUNT, 5) /* from this many crafts at once, the surcharge grows slower */     \
    X(float, CRAFTING_PRICE_MULTIVALUE_RATE, 4)                                                                      \
    X(float, CRAFTING_TOUCH_BONUS_TIME, 0.005f) /* seconds saved by one touch (below: by all, at most) */            \
    X(float, CRAFTING_TOUCH_MAX_BONUS_TIME, 5)                                                                       \
    X(int32_t, TODAY_VISITOR_LOADING_COUNT, 50) /* how many one request asks for */                                  \
    X(int32_t, PLAYER_NOTICE_KEEP_TIME_DAY, 10)                                                                      \
    X(int32_t, SQUARE_FORTUNE_RESET_TIME, 0)                                                                         \
    X(int32_t, SQUARE_FORTUNE_PRICE_TYPE, 0)                                                                         \
    X(int32_t, SQUARE_FORTUNE_PRICE_VALUE, 0)                                                                        \
    X(int32_t, SQUARE_FORTUNE_ANIM_TIME, 0)                                                                          \
    X(int32_t, FRIEND_RECOMMEND_LEVEL_MIN, 0)                                                                        \
    X(float, DECO_PENALTY_LIMIT, 80)               /* percent of its tiles that a home may fill */                   \
    X(int32_t, FARMING_DRAG_DELAY, 5000)           /* milliseconds until a drag is sent */                           \
    X(int32_t, MISSIONBOARD_FIRST_CREATE_LEVEL, 0) /* the level that brings daily missions */                        \
    X(int32_t, INVITE_NPC_FOOD_COOL_TIME, 0)                                                                         \
    X(int32_t, FOOD_PUTAWAY_EMPTY_PLATE_ALL_RATE, 0) /* fee for clearing all plates: percent of the hearts */        \
    X(int32_t, PET_HIT_COUNTDOWN, 0)                                                                                 \
    X(int32_t, PET_START_RANDOM_EAT_FOOD_ANI_TIME, 0) /* shortest meal of a pet, in seconds (below: longest) */      \
    X(int32_t, PET_END_RANDOM_EAT_FOOD_ANI_TIME, 0)                                                                  \
    X(int32_t, PET_GF_POINT_BAD_RATE, 0)                                                                             \
    X(int32_t, PET_GF_POINT_WORSE_RATE, 0)                                                                           \
    X(int32_t, PET_GF_POINT_DECREASE_TIME, 0) /* seconds between two losses of a pet's affection */                  \
    X(int32_t, PET_GF_POINT_DECREASE_POINT, 0)                                                                       \
    X(int32_t, PET_CHANGE_NAME_CASH_PRICE, 0) /* gems */                                                             \
    X(bool, PRESENT_OPTION_ISSHOW_AOS, false) /* players choose who may send gifts */                                \
    X(bool, PRESENT_OPTION_ISSHOW_IOS, false)                                                                        \
    X(int64_t, NEW_RETURN_USER_EVAL_CRITERIA_VALUE, 9'000'000'000'000'000'000)                                       \
    X(int64_t, NEW_RETURN_USER_EVAL_END_TIME, 9'000'000'000'000'000'000) /* Unix milliseconds */                     \
    X(int64_t, NEW_RETURN_USER_EVAL_START_TIME, 9'000'000'000'000'000'000)                                           \
    X(int32_t, MISSIONBOARD_NEW_RETURN_REWARD_RATE, 2)                             /* times the usual reward */      \
    X(int32_t, GUILD_REVIEW_MAX_LENGTH, 50)                                        /* length of a guild's message */ \
    AS(int32_t, GUILD_DONATE_BADGE_MAX, GUILD_DANATE_BADGEMAXProperty, 99'999'999) /* most badges of a player */     \
    X(int32_t, GUILD_DONATE_POINT_MAX, 99'999'999)                                                                   \
    X(int32_t, Recover_Contribution_Pay, 50) /* gems */                                                              \
    X(int32_t, LUCKYBOX_AD_LIMIT_COUNT, 50)  /* boxes a day for watching advertisements */

class VtServerConstants final : public Context {
    CLASS_TYPE(VtServerConstants)

public:
    static VtServerConstants& Get();
    static bool IsInstancing() { return m_Instance != nullptr; }

    // Copies values from the login reply's record to the constants with the same names. Does nothing if the record is
    // null.
    template <class Record>
    void Replace(const Box<Record>& fromServer) {
        Replace(TypeOf<Record>(), fromServer.Get());
    }
    void Replace(const Type& type, const void* fromServer);

    VT_SERVER_CONSTANTS(OBSERVABLE, OBSERVABLE_AS)

private:
    static VtServerConstants* m_Instance;
};
