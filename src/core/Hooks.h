// Everything that the lower layers (core, data, net, ui) need from code above them. game/InstallHooks.cpp connects all
// hooks when the program starts. An empty hook, as in a test of one layer, does nothing and returns a default value.
//
// Features in src/game call each other directly and add nothing here.
#pragma once

#include <functional>
#include <source_location>
#include <span>
#include <string>
#include <vector>

#include "engine/base/Date.h"
#include "engine/base/Value.h"
#include "engine/scene/Object.h"
#include "engine/scene/Routine.h"

class Asset;
class CrashReportService;
class LoadingModel;
class MessageBoxes;
class Node;
class Panel;
class VtAnimPlayer;
class VtCommandFunction;
class VtTask_Base;
class VtWidgetEffect;
enum class Ref_CmdResult : int32_t;
enum class Ref_GameString : int32_t;
enum class Ref_MessageBox : int32_t;
enum class eBundleNameType : int32_t;
enum class eVtGameStatus : int32_t;
enum class eVtLock : int32_t;
enum class eVtWindowType : int32_t;
struct DBC_ShopGoods;
struct Req_Base;
struct VtUIPrefabAttachInfo;

class HookBase {
public:
    // Finds the hooks that have no function yet, and returns the line numbers of their declarations in this file.
    static std::vector<uint32_t> FindEmpty();
    virtual explicit operator bool() const = 0;

protected:
    explicit HookBase(std::source_location declaration);
    ~HookBase() = default;

private:
    static inline const HookBase* last = nullptr;
    const HookBase* previous;
    uint32_t line;
};

template <class Signature>
class Hook;

template <class Result, class... Args>
class Hook<Result(Args...)> final : public HookBase {
public:
    using Function = std::function<Result(Args...)>;

    explicit Hook(std::source_location declaration = std::source_location::current()) : HookBase(declaration) {}
    Hook(const Hook&) = delete;

    void operator=(Function next) { function = std::move(next); }
    const Function& Get() const { return function; }
    explicit operator bool() const override { return bool(function); }
    Result operator()(Args... args) const { return function ? function(std::forward<Args>(args)...) : Result(); }

private:
    Function function;
};

namespace Hooks {

// Hooks.cpp includes this file to define the hooks; everywhere else they are only declared.
#ifndef HOOK
#define HOOK extern
#endif

// Changes the game's status and runs the action of the new status. False when there is no status manager.
HOOK Hook<bool(eVtGameStatus status)> changeGameStatus;

// Asset bundles. While these hooks are empty, assets come from the program's own resources.
HOOK Hook<bool()> areBundlesReady;
HOOK Hook<Ref<Asset>(const std::string& path, const std::string& bundle, bool useObjPath, bool cache, const Type& type)>
    loadFromBundle;
HOOK Hook<void(const std::string& bundle, bool hold)> holdBundle;
// A task that loads an asset over several frames.
HOOK Hook<std::shared_ptr<VtTask_Base>(int amount, const std::string& asset, eBundleNameType bundle,
                                       std::function<void(const Ref<Asset>&)> onComplete)>
    makeLoadTask;
// Destroys the variants of a material that were made for clipping.
HOOK Hook<void(int32_t materialId)> removeMaterialInfo;

// Texts and message boxes.
HOOK Hook<std::string(Ref_GameString id, std::span<const Value> values)> getGameString;
HOOK Hook<void(Ref_MessageBox id, std::span<const Value> values)> showMessage;
HOOK Hook<MessageBoxes*()> messageBoxes;
// Shows a fatal error's number in a message box. Calls `answered` when the player answers. Returns false if no box can
// open.
HOOK Hook<bool(int number, std::function<void()> answered)> showQuitMessage;

// The crash-report service. Each report contains the names of the requests that are waiting for a reply.
HOOK Hook<CrashReportService*()> crashReports;
HOOK Hook<std::string()> currentRequestNames;

// The address of the image server, and the path of its list of banned words.
HOOK Hook<std::string()> getImageServer;
HOOK Hook<std::string()> getNGWordURL;

// Queries about the player.
HOOK Hook<std::string()> playerName;
HOOK Hook<bool()> showsBirthday;
// Tells the developer mode which goods a tab of the currency shop has. The developer mode can then mark tabs that have
// new goods.
HOOK Hook<void(int32_t tab, const std::vector<const DBC_ShopGoods*>& goods)> noteShopGoods;

// Shows or hides the overlay that makes the player wait for a request.
HOOK Hook<void(eVtLock key, bool isActive)> setPacketWait;
// Asks the player whether to repeat a failed request. Returns false if no message box can be shown.
HOOK Hook<bool(Ref_CmdResult cmdResult, std::function<void(bool isYes)> answer)> askRetry;
// Answers a request on the device instead of sending it to a server. Used only in the developer mode.
HOOK Hook<Routine(std::shared_ptr<Req_Base>, std::shared_ptr<VtCommandFunction>, double waitForSeconds)>
    developerRequest;
// These two hooks correct the countdowns after the app was paused.
HOOK Hook<void(double seconds)> advanceTimers;
HOOK Hook<void(Date now)> adjustTimers;  // called only in the developer mode
// Shows the icon of the current network connection on the loading screen.
HOOK Hook<void(const std::string& icon)> showConnection;

// Whether a window is open.
HOOK Hook<bool(eVtWindowType type)> isShowWindow;
HOOK Hook<LoadingModel*()> loadingModel;  // the data that the loading window shows
// Shows the platform's promotion instead of asking whether to quit. Returns false if there is no promotion.
HOOK Hook<bool()> showEndingPromotion;

// Widgets.
HOOK Hook<Panel*(const VtUIPrefabAttachInfo& info)> spawnTemplate;
HOOK Hook<void(Node& instance)> despawnTemplate;
HOOK Hook<VtWidgetEffect*(Node& object)> addWidgetEffect;
HOOK Hook<VtAnimPlayer*(Node& object)> addAnimControl;
HOOK Hook<void(const std::string& soundTypeName)> playSound;
// Called after each click on a button in a tutorial, except for buttons that always work, such as those in message
// boxes.
HOOK Hook<void(const std::string& buttonName)> tutorialButtonClick;
// These two hooks show and close the ring that fills during a long press. If the ring is already shown, showing it
// again changes nothing.
HOOK Hook<void(int layer, const glm::vec3& place, float showSeconds, float fullSeconds)> showHoldTimer;
HOOK Hook<void()> closeHoldTimer;

#undef HOOK

}  // namespace Hooks
