/*
 * Turns a .glb file into a Model in two steps. ReadModelFile has Assimp parse the bytes, and
 * ModelReader copies nodes, meshes, clips and material descriptions into a ModelFile. MakeModel
 * later makes the materials, loads their textures and hangs them on the mesh parts. Between the
 * two steps the surfaces' numbers tie everything together: they are Assimp's material numbers, and
 * surfacesOf lists one for each part of a mesh.
 */
#include "engine/render/meshes/model_reader.h"

#include <assimp/postprocess.h>
#include <assimp/scene.h>

#include <algorithm>
#include <assimp/Importer.hpp>
#include <filesystem>
#include <map>

#include "engine/core/log.h"
#include "engine/core/resources.h"
#include "engine/render/material.h"
#include "engine/render/meshes/mesh.h"
#include "engine/render/meshes/mesh_thinning.h"
#include "engine/render/meshes/model.h"
#include "engine/render/pictures/texture.h"

namespace engine {

// The result of the first step, independent of Assimp's scene, which is gone by the time MakeModel
// gets it.
struct ModelFile {
  // What the file says of a material, for surfaces that the game has no look for.
  struct Surface {
    // With both empty there is no texture.
    struct Texture {
      std::string path;                 // beside the file, or
      std::shared_ptr<Picture> inside;  // in it
    };
    std::string name;
    Color color;
    Texture colors, control;
    float roughness = 1, metal = 0;
    bool twoSided = false;
  };
  std::shared_ptr<Model> model = std::make_shared<Model>();  // its parts still lack their materials
  std::vector<Surface> surfaces;
  // In the order of the mesh's `parts`, so the same number serves for both lists.
  std::map<std::shared_ptr<Mesh>, std::vector<unsigned>> surfacesOf;  // one for each part
};

namespace {

// One name for all conversions, so that ReadClip can use the same code for vectors and
// quaternions.
Vec3 From(const aiVector3D& v) { return {v.x, v.y, v.z}; }
Quat From(const aiQuaternion& q) { return {q.x, q.y, q.z, q.w}; }
// Both sides keep rows with the shift in the fourth column, so nothing is transposed.
Mat4 From(const aiMatrix4x4& m) {
  return {{{m.a1, m.a2, m.a3, m.a4},
           {m.b1, m.b2, m.b3, m.b4},
           {m.c1, m.c2, m.c3, m.c4},
           {m.d1, m.d2, m.d3, m.d4}}};
}

// Reads one scene, once. It holds a reference to the scene, which has to outlive it; what it hands
// out holds copies. On the way it collects meshes, pictures and node paths that several places in
// the file refer to.
class ModelReader {
 public:
  ModelReader(const aiScene& scene, std::string path, float tolerance)
      : scene_(scene), path_(std::move(path)), tolerance_(tolerance) {}

  std::shared_ptr<ModelFile> Read() {
    for (const aiMaterial* material : std::span(scene_.mMaterials, scene_.mNumMaterials))
      ReadSurface(*material);
    const aiNode& root = *scene_.mRootNode;
    // Several nodes at the top get a common one from Assimp, which isn't in the file.
    if (root.mName == aiString("ROOT") && root.mNumMeshes == 0) {
      // Its children become roots themselves. A node of that name with meshes of its own is kept.
      for (unsigned i = 0; i < root.mNumChildren; ++i) ReadNode(*root.mChildren[i], -1);
    } else {
      ReadNode(root, -1);
    }
    // Comes after the nodes, because the tracks look up the paths that ReadNode has collected.
    for (unsigned i = 0; i < scene_.mNumAnimations; ++i) ReadClip(*scene_.mAnimations[i]);
    return file_;
  }

 private:
  void ReadNode(const aiNode& source, int parent) {
    // The node's number once it is added below. The children are read after that, so a parent's
    // number is smaller than its children's, as Model::Instantiate needs.
    int index = static_cast<int>(file_->model->nodes.size());
    Model::Node node;
    node.name = source.mName.C_Str();
    node.parent = parent;
    aiVector3D position, scale;
    aiQuaternion rotation;
    source.mTransformation.Decompose(scale, rotation, position);
    node.position = From(position);
    node.rotation = From(rotation);
    node.scale = From(scale);
    if (source.mNumMeshes > 0) node.meshes.push_back(MeshOf(source));
    // The names from the top down, such as "Root/Hips" for "Hips" below "Root". The parent's path
    // is there already, as the parent was read first.
    paths_[node.name] = parent < 0
                            ? node.name
                            : paths_[file_->model->nodes[static_cast<size_t>(parent)].name] + "/" + node.name;
    file_->model->nodes.push_back(std::move(node));
    for (unsigned i = 0; i < source.mNumChildren; ++i) ReadNode(*source.mChildren[i], index);
  }

