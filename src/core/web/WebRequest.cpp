/*
 * Builds a response and, for a failure only, reads its text as the service's error data.
 */
#include "core/web/WebRequest.h"

#include "core/JSONHelper.h"

WebResponse::WebResponse(bool success, std::optional<std::string> responseText, std::string bytes)
    : Success(success), ResponseText(std::move(responseText)), Bytes(std::move(bytes)) {
  if (!success) ErrorData = JSONHelper::Parse<std::optional<VexoErrorData>>(ResponseText);
}
