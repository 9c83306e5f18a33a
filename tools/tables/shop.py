"""What is sold, what events exchange, what the pass pays, what lies in boxes, what guilds vote for.

An amount stands in a row for good, while a monster pays a hundred times as much gold after a week.
So nothing here gives gold or upgrade stones but the sacks, which come and go with the player's days.

No price rises from purchase to purchase, though "50, 100, 200" would do it: several at once all cost the
same, so whoever bought them one by one would pay more.
"""


def product(key, category, name, price_type, prices, rewards=(), **more):
    row = {"productId": key, "name": name, "category": category, "priceType": price_type,
           "prices": prices, "sale": 1, "weeklyIdx": -1, **more}  # an empty cell would be Sunday
    for i, (kind, amount, *item) in enumerate(rewards, 1):
        row[f"type{i}"], row[f"amount{i}"] = kind, amount
        if item:
            row[f"id{i}"] = item[0]
    return row


def gems():
    rows = [product("dia_ad", "dia", "무료 보석", "ad", "0", [("dia", 100)], dayLimit=3, showNotice=1,
                    desc="6시간마다 한 번 받습니다.")]
    for i, (won, amount) in enumerate([(1200, 300), (5900, 1600), (12000, 3500), (33000, 10500),
                                       (59000, 20000), (119000, 43000)], 1):
        rows.append(product(f"dia_{i}", "dia", "보석 {0}개", "cash", won,
                            [("cashDia", amount), ("mileage", won // 1000)], nameNum=f"{amount:,}"))
    return rows


def sacks():
    """Gold and a third as many upgrade stones. Each sack opens with a chapter, and leaves the shop
    before it is worth less than ten minutes of play; README.md has the figures."""
    return [product(f"hot_sack{chapter}", "hotNew", "돈 자루", "dia", gems,
                    [("gold", millions * 10**6), ("ingot", millions * 10**6 // 3)], dayLimit=2,
                    needChapterNum=chapter * 10000 + 100, saleDay=days)
            for chapter, millions, days, gems in [
                (5, 40, 3, 100), (7, 135, 5, 150), (8, 400, 7, 200), (10, 1300, 10, 250)]]


def hot_and_new():
    """For a while after the account was made, on one weekday, from a summon level."""
    return [
        product("hot_welcome", "hotNew", "환영 꾸러미", "cash", 3300,
                [("dia", 2500), ("summonBox11Character", 3), ("arcadeTicket", 5)], limitCount=1,
                saleDay=7,
                flag="hot"),
        product("hot_season", "hotNew", "개장 기념 꾸러미", "dia", 900,
                [("summonBox11Character", 1), ("summonBox11Equipment", 2)], limitCount=3, saleDay=28,
                flag="new", fromDate="", untilDate=""),  # the columns wait for the next season
        product("hot_gold", "hotNew", "행운의 열쇠", "dia", 50, [("ticket", 1)], dayLimit=5,
                desc="무작위 던전 열쇠"),
        product("hot_ingot", "hotNew", "돌파석 자루", "dia", 100, [("extraction", 1000)],
                dayLimit=3),
        *sacks(),
        product("hot_summoner", "hotNew", "소환사의 꾸러미", "dia", 2400, [("summonBox34Equipment", 3)],
                needSummonLevel=5),
        product("hot_saturday", "hotNew", "주말 선물", "dia", 100, [("summonBox11Equipment", 1)], weeklyIdx=6),
        product("hot_sunday", "hotNew", "주말 선물", "dia", 300, [("summonBox11Character", 1)], weeklyIdx=0),
    ]


def packages():
    """Chains are bought one after the other."""
    rows = [
        product("package_start", "package", "첫걸음 꾸러미", "cash", 1200,
                [("dia", 1000), ("summonBox11Character", 2), ("summonBox11Equipment", 3)], limitCount=1,
                desc="새로 온 모험가에게"),
        product("package_fox", "package", "여우의 꾸러미", "cash", 5900,
                [("equipment", 50, "ArcherR"), ("dia", 1500), ("arcadeTicket", 5)], limitCount=1,
                needChapterNum=10500, desc="토비의 조각이 들어 있습니다."),
        product("package_lion", "package", "사자의 꾸러미", "cash", 5900,
                [("equipment", 50, "WarriorR"), ("dia", 1500), ("extraction", 600)], limitCount=1,
                needChapterNum=11100, desc="레온의 조각이 들어 있습니다."),
        product("package_hare", "package", "달토끼의 꾸러미", "cash", 5900,
                [("equipment", 50, "PriestR"), ("dia", 1500), ("vrTicket", 5)], limitCount=1,
                needChapterNum=21000, desc="루나의 조각이 들어 있습니다."),
    ]
    for i, won in enumerate([5900, 12000, 33000, 59000], 1):
        rows.append(product(f"package_growth{i}", "package", "성장 꾸러미 {0}", "cash", won,
                            [("dia", won // 4), ("summonBox34Equipment", i * 2),
                             ("summonBox34Character", i), ("extraction", i * 600)], nameNum=i,
                            setName="growth", limitCount=1, achievePower=2000 * 5 ** (i - 1),
                            desc="다음 꾸러미가 열립니다." if i < 4 else ""))
    rows.append(product("package_week", "package", "주간 꾸러미", "cash", 5900,
                        [("dia", 1800), ("arcadeTicket", 5), ("vrTicket", 5), ("dungeonTicket", 5)],
                        weeklyLimit=1))
    rows.append(product("package_month", "package", "월간 꾸러미", "cash", 33000,
                        [("dia", 12000), ("summonBox34Character", 4), ("bossTicket", 10)],
                        monthlyLimit=1))
    return rows


def services():
    return [
        product("membership", "etc", "멤버십", "cash", 12000, [("dia", 1000)],
                desc="30일간 보석 9,000개, 열쇠 12개"),
        # Sold on the pass's own page, which knows whether this season's is owned.
        product("battle_pass", "none", "미션 패스", "cash", 12000, limitCount=0,
                desc="이번 시즌의 유료 보상이 열립니다."),
        product("adRemove", "etc", "광고 제거", "cash", 19000, [("adRemove", 1)], limitCount=1,
                desc="광고 없는 보상, 늘 켜진 버프 4개"),
        # Not on sale: nothing in the game runs faster for it.
        product("etc_speed2x", "etc", "2배속", "dia", 3000, limitCount=1, sale=0,
                desc="전투가 두 배 빨라집니다."),
        product("starter", "none", "이벤트 출석", "dia", 50, dayLimit=1, sale=0),
        product("starter2", "none", "이벤트 출석", "dia", 50, dayLimit=1, sale=0),
    ]


KEYS = [("arcadeTicket", "지하 상가 열쇠", 10300), ("vrTicket", "가상 공간 열쇠", 11000),
        ("dungeonTicket", "지하 무덤 열쇠", 20500), ("defenseTicket", "도시 침공 열쇠", 21500),
        ("bossTicket", "월드 보스 열쇠", 30500)]


def for_coins():
    """Keys, dolls and gear for gems; other coins buy what gems buy."""
    rows = []
    for i, (kind, name, chapter) in enumerate(KEYS):
        rows.append(product("normal_" + kind, "normal", name, "dia", 40 + 10 * i, [(kind, 1)],
                            dayLimit=5, needChapterNum=chapter))
        rows.append(product("mileage_" + kind, "mileage", name, "mileage", 20 + 10 * i, [(kind, 1)],
                            dayLimit=3))
    for box, name, opens, _ in DOLL_BOXES:
        rows.append(product("normal_dolls" + (str(box) if opens else ""), "normal", name, "dia",
                            100, [("equipment", 1, f"treasureBox_{box}")], dayLimit=5,
                            **({"needChapterNum": opens} if opens else {})))
    # Each letter leaves the shop about when summons bring one of the next for the same gems.
    for key, letter, opens, days in [("normal_gear", "AA", 10500, 10),
                                     ("normal_gear_AAA", "AAA", 90100, 25),
                                     ("normal_gear_S", "S", 140100, 0)]:
        rows.append(product(key, "normal", "{0}급 장비", "dia", 1000, [("equipment", 1, letter)],
                            nameNum=letter, dayLimit=3, needChapterNum=opens,
                            **({"saleDay": days} if days else {})))
    for category, price_type, scale in [("mileage", "mileage", 1), ("guild", "guildCoin", 4),
                                        ("darkMatter", "darkMatter", 3),
                                        ("extraction", "extraction", 8)]:
        for kind, name, amount, price in [
                ("summonBox11Equipment", "장비 10회 소환 큐브", 1, 50),
                ("summonBox11Character", "Brannic 10회 영입권", 1, 250),
                ("abilityCoin", "어빌리티 티켓", 500, 40)]:
            rows.append(product(f"{category}_{kind}", category, name, price_type, price * scale,
                                [(kind, amount)], weeklyLimit=5))
    return rows


def random_offers():
    """Rows that count the offers of the random shop; the shop itself grants what was drawn."""
    rows = [product("random_shop", "none", "랜덤 상점", "ad", "0", dayLimit=3)]
    for pool, count in enumerate([5, 9, 9, 10, 10, 32]):
        for offer in range(count):
            rows.append(product(f"random{pool}_{offer}", "none", "랜덤 상점", "dia",
                                [0, 300, 500, 1000, 3000, 25000 if offer > 27 else 10000][pool], dayLimit=1))
    return rows


EXCHANGE = [("summonBox11Character", 1, 200, 10), ("summonBox11Equipment", 1, 80, 20),
            ("dia", 100, 60, 30), ("arcadeTicket", 1, 40, 20), ("vrTicket", 1, 40, 20),
            ("dungeonTicket", 1, 50, 20), ("abilityCoin", 500, 50, 20), ("darkMatter", 150, 60, 20),
            ("extraction", 300, 50, 20), ("abilityCoin", 250, 30, -1)]


def exchange():
    offers, counters = [], []
    for event in ["changeEvent", "changeEvent2"]:
        for i, (kind, amount, price, limit) in enumerate(EXCHANGE, 1):
            counter = f"{event}_{i}"
            offers.append({"num": i, "rewardType": kind, "amount": amount, "price": price,
                           "limit": limit, "needEvent": event, "linkedShopId": counter})
            counters.append(product(counter, "none", "교환", "eventCoin", price,
                                    **({"limitCount": limit} if limit > 0 else {})))
    return offers, counters


def mission_pass():
    free = [("dia", 100), ("abilityCoin", 1000), ("summonBox11Equipment", 1), ("extraction", 500),
            ("arcadeTicket", 1)]
    paid = [("dia", 200), ("summonBox11Character", 1), ("summonBox34Equipment", 1), ("darkMatter", 300),
            ("bossTicket", 2)]
    rows = []
    for event in ["battlePass", "battlePass2"]:
        for num in range(1, 31):
            (kind, amount), (paid_kind, paid_amount) = free[(num - 1) % 5], paid[(num - 1) % 5]
            grown = 1 + (num - 1) // 10 if kind in ("abilityCoin", "extraction", "dia") else 1
            rows.append({"type": event, "num": num, "freeRewardType": kind,
                         "freeAmount": amount * grown, "cashRewardType": paid_kind,
                         "cashAmount": paid_amount * (3 if num == 30 else 1)})
    return rows


# The dolls of all monsters, by the places where they live: the box's row and name, the stage that
# opens it in the shop, and who may be in it, ten at most.
DOLL_BOXES = [
    (37, "숲 인형 상자", 0, ["SproutSlime", "Mushroom", "Goblin", "Wolf", "Troll", "Snapper", "Bat",
                       "YarnSpider", "Scarecrow", "StumpKing"]),
    (32, "바다 인형 상자", 30100, ["Crab", "Gull", "Jellyfish", "Puffer", "Walrus", "Snowman", "Icicle",
                            "SledBoar", "Yeti"]),
    (33, "안개 다리 인형 상자", 40100, ["TinSoldier", "Ghost", "GoblinArcher", "Gargoyle", "IronKnight",
                            "JackBox", "LampSnake"]),
    (34, "고철 인형 상자", 50100, ["CanRat", "Toaster", "Magnet", "Tyre", "Crusher", "PipeWorm"]),
    (35, "수정 인형 상자", 70100, ["Skeleton", "CandleImp", "MineCart", "Golem", "CrystalQueen",
                            "MarbleBug", "GlassBird", "PrismEye", "MirrorKnight", "GlassSphinx"]),
]


def boxes():
    """By place in the table, which the boxes of the equipment table name. Unused places hold gold."""
    rows = []
    letters = {0: "F", 4: "D", 8: "C", 12: "B", 16: "A"}
    dolls = {place: monsters for place, _, _, monsters in DOLL_BOXES}
    for idx in range(42):
        row = {"idx": idx, "count": 1, "desc": "돈이 들어 있습니다.", "type1": "gold", "amount1": 1000}
        if idx in letters:
            row.update(desc="장비, 강화석, 돌파석 중 두 가지가 들어 있습니다.", count=2, type1="equipment", amount1=1,
                       id1=letters[idx], type2="ingot", amounts2="500, 1000, 3000", rates2="60, 30, 10",
                       type3="extraction", amount3=10 + idx)
        elif idx == 36:
            row.update(desc="뜻밖의 물건 세 가지가 들어 있습니다.", count=3, type1="abilityCoin",
                       amounts1="200, 500, 2000", rates1="70, 25, 5", type2="extraction",
                       amounts2="200, 500, 2000", rates2="70, 25, 5", type4="ticket", amount4=1,
                       type5="darkMatter", amount5=100, type6="summonBox11Equipment", amount6=1)
        elif idx in dolls:
            row.update(desc="몬스터 인형 두 가지가 들어 있습니다.", count=2)
            for slot, monster in enumerate(dolls[idx], 1):
                row[f"type{slot}"], row[f"amount{slot}"], row[f"id{slot}"] = "equipment", 60, monster
        elif idx == 38:
            row.update(desc="보석이 들어 있습니다. 많게는 10,000개까지!")
            for slot, amount in enumerate([10000, 5000, 2000, 1000, 500, 300, 200, 150, 120, 100], 1):
                row[f"type{slot}"], row[f"amount{slot}"] = "dia", amount
        elif idx == 41:
            row.update(desc="소환 큐브나 영입권이 들어 있습니다.", type1="summonBox34Equipment", amount1=1,
                       type2="summonBox34Character", amount2=1, type3="summonBox11Character", amount3=3)
        rows.append(row)
    return rows


def guild_bonuses():
    """Type 1 is voted for, minute by minute; type 0 comes with the guild's level."""
    stats = [("physicalAttack", "물리 공격력 +{0}%"), ("magicalAttack", "마법 공격력 +{0}%"),
             ("life", "생명력 +{0}%"), ("physicalArmor", "물리 방어력 +{0}%"),
             ("magicalArmor", "마법 방어력 +{0}%")]
    rows = []
    for kind, count in [(1, 17), (0, 10)]:
        for i in range(count):
            stat, desc = stats[i % len(stats)]
            rows.append({"level": i * 2 + 1 if kind else (i + 1) * 5, "type": kind, "desc": desc,
                         "stat1": stat, "stat1Value": 2 + i // len(stats), "stat1ValueType": "MultiplyAFix"})
    return rows


def shop(write):
    offers, counters = exchange()
    write("tables/Shop.csv", gems() + hot_and_new() + packages() + services() + for_coins() + random_offers() + counters)
    write("tables/Change.csv", offers)
    write("tables/Mission.csv", mission_pass())
    write("tables/TreasureBox.csv", boxes())
    write("tables/GuildBonus.csv", guild_bonuses())
