// Settings that the game's operators can change remotely, such as server addresses and limits. The platform's option
// store has their values. Until the game has read the store, the defaults below apply (see VtPlatformMgr::Option).
#pragma once

#include "engine/base/Type.h"

struct VtInfoDeskOption {
    RECORD_TYPE(VtInfoDeskOption)

    // Where content and pictures come from. A base address ends with "/".
    std::string CDNAddress1;  // on Android
    std::string CDNAddress2;  // on iOS
    std::string imageServerAddr;
    std::string ReviewImageServerAddress;
    // The address of the image server: ReviewImageServerAddress while an app store reviews this version of the game,
    // otherwise imageServerAddr.
    const std::string& ImageServerAddress() const;

    bool IsInviteRecommend = true;
    bool useClientExceptionLog = true;
    static constexpr bool UseClientExceptionLog() { return false; }  // always false, whatever the option says
    std::string TermsServiceUrl;
    bool UsePreLoading = false;  // loads characters in the background during the start

    int32_t MaxImageLoadingCount = 3;  // how many pictures may be downloaded at the same time
    bool IsDestroyImmediate = true;    // destroys textures, meshes and materials at once, not at the frame's end
    float MarketSuccessDelay = 1;      // seconds
    int32_t RawAsyncLoadingCount = 3;  // sprite materials loaded at a time; if 0, they load in the foreground
    float TestGCSeconds = 0;

    // Unused sprite materials are removed after this time, which depends on the device's memory. Negative means never.
    float RawRemoveSeconds_Low = 1;
    float RawRemoveSeconds_Mid = 30;
    float RawRemoveSeconds_High = -1;
    int32_t SystemMemory_Low = 1000;   // devices with up to this many megabytes count as Low
    int32_t SystemMemory_High = 2000;  // devices with this many megabytes or more count as High
    int32_t SleepTimeout = -1;         // as Device::sleepTimeout
    bool UseSortingOrder = true;
    int32_t IOSFpsLow = 15;
    int32_t IOSFpsHigh = 30;
    int32_t FpsLow = 15;
    int32_t FpsHigh = 30;

    // A request that fails within RetryAllowSeconds is repeated, up to RetryCount times.
    float RetryAllowSeconds = 10;
    int32_t RetryCount = 1;  // Read() sets this to 2 if the option is missing

    // Limits for the seconds that the game spends in the background. 0 or less means no limit.
    int32_t ExitSeconds = 21600;    // after this long, the game asks the player to quit
    int32_t ReLoginSeconds = 3600;  // after this long in the background, the game logs in again
    int32_t ReConnectSeconds = -1;
    // After a pause, the game logs in again if this value differs from the value at the last login.
    int32_t ServerRevision = 1610010000;
    bool AssetBundleUnloadWithDestroy = true;

    // The initial values of the player's options. They depend on the device's memory.
    bool Default_IOS_MemLow_FpsHigh = true;
    bool Default_IOS_MemLow_TexHigh = false;
    bool Default_IOS_MemMid_FpsHigh = true;
    bool Default_IOS_MemMid_TexHigh = false;
    bool Default_IOS_MemHigh_FpsHigh = true;
    bool Default_IOS_MemHigh_TexHigh = true;
    bool Default_MemLow_FpsHigh = false;
    bool Default_MemLow_TexHigh = false;
    bool Default_MemMid_FpsHigh = false;
    bool Default_MemMid_TexHigh = false;
    bool Default_MemHigh_FpsHigh = true;
    bool Default_MemHigh_TexHigh = true;

    // The addresses of pictures for posts that players share on the messenger.
    std::string OrrinFeedImgUrl;
    std::string OrrinBadgeImgUrl_x21;
    std::string OrrinBadgeImgUrl_x16;
    std::string OrrinBadgeImgUrl_x28;
    std::string OrrinBadgeImgUrl_x32;
    std::string OrrinBadgeImgUrl_x48;

    bool UseSimpleNotice = true;  // the notice bar
    bool AllowMaterialForceUnLoad = true;
    bool UseCrashLog = true;
    bool UseCrashProtocol = true;
    bool UseCrashException = true;
    float RequestConnectionWaitSeconds = 60;

    // Whether these pools destroy unused objects before another field is loaded. These options only affect devices with
    // little memory.
    bool DestroyAllDespawned_Field = true;
    bool DestroyAllDespawned_UI = true;
    bool DestroyAllDespawned_Layout = true;
    bool DestroyAllDespawned_Balloon = true;
    bool UseNewSquareChat = false;
    float FieldChangeWaitSeconds = 1;
    bool UseNewProtocolParser = true;
    bool UseDestroyUIDrawCall = true;
    bool UseCachingLoad = false;
    bool UseUIBundleUnLoad = true;
    bool UseLateUpdateLimit = true;
    bool AllowDestroyAssetMaterial = true;
    float ZValueAutoSettingGap = -1;
    std::string DebugProtocolName;   // a request that is forced to fail
    int32_t DebugProtocolError = 0;  // requests of the type DebugProtocolName fail with this result
    bool UseDestroyUIPrefab = true;
    bool UseShopPerfumeTab = false;
    std::string CustomBytesUrl;  // the address of a developer's own game tables
    std::string ExceptionLogUrl;
    std::string ReviewAppVer1;  // the version that a store is reviewing
    std::string ReviewAppVer2;
    std::string AppVerSvcStatus;  // "review" while this version is in review
    bool IsInReview() const;
    std::string CDNAddress;  // the content's address while an app store is reviewing this version

    // Reads all options from the option store. A missing option or an invalid number gets its default. A bool is true
    // only if its text is a number above 0.
    static VtInfoDeskOption Read();
};
