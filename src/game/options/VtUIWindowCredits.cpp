/*
 * Fills the version label whenever the window is shown. With server version 12 and client version
 * 11 it reads "DataVersion : S12 / C11". Without row 1 of DBC_DataVersion, the client's part is
 * left out.
 */
#include "game/options/VtUIWindowCredits.h"

#include "core/state/VtGameStatus.h"
#include "engine/asset/Fields.h"
#include "engine/base/Format.h"
#include "engine/ui/Label.h"
#include "generated/data/DBC_DataVersion.h"

DESCRIBE(VtUIWindowCredits, VtUIWindow, FIELD(Text_DataVersion))

void VtUIWindowCredits::OnShowAfter() {
    VtUIWindow::OnShowAfter();
    SettingLabel();
}

void VtUIWindowCredits::SettingLabel() {
    if (!Text_DataVersion) return;
    std::string text = Format("DataVersion : S{0}", VtGameStatus::mDataVersion);
    if (const Row<DBC_DataVersion> row = DBC_DataVersion::GetData(1, true))
        text = Format("{0} / C{1}", text, row->Version);
    Text_DataVersion->SetText(text);
}
