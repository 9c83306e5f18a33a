#pragma once

#include "engine/figure/Figure.h"
#include "engine/gfx/Device.h"

// Room on the graphics card for the mesh of a figure, drawn once for each of its instances.
inline unsigned CreateFigureGeometry() {
    constexpr VertexField corner[] = {{3, VertexValue::number, 0},
                                      {3, VertexValue::signedByte, 12},
                                      {1, VertexValue::joint, 15},
                                      {4, VertexValue::unsignedByte, 16},
                                      {4, VertexValue::unsignedByte, 20}};
    constexpr VertexField instance[] = {{4, VertexValue::number, 0},
                                        {4, VertexValue::number, 16},
                                        {4, VertexValue::number, 32},
                                        {1, VertexValue::number, 48}};
    return Device::Get().CreateGeometry(corner, sizeof(FigureVertex), instance, 52);
}
