# The reference data that ships with the game: content/tables/, checked and joined into build/assets/ReferenceData.json.
file(GLOB TABLE_FILES CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/content/tables/*.json)
# What players read stands in there, too, and needs a row in the table of texts.
file(GLOB_RECURSE SPEAKING_FILES CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/src/screens/*.cpp ${CMAKE_SOURCE_DIR}/src/ui/*.cpp)
add_custom_command(
  OUTPUT ${CMAKE_BINARY_DIR}/tables.done
  DEPENDS lumora_tables ${TABLE_FILES} ${SPEAKING_FILES} ${ASSETS}/art.done ${ASSETS}/sound.done ${CMAKE_BINARY_DIR}/scenes.done
          ${CMAKE_BINARY_DIR}/config.done
  COMMAND flock ${ASSETS}/scenes.lock $<TARGET_FILE:lumora_tables>
          ${CMAKE_SOURCE_DIR}/content/tables ${ASSETS}/ReferenceData.json ${ASSETS} ${CMAKE_SOURCE_DIR}/src
  COMMAND chmod a+r ${ASSETS}/ReferenceData.json  # the engine saves for one user alone, and several may play this build
  COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/tables.done
  COMMENT "Joining the tables"
  VERBATIM)
add_custom_target(tables ALL DEPENDS ${CMAKE_BINARY_DIR}/tables.done)
add_dependencies(tables media scenes)
# Whoever reads the tables finds them there, however little of the game is built.
add_dependencies(refdata tables)
add_dependencies(services tables)
