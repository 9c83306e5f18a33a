#pragma once

#include "engine/base/Enums.h"

// How a value enters a fighter's stat sheet: the rows of the sheet.
ENUM(ValueType, Base, AddFix, MultiplyAFix, MultiplyA2FixDep, Multiply1Fix, AddBuff, MultiplyABuff,
     Multiply1Buff, Multiply1Level, CalcValue)

ENUM(CalcType, add, multiply, set)
