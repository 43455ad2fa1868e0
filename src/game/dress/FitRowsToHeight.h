// Gives the lists of clothes, which scroll sideways, more rows on a tall screen.
#pragma once

class VtUILayoutScrollView;

// Makes the next fill use as many rows as fit into the list's view.
void FitRowsToHeight(VtUILayoutScrollView& list);
// Fills the list again when more or fewer rows fit into its view than before.
void KeepRowsFitting(VtUILayoutScrollView& list);
