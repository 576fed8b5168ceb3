using Maps;
using QZ_MiniTasks;

namespace Client;

/// <summary>Creates the sounds of a map's rooms, for the <see cref="QZ_MapRoomSoundManager"/> on the same node.</summary>
public sealed class MapSounds : Component
{
    const float kVolume = 0.8f, kFullVolumeShare = 0.35f;

    public void Make(MapLayout layout)
    {
        if (layout.Air is { } air) Node.Get<QZ_MapRoomSoundManager>()!.mBaseAmbienceClip = Content.Get<Sound>(air);
        foreach (var sound in layout.Sounds)
        {
            var source = new Node(sound.Clip, Node) { Position = sound.At }.Add<SoundSource>();
            source.Clip = Content.Get<Sound>(sound.Clip);
            source.Loop = true;
            source.PlayOnShow = true;
            source.Group = QZ_SoundManager.kMusicGroup;
            source.Reach = new Curve(new(0, kVolume), new(sound.Reach * kFullVolumeShare, kVolume), new(sound.Reach, 0));
            // PlayOnShow only has an effect the next time that the sounds are switched on.
            source.Play();
        }
    }
}
