// Gives the lists of clothes, which scroll sideways, more rows on a tall screen.
#pragma once

class VtUILayoutScrollView;

// Sets the list's number of rows to as many as fit into its view. Call it before you fill the list.
void FitRowsToHeight(VtUILayoutScrollView& list);
// Fills the list again if its view now has room for more or fewer rows.
void KeepRowsFitting(VtUILayoutScrollView& list);
