using Maps;

namespace Client;

/// <summary>Gives each room of a map its sound, for <see cref="QZ_MapRoomSoundManager"/> on the same node.</summary>
public sealed class MapSounds : Component
{
    const float kVolume = 0.8f, kFullWithin = 0.35f;

    public void Make(MapLayout layout)
    {
        foreach (var sound in layout.Sounds)
        {
            var source = new Node(sound.Clip, Node) { Position = sound.At }.Add<SoundSource>();
            (source.Clip, source.Loop, source.Group) = (Content.Get<Sound>(sound.Clip), true, "effects");
            source.Reach = new Curve(new(0, kVolume), new(sound.Reach * kFullWithin, kVolume), new(sound.Reach, 0));
            source.Play();
        }
    }
}
