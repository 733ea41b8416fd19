// The shaders' text, built into the program.
#pragma once
#include <string_view>
#include <vector>

struct ShaderFile {
    std::string_view name, text;
};
const std::vector<ShaderFile>& shader_files();
