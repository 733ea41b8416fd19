// What is called but not built yet, by its final name. Building the real one means deleting it here: a name
// that is defined twice does not link. The game is complete when this file is gone.
#include "engine/mesh.h"
#include "engine/surface.h"
#include "render/camera.h"
#include "render/wipes.h"

// ---- Surfaces and meshes
Surface::Surface() {}
Surface::Surface(int, int) {}
Surface::Surface(Surface&&) noexcept {}
Surface& Surface::operator=(Surface&&) noexcept { return *this; }
Surface::~Surface() {}
Mesh::Mesh(Mesh&&) noexcept {}
Mesh& Mesh::operator=(Mesh&&) noexcept { return *this; }
Mesh::~Mesh() {}

// ---- Camera
void objCamera::create() {}
void objCamera::step() {}
