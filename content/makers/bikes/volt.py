"""Electric, and nothing about it pretends otherwise: closed wheels, one long blade for a body, a line of light."""
import chassis
import wheels
from bodywork import coat, panel, print_sides, saddle, thin
from kit.shape import box, lathe
from motocross import Bike, write
from paint import GLACIER, NIGHTFALL, PINE
from plastics import front_fender


def make():
    bike = Bike("volt", "TARNWICK", "VOLT", "01", "electric", fenders=(0.55, 1.0), shares=("engine",), forms=dict(
        body=_body, cockpit=_cockpit, front_wheel=lambda spec: wheels.front(spec) + _cover(spec, spec.front_rim, 0.040),
        rear_wheel=lambda spec: wheels.rear(spec) + _cover(spec, spec.rear_rim, 0.054)))
    return write(bike, pine=dict(
        PINE, main="#eef2ee", second="#12403a", light="#12d69a", accent="#12d69a", plate="#12403a", number="#12d69a",
        frame="#24272c",
        swingarm="#24272c", fork="#24272c", rim="#12d69a", spring="#12d69a", seat_side="#12403a", engine="#3b4148",
        cover="#24272c"), glacier=GLACIER, nightfall=NIGHTFALL)


def _cover(spec, rim, half):
    """Lids over the spokes, with a bright ring."""
    reach = rim / 2 * 0.0254 - 0.012
    if spec.far:
        return lathe([(half, reach), (half + 0.012, 0.001)], 12, caps=False).painted("Paint").both_sides()
    lid = lathe([(half, reach), (half + 0.006, reach * 0.7), (half + 0.012, 0.050)], 20, caps=False).painted("Paint")
    return (lid + lathe([(half + 0.004, reach * 0.80), (half + 0.010, reach * 0.76), (half + 0.008, reach * 0.70)], 20, caps=False).painted("PaintAccent")).both_sides()


def _body(spec):
    blade = [  # from the tail's point to the steering head
        [(0.020, -1.040, 1.090), (0.022, -1.045, 1.098), (0.020, -1.050, 1.106), (0.012, -1.050, 1.112)],
        [(0.080, -0.780, 0.965), (0.086, -0.785, 0.990), (0.082, -0.790, 1.014), (0.056, -0.790, 1.030)],
        [(0.112, -0.520, 0.850), (0.122, -0.520, 0.890), (0.114, -0.520, 0.930), (0.086, -0.520, 0.968)],
        [(0.108, -0.240, 0.760), (0.118, -0.235, 0.820), (0.108, -0.230, 0.880), (0.078, -0.220, 0.930)],
        [(0.110, -0.020, 0.760), (0.124, -0.010, 0.830), (0.112, 0.000, 0.910), (0.066, 0.010, 0.972)],
        [(0.120, 0.200, 0.740), (0.146, 0.215, 0.820), (0.130, 0.230, 0.920), (0.064, 0.240, 1.000)],
        [(0.080, 0.400, 0.790), (0.100, 0.425, 0.840), (0.092, 0.435, 0.900), (0.050, 0.430, 0.950)]]
    part = print_sides(panel(spec, blade), "Shroud", (-0.50, 0.70, 0.46, 1.05))
    lid = [[(x * half, y, z) for x in (-1, -0.5, 0, 0.5, 1)]
           for y, z, half in ((0.430, 0.950, 0.052), (0.240, 1.004, 0.066), (0.060, 0.985, 0.068), (-0.100, 0.945, 0.074))]
    part += coat(thin(spec, lid, (2, 1)), (0, 0, 1), "PaintSecond").painted("PaintSecond", of="outside")
    part += saddle([(0.060, 1.000, 0.044, 0.026), (-0.060, 0.970, 0.064, 0.034), (-0.220, 0.952, 0.080, 0.034), (-0.420, 0.968, 0.086, 0.032),
                    (-0.600, 1.002, 0.078, 0.030), (-0.740, 1.036, 0.056, 0.020)], (-0.09, -0.75, 0.09, 0.07))
    return part + box(0.060, 0.014, 0.010).moved(0, -1.030, 1.088).painted("PaintAccent")


def _cockpit(spec):
    mask = [[(x * wide, y - back * x * x, z) for x in (-1, -0.6, 0, 0.6, 1)]
            for y, z, wide, back in ((0.500, 0.880, 0.060, 0.040), (0.490, 0.990, 0.116, 0.090), (0.420, 1.110, 0.104, 0.080), (0.370, 1.170, 0.070, 0.050))]
    part = coat(thin(spec, mask, (2, 2)), (0, 1, 0), "PaintSecond").painted("PaintSecond", of="outside")
    part += box(0.190, 0.016, 0.016, 0.003).bent(lambda p: p - abs(p[:, :1]) ** 2 * [0, 6, 0]).moved(0, 0.500, 1.000).painted("Lamp")
    return part + chassis.cockpit(spec) + front_fender(spec)
