// When the player reaches achievements, shows a popup for each of them, one after the other. During a tutorial, a cut
// scene or an edit, the popups wait in a queue.
#pragma once

#include "engine/scene/Component.h"

class VtUIAchieveAlarm final : public Component {
    CLASS_TYPE(VtUIAchieveAlarm)

public:
    void ShowObtainAlarm(const List<int32_t>& ids) { Add(ids, false); }
    // Announces achievements for collecting items, even during a tutorial or a cut scene.
    void SetObtainAlarmByCollection(const List<int32_t>& ids) { Add(ids, true); }

    static inline Ref<VtUIAchieveAlarm> instance;

private:
    struct Alarm {
        int32_t id;
        bool isForCollection;
        bool CanBeShown() const;
    };

    void OnCreated() override { instance = this; }
    void Add(const List<int32_t>& ids, bool isForCollection);
    Routine _ShowAll();

    std::vector<Alarm> waiting;
    RoutineHandle showing;
};
