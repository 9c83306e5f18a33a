"""What the account learns for all its heroes."""

# Research for gold. Its price and its value follow the level table; `times` scales the value.
RESEARCH = [
    ("attack", "물리 공격 연구", "물리 공격력 +{0}", "physicalAttack", 1),
    ("magicalAttack", "마법 공격 연구", "마법 공격력 +{0}", "magicalAttack", 1),
    ("life", "생명력 연구", "생명력 +{0}", "life", 10),
    ("armor", "물리 방어 연구", "물리 방어력 +{0}", "physicalArmor", 0.5),
    ("magicalArmor", "마법 방어 연구", "마법 방어력 +{0}", "magicalArmor", 0.5),
]
# Research that ends one day: value of a level, last level, first price.
# Nobody regenerates in a fight, so recovery is a share of the damage dealt.
SMALL_RESEARCH = [
    ("regenLife", "회복력 연구", "생명력 흡수 +{0}%", "drainLife", "AddFix", 0.05, 100, 500),
    ("regenEp", "치명타 확률 연구", "치명타 확률 +{0}%", "criticalRatePoint", "AddFix", 0.25, 100, 800),
    ("ep", "치명타 효과 연구", "치명타 효과 +{0}%", "criticalValue", "AddFix", 1, 100, 800),
    ("criticalResist", "치명타 저항 연구", "치명타 저항 +{0}", "criticalResist", "AddFix", 0.2, 100, 800),
]
# Research in the dungeons, paid with their pieces: how many levels each lets the team grow further,
# and what else it gives. That is a share, which keeps its worth as the heroes grow. The last levels
# cost what months of keys bring.
DUNGEONS = [
    ("arcade", "지하 상가 연구", "돈 획득 +{1}%", 3, {"goldBonus": 2}, 10300),
    ("vr", "가상 공간 연구", "강화석 획득 +{2}%", 3, {"ingotBonus": 2}, 11000),
    ("labyrinth", "지하 무덤 연구", "생명력 흡수 +{0}%", 2, {"stat": "drainLife", "value": 0.05}, 20500),
    ("defense", "도시 침공 연구", "치명타 효과 +{0}%", 1, {"stat": "criticalValue", "value": 1}, 21500),
    ("boss", "월드 보스 연구", "치명타 확률 +{0}%", 1, {"stat": "criticalRatePoint", "value": 0.2}, 30500),
]
MONSTER_STATS = [("physicalAttack", "물리 공격력", 10), ("life", "생명력", 80),
                 ("magicalAttack", "마법 공격력", 10), ("physicalArmor", "물리 방어력", 5),
                 ("magicalArmor", "마법 방어력", 5)]
# Lines of an ability: what it multiplies between two bounds, or adds. Those that players own keep
# their names, whatever they raise today.
ABILITIES = [
    ("damage", "주는 피해", 1.02, 1.12), ("receivedDamage", "받는 피해", 0.9, 0.98),
    ("physicalDamage", "물리 공격력", 1.03, 1.18, "physicalAttack"),
    ("magicalDamage", "마법 공격력", 1.03, 1.18, "magicalAttack"),
    ("meleeDamage", "물리 근접 피해", 1.03, 1.18), ("rangeDamage", "물리 원거리 피해", 1.03, 1.18),
    ("healBonus", "치유 효과", 1.03, 1.2), ("haste", "공격 속도", 1.02, 1.1),
    ("moveSpeedRate", "이동 속도", 1.02, 1.15), ("life", "생명력", 1.03, 1.2),
    ("criticalRatePoint", "치명타 확률", 1, 8), ("criticalValue", "치명타 효과", 4, 30),
    ("criticalResist", "치명타 저항", 2, 15),
]
# What a hero learns for itself with dark matter: per level, open from hero level, last level.
SPECIALS = [
    ("special_physicalAttack", "물리 공격력 +{0}%", "physicalAttack", 1, 1),
    ("special_magicalAttack", "마법 공격력 +{0}%", "magicalAttack", 1, 1),
    ("special_life", "생명력 +{0}%", "life", 1, 20),
    ("special_physicalArmor", "물리 방어력 +{0}%", "physicalArmor", 1, 40),
    ("special_magicalArmor", "마법 방어력 +{0}%", "magicalArmor", 1, 60),
    ("special_criticalValue", "치명타 효과 +{0}%", "criticalValue", 1, 100),
]