  // Assimp splits a mesh by materials; here they are parts of one again.
  std::shared_ptr<Mesh> MeshOf(const aiNode& node) {
    std::vector<unsigned> numbers(node.mMeshes, node.mMeshes + node.mNumMeshes);
    // Nodes that list the same Assimp meshes share one Mesh, which is named after the first of
    // them. The reference points into the map, so filling it in below also stores it.
    std::shared_ptr<Mesh>& mesh = meshes_[numbers];
    if (mesh) return mesh;
    mesh = std::make_shared<Mesh>();
    mesh->name = node.mName.C_Str();
    // A new Mesh starts with one empty part; left in, it would shift the parts against surfacesOf.
    mesh->parts.clear();
    for (unsigned number : numbers) {
      ReadPart(*mesh, *scene_.mMeshes[number]);
      file_->surfacesOf[mesh].push_back(scene_.mMeshes[number]->mMaterialIndex);
    }
    // After the parts are joined, so that the tolerance goes by the size of the whole mesh, and
    // before Changed(), so that the bounds fit what is left.
    if (tolerance_ > 0) Thin(*mesh, tolerance_);
    mesh->Changed();
    return mesh;
  }

  // Adds one Assimp mesh as a further part. Its vertices go behind those of the earlier parts,
  // from `first` up to `count`, and the arrays in use are brought to that length.
  void ReadPart(Mesh& mesh, const aiMesh& source) {
    auto first = static_cast<uint32_t>(mesh.positions.size());
    size_t count = first + source.mNumVertices;
    mesh.positions.reserve(count);
    mesh.normals.reserve(count);
    for (unsigned i = 0; i < source.mNumVertices; ++i) {
      mesh.positions.push_back(From(source.mVertices[i]));
      mesh.normals.push_back(source.mNormals ? From(source.mNormals[i]) : Vec3::Up());
    }
    auto texturePlaces = [&](std::vector<Vec2>& uv, const aiVector3D* from) {
      // An attribute stays empty until a part has it. If 100 vertices without it are followed by
      // 50 with it, the list grows to 150 and the first 100 keep zeros.
      if (!from && uv.empty()) return;
      uv.resize(count);
      for (unsigned i = 0; from && i < source.mNumVertices; ++i) uv[first + i] = {from[i].x, from[i].y};
    };
    texturePlaces(mesh.uv, source.mTextureCoords[0]);
    texturePlaces(mesh.uv2, source.mTextureCoords[1]);
    if (source.mColors[0] || !mesh.colors.empty()) {
      mesh.colors.resize(count);
      for (unsigned i = 0; source.mColors[0] && i < source.mNumVertices; ++i) {
        const aiColor4D& color = source.mColors[0][i];
        mesh.colors[first + i] = ByteColor(color.r, color.g, color.b, color.a);
      }
    }
    Mesh::Part part;
    part.indices.reserve(source.mNumFaces * 3);
    for (unsigned i = 0; i < source.mNumFaces; ++i) {
      const aiFace& face = source.mFaces[i];
      // Points and lines stay what they are when faces are cut into triangles; they are left out
      // here, or the indices would no longer go by threes.
      for (unsigned corner = 0; corner < 3 && face.mNumIndices == 3; ++corner)
        part.indices.push_back(first + face.mIndices[corner]);
    }
    mesh.parts.push_back(std::move(part));
    ReadBones(mesh, source, first, count);
    ReadBlends(mesh, source, first, count);
  }

