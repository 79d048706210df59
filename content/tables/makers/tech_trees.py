"""The tech trees as they are drawn: three columns, rows from the bottom up. A bike leads to those named after it, which
stand one row higher. A name without a bike is one that is announced. The first bike of a tree is open to everybody.
A new bike is a line here; nothing else has to be drawn."""
from collections import namedtuple

from makers.bikes import BIKES, TIERS
from makers.writing import CONTENT, text, write

Tree = namedtuple("Tree", "name color nodes")
Node = namedtuple("Node", "bike column row leads_to")
TREES = {
    "KTM_1": Tree("Ridgeline", "MANUFACTURER_KTM", [
        Node("BIKE_TIER_1_KTM_125XC", 1, 0, ["BIKE_TIER_1_KTM_85SX", "BIKE_TIER_2_HALBREK_150", "BIKE_TIER_2_HALBREK_TRIALS"]),
        Node("BIKE_TIER_1_KTM_85SX", 0, 1, ["BIKE_TIER_3_HALBREK_250"]),
        Node("BIKE_TIER_2_HALBREK_150", 1, 1, ["BIKE_TIER_3_HALBREK_250"]),
        Node("BIKE_TIER_2_HALBREK_TRIALS", 2, 1, ["BIKE_TIER_3_HALBREK_TRACKER"]),
        Node("BIKE_TIER_3_HALBREK_250", 0, 2, ["BIKE_TIER_4_HALBREK_350"]),
        Node("BIKE_TIER_3_HALBREK_TRACKER", 2, 2, ["BIKE_TIER_4_HALBREK_350", "SOON_RIDGELINE"]),
        Node("BIKE_TIER_4_HALBREK_350", 1, 3, ["BIKE_TIER_5_HALBREK_450", "BIKE_TIER_5_HALBREK_TWIN"]),
        Node("SOON_RIDGELINE", 2, 3, ["BIKE_TIER_5_HALBREK_TWIN"]),
        Node("BIKE_TIER_5_HALBREK_450", 0, 4, []),
        Node("BIKE_TIER_5_HALBREK_TWIN", 2, 4, []),
    ]),
    "UNBRANDED_2": Tree("Outland", "UNBRANDED", [
        Node("BIKE_TIER_1_UNBRANDED_125", 1, 0, ["BIKE_TIER_1_UNBRANDED_BALLOON", "BIKE_TIER_2_UNBRANDED_250", "BIKE_TIER_2_UNBRANDED_SCRAMBLER"]),
        Node("BIKE_TIER_1_UNBRANDED_BALLOON", 0, 1, ["SOON_OUTLAND"]),
        Node("BIKE_TIER_2_UNBRANDED_250", 1, 1, ["BIKE_TIER_3_UNBRANDED_250"]),
        Node("BIKE_TIER_2_UNBRANDED_SCRAMBLER", 2, 1, ["BIKE_TIER_3_UNBRANDED_250"]),
        Node("SOON_OUTLAND", 0, 2, ["BIKE_TIER_4_UNBRANDED_VOLT"]),
        Node("BIKE_TIER_3_UNBRANDED_250", 1, 2, ["BIKE_TIER_4_UNBRANDED_VOLT", "BIKE_TIER_4_UNBRANDED_RALLY"]),
        Node("BIKE_TIER_4_UNBRANDED_VOLT", 0, 3, ["BIKE_TIER_5_UNBRANDED_450"]),
        Node("BIKE_TIER_4_UNBRANDED_RALLY", 2, 3, ["BIKE_TIER_5_UNBRANDED_450", "SOON_OUTLAND_SUMMIT"]),
        Node("BIKE_TIER_5_UNBRANDED_450", 1, 4, []),
        Node("SOON_OUTLAND_SUMMIT", 2, 4, []),
    ]),
}


def make():
    tiers = {bike.id: TIERS[bike.tier] for bike in BIKES}

    def entry(node):
        tier = tiers.get(node.bike)
        return dict(id="NODE_" + node.bike, unlockBikeId=node.bike if tier else "",
                    unlockPrice=tier.tech_points if tier else 0,
                    purchasePrice={"SOFT_CURRENCY": tier.price} if tier else {}, visualSlotId=slot(node),
                    connectedNodes=["NODE_" + other for other in node.leads_to], comingSoon=not tier)

    for id, tree in TREES.items():
        draw(id, tree.nodes)
    write("tables/tech_tree", dict(techTrees=[
        dict(id=id, name=text("TECH_TREE_" + id, tree.name), icon="TECH_TREE_" + id, color=tree.color,
             rootNodes=["NODE_" + tree.nodes[0].bike], nodeData=[entry(node) for node in tree.nodes], hidden=False)
        for id, tree in TREES.items()]))


def slot(node):
    return f"SLOT_{node.column}_{node.row}"


def draw(tree, nodes):
    """The layout that the garage fills: a slot for each card, and the paths between them behind the cards."""
    wide, high, gap_x, gap_y, left, line = 142, 130, 13, 38, 14, 6
    places = {node.bike: node for node in nodes}
    rows = 1 + max(node.row for node in nodes)

    def middle(column):
        return left + column * (wide + gap_x) + wide // 2

    def bottom(row):
        return 16 + row * (high + gap_y)

    def stroke(x, y, width, height):
        return f'      <use template="garage/path" x="{x}" y="{y}" width="{width}" height="{height}"/>\n'

    paths = []
    for node in nodes:
        for other in node.leads_to:
            above = places[other]
            assert above.row == node.row + 1, f"{other} must stand one row above {node.bike}"
            x, to, start, end = middle(node.column), middle(above.column), bottom(node.row) + high, bottom(above.row)
            bend = start + gap_y // 2
            strokes = [stroke(x - line // 2, start - 4, line, bend - start + 4 + line // 2),
                       stroke(to - line // 2, bend - line // 2, line, end - bend + 4 + line // 2)]
            if to != x:
                strokes.append(stroke(min(x, to) - line // 2, bend - line // 2, abs(to - x) + line, line))
            connector = f'      <TechTreeConnector connections="NODE_{node.bike}, NODE_{other}"/>\n'
            paths += ['    <object name="Path">\n', connector, *strokes, "    </object>\n"]
    slots = [f'    <object name="{slot(node)}" anchor="bottom left" size="{wide} {high}" '
             f'margin="{left + node.column * (wide + gap_x)} 0 0 {bottom(node.row)}">'
             f'<TechTreeSlot id="{slot(node)}"/></object>\n' for node in nodes]
    (CONTENT / f"garage/trees/{tree.lower()}.xml").write_text(
        '<!-- Drawn by content/tables/make.py. -->\n<template name="Tree">\n'
        f'  <object name="{{name}}" anchor="top" size="480 {bottom(rows) - gap_y + 20}">\n'
        + "".join(paths + slots) + "  </object>\n</template>\n")
