"""Things to wear: ten kinds in twelve materials, and their names in all languages."""

import curves
from shop import DOLL_BOXES

LANGUAGES = ["Key", "EN", "VI", "TH", "Zh_Hant", "ES", "PT", "JA"]

# One material for each rank letter, from the cupboard to the stars.
MATERIALS = [
    ["골판지", "Cardboard", "bìa cứng", "กระดาษแข็ง", "紙板", "cartón", "papelão", "段ボール"],
    ["단추", "Button", "cúc áo", "กระดุม", "鈕扣", "botones", "botões", "ボタン"],
    ["양철", "Tin", "thiếc", "ดีบุก", "錫", "hojalata", "lata", "ブリキ"],
    ["유리구슬", "Glass Bead", "hạt thủy tinh", "ลูก\u2060แก้ว", "玻璃珠", "cuentas de vidrio",
     "contas de vidro", "ガラス玉"],
    ["호박석", "Amber", "hổ phách", "อำพัน", "琥珀", "ámbar", "âmbar", "琥珀"],
    ["은실", "Silver Thread", "chỉ bạc", "ด้ายเงิน", "銀絲", "hilo de plata", "fio de prata", "銀糸"],
    ["달빛", "Moonlight", "ánh trăng", "แสงจันทร์", "月光", "luz de luna", "luar", "月光"],
    ["무지개", "Rainbow", "cầu vồng", "สายรุ้ง", "彩虹", "arcoíris", "arco-íris", "虹"],
    ["별빛", "Starlight", "ánh sao", "แสงดาว", "星光", "luz de estrellas", "luz das estrelas",
     "星明かり"],
    ["태양", "Sun Gold", "vàng mặt trời", "ทองสุริยา", "太陽金", "oro solar", "ouro solar", "太陽"],
    ["용비늘", "Dragon Scale", "vảy rồng", "เกล็ดมังกร", "龍鱗", "escamas de dragón",
     "escamas de dragão", "竜鱗"],
    ["꿈", "Dream", "giấc mơ", "ความ\u2060ฝัน", "夢境", "sueños", "sonhos", "夢"],
]
# How a material and a thing make a name.
NAMES = ["{0} {1}", "{0} {1}", "{1} {0}", "{1}{0}", "{0}{1}", "{1} de {0}", "{1} de {0}", "{0}の{1}"]

# Kind, slot, name, flat stats at the lowest letter, and the share of a letter's factor that it
# multiplies. A hero who dresses by itself asks for one stat in each slot, and takes the piece with
# the most of it: the kinds that suit the hero all have that stat, and a better letter always has
# more of it, whatever its kind.
KINDS = [
    ("sword", "weapon", ["검", "Sword", "Kiếm", "ดาบ", "劍", "Espada", "Espada", "剣"],
     {"physicalAttack": 80}, {"meleeDamage": 1, "rangeDamage": 0.35}),
    ("bow", "weapon", ["활", "Bow", "Cung", "ธนู", "弓", "Arco", "Arco", "弓"],
     {"physicalAttack": 80}, {"meleeDamage": 0.35, "rangeDamage": 1}),
    ("staff", "weapon", ["지팡이", "Staff", "Gậy phép", "คทา", "法杖", "Bastón", "Cajado", "杖"],
     {"magicalAttack": 80}, {"healBonus": 1}),
    ("dagger", "weapon", ["단검", "Dagger", "Dao găm", "มีดสั้น", "匕首", "Daga", "Adaga", "短剣"],
     {"physicalAttack": 70, "life": 150}, {"meleeDamage": 0.9, "rangeDamage": 0.9}),
    ("plate", "armor", ["갑옷", "Armor", "Áo giáp", "เกราะ", "鎧甲", "Armadura", "Armadura", "鎧"],
     {"life": 400, "physicalAttack": 13, "physicalArmor": 30, "magicalArmor": 15},
     {"receivedDamage": 1}),
    ("leather", "armor", ["조끼", "Vest", "Áo ghi lê", "เสื้อกั๊ก", "背心", "Chaleco", "Colete", "ベスト"],
     {"life": 400, "physicalAttack": 15, "physicalArmor": 20, "magicalArmor": 20}, {}),
    ("clothes", "armor", ["망토", "Cloak", "Áo choàng", "ผ้าคลุม", "斗篷", "Capa", "Capa", "マント"],
     {"life": 400, "magicalAttack": 15, "physicalArmor": 15, "magicalArmor": 25}, {}),
    ("shield", "accessory", ["방패", "Shield", "Khiên", "โล่", "盾", "Escudo", "Escudo", "盾"],
     {"life": 600, "physicalArmor": 15}, {"receivedDamage": 1}),
    ("ring", "accessory", ["반지", "Ring", "Nhẫn", "แหวน", "戒指", "Anillo", "Anel", "指輪"],
     {"life": 200, "physicalAttack": 35}, {"meleeDamage": 1, "rangeDamage": 1}),
    ("necklace", "accessory",
     ["목걸이", "Necklace", "Dây chuyền", "สร้อยคอ\u200b", "項鍊", "Collar", "Colar", "首飾り"],
     {"life": 200, "magicalAttack": 35}, {"healBonus": 1}),
]