  void ReadBones(Mesh& mesh, const aiMesh& source, uint32_t first, size_t count) {
    // A part without bones still needs its entries once an earlier part has some, because
    // influences are as long as the positions.
    if (source.mNumBones == 0 && mesh.influences.empty()) return;
    mesh.influences.resize(count);
    // How many of the four places each vertex of this part has filled.
    std::vector<int> used(source.mNumVertices, 0);
    for (unsigned i = 0; i < source.mNumBones; ++i) {
      const aiBone& bone = *source.mBones[i];
      auto known = std::find_if(mesh.bones.begin(), mesh.bones.end(),
                                [&](const Mesh::Bone& other) { return other.name == bone.mName.C_Str(); });
      // Parts of one mesh share their bones by name. For a new bone this is the end of the list,
      // which is where the next line puts it.
      auto number = static_cast<uint8_t>(known - mesh.bones.begin());
      if (known == mesh.bones.end()) mesh.bones.push_back({bone.mName.C_Str(), From(bone.mOffsetMatrix)});
      for (unsigned w = 0; w < bone.mNumWeights; ++w) {
        unsigned vertex = bone.mWeights[w].mVertexId;
        int& slot = used[vertex];
        if (slot == 4 || bone.mWeights[w].mWeight <= 0) continue;
        mesh.influences[first + vertex].bone[slot] = number;
        mesh.influences[first + vertex].weight[slot] = ByteColor::ToByte(bone.mWeights[w].mWeight);
        ++slot;
      }
    }
    for (size_t vertex = first; vertex < count; ++vertex) {
      uint8_t(&weight)[4] = mesh.influences[vertex].weight;
      // Rounding to bytes can miss the sum of 255, so the first weight takes what the others
      // leave: 128, 77 and 51 make 256, and the first becomes 127. A vertex without bones gets 255
      // on bone 0.
      weight[0] = static_cast<uint8_t>(std::max(0, 255 - weight[1] - weight[2] - weight[3]));
    }
  }

  static void ReadBlends(Mesh& mesh, const aiMesh& source, uint32_t first, size_t count) {
    for (unsigned i = 0; i < source.mNumAnimMeshes; ++i) {
      const aiAnimMesh& target = *source.mAnimMeshes[i];
      // Blends are matched across parts by their number, and the first part to have one names it.
      if (mesh.blends.size() <= i) mesh.blends.push_back({target.mName.C_Str(), {}, {}});
      Mesh::Blend& blend = mesh.blends[i];
      blend.positions.resize(count);
      blend.normals.resize(count);
      for (unsigned v = 0; v < source.mNumVertices; ++v) {
        // Assimp gives the target shape as whole positions; a Blend holds the way there from the
        // basic shape.
        if (target.mVertices) blend.positions[first + v] = From(target.mVertices[v] - source.mVertices[v]);
        if (target.mNormals && source.mNormals)
          blend.normals[first + v] = From(target.mNormals[v] - source.mNormals[v]);
      }
    }
    // Also lengthens the blends that this part doesn't have. Thin() skips arrays that aren't as
    // long as the positions, and they would then no longer fit the vertices.
    for (Mesh::Blend& blend : mesh.blends) {
      blend.positions.resize(count);
      blend.normals.resize(count);
    }
  }

  void ReadSurface(const aiMaterial& source) {
    ModelFile::Surface& surface = file_->surfaces.emplace_back();
    surface.name = source.GetName().C_Str();
    // White unless the file gives a colour. Roughness and metalness likewise keep the defaults of
    // Surface when Get finds nothing.
    aiColor4D color(1, 1, 1, 1);
    source.Get(AI_MATKEY_BASE_COLOR, color);
    surface.color = {color.r, color.g, color.b, color.a};
    surface.colors = TextureOf(source, aiTextureType_BASE_COLOR);
    surface.control = TextureOf(source, aiTextureType_METALNESS);
    source.Get(AI_MATKEY_ROUGHNESS_FACTOR, surface.roughness);
    source.Get(AI_MATKEY_METALLIC_FACTOR, surface.metal);
    int twoSided = 0;
    source.Get(AI_MATKEY_TWOSIDED, twoSided);
    surface.twoSided = twoSided != 0;
  }

