/*
 * Builds sound components, and what moves with them, from the JSON of a bundle. RegisterSounds
 * ties a name in the bundle to a component type and, where there is something to read, to a loader
 * function. Clips go by name through the SoundLibrary service, so sources with the same name share
 * one clip.
 */
#include "interactions/sounds/RegisterSounds.h"

#include "engine/scene/App.h"
#include "interactions/library_objects/PartFinder.h"
#include "interactions/sounds/AudioVisualization.h"
#include "interactions/sounds/Repeater.h"
#include "interactions/sounds/SoundLibrary.h"
#include "interactions/sounds/SoundManager.h"

namespace Mokura::Interactions {

namespace {

AudioClipPtr LoadClip(const Json& name) {
  // Anything but text gives a null clip and never reaches the library, which would log a warning
  // for a name it can't find.
  return name.IsText() ? App::Current().Service<SoundLibrary>().Load(name.AsText()) : nullptr;
}

void LoadAudioSource(AudioSource& source, const Json& json) {
  source.SetClip(LoadClip(json["clip"]));
  // The source's present volume is the fallback, so JSON without one leaves it as it was.
  source.volume = json["volume"].AsFloat(source.volume);
  source.loops = json["loops"].AsBool();
  source.playsWhenEnabled = json["playsWhenEnabled"].AsBool();
}

void LoadLineRenderer(LineRenderer& line, const Json& json) {
  line.SetWidth(json["width"].AsFloat(0.1f));
  Vec3 color = PointFromJson(json["color"], Vec3(1));
  line.SetColor({color.x, color.y, color.z, 1});
}

void LoadRepeater(Repeater& repeater, const Json& json) {
  repeater.animator = PartFinder(repeater).Animators(json["animator"]);
}

// "transformVisualizations": [{"ObjectTransform": "Model/Bar", "Channel": 2}]
void LoadAudioVisualization(AudioVisualization& visualization, const Json& json) {
  PartFinder parts(visualization);
  visualization.lineStartPosition = parts.Optional(json["lineStartPosition"]);
  visualization.lineEndPosition = parts.Optional(json["lineEndPosition"]);
  visualization.lineRenderer = parts.One<LineRenderer>(json["lineRenderer"], "LineRenderer");
  visualization.audioProcessor = parts.One<AudioProcessor>(json["audioProcessor"], "AudioProcessor");
  for (const Json& entry : json["transformVisualizations"].Elements()) {
    // InitScale keeps its default here, as AudioVisualization::OnFirstFrame replaces it with the
    // object's own scale.
    visualization.transformVisualizations.push_back(
        {parts.Object(entry["ObjectTransform"]), entry["Channel"].AsInt()});
  }
}

}  // namespace

std::vector<AudioClipPtr> LoadClips(const Json& names) {
  std::vector<AudioClipPtr> clips;
  // A name without a sound still adds a null, so the clips keep the same indexes as the names.
  for (const Json& name : names.Elements()) clips.push_back(LoadClip(name));
  return clips;
}

void RegisterSounds() {
  RegisterBundleComponent<AudioSource>("AudioSource", LoadAudioSource);
  RegisterBundleComponent<LineRenderer>("LineRenderer", LoadLineRenderer);
  // This one has no fields to load. AudioProcessor needs no loader either, since it looks up its
  // source in its first frame.
  RegisterBundleComponent<SoundPlayer>("SoundPlayer");
  RegisterBundleComponent<Repeater>("Repeater", LoadRepeater);
  RegisterBundleComponent<AudioProcessor>("AudioProcessor");
  RegisterBundleComponent<AudioVisualization>("AudioVisualization", LoadAudioVisualization);
}

}  // namespace Mokura::Interactions
