"""The growth of Brannic, in one place. README.md tells the intended course of a game."""

import math

MAX_HERO_LEVEL = 348
LAST_LEVEL = 600  # monsters of repeated dungeons go on where heroes stop


def hero_growth(level):
    return 1.045 ** max(0, level - 1)


# From which level on each further one makes monsters so much stronger, and changes their life besides.
# Chapters 2 and 3 ask more of every level: by then a team has five heroes, stars and items. Monsters
# live ever shorter, so that a team repeats what it has won faster than being away pays for. From
# chapter 9 on they live longer again and strike softer: a team that is short of power needs more time
# for a stage, and seldom loses it. A lost one costs a quarter of the hour that a player has.
MONSTERS = [(1, 1.05, 0.96), (6, 1.1902, 0.96), (24, 1.0545, 1), (110, 1.0545, 0.996),
            (150, 1.0642, 0.978), (170, 1.0545, 0.996), (180, 1.0280, 1.0351), (194, 1.0545, 0.996),
            (208, 1.0323, 1.0195), (240, 1.02856, 1.02944), (248, 1.04620, 1.00975),
            (263, 1.0423, 1.0293), (272, 1.046, 1.006), (MAX_HERO_LEVEL, 1.046, 1)]


def grown(level, column):
    value = 1
    for row, (start, *_) in zip(MONSTERS, MONSTERS[1:] + [(LAST_LEVEL,)]):
        value *= row[column] ** max(0, min(level, start) - row[0])
    return value


def monster_growth(level):
    return grown(level, 1)


def monster_extra_life(level):
    return grown(level, 2)


def level_price(level):
    """Gold for a hero's next level; equipment and research follow it. The last hundred grow dearer and
    dearer, or heroes would come to their last level, and all growth to its end, before the last stage.
    That begins slowly: research, which lags behind, would else be the better buy for some days."""
    late = math.exp(1e-4 * max(0, level - 240) ** 2)
    return min(1e15, 40 * level**1.5 * 1.035 ** max(0, level - 1) * late) if level else 0


def monster_gold(level):
    """A quarter of it falls from a common monster, two and a half times as much from a boss."""
    return 15 * max(1, level) ** 0.8 * 1.03 ** max(0, level - 1)


def breakthrough_price(ten_levels):
    """Breakthrough stones for ten more levels of the best rank letters; others pay a share."""
    return 80 * ten_levels**0.5


def breakthrough_reward(chapter):
    """Breakthrough stones of every tenth stage. From chapter 9 on a day wins ever fewer stages, and in
    the last ones, where heroes come near their last level, equipment has to carry the team."""
    late = max(0, min(chapter, 17) - 15)
    return int(round(20 * chapter * 1.35 ** max(0, chapter - 8) * 1.2**late, -1))


def research_value(level):
    """Attack that research of that level adds; whole, because players read it."""
    return round(500 * (hero_growth(level + 1) - 1))


def monsters_in_wave(wave):
    """Most monsters from one spawn point: the first waves are a greeting, the tenth a crowd, but
    one in which every hero can still be found."""
    return [1, 1, 2, 2, 2, 2, 2, 3][min(wave, 8) - 1] if wave else 1


CHAPTERS = 18


def stages_of(chapter):
    return {1: 11, 2: 21, 3: 31}.get(chapter, 41)


# Field stage of the whole game and its monster level, with straight lines between. A team that summons
# and runs its dungeons is well above chapters 1 and 2, meets the first wall at 3-5, the 37th stage, and
# from there on is just ahead of the climb. Day 2 begins between the 155th and the 185th, day 9 between
# the 305th and the 330th. From chapter 8 on the climb flattens as the growth of a day does: the night
# makes a team stronger, and what it brings has to last for most of the hour that follows. The
# monsters of some places are stronger than others of their level: hence the steps at new chapters.
CLIMB = [(11, 6), (12, 10), (32, 20), (34, 22), (35, 24), (36, 29), (37, 38), (38, 37), (45, 42),
         (52, 49), (62, 56), (80, 64), (100, 70), (130, 78.5), (150, 86), (185, 101), (187, 102.4),
         (227, 137.5), (228, 136.2), (268, 164.5), (269, 166.5), (309, 192.8), (310, 194.5),
         (350, 222), (351, 224.6), (391, 252.5), (392, 253.2), (432, 271.9), (433, 269.5),
         (473, 292), (474, 292), (514, 308), (515, 309.4), (555, 323), (556, 322.7), (596, 335.5),
         (597, 336.8), (637, 347.5), (638, 347.3), (678, 356)]


