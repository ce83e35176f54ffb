# What ships as it is: these folders of content/ become part of build/assets.
foreach(kind scenes templates motion)
  file(GLOB_RECURSE files CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/content/${kind}/*)
  list(APPEND SCENE_FILES ${files})
  list(APPEND copy_commands
       COMMAND flock ${ASSETS}/scenes.lock ${CMAKE_COMMAND} -E rm -rf ${ASSETS}/${kind}
       COMMAND flock ${ASSETS}/scenes.lock ${CMAKE_COMMAND} -E copy_directory ${CMAKE_SOURCE_DIR}/content/${kind} ${ASSETS}/${kind})
endforeach()
add_custom_command(
  OUTPUT ${CMAKE_BINARY_DIR}/scenes.done
  DEPENDS ${SCENE_FILES}
  ${copy_commands}
  COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/scenes.done
  COMMENT "Copying scenes, templates and motions"
  VERBATIM)
add_custom_target(scenes ALL DEPENDS ${CMAKE_BINARY_DIR}/scenes.done)
