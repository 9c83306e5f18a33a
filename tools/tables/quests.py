"""Goals: the main line, the day, the passes, events, the first week, titles."""

import curves


def stage(chapter, num):
    return chapter * 10000 + num * 100


# What is done behind a door of the battle screen stays hidden until that has opened. The main line
# has such missions in their place instead.
DOORS = {"summonEquipment": 10300, "summonCharacter": 10700, "researchNormal": 10300,
         "special": 10300, "clearDungeon": 10300}


def quest(key, kind, mission, desc, count, reward, **more):
    if kind != "main" and mission in DOORS:
        more = {"needChapterNum": DOORS[mission], **more}
    return {"uniqueId": key, "type": kind, "mission": mission, "desc": desc, "count": count,
            "maxLevel": 1, "rewardType": reward[0], "amount": reward[1],
            "rewardId": reward[2] if len(reward) > 2 else "", **more}


KILL = "몬스터 {0}마리 처치"
LEVEL_UP = "Brannic 레벨업 {0}회"
SUMMON_EQUIPMENT = "장비 {0}회 소환"
SUMMON_HERO = "Brannic {0}회 영입"
UPGRADE_EQUIPMENT = "장비 강화 {0}회"
RESEARCH = "연구 {0}회"
SPECIALS = "Brannic 한 명의 특수능력 합계 {0}레벨"  # counts the hero with the most of them
CLEAR = "{0} 클리어"
DUNGEONS = [("Arcade", "지하 상가", "arcadeTicket", 10300), ("Vr", "가상 공간", "vrTicket", 11000),
            ("Labyrinth", "지하 무덤", "dungeonTicket", 20500),
            ("Defense", "도시 침공", "defenseTicket", 21500), ("Boss", "월드 보스", "bossTicket", 30500)]


def worth_of_monsters(chapter, num, kind):
    """What half a stage brings, to two digits; an amount ends at two billion."""
    index = sum(map(curves.stages_of, range(1, chapter))) + num
    gold = 60 * curves.monster_gold(curves.stage_level(index))
    return int(min(2e9, float(f"{gold if kind == 'gold' else gold / 4:.2g}")))


