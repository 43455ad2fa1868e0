// Tests the conditions for unlocking and buying things, and lists them for windows. Also keeps a catalogue of what each
// type of data context offers for binding.
#pragma once

#include "data/store/Row.h"
#include "engine/base/Type.h"

class CDUIOpenConditionRoot;
struct DBC_ItemData;

// The members of one context type that a binding path can name: observable values and nested contexts.
class ContextClassInfo {
public:
    explicit ContextClassInfo(const Type& type) : myType(&type) {}

    // Adds a member. If its name is taken already, the first type stays, and the attempt is logged.
    void AddMember(const std::string& name, const Type& memberType);
    const Type& MyType() const { return *myType; }
    std::vector<std::string> MemberNames() const;
    std::vector<const Type*> MemberTypes() const;  // in the order of MemberNames

private:
    const Type* myType;
    Dict<std::string, const Type*> MemberDic;
};

namespace ContextUtills {

// Whether the player meets all conditions: rows of DBC_OpenData, each with the value to reach. Unknown ids are ignored.
// isOpenLevel waives the conditions of type HAVEITEMGRADE. If given, openCondition gets one line per condition.
bool IsCheckOpenCondition(const List<int32_t>& openDataIds, const List<int32_t>& openValues,
                          CDUIOpenConditionRoot* openCondition = nullptr, bool isOpenLevel = false);
// Whether addCount more of an item stay within its holding limit and, for buy method 0, within the player's decoration
// points. If given, openCondition gets one line per condition.
bool IsCheckBuyCondition(Row<DBC_ItemData> itemData, int32_t currentCount, int32_t addCount, int32_t limitCount,
                         int32_t decoPoint, int32_t buyMethodType, CDUIOpenConditionRoot* openCondition = nullptr);

// Lists the members of a type that layouts can bind to. Null unless the type derives from Context.
const ContextClassInfo* GetContextInfo(const Type& type);
ContextClassInfo MakeContextInfo(const Type& type);

}  // namespace ContextUtills
