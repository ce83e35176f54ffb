// Sends with a patience of their own.
#pragma once
#include "core/WebSend.h"

// For requests that somebody waits for: what isn't answered in time has failed, and a later answer is dropped.
WebSend GiveUpAfter(float seconds, WebSend webSend);
// For what is asked once a run: it has that time also while the game gives all others less.
WebSend WaitAtLeast(int seconds, WebSend webSend);