def upgrades(write, read):
    rows = []
    for key, name, desc, stat, times in RESEARCH:
        rows.append({"uniqueId": key, "name": name, "type": "normal", "desc": desc, "icon": key,
                     "levelPriceMul": 1, "levelValueMul": times, "stat": stat,
                     "valueType": "AddFix"})
    for key, name, desc, stat, kind, value, last, price in SMALL_RESEARCH:
        rows.append({"uniqueId": key, "name": name, "type": "normal", "desc": desc, "icon": key,
                     "maxUpgrade": last, "upgradePrice": price, "addPrice": price / 2,
                     "increasePrice": 1.6, "jumpLevel": 5, "stat": stat, "valueType": kind,
                     "value": value})
    # Ten more of each are felt on the first evening only, so it ends there.
    rows.append({"uniqueId": "quantumJump", "name": "종합 훈련", "type": "normal",
                 "desc": "모든 기본 능력치 +{0}", "icon": "quantumJump", "maxUpgrade": 20,
                 "upgradePrice": 3000, "addPrice": 1500, "increasePrice": 1.7, "jumpLevel": 5,
                 "stat": "mainStats", "valueType": "AddFix", "calcType": "add", "value": 10})
    for key, name, desc, levels, bonus, chapter in DUNGEONS:
        rows.append({"uniqueId": key, "name": name, "type": "dungeon",
                     "desc": desc + "\n레벨 한도 +{4} (최대 348)", "icon": key,
                     "maxUpgrade": 100, "upgradePrice": 90, "addPrice": 30, "increasePrice": 1.2,
                     "jumpLevel": 5, "valueType": "AddFix", "addTeamLevel": levels,
                     "needChapter": chapter, **bonus})
    monsters = [m["uniqueId"] for m in read("tables/Monster.csv") if int(m["rank"]) < 3]
    for i, monster in enumerate(monsters):
        stat, stat_name, value = MONSTER_STATS[i % len(MONSTER_STATS)]
        rows.append({"uniqueId": monster, "name": "몬스터 연구", "type": "monster",
                     "desc": stat_name + " +{0}\n{8}과 싸울 때 피해 +{4}%", "icon": monster,
                     "maxUpgrade": 100, "stat": stat, "valueType": "AddFix", "value": value,
                     "jumpLevel": 1, "monsterBonus": 1})
    for key, name, low, high, *other in ABILITIES:
        stat = other[0] if other else key
        adds = high > 2
        text = " x{0}" if not adds else " +{0}" if stat == "criticalResist" else " +{0}%"
        rows.append({"uniqueId": "ability_" + key, "name": name, "type": "ability",
                     "desc": name + text, "icon": stat, "stat": stat,
                     "valueType": "AddFix" if adds else "Multiply1Fix", "minValue": low,
                     "maxValue": high, "jumpLevel": 1})
    for key, name, stat, value, opens in SPECIALS:
        rows.append({"uniqueId": key, "name": name, "type": "special", "desc": name, "icon": stat,
                     "unlockLevel": opens, "maxUpgrade": 100, "stat": stat,
                     "valueType": "AddFix" if stat == "criticalValue" else "MultiplyAFix",
                     "value": value, "jumpLevel": 1})
    # Heroes that reach a level or a star make all others of that age learn faster.
    for i in range(1, 35):
        rows.append({"uniqueId": f"hunter_level{i}", "name": "레벨 {0} 수련", "type": "hunter_level",
                     "desc": "레벨 {6}부터 {7}까지의 레벨업 비용 x{3}", "icon": "hunter_level",
                     "maxUpgrade": 4, "levelUpBonus": 0.95, "jumpLevel": 1,
                     "conditionDesc": "레벨 {2}의 Brannic {0}명", "conditionType": "hunterLevel",
                     "conditionValue": i * 10, "descParam": i * 10})
    for i in range(1, 10):
        rows.append({"uniqueId": f"hunter_rank{i}", "name": "별 {0}개 수련", "type": "hunter_rank",
                     "desc": "돈 획득 +{1}%\n강화석 획득 +{2}%", "icon": "hunter_rank",
                     "maxUpgrade": 4, "goldBonus": i, "ingotBonus": i, "jumpLevel": 1,
                     "conditionDesc": "별 {2}개의 Brannic {0}명", "conditionType": "hunterStar",
                     "conditionValue": i, "descParam": i})
    write("tables/Upgrade.csv", rows)