def main_line():
    """Between the stages the line shows one thing after the other that makes heroes stronger."""
    rows = []

    def add(key, mission, desc, count, reward, **more):
        rows.append(quest("main_" + key, "main", mission, desc, count, reward, **more))

    def clear(chapter, num, gems):
        add(f"clear{chapter}_{num}", "clearChapter", CLEAR, 1, ("dia", gems),
            missionNum=stage(chapter, num))

    clear(1, 1, 20)
    add("levelUp1", "levelUpHunter", LEVEL_UP, 1, ("gold", 200), saveBeforeIng=1)
    clear(1, 2, 20)
    add("kill1", "killMonster", KILL, 50, ("ingot", 200), saveBeforeIng=1)
    clear(1, 3, 30)
    add("summon1", "summonEquipment", SUMMON_EQUIPMENT, 10, ("summonBox11Equipment", 1), saveBeforeIng=1)
    add("upgrade1", "upgradeEquipment", UPGRADE_EQUIPMENT, 3, ("ingot", 300), saveBeforeIng=1)
    clear(1, 5, 30)
    add("research1", "researchNormal", RESEARCH, 3, ("gold", 1000), saveBeforeIng=1)
    add("arcade1", "clearArcade", "지하 상가 {0}단계 클리어", 1, ("arcadeTicket", 1), missionNum=1)
    add("getBuff4", "getBuff4", "위쪽의 버프 4개 모두 켜기", 1, ("dia", 50), saveBeforeIng=1)
    clear(1, 8, 30)
    add("hero1", "summonCharacter", SUMMON_HERO, 10, ("dia", 100), saveBeforeIng=1)
    add("nick", "changeNick", "설정에서 닉네임 정하기", 1, ("dia", 50), saveBeforeIng=1)
    add("levelUp2", "levelUpHunter", LEVEL_UP, 15, ("gold", 2000), saveBeforeIng=1)
    clear(1, 11, 100)
    add("dungeon1", "startResearchDungeon", "던전 연구 {0}회 시작", 1, ("dia", 50), saveBeforeIng=1)
    add("star1", "upgradeStar", "각성 {0}회", 1, ("dia", 100), saveBeforeIng=1)
    add("ability1", "tryAbility", "어빌리티 변경 {0}회", 1, ("darkMatter", 200), saveBeforeIng=1)
    add("special", "special", SPECIALS, 1, ("darkMatter", 100), saveBeforeIng=1)
    # The rest follows one pattern: stages, and between them more of everything.
    steps = [("kill", "killMonster", KILL, 300, ("gold", 3000)),
             ("levelUp", "levelUpHunter", LEVEL_UP, 10, ("gold", 4000)),
             ("upgrade", "upgradeEquipment", UPGRADE_EQUIPMENT, 10, ("ingot", 2000)),
             ("research", "researchNormal", RESEARCH, 10, ("gold", 4000)),
             ("summon", "summonEquipment", SUMMON_EQUIPMENT, 10, ("summonBox11Equipment", 2)),
             ("monster", "researchMonster", "몬스터 연구 {0}회", 1, ("dia", 50)),
             ("hero", "summonCharacter", SUMMON_HERO, 5, ("summonBox11Character", 1)),
             ("modify", "modifyEquipment", "장비 재련 {0}회", 5, ("ingot", 3000))]
    # Some things run out, and the line would stand: the next level of a monster soon takes its dolls of
    # a day or two, and in the last chapters research and gear come to their last levels.
    later = {"monster": (10, ("ability", "tryAbility", "어빌리티 변경 {0}회", 1, ("dia", 50))),
             "research": (17, steps[0]), "upgrade": (18, steps[-1])}
    turn = 0
    for chapter in range(2, curves.CHAPTERS + 1):
        last = curves.stages_of(chapter)
        for num in list(range(5, last, 5)) + [last]:
            clear(chapter, num, 100 if num == last else 40)
            step = steps[turn % len(steps)]
            first, other = later.get(step[0], (curves.CHAPTERS + 1, step))
            name, mission, desc, count, (kind, amount) = other if chapter >= first else step
            growth = 1 + turn // len(steps)
            if kind in ("gold", "ingot"):
                amount = max(amount * growth**3, worth_of_monsters(chapter, num, kind))
            add(f"{name}{chapter}_{num}", mission, desc, count * min(growth, 2), (kind, amount))
            turn += 1
    return rows


def daily():
    rows = [quest("daily_killMonster", "daily", "killMonster", KILL, 300, ("dia", 20)),
            # Stages can't be cleared on every day: some are lost for a while, and they end.
            quest("daily_modifyEquipment", "daily", "modifyEquipment", "장비 재련 {0}회", 3,
                  ("extraction", 300)),
            quest("daily_playTime", "daily", "playTime", "{0}분 동안 접속", 30, ("darkMatter", 300))]
    for mode, name, ticket, opens in DUNGEONS:
        rows.append(quest("daily_clear" + mode, "daily", "clear" + mode, name + " {0}회 클리어", 1,
                          (ticket, 1), needChapterNum=opens))
    # Its target falls by one for every quest that is still closed, so it stands last.
    rows.append(quest("daily_completeDaily", "daily", "completeDaily", "일일 퀘스트 {0}개 완료", 8,
                      ("dia", 100)))
    for row in rows:
        row["dayReset"] = 1
    return rows