def stage_level(index):
    """Monster level of the n-th field stage of the whole game, from 1."""
    if index <= 11:
        return (index + 1) // 2
    for (first, low), (last, high) in zip(CLIMB, CLIMB[1:]):
        if index <= last:
            return int(low + (high - low) * (index - first) / (last - first))


def waves_of(index):
    """From chapter 13 on a stage is half as long again: an hour has room for ten of them, which is
    what a night makes a team stronger by."""
    return {1: 3, 2: 4, 3: 5}.get(index, 10 if index <= 432 else 15)


def first_clear_gold(index):
    return round(monster_gold(stage_level(index)) * 0.8 * (12 + min(index, 40)), -1)


# Equipment, by the twelve rank letters.
RANKS = ["F", "D", "C", "B", "A", "AA", "AAA", "AAA+", "S", "SS", "SSS", "SSS+"]
RANK_STRENGTH = [1, 1.5, 2.2, 3.1, 4.3, 5.6, 7.2, 9.2, 12, 15.5, 20, 26]
# What multiplying stats of an item give. Equipping automatically goes by them, so even the lowest
# letter has some, and each letter more than the one before.
RANK_FACTOR = [1.01, 1.02, 1.03, 1.04, 1.06, 1.09, 1.12, 1.16, 1.22, 1.29, 1.38, 1.5]
# Healers gain by magic attack as well.
HEAL_FACTOR = [1.01, 1.02, 1.03, 1.04, 1.05, 1.06, 1.07, 1.08, 1.09, 1.1, 1.11, 1.12]


def magic_attack(i):
    """No blow asks for a factor on magic. What one would add to a hero of that letter's time stands
    in the attack itself, so that staffs and necklaces help as much as swords and rings."""
    return (RANK_FACTOR[i] - 1) * (2500 + 130 * RANK_STRENGTH[i])


# Chances of each rank letter in percent at the first and at the last summon level, and from which
# level on the letter comes at all. Between them a chance grows or shrinks by the same factor.
EQUIPMENT_SUMMON = (20, {
    "F": (70, 1, 1), "D": (22, 4, 1), "C": (6.5, 10, 1), "B": (1.3, 22, 1), "A": (0.2, 28, 1),
    "AA": (0.05, 17, 3), "AAA": (0.01, 10, 5), "AAA+": (0.003, 5, 7), "S": (0.0008, 2.2, 9),
    "SS": (0.0002, 0.6, 12), "SSS": (0.00005, 0.17, 15), "SSS+": (0.00001, 0.03, 18)})
CHARACTER_SUMMON = (10, {
    "F": (45, 10, 1), "D": (28, 18, 1), "C": (17, 28, 1), "B": (7.5, 26, 1), "A": (2.5, 18, 1)})
# While the weapon summon level is too low for the columns above, monsters drop by these.
DROP = {"F": (90, 80), "D": (9, 17), "C": (1, 3)}


def summon_rates(levels, letters):
    """By letter, one chance for each summon level; every level sums to 100."""
    columns = []
    for level in range(1, levels + 1):
        part = (level - 1) / (levels - 1)
        column = {letter: first ** (1 - part) * last**part if level >= opens else 0
                  for letter, (first, last, opens) in letters.items()}
        total = sum(column.values())
        column = {letter: round(100 * rate / total, 4) for letter, rate in column.items()}
        likeliest = max(column, key=column.get)
        column[likeliest] = round(column[likeliest] + 100 - sum(column.values()), 4)
        columns.append(column)
    return {letter: [column[letter] for column in columns] for letter in letters}
