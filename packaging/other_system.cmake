# For a build that doesn't run on this machine: what programs of the build make is taken from the one that does.
set(HOST_BUILD ${CMAKE_SOURCE_DIR}/build CACHE PATH "A finished build for this machine")
foreach(header sprites fonts sounds)
  configure_file(${HOST_BUILD}/generated/${header}.h ${CMAKE_BINARY_DIR}/generated/${header}.h COPYONLY)
endforeach()
foreach(target asset_headers art_data sound_data)
  add_custom_target(${target})
endforeach()
file(CREATE_LINK ${HOST_BUILD}/data ${CMAKE_BINARY_DIR}/data SYMBOLIC)
