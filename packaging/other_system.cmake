# For a build that doesn't run on this machine: what the build makes by its own programs comes from one that does.
set(HOST_BUILD ${CMAKE_SOURCE_DIR}/build CACHE PATH "A finished build for this machine")
target_include_directories(project_options INTERFACE ${HOST_BUILD}/generated)
file(CREATE_LINK ${HOST_BUILD}/data ${CMAKE_BINARY_DIR}/data SYMBOLIC)
foreach(target asset_headers art_data sound_data)
  add_custom_target(${target})
endforeach()
