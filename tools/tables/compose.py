"""Texts that are put together from others: "Life +{0}%", two such lines, a monster's doll."""

import re

from equipment import LANGUAGES

VALUE = re.compile(r"(.+?)( (?:\+\{\d\}%?|x\{\d\}))$")
DOLL = ["{0} 인형", "{0} Doll", "{0} nhồi bông", "ตุ๊กตา{0}", "{0}玩偶", "{0} de peluche",
        "{0} de pelúcia", "{0}の人形"]


def compose(write, read_all, tables):
    """For every Korean cell of these tables that nobody translated by hand. Lists what is left."""
    texts = read_all("text", but="composed.csv")
    known = {row["Key"].replace("\\n", "\n"): [row[language] for language in LANGUAGES]
             for row in texts}

    def line(korean):
        if korean in known:
            return known[korean]
        if match := VALUE.match(korean):
            if stat := known.get(match[1]):
                return [text + match[2] for text in stat]
        if korean.endswith(" 인형") and (monster := known.get(korean[:-3])):
            dolls = [pattern.format(name) for pattern, name in zip(DOLL, monster)]
            # Some monsters are dolls by name already.
            return [doll.replace("ตุ๊กตาตุ๊กตา", "ตุ๊กตา") for doll in dolls]
        return None

    composed, missing = {}, []
    for row in (row for table in tables for row in read_all(table)):
        for cell in row.values():
            if not cell or cell in known or cell in composed or not re.search("[가-힣]", cell):
                continue
            lines = [line(part) for part in cell.split("\n")]
            if None in lines:
                missing.append(cell)
            else:
                composed[cell] = ["\n".join(parts) for parts in zip(*lines)]
    write("text/tables/composed.csv", [dict(zip(LANGUAGES, texts)) for texts in composed.values()])
    for cell in missing:
        print("no translation:", repr(cell))
