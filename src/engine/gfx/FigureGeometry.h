#pragma once

#include "engine/figure/Figure.h"
#include "engine/gfx/Device.h"

// Room on the graphics card for the mesh of a figure, drawn once for each of its instances.
inline unsigned CreateFigureGeometry() {
    constexpr VertexField corner[] = {{3, FieldType::number, 0},
                                      {3, FieldType::signedByte, 12},
                                      {1, FieldType::joint, 15},
                                      {4, FieldType::unsignedByte, 16},
                                      {4, FieldType::unsignedByte, 20}};
    constexpr VertexField instance[] = {{4, FieldType::number, 0},
                                        {4, FieldType::number, 16},
                                        {4, FieldType::number, 32},
                                        {1, FieldType::number, 48}};
    return Device::Get().CreateGeometry(corner, sizeof(FigureVertex), instance, 52);
}
