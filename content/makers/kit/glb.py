"""Writes glTF binaries: skinned or rigid meshes with one painted material, and animation clips."""
import json
import struct

import numpy as np


def to_gltf(points):
    """Blender's z-up axes to glTF's y-up axes."""
    return np.stack([points[..., 0], points[..., 2], -points[..., 1]], axis=-1)


class Glb:
    def __init__(self):
        self.doc = {"asset": {"version": "2.0"}, "scene": 0, "scenes": [{"nodes": []}], "nodes": [], "accessors": [],
                    "bufferViews": []}
        self.data = bytearray()

    def view(self, raw, target=None):
        self.data += b"\0" * (-len(self.data) % 4)
        view = {"buffer": 0, "byteOffset": len(self.data), "byteLength": len(raw)}
        if target:
            view["target"] = target
        self.data += raw
        self.doc["bufferViews"].append(view)
        return len(self.doc["bufferViews"]) - 1

    def accessor(self, array, kind, target=None, limits=False):
        array = np.ascontiguousarray(array)
        code = {"f": 5126, "H": 5123, "B": 5121, "I": 5125}[array.dtype.char]
        entry = {"bufferView": self.view(array.tobytes(), target), "componentType": code, "count": len(array), "type": kind}
        if limits:
            flat = array.reshape(len(array), -1)
            entry["min"], entry["max"] = flat.min(0).tolist(), flat.max(0).tolist()
        self.doc["accessors"].append(entry)
        return len(self.doc["accessors"]) - 1

    def node(self, name, parent=None, **fields):
        self.doc["nodes"].append({"name": name, **fields})
        index = len(self.doc["nodes"]) - 1
        if parent is None:
            self.doc["scenes"][0]["nodes"].append(index)
        else:
            self.doc["nodes"][parent].setdefault("children", []).append(index)
        return index

    def skeleton(self, skeleton):
        """Adds the bones below a node "Rider"; returns their node indices by name."""
        root = self.node("Rider")
        nodes = {}
        for name in skeleton.names:
            parent = skeleton.parents[name]
            offset = skeleton.at[name] - (skeleton.at[parent] if parent else 0)
            nodes[name] = self.node(name, nodes[parent] if parent else root,
                                    translation=[round(float(v), 5) for v in to_gltf(offset)])
        return nodes

    def skin(self, skeleton, nodes):
        inverse = np.tile(np.eye(4, dtype=np.float32), (len(skeleton.names), 1, 1))
        for i, name in enumerate(skeleton.names):
            inverse[i, 3, :3] = -to_gltf(skeleton.at[name])
        self.doc["skins"] = [{"joints": [nodes[n] for n in skeleton.names], "skeleton": nodes["Hips"],
                              "inverseBindMatrices": self.accessor(inverse.reshape(-1, 16), "MAT4")}]
        return 0

    def texture(self, raw, mime):
        self.doc.setdefault("images", []).append({"bufferView": self.view(raw), "mimeType": mime})
        self.doc["samplers"] = [{"magFilter": 9729, "minFilter": 9987, "wrapS": 33071, "wrapT": 33071}]
        self.doc.setdefault("textures", []).append({"source": len(self.doc["images"]) - 1, "sampler": 0})
        return len(self.doc["textures"]) - 1

    def material(self, name, roughness, metallic, texture):
        self.doc.setdefault("materials", []).append(
            {"name": name, "pbrMetallicRoughness": {"baseColorTexture": {"index": texture}, "roughnessFactor": roughness,
                                                    "metallicFactor": metallic}})
        return len(self.doc["materials"]) - 1

    def mesh(self, name, mesh, material, morphs=()):
        """`mesh` holds points, normals, uvs, triangles and, when skinned, bones and weights."""
        attributes = {"POSITION": self.accessor(to_gltf(mesh["points"]).astype("f"), "VEC3", 34962, True),
                      "NORMAL": self.accessor(to_gltf(mesh["normals"]).astype("f"), "VEC3", 34962),
                      "TEXCOORD_0": self.accessor(mesh["uvs"].astype("f"), "VEC2", 34962)}
        if "weights" in mesh:
            attributes["JOINTS_0"] = self.accessor(mesh["bones"].astype("B"), "VEC4", 34962)
            attributes["WEIGHTS_0"] = self.accessor(mesh["weights"].astype("f"), "VEC4", 34962)
        primitive = {"attributes": attributes, "material": material,
                     "indices": self.accessor(mesh["triangles"].astype("H").ravel(), "SCALAR", 34963)}
        entry = {"name": name, "primitives": [primitive]}
        if morphs:
            primitive["targets"] = [{"POSITION": self.accessor(to_gltf(offsets).astype("f"), "VEC3", 34962, True)}
                                    for _, offsets in morphs]
            entry["weights"] = [0.0] * len(morphs)
            entry["extras"] = {"targetNames": [morph for morph, _ in morphs]}
        self.doc.setdefault("meshes", []).append(entry)
        return len(self.doc["meshes"]) - 1

    def save(self, path):
        self.data += b"\0" * (-len(self.data) % 4)
        self.doc["buffers"] = [{"byteLength": len(self.data)}]
        text = json.dumps(self.doc, separators=(",", ":")).encode()
        text += b" " * (-len(text) % 4)
        with open(path, "wb") as out:
            out.write(struct.pack("<III", 0x46546C67, 2, 28 + len(text) + len(self.data)))
            out.write(struct.pack("<II", len(text), 0x4E4F534A) + text)
            out.write(struct.pack("<II", len(self.data), 0x004E4942) + bytes(self.data))
