"""Shapes as distance fields: small closures that take points (n, 3) in metres and return distances.

Blender's axes: x to the rider's right, y forward, z up."""
import numpy as np


def vec(*v):
    return np.array(v if len(v) > 1 else v[0], dtype=np.float64)


def unit(v):
    return v / max(np.linalg.norm(v), 1e-9)


def turn(x=0, y=0, z=0):
    """Rotation matrix from degrees about x, then y, then z."""
    x, y, z = np.radians([x, y, z])
    cx, sx, cy, sy, cz, sz = np.cos(x), np.sin(x), np.cos(y), np.sin(y), np.cos(z), np.sin(z)
    about_x = np.array([[1, 0, 0], [0, cx, -sx], [0, sx, cx]])
    about_y = np.array([[cy, 0, sy], [0, 1, 0], [-sy, 0, cy]])
    about_z = np.array([[cz, -sz, 0], [sz, cz, 0], [0, 0, 1]])
    return about_z @ about_y @ about_x


def smooth(low, high, x):
    t = np.clip((x - low) / (high - low), 0, 1)
    return t * t * (3 - 2 * t)


def egg(centre, radii, rotation=None):
    centre, radii = vec(centre), vec(radii)

    def field(p):
        q = p - centre
        if rotation is not None:
            q = q @ rotation
        k0 = np.linalg.norm(q / radii, axis=1)
        k1 = np.linalg.norm(q / radii ** 2, axis=1)
        return k0 * (k0 - 1) / np.maximum(k1, 1e-6)
    return field


def box(centre, half, radius, rotation=None):
    centre, half = vec(centre), vec(half)

    def field(p):
        q = p - centre
        if rotation is not None:
            q = q @ rotation
        q = np.abs(q) - (half - radius)
        return np.linalg.norm(np.maximum(q, 0), axis=1) + np.minimum(q.max(axis=1), 0) - radius
    return field


def along(p, a, b):
    """Where points lie along the line a to b (0..1) and their offset from it."""
    axis = b - a
    t = (p - a) @ axis / (axis @ axis)
    return t, p - a - t[:, None] * axis


def limb(a, b, side, profile, power=2.0, cap=0.6):
    """A sleeve of changing section from a to b. `side` points along the section's width; `profile` has rows
    (t, half width, half depth[, shift along the depth axis])."""
    a, b = vec(a), vec(b)
    axis = unit(b - a)
    length = np.linalg.norm(b - a)
    side = unit(vec(side) - axis * (vec(side) @ axis))
    depth = np.cross(axis, side)
    rows = np.array([list(r) + [0.0] * (4 - len(r)) for r in profile], dtype=np.float64)

    def field(p):
        t, off = along(p, a, b)
        inside = np.clip(t, rows[0, 0], rows[-1, 0])
        w, d, s = (_ease(inside, rows[:, 0], rows[:, i]) for i in (1, 2, 3))
        x, y = np.abs(off @ side) / w, np.abs(off @ depth - s) / d
        r = (x ** power + y ** power) ** (1 / power)
        small = np.minimum(w, d)
        radial = (r - 1) * small
        over = np.abs(t - inside) * length
        # Rounded ends: the section shrinks as a dome beyond the first and last row.
        return np.where(over > 0, (np.sqrt(r ** 2 + (over / (small * cap)) ** 2) - 1) * small, radial)
    return field


def _ease(t, ts, vs):
    """Smooth curve through the profile's rows (monotone, no overshoot)."""
    i = np.clip(np.searchsorted(ts, t, side="right") - 1, 0, len(ts) - 2)
    slopes = np.diff(vs) / np.diff(ts)
    inner = np.where(slopes[:-1] * slopes[1:] > 0, 2 * slopes[:-1] * slopes[1:] / (slopes[:-1] + slopes[1:] + 1e-12), 0)
    m = np.concatenate([slopes[:1], inner, slopes[-1:]])
    h = ts[i + 1] - ts[i]
    u = (t - ts[i]) / h
    return ((2 * u ** 3 - 3 * u ** 2 + 1) * vs[i] + (u ** 3 - 2 * u ** 2 + u) * h * m[i]
            + (3 * u ** 2 - 2 * u ** 3) * vs[i + 1] + (u ** 3 - u ** 2) * h * m[i + 1])


