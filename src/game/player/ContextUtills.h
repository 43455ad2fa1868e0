// Checks whether the player may unlock or buy something, and lists the conditions, so that windows can show them.
// Another function lists a Context class's members that layouts can bind to.
#pragma once

#include "data/store/Row.h"
#include "engine/base/Type.h"

class CDUIOpenConditionRoot;
struct DBC_ItemData;

// The members of a Context class that layouts can bind to. These are observable values and nested contexts.
class ContextClassInfo {
public:
    explicit ContextClassInfo(const Type& type) : myType(&type) {}

    // Adds a member. If the name is already taken, logs an error and changes nothing.
    void AddMember(const std::string& name, const Type& memberType);
    const Type& MyType() const { return *myType; }
    std::vector<std::string> MemberNames() const;
    std::vector<const Type*> MemberTypes() const;  // in the order of MemberNames

private:
    const Type* myType;
    Dict<std::string, const Type*> MemberDic;
};

namespace ContextUtills {

// Whether the player meets all conditions. Each condition is a row of DBC_OpenData, with a value to reach. If
// isOpenLevel is true, conditions of the type HAVEITEMGRADE count as met. openCondition receives one line per
// condition.
bool IsCheckOpenCondition(const List<int32_t>& openDataIds, const List<int32_t>& openValues,
                          CDUIOpenConditionRoot* openCondition = nullptr, bool isOpenLevel = false);
// Whether the player may buy addCount more of an item. Checks limitCount, and decoPoint if buyMethodType is 0.
bool IsCheckBuyCondition(Row<DBC_ItemData> itemData, int32_t currentCount, int32_t addCount, int32_t limitCount,
                         int32_t decoPoint, int32_t buyMethodType, CDUIOpenConditionRoot* openCondition = nullptr);

// Lists a type's members that layouts can bind to. If the type isn't a Context, returns null.
const ContextClassInfo* GetContextInfo(const Type& type);
ContextClassInfo MakeContextInfo(const Type& type);

}  // namespace ContextUtills
