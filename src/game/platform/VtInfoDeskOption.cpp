/*
 * Fills the option record from the platform's store by walking the field list below, and gives the
 * rest of the game access to the one copy in the platform manager. Option() tries to read the
 * store on each call, but the reading happens once, after the session has started. Until then
 * callers see the built-in defaults, so a value fetched early may differ from the same value
 * later.
 */
#include "game/platform/VtInfoDeskOption.h"

#include "core/scene/VtUtilObject.h"
#include "core/text/ReadNumber.h"
#include "core/text/VtUtilText.h"
#include "game/platform/VtPlatformMgr.h"

// Each option with its key in the platform's option store.
#define OPTION(KEY, NAME) describe::Field<decltype(Self::NAME)>(KEY, offsetof(Self, NAME))
// Read() visits only the fields listed here, so an option left out keeps its default whatever the
// store says. FIELD uses the member's name as the key, so renaming such a member also changes the
// key. OPTION keeps the two apart: "AOSFpsLow" fills FpsLow.
DESCRIBE(VtInfoDeskOption, void, OPTION("cdnAddr1", CDNAddress1), OPTION("cdnAddr2", CDNAddress2),
         FIELD(imageServerAddr), OPTION("reviewImageServerAddr", ReviewImageServerAddress), FIELD(IsInviteRecommend),
         OPTION("UseClientExceptionLog", useClientExceptionLog), FIELD(TermsServiceUrl), FIELD(UsePreLoading),
         FIELD(MaxImageLoadingCount), OPTION("DestroyImmediate", IsDestroyImmediate), FIELD(MarketSuccessDelay),
         FIELD(RawAsyncLoadingCount), FIELD(TestGCSeconds), FIELD(RawRemoveSeconds_Low), FIELD(RawRemoveSeconds_Mid),
         FIELD(RawRemoveSeconds_High), FIELD(SystemMemory_Low), FIELD(SystemMemory_High), FIELD(SleepTimeout),
         FIELD(UseSortingOrder), FIELD(IOSFpsLow), FIELD(IOSFpsHigh), OPTION("AOSFpsLow", FpsLow),
         OPTION("AOSFpsHigh", FpsHigh), FIELD(RetryAllowSeconds), FIELD(RetryCount), FIELD(ExitSeconds),
         FIELD(ReLoginSeconds), FIELD(ReConnectSeconds), FIELD(ServerRevision), FIELD(AssetBundleUnloadWithDestroy),
         FIELD(Default_IOS_MemLow_FpsHigh), FIELD(Default_IOS_MemLow_TexHigh), FIELD(Default_IOS_MemMid_FpsHigh),
         FIELD(Default_IOS_MemMid_TexHigh), FIELD(Default_IOS_MemHigh_FpsHigh), FIELD(Default_IOS_MemHigh_TexHigh),
         OPTION("Default_AOS_MemLow_FpsHigh", Default_MemLow_FpsHigh),
         OPTION("Default_AOS_MemLow_TexHigh", Default_MemLow_TexHigh),
         OPTION("Default_AOS_MemMid_FpsHigh", Default_MemMid_FpsHigh),
         OPTION("Default_AOS_MemMid_TexHigh", Default_MemMid_TexHigh),
         OPTION("Default_AOS_MemHigh_FpsHigh", Default_MemHigh_FpsHigh),
         OPTION("Default_AOS_MemHigh_TexHigh", Default_MemHigh_TexHigh), FIELD(OrrinFeedImgUrl),
         FIELD(OrrinBadgeImgUrl_x21), FIELD(OrrinBadgeImgUrl_x16), FIELD(OrrinBadgeImgUrl_x28),
         FIELD(OrrinBadgeImgUrl_x32), FIELD(OrrinBadgeImgUrl_x48), FIELD(UseSimpleNotice),
         FIELD(AllowMaterialForceUnLoad), FIELD(UseCrashLog), FIELD(UseCrashProtocol), FIELD(UseCrashException),
         FIELD(RequestConnectionWaitSeconds), FIELD(DestroyAllDespawned_Field), FIELD(DestroyAllDespawned_UI),
         FIELD(DestroyAllDespawned_Layout), FIELD(DestroyAllDespawned_Balloon), FIELD(UseNewSquareChat),
         FIELD(FieldChangeWaitSeconds), FIELD(UseNewProtocolParser), FIELD(UseDestroyUIDrawCall), FIELD(UseCachingLoad),
         FIELD(UseUIBundleUnLoad), FIELD(UseLateUpdateLimit), FIELD(AllowDestroyAssetMaterial),
         FIELD(ZValueAutoSettingGap), FIELD(DebugProtocolName), FIELD(DebugProtocolError), FIELD(UseDestroyUIPrefab),
         FIELD(UseShopPerfumeTab), FIELD(CustomBytesUrl), FIELD(ExceptionLogUrl), FIELD(ReviewAppVer1),
         FIELD(ReviewAppVer2), OPTION("appVerSvcStatus", AppVerSvcStatus), OPTION("cdnAddr", CDNAddress))