def tube(points, radii):
    """A round tube along a polyline."""
    points = [vec(p) for p in points]
    radii = np.broadcast_to(radii, len(points))

    def field(p):
        best = None
        for a, b, ra, rb in zip(points, points[1:], radii, radii[1:]):
            t = np.clip((p - a) @ (b - a) / max((b - a) @ (b - a), 1e-12), 0, 1)
            d = np.linalg.norm(p - a - t[:, None] * (b - a), axis=1) - (ra + (rb - ra) * t)
            best = d if best is None else np.minimum(best, d)
        return best
    return field


def plane(point, normal):
    point, normal = vec(point), unit(vec(normal))
    return lambda p: (p - point) @ normal


def join(k, *fields):
    """Union whose seams are rounded over about k metres."""
    def field(p):
        d = fields[0](p)
        for f in fields[1:]:
            e = f(p)
            h = np.maximum(k - np.abs(d - e), 0) / k
            d = np.minimum(d, e) - h * h * k / 4
        return d
    return field


def cut(k, base, *tools):
    def field(p):
        d = base(p)
        for f in tools:
            e = -f(p)
            h = np.maximum(k - np.abs(d - e), 0) / k
            d = np.maximum(d, e) + h * h * k / 4
        return d
    return field


def both(k, *fields):
    inverted = [(lambda p, f=f: -f(p)) for f in fields]
    union = join(k, *inverted)
    return lambda p: -union(p)


def swell(field, amount):
    """Grow a shape; `amount` is a number or a function of the points (folds, quilting, ribs)."""
    return lambda p: field(p) - (amount(p) if callable(amount) else amount)


def shell(field, thickness):
    return lambda p: np.abs(field(p)) - thickness / 2


def mirrored(field):
    """The right half (x > 0) on both sides."""
    return lambda p: field(np.stack([np.abs(p[:, 0]), p[:, 1], p[:, 2]], axis=1))


def gradient(field, p, h=0.0015):
    g = np.stack([field(p + e) - field(p - e) for e in np.eye(3) * h], axis=1)
    return g / np.maximum(np.linalg.norm(g, axis=1, keepdims=True), 1e-9)


def surface(field, low, high, step):
    """Mesh of the field's zero surface inside a box (surface nets): vertices and quads."""
    low, high = vec(low), vec(high)
    n = np.ceil((high - low) / step).astype(int) + 1
    axes = [low[i] + step * np.arange(n[i]) for i in range(3)]
    d = np.empty(n)
    for i, x in enumerate(axes[0]):
        y, z = np.meshgrid(axes[1], axes[2], indexing="ij")
        d[i] = field(np.stack([np.full(y.size, x), y.ravel(), z.ravel()], axis=1)).reshape(n[1], n[2])
    d[d == 0] = 1e-9
    total = np.zeros([*(n - 1), 3])
    count = np.zeros(n - 1)
    crossings = []
    for axis in range(3):
        a = np.take(d, range(n[axis] - 1), axis)
        b = np.take(d, range(1, n[axis]), axis)
        hit = (a < 0) != (b < 0)
        where = np.argwhere(hit)
        crossings.append((axis, where, a[hit] < 0))
        t = a[hit] / (a[hit] - b[hit])
        point = where.astype(float)
        point[:, axis] += t
        u, v = (axis + 1) % 3, (axis + 2) % 3
        for du in (0, 1):
            for dv in (0, 1):
                cell = where.copy()
                cell[:, u] -= du
                cell[:, v] -= dv
                ok = (cell >= 0).all(1) & (cell < n - 1).all(1)
                np.add.at(total, tuple(cell[ok].T), point[ok])
                np.add.at(count, tuple(cell[ok].T), 1)
    ids = np.full(n - 1, -1)
    used = count > 0
    ids[used] = np.arange(used.sum())
    vertices = low + step * total[used] / count[used][:, None]
    quads = []
    for axis, where, inside in crossings:
        u, v = (axis + 1) % 3, (axis + 2) % 3
        ok = (where[:, u] > 0) & (where[:, v] > 0) & (where[:, u] < n[u] - 1) & (where[:, v] < n[v] - 1)
        where, inside = where[ok], inside[ok]
        corners = []
        for du, dv in ((1, 1), (0, 1), (0, 0), (1, 0)):
            cell = where.copy()
            cell[:, u] -= du
            cell[:, v] -= dv
            corners.append(ids[tuple(cell.T)])
        q = np.stack(corners, axis=1)
        q[~inside] = q[~inside][:, ::-1]
        quads.append(q)
    return vertices, np.concatenate(quads)
