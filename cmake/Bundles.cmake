# Bundles of art and sounds: content/bundles.json says what goes into each, the table which there are.
set(BUNDLE_RECIPES ${CMAKE_SOURCE_DIR}/content/bundles.json ${CMAKE_SOURCE_DIR}/content/tables/RemoteBundles_2_1.json)
add_custom_command(
  OUTPUT ${CMAKE_BINARY_DIR}/bundles.done
  DEPENDS lumora_bundles ${BUNDLE_RECIPES} ${ASSETS}/art.done ${ASSETS}/sound.done
  # Nor may scenes be copied anew while it looks through what ships.
  COMMAND flock ${ASSETS}/bundles.lock flock ${ASSETS}/scenes.lock
          $<TARGET_FILE:lumora_bundles> ${BUNDLE_RECIPES} ${ASSETS}
  COMMAND chmod -R a+rX ${ASSETS}/android ${ASSETS}/remote  # as with the tables
  COMMAND ${CMAKE_COMMAND} -E touch ${CMAKE_BINARY_DIR}/bundles.done
  COMMENT "Packing bundles"
  VERBATIM)
add_custom_target(bundles ALL DEPENDS ${CMAKE_BINARY_DIR}/bundles.done)
add_dependencies(bundles media)
add_dependencies(assets bundles)
