/*
 * Adds a login panel to a page and handles its two buttons. The local button switches the network
 * to the client kind, takes the typed id and starts the version check; the server button passes
 * the click to the login window above.
 */
#include "game/devtools/VtUILocalLogin.h"

#include "core/state/VtGameStatus.h"
#include "engine/asset/Assets.h"
#include "engine/asset/Fields.h"
#include "engine/asset/Template.h"
#include "game/devtools/VtRequestDeveloper.h"
#include "game/startup/screens/VtUIWindowLoginMain.h"
#include "net/VtNetwork.h"

DESCRIBE(VtUILocalLogin, Component, FIELD(InputName))
HANDLERS(VtUILocalLogin, HANDLER(OnButton_LoginToLocal), HANDLER(OnButton_LoginToServer))

void AddLocalLogin(Node& page) {
    if (const Ref<Template> layout = Assets::Load<Template>("Prefabs_Login/LocalLogin"))
        layout->CopyAs("LocalLogin", &page);
}

void VtUILocalLogin::OnButton_LoginToLocal() {
    VtNetwork::Kind = eVtNetworkKind::Client;
    if (!InputName) return;
    VtNetwork::Get();
    // The id must be set before the status change starts the login.
    VtNetwork::m_userID = InputName->GetValue();
    VtGameStatus::Set(eVtGameStatus::VersionCheck);
}

void VtUILocalLogin::OnButton_LoginToServer() {
    if (VtUIWindowLoginMain* window = GetAbove<VtUIWindowLoginMain>()) window->OnButton_LoginToServer();
}
