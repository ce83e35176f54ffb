/*
 * Makes readable type names for logs, with the raw name when demangling fails.
 */
#include "core/VexoController.h"

#include <cstdlib>
#include <cxxabi.h>
#include <memory>

std::string TypeName(const std::type_info& type) {
  int status = 0;
  // __cxa_demangle returns memory from malloc, so std::free must release it.
  std::unique_ptr<char, void (*)(void*)> name(abi::__cxa_demangle(type.name(), nullptr, nullptr, &status), std::free);
  std::string text = status == 0 ? name.get() : type.name();
  for (std::size_t at; (at = text.find("::")) != std::string::npos;) text.replace(at, 2, ".");
  return text;
}
