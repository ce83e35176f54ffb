# The records and texts that ship as they are: content/config/ becomes part of build/assets, under the same names.
file(GLOB_RECURSE CONFIG_FILES CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/content/config/*)
add_custom_command(
  OUTPUT ${CMAKE_BINARY_DIR}/config.done
  DEPENDS ${CONFIG_FILES}
  COMMAND ${CMAKE_COMMAND} -E copy_directory ${CMAKE_SOURCE_DIR}/content/config ${ASSETS}
  COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/config.done
  COMMENT "Copying the configuration"
  VERBATIM)
add_custom_target(config DEPENDS ${CMAKE_BINARY_DIR}/config.done)
