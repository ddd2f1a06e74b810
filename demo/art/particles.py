"""The demo's particle systems. Values that a description lacks are the engine's defaults."""

import cairo

from draw import canvas, write_tga


def light(size, softness):
    """A white dot that fades towards its edge; particles give it their colour."""
    surface, context = canvas(size, size)
    middle = size / 2
    gradient = cairo.RadialGradient(middle, middle, 0, middle, middle, middle)
    for place, alpha in ((0, 1), (softness, 0.6), (1, 0)):
        gradient.add_color_stop_rgba(place, 1, 1, 1, alpha)
    context.set_source(gradient)
    context.paint()
    return surface


def flake():
    """Four snowflakes in one picture, each turned a little further."""
    surface, context = canvas(128, 32)
    context.set_line_width(2)
    context.set_line_cap(cairo.LINE_CAP_ROUND)
    context.set_source_rgba(1, 1, 1, 0.9)
    for frame in range(4):
        context.save()
        context.translate(16 + 32 * frame, 16)
        context.rotate(frame * 0.26)
        for _ in range(6):
            context.rotate(1.0472)
            for points in (((0, 0), (0, 13)), ((0, 8), (4, 12)), ((0, 8), (-4, 12))):
                context.move_to(*points[0])
                context.line_to(*points[1])
        context.stroke()
        context.restore()
    return surface


PICTURES = {"drop.tga": light(32, 0.3), "spark.tga": light(32, 0.12), "flakes.tga": flake()}


def colours(start, end):
    return {f"nParColor{when}{channel}": value for when, colour in (("Strt", start), ("End", end))
            for channel, value in zip("RGB", colour)}


ADDED = {"nDestBlendMode": 2}
SYSTEMS = {
    "fountain": {
        "Texture0": "drop.tga", **ADDED, "nSysMaxParticles": 600, "nEmissionRate": 240,
        "fParticleLifeMin": 1.6, "fParticleLifeMax": 2.2, "fEmissionDirection": 90, "fEmissionSpread": 26,
        "fSpeedMin": 250, "fSpeedMax": 310, "fGravity": 30, "nParAlphaStrt": 170, "nParAlphaMid": 150,
        **colours((120, 190, 255), (30, 90, 210)), "bParticleColorChange": 1,
        "fParSizeStrtX": 0.2, "fParSizeStrtY": 0.2, "fParSizeEndX": 0.45, "fParSizeEndY": 0.45},
    "embers": {
        "Texture0": "spark.tga", **ADDED, "nPosType": 1, "fPointX0": -70, "fPointX1": 70,
        "nSysMaxParticles": 200, "nEmissionRate": 60, "fParticleLifeMin": 1.5, "fParticleLifeMax": 3,
        "fEmissionDirection": 90, "fEmissionSpread": 50, "fSpeedMin": 30, "fSpeedMax": 80, "fGravity": -2,
        "fTangAccRand": 3, **colours((255, 230, 120), (230, 40, 0)), "bParticleColorChange": 1,
        "fParSizeStrtX": 0.5, "fParSizeStrtY": 0.5, "fParSizeEndX": 0.1, "fParSizeEndY": 0.1, "fSizeRandom": 0.2},
    "inception": {  # along the path between two tiles of the puzzle
        "Texture0": "spark.tga", **ADDED, "nPosType": 1, "fSysLife": 0.25, "nSysMaxParticles": 80,
        "nEmissionRate": 320, "fParticleLifeMin": 0.3, "fParticleLifeMax": 0.5, "fEmissionSpread": 360,
        "fSpeedMin": 0, "fSpeedMax": 20, **colours((255, 240, 170), (240, 150, 30)), "bParticleColorChange": 1,
        "fParSizeStrtX": 0.9, "fParSizeStrtY": 0.9, "fParSizeEndX": 0.3, "fParSizeEndY": 0.3},
    "snow": {
        "Texture0": "flakes.tga", "nColNum": 4, "nTextureNum": 4, "nMoveType": 2, "nPosType": 1,
        "nSysMaxParticles": 300, "nEmissionRate": 30, "fParticleLifeMin": 8, "fParticleLifeMax": 12,
        "fEmissionDirection": -90, "fEmissionSpread": 40, "fSpeedMin": 50, "fSpeedMax": 110,
        **colours((255, 255, 255), (210, 225, 255)), "nParAlphaMid": 230, "fParAlphaMidTime": 0.8,
        "fParSizeStrtX": 0.6, "fParSizeStrtY": 0.6, "fParSizeEndX": 0.6, "fParSizeEndY": 0.6, "fSizeRandom": 0.3}}


def build(art):
    """Descriptions are lines of text, with two bytes for each character."""
    folder = art.folder("effect")
    for name in ("psl", "texture"):
        (folder / "particle" / name).mkdir(parents=True, exist_ok=True)
    for name, surface in PICTURES.items():
        write_tga(surface, folder / "particle/texture" / name)
    for name, values in SYSTEMS.items():
        lines = ["[ParticleSystem 4.00]", "TextureNum=1"] + [f"{key}={value}" for key, value in values.items()]
        text = "".join(line + "\n" for line in lines)
        (folder / "particle/psl" / (name + ".psl")).write_bytes(text.encode("utf-16-le"))
