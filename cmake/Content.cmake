# Scenes and templates ship as they are: content/scenes/ and content/templates/ become part of build/assets.
file(GLOB_RECURSE SCENE_FILES CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/content/scenes/*.scene
     ${CMAKE_SOURCE_DIR}/content/templates/*.scene)
add_custom_command(
  OUTPUT ${CMAKE_BINARY_DIR}/scenes.done
  DEPENDS ${SCENE_FILES}
  COMMAND flock ${ASSETS}/scenes.lock ${CMAKE_COMMAND} -E rm -rf ${ASSETS}/scenes ${ASSETS}/templates
  COMMAND flock ${ASSETS}/scenes.lock ${CMAKE_COMMAND} -E copy_directory ${CMAKE_SOURCE_DIR}/content/scenes ${ASSETS}/scenes
  COMMAND flock ${ASSETS}/scenes.lock ${CMAKE_COMMAND} -E copy_directory ${CMAKE_SOURCE_DIR}/content/templates
          ${ASSETS}/templates
  COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/scenes.done
  COMMENT "Copying scenes and templates"
  VERBATIM)
add_custom_target(scenes ALL DEPENDS ${CMAKE_BINARY_DIR}/scenes.done)