def repeated(hero_levels, research_levels):
    """What comes to its last level ends its row too."""
    levels = {"levelUpHunter": hero_levels, "researchNormal": research_levels}
    rows = []
    for key, mission, desc, count, reward in [
            ("killMonster", "killMonster", KILL, 1000, ("equipment", 1, "treasureBox_37")),
            ("levelUp", "levelUpHunter", LEVEL_UP, 20, ("dia", 20)),
            ("research", "researchNormal", RESEARCH, 20, ("dia", 20)),
            ("upgradeEquipment", "upgradeEquipment", UPGRADE_EQUIPMENT, 20, ("dia", 20)),
            ("summonEquipment", "summonEquipment", SUMMON_EQUIPMENT, 100, ("summonBox11Equipment", 1)),
            ("summonCharacter", "summonCharacter", SUMMON_HERO, 50, ("summonBox11Character", 1)),
            ("special", "special", SPECIALS, 10, ("darkMatter", 100)),
            ("attendance", "attendance", "출석 {0}일", 1, ("guildCoin", 50))]:
        last = levels.get(mission, 0) // count
        rows.append(quest("normal_" + key, "normal", mission, desc, count, reward, maxLevel=last))
    # Kills bring dolls from the forest, the dungeons those of other places.
    for (mode, name, _, opens), box in zip(DUNGEONS, [34, None, 35, 33, 32]):
        if box:
            rows.append(quest("normal_clear" + mode, "normal", "clear" + mode, name + " {0}회 클리어",
                              3, ("equipment", 1, f"treasureBox_{box}"), maxLevel=0,
                              needChapterNum=opens))
    # Its own popup promises the next reward in an hour.
    rows.append(quest("normal_playTime", "normal", "playTime", "{0}분 동안 접속", 60, ("dia", 10),
                      maxLevel=0, rewardTime=3600))
    return rows


def tracks():
    """Records of attendance and passes: a day or a step counts one."""
    return [quest("attendance", "attendance", "attendance", "출석", 1, ("none", 0), maxLevel=0),
            quest("membership", "attendance", "none", "멤버십 출석", 1, ("none", 0), maxLevel=0),
            quest("starter", "attendance", "attendance", "이벤트 출석", 1, ("none", 0), maxLevel=14,
                  needEvent="attendance"),
            quest("starter2", "attendance", "attendance", "이벤트 출석", 1, ("none", 0), maxLevel=14,
                  needEvent="attendance2")] + [
            quest(key, "missionPass", "completeBattlePass", "미션 패스", 1, ("none", 0), maxLevel=30,
                  needEvent=event)
            for key, event in [("missionPassFree", "battlePass"), ("missionPassCash", "battlePass"),
                               ("missionPass2Free", "battlePass2"),
                               ("missionPass2Cash", "battlePass2")]] + [
            # Never shown: the seasons that the quests belong to, and whether ads were bought off.
            quest(key, "none", mission, "", 0, ("none", 0), maxLevel=0)
            for key, mission in [("battle_pass", "none"), ("server_event", "none"),
                                 ("adRemove", "adRemove")]]


def battle_pass():
    """Each level of a goal is two or three days of an hour's play, so that the thirty steps of a
    pass, a hundred coins each, last for three of its four weeks."""
    rows = []
    for key, mission, desc, count in [
            ("kill", "killMonster", KILL, 10000), ("clear", "clearChapter", "챕터 {0}회 클리어", 40),
            ("dungeon", "clearDungeon", "던전 {0}회 클리어", 60),
            ("daily", "completeDaily", "일일 퀘스트 {0}개 완료", 20),
            ("summon", "summonEquipment", SUMMON_EQUIPMENT, 600),
            ("hero", "summonCharacter", SUMMON_HERO, 200),
            ("upgrade", "upgradeEquipment", UPGRADE_EQUIPMENT, 800),
            ("random", "buyRandom", "랜덤 상점에서 {0}회 구입", 5)]:
        rows.append(quest("battlePass_" + key, "battlePass", mission, desc, count,
                          ("missionCoin", 45), maxLevel=20, needEvent="battlePass"))
    return rows