def equipment(write, number, read):
    rows, texts = [], []
    for kind, slot, thing, flat, factors in KINDS:
        for i, letter in enumerate(curves.RANKS):
            name = [pattern.format(material, noun)
                    for pattern, material, noun in zip(NAMES, MATERIALS[i], thing)]
            texts.append(dict(zip(LANGUAGES, name)))
            row = {"uniqueId": f"{kind}{i + 1}", "name": name[0], "type": kind, "subRank": letter,
                   "idx": i, "slot": slot}
            for stat, value in flat.items():
                row[stat] = number(value * curves.RANK_STRENGTH[i], 3)
            for stat, share in factors.items():
                if stat == "healBonus":
                    row[stat] = curves.HEAL_FACTOR[i]
                    row["magicalAttack"] = number(row["magicalAttack"] + curves.magic_attack(i), 3)
                    continue
                factor = 1 + share * (curves.RANK_FACTOR[i] - 1)
                if factor < 1.006:  # a player would read x1.00
                    continue
                row[stat] = number(1 / factor if stat == "receivedDamage" else factor, 4)
            rows.append(row)

    heroes = [h for h in read("tables/Character.csv") if h["subRank"] != "N"]
    for i, hero in enumerate(heroes):
        rows.append({"uniqueId": hero["uniqueId"], "name": "{0}의 조각", "type": "fragment",
                     "subRank": hero["subRank"], "idx": i})
    monsters = [m for m in read("tables/Monster.csv") if int(m["rank"]) < 3]
    for i, monster in enumerate(monsters):
        rows.append({"uniqueId": monster["uniqueId"], "name": monster["name"] + " 인형",
                     "type": "material", "subRank": "F", "idx": i})
    # It belongs to no monster and so to no list.
    rows.append({"uniqueId": "stardust", "name": "별가루", "type": "material", "subRank": "N",
                 "idx": 76, "desc": "반짝이는 가루"})
    for i, (dungeon, name) in enumerate([("arcade", "상가 동전"), ("vr", "가상 조각"),
                                         ("labyrinth", "무덤 양초"), ("defense", "성벽 벽돌"),
                                         ("boss", "용의 발톱")]):
        rows.append({"uniqueId": dungeon, "name": name, "type": "essence", "subRank": "F", "idx": i})
    for i, (box, name) in enumerate([(0, "골판지 상자"), (4, "단추 상자"), (8, "양철 상자"),
                                     (12, "유리구슬 상자"), (16, "호박석 상자"),
                                     (36, "잡동사니 상자"), (38, "보석 상자"), (41, "선물 상자"),
                                     *(box[:2] for box in DOLL_BOXES)]):
        rows.append({"uniqueId": f"treasureBox_{box}", "name": name, "type": "treasureBox",
                     "subRank": "F", "idx": i, "tempIdx": box})
    write("tables/Equipment.csv", rows)
    write("text/tables/equipment.csv", texts)
