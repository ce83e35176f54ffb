# The headers of the standard library and of fmt and nlohmann-json take most of a file's time. They are compiled once, and
# all rooms use that; nothing needs to be written or left out for it.

# Everything is compiled in the same way, so that one precompiled header fits all.
add_compile_options(-pthread)
if(LUMORA_TESTS)  # which share libraries
  add_compile_options(-fPIC)
endif()
add_compile_definitions(_REENTRANT FMT_SHARED)

# precompiled(engine_headers HEADERS <string> ...) makes them; use_precompiled(target engine_headers) uses them.
function(precompiled name)
  cmake_parse_arguments(ARG "" "" "HEADERS;USES" ${ARGN})
  set(source ${CMAKE_BINARY_DIR}/${name}.cpp)
  if(NOT EXISTS ${source})
    file(WRITE ${source} "")
  endif()
  add_library(${name} OBJECT ${source})
  target_link_libraries(${name} PRIVATE ${ARG_USES})
  target_precompile_headers(${name} PRIVATE ${ARG_HEADERS})
  # The compiler cache goes by this instead of the file itself, which holds the folder's name: so checkouts side by side
  # share what they compiled.
  string(TOUPPER "${CMAKE_BUILD_TYPE}" type)
  string(SHA1 sum "${ARG_HEADERS} ${CMAKE_CXX_COMPILER_VERSION} ${fmt_VERSION} ${nlohmann_json_VERSION} ${GTest_VERSION} ${CMAKE_CXX_FLAGS_${type}}")
  set(file ${CMAKE_CURRENT_BINARY_DIR}/CMakeFiles/${name}.dir/cmake_pch.hxx)
  foreach(ending pch gch)
    file(WRITE ${file}.${ending}.sum "${sum}")
  endforeach()
  set_property(GLOBAL PROPERTY ${name} ${file}.pch)

  # An update of the system brings headers that are older than what was compiled from the last ones. The compiler refuses
  # that, and nobody would make it anew.
  set(system "")
  execute_process(COMMAND dpkg-query -W libc6-dev linux-libc-dev libstdc++-12-dev libfmt-dev nlohmann-json3-dev
                          libgtest-dev libgmock-dev OUTPUT_VARIABLE system ERROR_QUIET)
  set(before "")
  if(EXISTS ${file}.system)
    file(READ ${file}.system before)
  endif()
  if(NOT system STREQUAL before)
    file(REMOVE ${file}.pch ${file}.gch)
    file(WRITE ${file}.system "${system}")
  endif()
  if(CMAKE_CXX_COMPILER_ID MATCHES Clang)
    target_compile_options(${name} PRIVATE "SHELL:-Xclang -fno-pch-timestamp")  # the compiler cache keeps old ones, too
  endif()
endfunction()

function(use_precompiled target headers)
  if(CMAKE_CXX_COMPILER_ID MATCHES Clang)
    # What CMake would write names the checkout's folder, and the compiler cache would take each for another compilation.
    get_property(file GLOBAL PROPERTY ${headers})
    file(RELATIVE_PATH name ${CMAKE_BINARY_DIR} ${file})
    target_compile_options(${target} PRIVATE "SHELL:-include-pch ${name}")
    get_target_property(sources ${target} SOURCES)
    set_property(SOURCE ${sources} APPEND PROPERTY OBJECT_DEPENDS ${file})
    add_dependencies(${target} ${headers})
  else()
    target_precompile_headers(${target} REUSE_FROM ${headers})
  endif()
endfunction()

precompiled(engine_headers
  USES fmt::fmt nlohmann_json::nlohmann_json
  HEADERS <algorithm> <array> <chrono> <cmath> <filesystem> <fstream> <functional> <map> <memory> <optional> <random> <ranges> <set>
          <span> <sstream> <string> <string_view> <unordered_map> <utility> <variant> <vector>
          <fmt/format.h> <nlohmann/json.hpp>)
