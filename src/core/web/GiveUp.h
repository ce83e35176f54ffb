// A send for requests that somebody waits for: what isn't answered in time has failed, and a later answer is dropped.
#pragma once
#include "core/WebSend.h"

WebSend GiveUpAfter(float seconds, WebSend webSend);
