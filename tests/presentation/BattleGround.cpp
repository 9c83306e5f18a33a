// The field to fight on is that of the battle's own tests.
#include "../battle/BattleGround.cpp"
