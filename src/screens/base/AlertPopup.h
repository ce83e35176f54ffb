// The poster of an alert, with its words in the player's language. Once it is closed it has been seen.
#pragma once
#include "events/alerts/AlertEvents.h"
#include "ui/popups/URLImagePopup.h"

URLImagePopup* MakeAlertPopup(CasualViewController& screen, const std::shared_ptr<Alert>& alert, bool manualShow,
                              std::function<void()> onClosed = {});