#undef OPTION

VtInfoDeskOption VtInfoDeskOption::Read() {
    VtInfoDeskOption option;
    // Must come before the loop, so that a value in the store can still replace it.
    option.RetryCount = 2;
    const PzApplication& store = *Services::Get().application;
    // Assigns only if the number could be read, so bad text leaves the default in place.
    const auto take = [](auto& value, const auto& read) {
        if (read) value = *read;
    };
    for (const Member& member : type.members) {
        const Text text = store.GetAppOption(member.name);
        // Empty text counts as a missing option, so the store can't set a string back to empty.
        if (text.empty()) continue;
        void* value = member.In(&option);
        // The type decides how the memory of the field is written. The last branch takes
        // everything else for a float, so a field of a new type needs its own branch before it.
        // For a bool, "1" gives true and "0" false, and text that isn't a number gives false even
        // where the default is true.
        if (member.type == &TypeOf<std::string>())
            *static_cast<std::string*>(value) = text;
        else if (member.type == &TypeOf<bool>())
            *static_cast<bool*>(value) = ReadNumber<int32_t>(text).value_or(0) > 0;
        else if (member.type == &TypeOf<int32_t>())
            take(*static_cast<int32_t*>(value), ReadNumber<int32_t>(text));
        else
            take(*static_cast<float*>(value), ReadNumber<float>(text));
    }
    return option;
}

const std::string& VtInfoDeskOption::ImageServerAddress() const {
    // The version must match exactly. The check for empty text keeps an unset option from matching
    // an empty app version.
    const bool isInReview =
        !ReviewAppVer1.empty() && ReviewAppVer1 == Services::Get().application->GetConfiguration().appVersion;
    return isInReview ? ReviewImageServerAddress : imageServerAddr;
}

// Ignores case, so "Review" counts too. This depends on the service status alone, not on the
// version that ImageServerAddress compares.
bool VtInfoDeskOption::IsInReview() const { return VtUtil::ToLower(AppVerSvcStatus) == "review"; }

// Returns a reference to the shared record, or to constant defaults if there is no manager. A
// forced update changes the record behind references that callers have kept, so copy a value that
// must stay the same.
const VtInfoDeskOption& VtPlatformMgr::Option() {
    static const VtInfoDeskOption builtIn;
    VtPlatformMgr* manager = Get();
    if (!manager) return builtIn;
    manager->InitInfoDeskOption(false);
    return manager->InfoDeskOption;
}

void VtPlatformMgr::InitInfoDeskOption(bool forceUpdate) {
    // forceUpdate overrides only the check for an earlier reading. Before the session starts
    // nothing is read and isOptionRead stays false, so a later call tries again.
    if ((isOptionRead && !forceUpdate) || !IsSessionStarted()) return;
    isOptionRead = true;
    InfoDeskOption = VtInfoDeskOption::Read();
    // VtUtil has its own copy of this flag, which has to be renewed after each reading.
    VtUtil::IsDestroyImmediate = InfoDeskOption.IsDestroyImmediate;
}
