#pragma once

#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/gfx/Device.h"

// A program of the graphics card, built when something first draws with it: most runs need few.
class ShaderProgram {
public:
    ShaderProgram(std::string folder, std::string file, std::vector<const char*> samplers = {},
                  std::string defines = {})
        : folder(std::move(folder)),
          file(std::move(file)),
          defines(std::move(defines)),
          samplers(std::move(samplers)) {}

    unsigned Id() {
        if (!id)
            id = Device::Get().CreateProgram(folder, file, samplers, defines);
        return *id;
    }

private:
    std::string folder, file, defines;
    std::vector<const char*> samplers;
    std::optional<unsigned> id;
};
