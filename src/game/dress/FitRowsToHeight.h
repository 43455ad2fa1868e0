// The lists of clothes scroll sideways, so a tall screen gives them more rows.
#pragma once

class VtUILayoutScrollView;

// Sets the number of rows for the next fill to as many as the list's view holds.
void FitRowsToHeight(VtUILayoutScrollView& list);
// Fills the list again when its view has become higher or lower by a row.
void KeepRowsFitting(VtUILayoutScrollView& list);
