#include "game/edit/EditAreaCtrl.h"

#include "game/NotBuilt.h"

DESCRIBE_EMPTY(EditAreaCtrl, VtFieldDepthChecker)

void EditAreaCtrl::SetPosition(const glm::vec3& pos) { NotBuilt(); }

void EditAreaCtrl::SetAngle(const glm::vec3& angle) { NotBuilt(); }

void EditAreaCtrl::SetArrowsActive(bool flag) { NotBuilt(); }

void EditAreaCtrl::SetArrrowsPosition(std::span<const glm::vec3> pos) { NotBuilt(); }

void EditAreaCtrl::SetArrowAngle(Type_ItemPlaceLocateType type, bool isFlip) { NotBuilt(); }

void EditAreaCtrl::SetSpriteDepth(const std::string& sortinglayerName, int32_t& depth) { NotBuilt(); }

void EditAreaCtrl::OnCreated() { NotBuilt(); }

void EditAreaCtrl::OnEnabled() { NotBuilt(); }

void EditAreaCtrl::OnDisabled() { NotBuilt(); }

void EditAreaCtrl::OnDestroyed() { NotBuilt(); }

void EditAreaCtrl::CheckState() { NotBuilt(); }
