/*
 * Stops the sounds of a map's rooms through QZ_MapRoomSoundManager and checks that giving the
 * listener back to the player starts them again.
 */
using Engine;
using Maps;

namespace Client.Tests;

public sealed class MapSoundsTests : IDisposable
{
    readonly TestGame mGame = TestGame.BeforeTest();

    public void Dispose() => mGame.Dispose();

    [Fact]
    public void Room_sounds_play_again_after_a_screen_above_the_map_has_closed()
    {
        var sounds = new Node("Sounds");
        sounds.Add<QZ_MapRoomSoundManager>();
        sounds.Add<MapSounds>().Make(new MapLayout { Sounds = [new() { Clip = "Room_Kitchen", Reach = 11 }] });
        // The layout has a single sound, so its source is on the first child that Make adds.
        var kitchen = sounds.Children[0].Get<SoundSource>()!;
        Assert.True(kitchen.IsPlaying);

        QZ_MapRoomSoundManager.Instance!.StopPlayingRoomSounds();
        Assert.False(kitchen.IsPlaying);

        QZ_MapRoomSoundManager.Instance!.EnableOrStopAudioListener(enablePlayerListener: true);
        Assert.True(kitchen.IsPlaying);
    }
}
