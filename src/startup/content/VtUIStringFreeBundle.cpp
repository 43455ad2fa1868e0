/*
 * Looks up the text by its ID and writes it to the label; without a label it does nothing.
 */
#include "startup/content/VtUIStringFreeBundle.h"

#include "data/VtString.h"
#include "engine/ui/Label.h"

DESCRIBE(VtUIStringFreeBundle, Component, FIELD(stringID))

void VtUIStringFreeBundle::SettingLabel() {
    if (Label* label = Get<Label>())
        label->SetText(stringID == Ref_FreeBundleString::Max ? Text("") : VtString::Get(stringID));
}
