// Other players write what they like, also a whole book. What doesn't fit into the room of a text is left out even in
// small letters, and no sign of theirs begins a line.
//
//   ShowOthersWords(*m_nameText, person.ShortName("."));
#pragma once
#include "ui/texts/LMText.h"

void ShowOthersWords(LMText& text, std::string words, int lines = 1);
