"""A rally bike: a tower with lights and screen over the front wheel, tanks to the knees, and luggage behind."""
from bodywork import cap, coat, fender, panel, print_sides, round_tank, saddle, thin
from chassis import cockpit, frame
from kit.shape import box, rod, sheet, tube
from motocross import Bike, write
from paint import GLACIER, NIGHTFALL, PINE
from plastics import front_fender, hand_guards


def make():
    bike = Bike("tideway450", "TARNWICK", "TIDEWAY 450", "118", "4stroke_450", forms=dict(frame=_frame, body=_body, cockpit=_cockpit))
    return write(bike, pine=dict(
        PINE, main="#f2c230", second="#123f6b", light="#f6f0dc", accent="#e8412c", plate="#f6f0dc", frame="#2b2d31", swingarm="#c9ccd0", fork="#c79a45",
        rim="#202226", guard="#123f6b", seat_side="#123f6b", spring="#e8412c", tank="#f2c230"), glacier=GLACIER, nightfall=NIGHTFALL)


def _frame(spec):
    """With a pan of metal under the engine, drawn up in front."""
    rows = [[(x * wide, y, z + 0.035 * abs(x) ** 3) for x in (-1, -0.7, 0, 0.7, 1)]
            for y, z, wide in ((0.285, 0.480, 0.100), (0.262, 0.350, 0.125), (0.190, 0.235, 0.135), (0.020, 0.195, 0.135), (-0.120, 0.205, 0.120))]
    return frame(spec) + sheet(rows, 0.006, (2, 1)).painted("Metal")


TANK = (-0.16, 0.56, 0.46, 1.02)


def _body(spec):
    belly = [  # from the knees round the radiators, low over the engine
        [(0.086, -0.180, 0.800), (0.092, -0.182, 0.850), (0.090, -0.182, 0.890), (0.070, -0.180, 0.925)],
        [(0.112, -0.040, 0.690), (0.124, -0.030, 0.800), (0.118, -0.020, 0.910), (0.070, -0.015, 0.985)],
        [(0.150, 0.110, 0.590), (0.186, 0.120, 0.740), (0.176, 0.130, 0.910), (0.080, 0.140, 1.020)],
        [(0.166, 0.250, 0.560), (0.222, 0.270, 0.720), (0.212, 0.290, 0.900), (0.100, 0.300, 1.015)],
        [(0.140, 0.350, 0.600), (0.196, 0.385, 0.730), (0.192, 0.405, 0.870), (0.110, 0.400, 0.970)],
        [(0.090, 0.385, 0.650), (0.130, 0.430, 0.740), (0.130, 0.445, 0.850), (0.080, 0.430, 0.930)]]
    part = print_sides(panel(spec, belly), "Shroud", TANK)
    part += round_tank([(0.400, 0.965, 0.060, 0.020), (0.300, 0.985, 0.100, 0.038), (0.120, 0.985, 0.092, 0.040), (-0.050, 0.945, 0.078, 0.040),
                        (-0.150, 0.915, 0.060, 0.030)], square=2.6).painted("Paint") + cap(0.240, 1.020, -4)
    part += saddle([(0.040, 1.005, 0.050, 0.036), (-0.060, 0.972, 0.070, 0.060), (-0.220, 0.955, 0.088, 0.072), (-0.420, 0.965, 0.104, 0.066),
                    (-0.560, 1.000, 0.104, 0.060), (-0.610, 1.008, 0.090, 0.040)])
    rear = [  # the second tank, with the start number
        [(0.050, -0.985, 0.930), (0.056, -1.000, 0.965), (0.052, -1.005, 1.000), (0.030, -1.000, 1.026)],
        [(0.140, -0.860, 0.830), (0.152, -0.865, 0.905), (0.144, -0.865, 0.980), (0.080, -0.860, 1.034)],
        [(0.168, -0.640, 0.720), (0.182, -0.645, 0.830), (0.168, -0.645, 0.940), (0.090, -0.640, 1.020)],
        [(0.160, -0.400, 0.660), (0.172, -0.400, 0.780), (0.156, -0.395, 0.890), (0.092, -0.390, 0.950)],
        [(0.116, -0.180, 0.690), (0.122, -0.170, 0.760), (0.114, -0.160, 0.830), (0.084, -0.150, 0.890)]]
    part += print_sides(panel(spec, rear), "SidePlate", (-0.90, 0.66, -0.18, 1.03))
    part += fender(spec, [(-0.560, 0.998, 0.098, 0.010), (-0.780, 1.030, 0.092, 0.012), (-0.980, 1.024, 0.048, 0.012)])
    part += box(0.170, 0.190, 0.075, 0.022).moved(0, -0.760, 1.068).painted("PlasticDark")  # tools, strapped down
    for y in (-0.700, -0.820):
        part += box(0.176, 0.020, 0.080, 0.010).moved(0, y, 1.068).painted("PaintAccent")
    return part


def _cockpit(spec):
    """The tower turns with the bars: two round lights one above the other, and a screen that leans back."""
    mask = [[(x * wide, y - back * x * x, z) for x in (-1, -0.7, 0, 0.7, 1)]
            for y, z, wide, back in ((0.480, 0.880, 0.080, 0.050), (0.515, 0.960, 0.116, 0.080), (0.510, 1.100, 0.128, 0.110), (0.470, 1.200, 0.120, 0.120))]
    part = coat(thin(spec, mask, (2, 2)), (0, 1, 0), "Paint").painted("Paint", of="outside")
    screen = [[(x * wide, y - back * x * x, z) for x in (-1, -0.7, 0, 0.7, 1)]
              for y, z, wide, back in ((0.474, 1.195, 0.118, 0.110), (0.445, 1.270, 0.112, 0.110), (0.405, 1.345, 0.088, 0.080))]
    part += coat(thin(spec, screen, (2, 2)), (0, 1, 0), "PaintSecond").printed("FrontPlate", (0.128, 1.13, -0.128, 1.39), "xz", of="outside")
    for z, radius in ((0.985, 0.058), (1.100, 0.062)):
        lamp = rod((0, 0.480, z), (0, 0.522, z), radius * 1.12, 14).painted("PlasticDark") + rod((0, 0.500, z), (0, 0.532, z), radius, 14, radius * 0.7).painted("Lamp")
        part += lamp
    part += tube([(0.070, 0.330, 1.000), (0.076, 0.400, 1.120), (0.080, 0.400, 1.300)], 0.007, 5).both_sides().painted("Metal")
    part += box(0.120, 0.040, 0.090, 0.010).turned(x=20).moved(0, 0.360, 1.260).painted("PlasticDark")  # the road book
    return part + cockpit(spec) + front_fender(spec) + hand_guards(spec)
