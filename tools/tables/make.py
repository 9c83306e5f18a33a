#!/usr/bin/env python3
"""Writes the large regular tables of the game. See README.md."""

import csv
import os

import curves
from compose import compose
from equipment import equipment
from quests import quests
from shop import KEYS, shop
from upgrades import upgrades

ROOT = os.path.join(os.path.dirname(os.path.abspath(__file__)), "..", "..", "assets")


def write(path, rows):
    """Columns that no row fills are left out."""
    columns = []
    for row in rows:
        columns += [c for c in row if c not in columns]
    path = os.path.join(ROOT, path)
    os.makedirs(os.path.dirname(path), exist_ok=True)
    with open(path, "w", newline="", encoding="utf-8") as file:
        writer = csv.DictWriter(file, columns, restval="", lineterminator="\n")
        writer.writeheader()
        writer.writerows(rows)
    print(f"{len(rows):5} {os.path.relpath(path, ROOT)}")


def read(path):
    with open(os.path.join(ROOT, path), newline="", encoding="utf-8") as file:
        return list(csv.DictReader(file))


def read_all(place, but=None):
    """The rows of a table, or of all tables in a folder."""
    place = os.path.join(ROOT, place)
    files = [place] if place.endswith(".csv") else [
        os.path.join(folder, name) for folder, _, names in sorted(os.walk(place))
        for name in sorted(names) if name.endswith(".csv") and name != but]
    return [row for file in files for row in read(file)]


def number(value, digits=4):
    """Rounded to so many significant digits; whole numbers without a point."""
    value = float(f"{value:.{digits}g}")
    return int(value) if value == int(value) else value


def levels():
    rows = []
    for level in range(curves.LAST_LEVEL + 1):
        price = curves.level_price(level)
        research = curves.research_value(level)
        rows.append({
            "level": level,
            "monsterCount": curves.monsters_in_wave(level),
            "needExp": int(number(price, 3)),
            "characterIncrease": number(curves.hero_growth(level), 6),
            "monsterIncrease": number(curves.monster_growth(level), 6),
            "mosterMoreLife": number(curves.monster_extra_life(level)),
            "monsterGold": number(curves.monster_gold(level)),
            "breakthroughPrice": number(curves.breakthrough_price(level), 3) if level <= 101 else 0,
            "equipmentExp": int(number(price / 4, 3)),
            "researchIncrease": number(research, 6),
            "researchIncreaseAdd": number(curves.research_value(level + 1) - research, 6),
        })
    write("tables/Level.csv", rows)


