// On a tall screen, adds rows to the lists of clothes. These lists scroll sideways.
#pragma once

class VtUILayoutScrollView;

// Gives the list as many rows as fit into its view. Call it before you fill the list.
void FitRowsToHeight(VtUILayoutScrollView& list);
// Fills the list again if its view now has room for more or fewer rows.
void KeepRowsFitting(VtUILayoutScrollView& list);