  ModelFile::Surface::Texture TextureOf(const aiMaterial& source, aiTextureType type) {
    aiString file;
    if (source.GetTexture(type, 0, &file) != aiReturn_SUCCESS) return {};
    const aiTexture* inside = scene_.GetEmbeddedTexture(file.C_Str());
    if (!inside) {
      // Textures are named relative to the model: for "models/bike", "../shared/paint.png" becomes
      // "shared/paint.png".
      std::filesystem::path beside = std::filesystem::path(path_).parent_path() / file.C_Str();
      return {beside.lexically_normal().generic_string(), nullptr};
    }
    // Materials that use the same picture share one decoded copy. One that can't be decoded stays
    // null and isn't tried again, and its material then does without.
    auto [picture, isNew] = pictures_.try_emplace(inside);
    // For a compressed picture Assimp sets the height to 0 and gives the number of bytes as the
    // width.
    std::span encoded(reinterpret_cast<const uint8_t*>(inside->pcData), inside->mWidth);
    if (isNew && inside->mHeight == 0)  // else raw pixels, which .glb files never hold
      if (std::optional<Picture> decoded = Picture::DecodeToShow(encoded))
        picture->second = std::make_shared<Picture>(std::move(*decoded));
    return {"", picture->second};
  }

  void ReadClip(const aiAnimation& source) {
    // Assimp gives 0 when the rate isn't known; the times then count as milliseconds, so 1500
    // becomes 1.5 seconds.
    double ticks = source.mTicksPerSecond > 0 ? source.mTicksPerSecond : 1000;
    auto clip = std::make_shared<AnimationClip>();
    clip->name = source.mName.C_Str();
    clip->loops = clip->name.ends_with("-loop");  // glTF has no place for it
    clip->length = static_cast<float>(source.mDuration / ticks);
    // Makes one track from one list of keys and none from an empty list. The type of the keys
    // picks the conversion, and with it whether the fourth number is used.
    auto add = [&](const aiString& node, AnimationTrack::Kind kind, const auto* keys, unsigned count) {
      if (count == 0) return;
      AnimationTrack track;
      track.path = PathOf(node);
      track.kind = kind;
      for (unsigned i = 0; i < count; ++i) {
        track.times.push_back(static_cast<float>(keys[i].mTime / ticks));
        auto value = From(keys[i].mValue);
        if constexpr (std::is_same_v<decltype(value), Quat>) {
          track.values.push_back({value.x, value.y, value.z, value.w});
        } else {
          track.values.push_back({value.x, value.y, value.z, 0});
        }
      }
      clip->tracks.push_back(std::move(track));
    };
    for (unsigned i = 0; i < source.mNumChannels; ++i) {
      const aiNodeAnim& channel = *source.mChannels[i];
      add(channel.mNodeName, AnimationTrack::Kind::Position, channel.mPositionKeys, channel.mNumPositionKeys);
      add(channel.mNodeName, AnimationTrack::Kind::Rotation, channel.mRotationKeys, channel.mNumRotationKeys);
      add(channel.mNodeName, AnimationTrack::Kind::Scale, channel.mScalingKeys, channel.mNumScalingKeys);
    }
    for (unsigned i = 0; i < source.mNumMorphMeshChannels; ++i)
      ReadBlendWeights(*source.mMorphMeshChannels[i], ticks, *clip);
    file_->model->clips.push_back(std::move(clip));
  }

  // One track for each blend, on the field that holds its weight.
  void ReadBlendWeights(const aiMeshMorphAnim& channel, double ticks, AnimationClip& clip) {
    std::map<unsigned, std::vector<std::pair<float, float>>> keys;
    for (unsigned k = 0; k < channel.mNumKeys; ++k) {
      const aiMeshMorphKey& key = channel.mKeys[k];
      // Assimp lists all blends for each time, while a track needs all times for one blend. A key
      // at 0.5 seconds with weights 0.2 and 0.8 for blends 0 and 1 adds (0.5, 0.2) to the first
      // list and (0.5, 0.8) to the second.
      for (unsigned w = 0; w < key.mNumValuesAndWeights; ++w)
        keys[key.mValues[w]].push_back(
            {static_cast<float>(key.mTime / ticks), static_cast<float>(key.mWeights[w])});
    }
    for (auto& [blend, points] : keys) {
      AnimationTrack track;
      track.path = PathOf(channel.mName);
      track.kind = AnimationTrack::Kind::Number;
      // Names the component, its field and the place in it as text, so renaming the field has to
      // reach this line too.
      track.property = "SkinnedMeshRenderer.blendWeights." + std::to_string(blend);
      track.curve = Curve::Linear(std::move(points));
      clip.tracks.push_back(std::move(track));
    }
  }

