# A room is a folder of src/ that builds one library; its tests lie in the same folder below tests/.
# New files are found by themselves, and so are the game's rooms; src/CMakeLists.txt names only the engine's, and what small
# programs use without the game.

# A folder inside a room is a room of its own or does not exist.
# room(engine/base USES fmt::fmt) makes the library engine_base of every source file in src/engine/base/.
function(room path)
  cmake_parse_arguments(ARG "" "" "USES" ${ARGN})
  string(REPLACE "/" "_" name ${path})
  file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/${path}/*.cpp ${CMAKE_SOURCE_DIR}/src/${path}/*.h)
  add_library(${name} STATIC ${sources})
  set_property(GLOBAL APPEND PROPERTY ROOMS ${name})
  target_include_directories(${name} PUBLIC ${CMAKE_SOURCE_DIR}/src)
  # With sanitizers, optimising takes three times as long as all the rest. These rooms' tests need it.
  if(LUMORA_SANITIZE AND ${path} MATCHES "^(bingo/rules|engine/(card|letters|draw))$")
    target_compile_options(${name} PRIVATE -O1)
  else()
    use_precompiled(${name} engine_headers)
  endif()
  # Tells the program that feeds damaged data to these rooms what it has reached (tests/fuzz).
  if(LUMORA_SANITIZE AND ${path} MATCHES
     "^(engine/(base|scene|bundles|card|letters|draw|sound)|refdata|refdata/records|economy/inventory|accounts/(inbox|login|notices)|competition/scoreboards|services)$")
    target_compile_options(${name} PRIVATE -fsanitize-coverage=inline-8bit-counters,pc-table)
  endif()
  target_link_libraries(${name} PUBLIC ${ARG_USES})
endfunction()

# Scene files name components that no code mentions, so programs take whole rooms, not only what they call.
function(link_rooms target)
  # Named through one library of their own, rooms that use each other are linked only once.
  add_library(${target}_rooms INTERFACE)
  target_link_libraries(${target}_rooms INTERFACE ${ARGN})
  target_link_libraries(${target} PRIVATE ${target}_rooms)
  get_property(rooms GLOBAL PROPERTY ROOMS)
  list(JOIN rooms "," rooms)
  set_property(TARGET ${target} PROPERTY LINK_LIBRARY_OVERRIDE "WHOLE_ARCHIVE,${rooms}")
endfunction()

# game_program(lumora app/main.cpp) makes a program that has the whole game.
function(game_program name)
  add_executable(${name} ${ARGN})
  if(TARGET game_rooms)
    target_link_libraries(${name} PRIVATE game_rooms)
  else()
    get_property(rooms GLOBAL PROPERTY ROOMS)
    list(REMOVE_ITEM rooms services)  # a program of their own
    link_rooms(${name} ${rooms})
  endif()
endfunction()

# Where there are tests, all rooms lie in two shared libraries, made once. However much a program uses, it is linked at once.
function(shared_rooms target)
  cmake_parse_arguments(ARG "" "" "ROOMS;USES" ${ARGN})
  list(TRANSFORM ARG_ROOMS REPLACE "(.+)" "$<TARGET_OBJECTS:\\1>")
  add_library(${target} SHARED ${ARG_ROOMS})
  set_target_properties(${target} PROPERTIES LINKER_LANGUAGE CXX)
  target_include_directories(${target} INTERFACE ${CMAKE_SOURCE_DIR}/src)
  target_link_libraries(${target} PUBLIC ${ARG_USES})
endfunction()
