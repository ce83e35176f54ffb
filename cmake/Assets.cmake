# Art, fonts and sounds are made once for all build folders, in build/assets. Each step draws again only what changed,
# and waits while another build runs the same one.

set(ASSETS ${CMAKE_SOURCE_DIR}/build/assets)
file(MAKE_DIRECTORY ${ASSETS})
# Debian's own Python, for which its python3-pil is made.
set(PYTHON /usr/bin/python3)

# Icons and fonts of others
set(NPM_PACKAGES ${CMAKE_SOURCE_DIR}/node_modules/.package-lock.json)
add_custom_command(
  OUTPUT ${NPM_PACKAGES}
  DEPENDS ${CMAKE_SOURCE_DIR}/package-lock.json
  COMMAND flock ${ASSETS}/packages.lock sh -c
          "test node_modules/.package-lock.json -nt package-lock.json || { npm ci --no-audit --no-fund --ignore-scripts && touch node_modules/.package-lock.json; }"
  WORKING_DIRECTORY ${CMAKE_SOURCE_DIR}
  COMMENT "Fetching icons and fonts"
  VERBATIM)

# asset_step(art TO "" FROM sources...) runs content/art/make.py when a source is newer than its last run.
function(asset_step name folder)
  file(GLOB sources CONFIGURE_DEPENDS ${CMAKE_SOURCE_DIR}/content/${name}/*.py)
  add_custom_command(
    OUTPUT ${ASSETS}/${name}.done
    DEPENDS ${sources} ${ARGN}
    COMMAND flock ${ASSETS}/${name}.lock ${PYTHON} ${CMAKE_SOURCE_DIR}/content/${name}/make.py ${folder}
    COMMAND ${CMAKE_COMMAND} -E touch ${ASSETS}/${name}.done
    COMMENT "Making ${name}"
    VERBATIM)
endfunction()

asset_step(art ${ASSETS} ${NPM_PACKAGES} ${CMAKE_SOURCE_DIR}/content/tables/RemoteBundles_2_1.json)
asset_step(fonts ${ASSETS}/fonts ${NPM_PACKAGES})
asset_step(sound ${ASSETS}/sound)
add_custom_target(media ALL DEPENDS ${ASSETS}/art.done ${ASSETS}/fonts.done ${ASSETS}/sound.done)
