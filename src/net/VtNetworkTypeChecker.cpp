/*
 * Polls the device's reachability every 0.2 seconds and hands the loading screen an icon name. The
 * icon is published once at creation and afterwards only when a reading differs from the stored
 * type.
 */
#include "net/VtNetworkTypeChecker.h"

#include "core/Hooks.h"
#include "engine/device/Device.h"

DESCRIBE_EMPTY(VtNetworkTypeChecker, Component)

namespace {

eNetworkConnection ReadType() {
    switch (Device::Get().GetReachability()) {
        case Reachability::Carrier:
            return eNetworkConnection::Data;
        case Reachability::LocalNetwork:
            return eNetworkConnection::Wifi;
        default:
            return eNetworkConnection::Disconnected;
    }
}

}  // namespace

void VtNetworkTypeChecker::OnCreated() {
    m_type = ReadType();
    Publish();
}

void VtNetworkTypeChecker::Start() {
    // Ends a loop started earlier, so that a second Start doesn't leave two of them polling.
    StopAll();
    RoutineHost::Start(_Check());
}

Routine VtNetworkTypeChecker::_Check() {
    while (true) {
        SetNetworkType(ReadType());
        co_await RealSeconds(0.2);
    }
}

void VtNetworkTypeChecker::SetNetworkType(eNetworkConnection type) {
    // The new type is stored before Publish reads it.
    if (std::exchange(m_type, type) != type) Publish();
}

void VtNetworkTypeChecker::Publish() const {
    Hooks::showConnection(m_type == eNetworkConnection::Data   ? IconID_data
                          : m_type == eNetworkConnection::Wifi ? IconID_wifi
                                                               : IconID_dis);
}
