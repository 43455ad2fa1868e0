// Finds the field's workbenches and their grades. Hides the characters on the field while the player crafts.
#pragma once

#include "data/store/Row.h"
#include "engine/base/Containers.h"
#include "engine/base/Geometry.h"
#include "game/player/Me.h"

class CDCraftingDetailSlot;
class CDField;
class CDFieldObject;
class VtFieldActionCtrl;
class VtPlacementObject;
enum class Ref_CraftType : int32_t;
struct DBC_ItemData;

namespace Workbench {

using Record = std::shared_ptr<CDFieldObject>;

// The field on screen, which may be a friend's. Null if there is none.
std::shared_ptr<CDField> GetShownField();
// The bench of the highest grade in an item group, or null.
Record FindBest(int32_t itemGroupId, const std::shared_ptr<CDField>& field = MyField());
// The object that shows the workbench in the field. Null if there is none, or if `workbench` is null.
VtPlacementObject* GetObject(const Record& workbench);
// The spot at which the player works. Null if there is none, or if `object` is null.
VtFieldActionCtrl* GetSpot(const VtPlacementObject* object);
// Whether the workbench for this type of craft stands in an allowed place. If not, the player sees a message.
bool CheckPosition(Ref_CraftType craftType);

// The item at its next grade. GetNextGradeId returns 0 at the top grade, and -1 for an item without grades.
int32_t GetNextGradeId(Row<DBC_ItemData> item);
Row<DBC_ItemData> GetNextGrade(Row<DBC_ItemData> item);
// Whether the player has the materials and the money for the next grade.
bool CanPayNextGrade(Row<DBC_ItemData> item);
// The recipes that this grade of the bench unlocks.
std::vector<std::shared_ptr<CDCraftingDetailSlot>> GetRecipesOfGrade(Ref_CraftType craftType,
                                                                     const DBC_ItemData& workbench);
// If the bench is being upgraded, closes all windows, moves the camera to the bench, and returns true.
bool ShowIfUpgrading(const Record& workbench);
// Updates the balloons over all workbenches, for example after an upgrade.
void RebuildBalloons();

// Hides the characters in the field until all crafting windows have closed.
void BeginCrafting();

}  // namespace Workbench