# By scenery: four common monsters, and the boss who lives there. The first forest is for beginners,
# and others live in it when it comes back.
PLACES = {
    "forest": (["SproutSlime", "Mushroom", "Goblin", "Wolf"], "Troll"),
    "forest2": (["Snapper", "Bat", "YarnSpider", "Scarecrow"], "StumpKing"),
    "autumn": (["JackBox", "Snapper", "Bat", "Scarecrow"], "Troll"),
    "docks": (["Crab", "Gull", "Jellyfish", "Puffer"], "Walrus"),
    "bridge": (["TinSoldier", "Ghost", "GoblinArcher", "Gargoyle"], "IronKnight"),
    "junkyard": (["CanRat", "Toaster", "Magnet", "Tyre"], "Crusher"),
    "junkyard2": (["JackBox", "CanRat", "Toaster", "LampSnake"], "PipeWorm"),
    "mine": (["Skeleton", "CandleImp", "MineCart", "Golem"], "CrystalQueen"),
    "glassland": (["MarbleBug", "GlassBird", "PrismEye", "MirrorKnight"], "GlassSphinx"),
    "snowfield": (["GlassBird", "Snowman", "Icicle", "SledBoar"], "Yeti"),
    "toybox": (["MarbleBug", "JackBox", "YarnSpider", "LampSnake"], "IronKnight"),
}
# The same monsters come back to them, but not the same bosses.
PLACES["storm"], PLACES["gap"] = PLACES["docks"], PLACES["bridge"]
# The bosses who visit it, by turns with its own.
GUESTS = {
    "forest": ["StumpKing", "IronKnight", "Yeti"], "autumn": ["StumpKing", "IronKnight", "Yeti"],
    "forest2": ["Troll", "PipeWorm", "CrystalQueen"],
    "docks": ["Troll", "Crusher", "IronKnight"], "bridge": ["Troll", "Walrus", "GlassSphinx"],
    "storm": ["GlassSphinx", "Yeti", "IronKnight"], "gap": ["CrystalQueen", "Walrus", "GlassSphinx"],
    "junkyard": ["PipeWorm", "IronKnight", "StumpKing"],
    "junkyard2": ["Crusher", "GlassSphinx", "IronKnight"],
    "mine": ["PipeWorm", "Troll", "Crusher"], "glassland": ["CrystalQueen", "IronKnight", "Yeti"],
    "snowfield": ["Walrus", "CrystalQueen", "StumpKing"],
    "toybox": ["StumpKing", "Walrus", "GlassSphinx"],
}
CHAPTERS = [
    ("forest", "펠트 언덕숲"), ("forest2", "반딧불 깊은 숲"), ("docks", "나무배 부두"),
    ("bridge", "안개 다리"), ("junkyard", "고철 언덕"), ("junkyard2", "네온 고철 심장부"),
    ("mine", "수정 광산"), ("glassland", "색유리 평원"), ("snowfield", "솜눈 벌판"),
    ("toybox", "맨 아래 서랍"), ("autumn", "가을 펠트숲"), ("forest2", "달 없는 깊은 숲"),
    ("docks", "폭풍 부두", "storm"), ("bridge", "끊어진 다리", "gap"), ("junkyard", "불타는 고철 언덕"),
    ("mine", "뒤집힌 광산"), ("glassland", "갈라진 유리 평원"), ("snowfield", "솜눈 폭풍"),
]
# The first stages introduce one monster after the other.
FIRST_STAGES = [
    ["SproutSlime", "SproutSlime", "Mushroom", "SproutSlime", "Mushroom"],
    ["SproutSlime", "Mushroom", "Goblin", "Mushroom", "Wolf"],
]
# Chapter code, id, name, scenery, monster level, waves, monsters. The recommended power is the mean
# of the first four; the third and fourth come least often, so the strong ones stand there. Bosses
# don't count for it: those of the dungeons and the dragons wear little armour, or a team of that
# power would hardly scratch them. DungeonBalanceTest plays every mode.
CONTENTS = [
    (100, "arcade", "지하 상가", "arcade", 5, 11,
     ["JackBox", "CanRat", "LampSnake", "Tyre", "PipeWorm"]),
    (101, "vr", "가상 공간", "vr", 14, 11,
     ["MarbleBug", "PrismEye", "LampSnake", "MirrorKnight", "GlassSphinx"]),
    (102, "labyrinth", "지하 무덤", "labyrinth", 20, 15,
     ["Skeleton", "Ghost", "CandleImp", "Golem", "CrystalQueen"]),
    (103, "defense", "도시 침공", "defense", 26, 15,
     ["TinSoldier", "GoblinArcher", "Ghost", "Gargoyle", "IronKnight"]),
    (104, "boss", "월드 보스", "toybox", 30, 3,
     ["Bat", "Ghost", "CandleImp", "Golem", "DragonFire"]),
    (105, "guild", "길드 전투", "docks", 30, 3,
     ["Crab", "Gull", "Jellyfish", "Puffer", "Walrus"]),
    (106, "satellite", "위성", "junkyard", 40, 5,
     ["CanRat", "Toaster", "Magnet", "Tyre", "Crusher"]),
    (107, "guildDefense", "길드 방어전", "snowfield", 40, 5,
     ["Wolf", "Snowman", "Icicle", "SledBoar", "Yeti"]),
]