  std::string PathOf(const aiString& node) const {
    auto found = paths_.find(node.C_Str());
    // A node that ReadNode left out, such as the added root, goes by its bare name.
    return found == paths_.end() ? node.C_Str() : found->second;
  }

  const aiScene& scene_;
  std::string path_;
  float tolerance_;
  std::shared_ptr<ModelFile> file_ = std::make_shared<ModelFile>();
  std::map<std::vector<unsigned>, std::shared_ptr<Mesh>> meshes_;
  std::map<const aiTexture*, std::shared_ptr<Picture>> pictures_;
  std::map<std::string, std::string> paths_;  // of nodes by name
};

// Those with a picture of their own are parts of something larger.
std::shared_ptr<Texture> Load(const ModelFile::Surface::Texture& texture) {
  return texture.inside ? Texture::Make(*texture.inside, {.repeat = true, .mipmaps = true, .widthSeen = 0.5f})
                        : Texture::LoadForModels(texture.path);
}

// The game's own material of that name, or else what the file says.
std::shared_ptr<Material> MakeMaterial(const ModelFile::Surface& surface, bool leavesPaint) {
  std::shared_ptr<Material> material =
      Material::Make(Material::HasLook(surface.name) ? surface.name : "Surface");
  material->Set("_SurfaceColor", surface.color);
  const ModelFile::Surface::Texture &colors = surface.colors, &control = surface.control;
  // `leavesPaint` holds back a picture beside the file; one inside it has been decoded by now and
  // is used in any case.
  if (colors.inside || (!colors.path.empty() && !leavesPaint)) material->Set("_Diffuse", Load(colors));
  if (control.inside || !control.path.empty()) material->Set("_ControlTexture", Load(control));
  material->Set("_Roughness", surface.roughness);
  material->Set("_Conductivity", surface.metal);
  if (surface.twoSided) material->SetKeyword("TWO_SIDED", true);
  return material;
}

}  // namespace

std::shared_ptr<ModelFile> ReadModelFile(const std::string& path, float tolerance) {
  std::string file = path + ".glb";
  std::optional<std::vector<uint8_t>> bytes = Resources::ReadBytes(file);
  if (!bytes) {
    Log::Warning("Model", "no model \"" + file + "\"");
    return nullptr;
  }
  // Owns the scene and frees it on return, so the reader has to copy what it keeps.
  Assimp::Importer importer;
  importer.SetPropertyBool(AI_CONFIG_PP_PTV_ADD_ROOT_TRANSFORMATION, false);
  // The rest of this file counts on these steps: triangles, at most four bones for a vertex,
  // normals where the file has none, and the left-handed axes with the matching order of corners.
  // The "glb" tells the format, as bytes in memory have no file name.
  const aiScene* scene = importer.ReadFileFromMemory(
      bytes->data(), bytes->size(),
      aiProcess_ConvertToLeftHanded | aiProcess_Triangulate | aiProcess_LimitBoneWeights |
          aiProcess_GenSmoothNormals | aiProcess_ImproveCacheLocality,
      "glb");
  if (!scene || !scene->mRootNode) {
    Log::Error("Model", "\"" + file + "\" can't be read: " + importer.GetErrorString());
    return nullptr;
  }
  return ModelReader(*scene, path, tolerance).Read();
}

std::shared_ptr<Model> MakeModel(const ModelFile& file, bool leavesPaint) {
  // By surface number, so that parts with the same surface share one material, across meshes too.
  std::map<unsigned, std::shared_ptr<Material>> materials;
  for (const auto& [mesh, surfaces] : file.surfacesOf)
    for (size_t part = 0; part < surfaces.size(); ++part) {
      std::shared_ptr<Material>& material = materials[surfaces[part]];
      const ModelFile::Surface& surface = file.surfaces[surfaces[part]];
      if (!material) material = MakeMaterial(surface, leavesPaint);
      // Noted for whoever wants to load the picture after all.
      if (leavesPaint && !surface.colors.path.empty()) file.model->leftPaint = surface.colors.path;
      // These are the very meshes that the model's nodes hold, so the model is complete once the
      // loop ends.
      mesh->parts[part].material = material;
    }
  return file.model;
}

}  // namespace engine
