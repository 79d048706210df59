"""Clothes, and how winners celebrate.

An outfit dresses the whole rider below the helmet; the body comes with it. A place that an item names without a part is
cleared when the item is put on."""
from makers.writing import text, write


def rider(gender, slots):
    return [dict(attachPoint="RIDER_" + slot,
                 prefabsList=[part if part[0].isupper() else f"{gender}/{part}" for part in parts])
            for slot, *parts in slots if parts != ["braid"] or gender == "female"]


def item(id, group, unlock_group, name, slots):
    icon = {"male": id.lower(), "female": id.lower() + "_female" * (group in ("Outfit", "Top"))}
    genders = {gender: dict(icon=icon[gender],
                            assembly=dict(id=f"{id}_{gender.upper()}", assemblyPoints=rider(gender, slots)))
               for gender in ("male", "female")}
    return dict(id=id, group=group, unlockGroup=unlock_group, name=text(id + "_NAME", name), **genders)


def outfit(unlock_group, name, neck_brace=False, chest_guard=False):
    gear = name.lower()
    body = [("HEAD", "head"), ("EYES", "eyes"), ("HAIR", "hair"), ("ACCESSORY", "braid"),
            ("ARMOR_NECKBRACE", *["neckbrace-" + gear] * neck_brace), ("ARMOR_CHEST", *["chest-" + gear] * chest_guard)]
    return item("CLOTHING_OUTFIT_" + name.upper(), "Outfit", unlock_group, name, body + [
        (slot, f"{slot.lower()}-{gear}") for slot in ("JERSEY", "TROUSERS", "GLOVES", "BOOTS")])


# The numbers of victory animations are those of the podium's movements.
VICTORIES = ["FIST_PUMP", "BIG_JUMP", "TO_THE_SKY", "SALUTE", "STRONG_ARMS", "VICTORY_DANCE", "TAKE_A_BOW",
             "KELVORA_CAN"]


# Who begins has what belongs to "START"; the tables' README tells where the rest comes from.
def make():
    def top(id, unlock_group, name, *parts):
        return item("CLOTHING_TOP_" + id, "Top", unlock_group, name, [("TOP", *parts)])

    def on_back(id, unlock_group, name, *parts):
        return item("CLOTHING_ACCESSORY_" + id, "Accessory", unlock_group, name, [("ARMOR_BACK", *parts)])

    def worn(group, name, unlock_group=None):
        id = f"{group}_{name}".upper()
        return item("CLOTHING_" + id, group, unlock_group or id, name, [(group.upper(), f"{group}/{name.lower()}")])

    items = [
        outfit("START", "Skarn", neck_brace=True),
        outfit("START", "Torvek", neck_brace=True, chest_guard=True),
        outfit("START", "Brakk"),
        outfit("OUTFIT_NIGHTCREW", "Nightcrew"),
        outfit("OUTFIT_BENGAL", "Bengal"),
        outfit("OUTFIT_ORBIT", "Orbit", neck_brace=True, chest_guard=True),
        outfit("OUTFIT_MARROW", "Marrow"),
        top("NONE", "START", "Race jersey"),
        top("CANYON", "START", "Dustline", "tops/tee-canyon", "arms"),
        top("TIMBER", "TOP_TIMBER", "Timber", "tops/shirt-timber", "arms"),
        top("RIDGEBACK", "TOP_RIDGEBACK", "Ridgeback", "tops/hoodie-ridgeback", "arms"),
        top("OUTLAW", "TOP_OUTLAW", "Outlaw", "tops/vest-outlaw", "arms"),
        top("CAFE", "TOP_CAFE", "Rocket Cafe", "tops/jacket-cafe", "arms"),
        on_back("NONE", "START", "Nothing"),
        on_back("SCARF", "START", "Checkered scarf", "back/checked-scarf"),
        on_back("PACK", "ACCESSORY_PACK", "Far Out pack", "back/trail-pack"),
        on_back("FOX_TAIL", "ACCESSORY_FOX_TAIL", "Fox tail", "back/fox-tail"),
        on_back("CAPE", "ACCESSORY_CAPE", "Hero's cape", "back/hero-cape"),
        on_back("ROCKET", "ACCESSORY_ROCKET", "Rocket pack", "back/rocket-pack"),
        on_back("WINGS", "ACCESSORY_WINGS", "Raven wings", "back/raven-wings"),
        worn("Helmet", "Corvo", "START"),
        worn("Helmet", "Talon", "START"),
        worn("Helmet", "Dusk", "START"),
        worn("Helmet", "Heritage"),
        worn("Helmet", "Vixen"),
        worn("Helmet", "Rex"),
        worn("Helmet", "Ram"),
        worn("Goggles", "Amber", "START"),
        worn("Goggles", "Lagoon"),
        worn("Goggles", "Violet"),
        worn("Goggles", "Glacier"),
        worn("Goggles", "Aviator"),
        worn("Goggles", "Viper"),
        worn("Helmet", "Laurel"),
        worn("Goggles", "Midas"),
    ]
    sets = [dict(id="FTUE_OUTFIT_" + outfit, name=f"CLOTHING_OUTFIT_{outfit}_NAME",
                 icon="clothing_outfit_" + outfit.lower(),
                 clothing=["CLOTHING_OUTFIT_" + outfit, "CLOTHING_HELMET_" + helmet, "CLOTHING_GOGGLES_AMBER"])
            for outfit, helmet in (("SKARN", "CORVO"), ("TORVEK", "TALON"), ("BRAKK", "DUSK"))]
    write("tables/clothing_1_1_0", dict(defaultOutfit=sets[0]["id"], clothing=items))
    write("tables/ftue_outfits_1_1_0", dict(outfits=sets))
    write("tables/victory_animations", dict(victoryAnimations=[
        dict(index=place, id=id, title=text("VICTORY_ANIMATION_" + id)) for place, id in enumerate(VICTORIES, 1)]))