def first_rewards(chapter, num, monsters):
    """Gems and dolls for monster research everywhere; a summons where the player is ready for
    another hero or new equipment, and between them dark matter, breakthrough stones and the keys
    of open dungeons."""
    last = num == curves.stages_of(chapter)
    rewards = [("dia", 500 if last else 100 if num % 10 == 0 else 30),
               ("equipment", 10 + 2 * chapter, monsters[-1 if last else 0])]
    if last or (chapter, num) in [(2, 7), (2, 14), (3, 4)]:
        rewards.append(("summonBox11Character", 1))
    elif num % 5 == 0 or (chapter, num) == (1, 3):
        rewards.append(("summonBox11Equipment", 1))
    elif (chapter, num) == (1, 2):  # the guide shows how to awaken Tobi with them
        rewards.append(("equipment", 5, "ArcherR"))
    elif chapter > 1 and num % 10 == 9:
        rewards.append(("darkMatter", 100 + 20 * chapter))
    elif chapter > 1 and num % 10 == 3:
        rewards.append(("extraction", curves.breakthrough_reward(chapter)))
    elif chapter > 1 and num % 4 == 0:
        keys = [key for key, _, opens in KEYS if opens <= chapter * 10000 + num * 100]
        if chapter == 2:  # whoever only knows what the guide has shown needs it to grow further
            keys = ["arcadeTicket"]
        # Two where the climb has its walls: there a team grows by what the dungeons pay.
        rewards.append((keys[(chapter + num // 4) % len(keys)], 2 if chapter in (3, 4) else 1))
    return rewards


def stages():
    rows = []
    for code, unique_id, name, prefab, level, waves, monsters in CONTENTS:
        rows.append(stage_row(unique_id, code, 1, name, prefab, level, waves, monsters, 0, []))
    rows.append(stage_row("Village", 0, 1, "뚜껑마을", "village", 1, 1, [], 0, []))
    index = 0
    for chapter, (prefab, place, *others) in enumerate(CHAPTERS, 1):
        home = others[0] if others else prefab
        small, boss = PLACES[home]
        for num in range(1, curves.stages_of(chapter) + 1):
            index += 1
            turn = (num - 1) // 3 % 4  # every few stages another monster leads the crowd
            bosses = [boss] + GUESTS[home]  # counted from the last stage, which is the host's
            monsters = small[turn:] + small[:turn] + [
                bosses[(curves.stages_of(chapter) - num) % len(bosses)]]
            if index <= len(FIRST_STAGES):
                monsters = FIRST_STAGES[index - 1]
            rewards = first_rewards(chapter, num, monsters)
            if chapter > 6:  # whole waves of the strong one would be a wall
                monsters.insert(3, monsters.pop(monsters.index(small[3])))
            rows.append(stage_row(f"chapter{chapter}_{num}", chapter, num, place + " {0}-{1}",
                                  prefab, curves.stage_level(index), curves.waves_of(index),
                                  monsters, curves.first_clear_gold(index), rewards))
    write("tables/Chapter.csv", rows)


def stage_row(unique_id, chapter, num, name, prefab, level, waves, monsters, gold, rewards):
    row = {
        "uniqueId": unique_id,
        "chapter": chapter,
        "num": num,
        "chapterNum": 100 if chapter == 0 else chapter * 10000 + num * 100,
        "name": name,
        "prefab": prefab,
        "mobLevel": level,
        "needClearWave": waves,
    }
    for column, monster in zip(["mobId1", "mobId2", "mobId3", "mobId4", "bossMobId"], monsters):
        row[column] = monster
    row["rewardGoldFirst"] = number(gold, 6)
    for i, (kind, amount, *item) in enumerate(rewards, 1):
        row[f"rewardType{i}"], row[f"rewardAmount{i}"] = kind, amount
        row[f"rewardId{i}"] = item[0] if item else ""
    if level < 2 and 0 < chapter < 100:  # all others are worked out from their monsters
        row["needPower"] = 1
        row["recommendPower"] = 1200
    return row


def summons():
    rows = []
    for kind, (count, letters) in [("equipment", curves.EQUIPMENT_SUMMON),
                                   ("character", curves.CHARACTER_SUMMON),
                                   ("drone", curves.CHARACTER_SUMMON)]:
        for letter, rates in curves.summon_rates(count, letters).items():
            row = {"type": kind, "subRank": letter}
            row["dropRate1"], row["dropRate2"] = curves.DROP.get(letter, (0, 0))
            row.update({f"summonRate{i}": number(rate, 6) for i, rate in enumerate(rates, 1)})
            rows.append(row)
    write("tables/Summon.csv", rows)


def main():
    levels()
    stages()
    summons()
    equipment(write, number, read)
    upgrades(write, read)
    quests(write, read)
    shop(write)
    compose(write, read_all, ["tables/" + name for name in os.listdir(os.path.join(ROOT, "tables"))
                              if name.endswith(".csv")])


if __name__ == "__main__":
    main()
