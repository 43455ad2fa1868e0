// The expansion that VtUIWindowPopupExtend offers: how many slots it adds, and its price.
#pragma once

#include "data/store/Row.h"
#include "engine/bind/Context.h"
#include "game/player/SharedContext.h"

enum class Ref_GameString : int32_t;
enum class Ref_PriceType : int32_t;
struct DBC_InventoryExpandData;

class CDPopupExtend final : public Context, public SharedContext<CDPopupExtend> {
    CLASS_TYPE(CDPopupExtend)

public:
    // These load the number of slots that the next expansion adds, and its price. They return false if no expansion is
    // left.
    bool SetInventoryExtendContext(int32_t currentStep, const Text& notice = {});
    bool SetDressRoomExtendContext(const Text& notice = {});
    bool SetMarketExtendContext(const Text& notice = {});
    bool SetPetHouseExtendContext(const Text& notice = {});
    // Loads the size and the price of the next expansion, for the mine that VtUIWindowMineMultiSlot shows.
    bool SetMineSlotExtendContext(const Text& notice = {});
    void SetBuyPriceIconName(Ref_PriceType priceType);

    OBSERVABLE(int32_t, ExtendCount, 0)
    OBSERVABLE(int32_t, ExtendPrice, 0)
    OBSERVABLE(std::string, LargeIconName, "")
    OBSERVABLE(std::string, MediumIconName, "")
    OBSERVABLE(std::string, SmallIconName, "")
    OBSERVABLE(bool, IsSetExtend, false)
    OBSERVABLE(std::string, NoticeMessage, "")
    OBSERVABLE(std::string, TitleMessage, "")
    OBSERVABLE(std::string, SubjectIconName, "")  // shows what is expanded, such as the bag
    OBSERVABLE(bool, IsMultiPriceType, false)
    OBSERVABLE(int32_t, GoldPrice, 0)
    OBSERVABLE(int32_t, CashPrice, 0)
    OBSERVABLE(int32_t, HeartPrice, 0)
    OBSERVABLE(bool, IsUseGoldPriceType, false)
    OBSERVABLE(bool, IsUseCashPriceType, false)
    OBSERVABLE(bool, IsUseHeartPriceType, false)

    Ref_PriceType CurrPriceType{};                      // the currency with which the player pays
    Row<DBC_InventoryExpandData> CurrExdata = nullptr;  // the row of the bag's current size

private:
    void Begin(const char* icon, const std::string& title, const Text& notice, Ref_GameString defaultNotice);
    bool SetStep(int32_t addedSlots, Ref_PriceType priceType, int32_t price);
};
