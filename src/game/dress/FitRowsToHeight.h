// Gives the lists of clothes, which scroll sideways, more rows on a tall screen.
#pragma once

class VtUILayoutScrollView;

// Sets the number of rows for the next fill to as many as the list's view holds.
void FitRowsToHeight(VtUILayoutScrollView& list);
// Fills the list again when its view has become higher or lower by a row.
void KeepRowsFitting(VtUILayoutScrollView& list);