def events():
    rows = []
    for event in ["missionEvent", "missionEvent2"]:
        for key, mission, desc, count, coins, resets in [
                ("kill", "killMonster", KILL, 1000, 30, 1), ("dungeon", "clearDungeon", "던전 {0}회 클리어", 3, 30, 1),
                ("daily", "completeDaily", "일일 퀘스트 {0}개 완료", 5, 30, 1),
                ("summon", "summonEquipment", SUMMON_EQUIPMENT, 300, 200, 0),
                ("hero", "summonCharacter", SUMMON_HERO, 100, 200, 0),
                ("levelUp", "levelUpHunter", LEVEL_UP, 200, 200, 0)]:
            row = quest(f"{event}_{key}", "missionEvent", mission, desc, count, ("eventCoin", coins),
                        needEvent=event)
            if resets:
                row["dayReset"] = 1
            rows.append(row)
    return rows


def first_week():
    rows = []
    goals = [(1, 5), (1, 11), (2, 8), (2, 15), (2, 21), (3, 10), (3, 20)]
    for day, (chapter, num) in enumerate(goals, 1):
        # Their day opens them, no event of the server.
        more = {"subType": f"day{day}", "needSevenDayNum": day}
        rows.append(quest(f"sevenDay{day}_clear", "sevenDay", "clearChapter", CLEAR, 1, ("dia", 100),
                          missionNum=stage(chapter, num), **more))
        rows.append(quest(f"sevenDay{day}_kill", "sevenDay", "killMonster", KILL, 500 * day, ("dia", 50),
                          **more))
        rows.append(quest(f"sevenDay{day}_level", "sevenDay", "levelUpHunter", LEVEL_UP, 10 * day,
                          ("arcadeTicket", 1), **more))
    return rows


def titles():
    """Worn under the name; owning one helps all heroes a little."""
    rows = []

    def add(key, mission, desc, title, stat, stat_desc, value, **more):
        rows.append(quest("title_" + key, "title", mission, desc, 1, ("none", 0), title=title,
                          statDesc1=stat_desc, stat1=stat, stat1Value=value, stat1ValueType="MultiplyAFix",
                          checkLogin=1, **more))

    attack, life = ("physicalAttack", "물리 공격력 +{0}%"), ("life", "생명력 +{0}%")
    for i, (chapter, title) in enumerate([
            (1, "숲의 새내기"), (2, "반딧불 친구"), (3, "부두의 파수꾼"), (4, "다리의 주인"), (5, "고철 수집가"),
            (7, "수정 광부"), (8, "유리 위를 걷는 자"), (9, "눈보라 대장"), (10, "서랍 탐험가"),
            (18, "뚜껑의 수호자")]):
        stat, stat_desc = [attack, life][i % 2]
        add(f"clear{chapter}", "clearChapter", CLEAR, title, stat, stat_desc, i + 1,
            missionNum=stage(chapter, curves.stages_of(chapter)))
    for chapter, title, value, (stat, stat_desc) in [
            (6, "네온의 심장", 2, attack), (12, "달 없는 밤의 길잡이", 3, life),
            (14, "끊어진 다리를 건넌 자", 4, attack), (16, "거꾸로 걷는 광부", 5, life)]:
        add(f"clear{chapter}", "clearChapter", CLEAR, title, stat, stat_desc, value,
            missionNum=stage(chapter, curves.stages_of(chapter)))
    rows.sort(key=lambda row: row["missionNum"])
    for days, title in [(7, "한 주의 친구"), (30, "한 달의 친구"), (100, "백 일의 친구")]:
        row = {"count": days}
        add(f"days{days}", "attendanceDay", "출석 {0}일", title, *life, days // 20 + 1)
        rows[-1].update(row)
    return rows


def quests(write, read):
    research_levels = sum(int(row["maxUpgrade"] or curves.MAX_HERO_LEVEL)
                          for row in read("tables/Upgrade.csv") if row["type"] == "normal")
    heroes = sum(row["subRank"] != "N" for row in read("tables/Character.csv"))
    hero_levels = heroes * (curves.MAX_HERO_LEVEL - 1)
    write("tables/Quest.csv",
          main_line() + daily() + repeated(hero_levels, research_levels) + tracks())
    write("tables/MQuest.csv", battle_pass() + events() + first_week() + titles())
