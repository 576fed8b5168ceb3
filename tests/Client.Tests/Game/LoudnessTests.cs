/*
 * Plays music and effects under different player settings and checks how loud each SoundSource
 * ends up. Make adds a source to a named group, so that the volume of the group can be read from
 * it, and Heard reads that volume. One test goes through a tune and a voice chat and back to the
 * normal level; the other follows a shooter HUD from its silent start until after it is destroyed.
 */
using Engine;
using Protocol.Rooms;
using QZ_MiniTasks;
using QZ_Utility;

namespace Client.Tests;

/// <summary>How loud music and effects are, depending on the player's settings.</summary>
public sealed class LoudnessTests : IDisposable
{
    readonly TestGame mGame = TestGame.BeforeTest();

    public void Dispose() => mGame.Dispose();

    /// <summary>
    /// At full volume, effects play at 30 % and music at 80 %. A player who has muted the effects doesn't hear tunes, so no tune lowers the music.
    /// </summary>
    [Theory]
    [InlineData(1, 0.4f, 0.3f, 0.32f, 0)]
    [InlineData(0.5f, 1, 0.15f, 0.8f, 0)]
    [InlineData(0, 0.4f, 0, 0.32f, 0.32f)]
    [InlineData(1, 0, 0.3f, 0, 0)]
    public void Music_is_lowered_for_tunes_and_voice_chat_and_then_returns_to_the_players_volume(
        float effectsSetting, float musicSetting, float effects, float music, float musicBesideTune)
    {
        // In the first row, effects are 1 × 0.3 = 0.3 and music is 0.4 × 0.8 = 0.32, which falls
        // to 0 beside the tune. In the third row the effects are muted, so the music stays at
        // 0.32.
        var sounds = QZ_SoundManager.Instance;
        sounds.SetSFXVolumeLevel(effectsSetting);
        sounds.SetBgMusicVolumeLevel(musicSetting);
        sounds.PlayBgClip();
        var speaker = sounds.Node.Get<SoundSource>()!;
        var theme = Make(QZ_SoundManager.kThemeGroup);
        var button = Make("interface");
        App.Advance(2);
        AssertLoudness(music);

        sounds.PlayTune("Sting_Win");
        App.Advance(1);
        // Holds for muted effects too: the tune then runs with a loudness of 0.
        Assert.True(speaker.IsPlaying);
        AssertLoudness(musicBesideTune);
        // One second of the tune has already passed, so this ends a second after it, which leaves
        // the music time to return.
        App.Advance(speaker.Clip!.Length);
        AssertLoudness(music);

        const float maxShareInVoiceChat = 0.6f;
        QZ_GameEventHandler.Instance().TriggerOnVoiceChatJoined();
        // Only an upper limit is checked, in the first row 0.6 × 0.32 = 0.192. The game doesn't
        // advance in between, so the change must work at once.
        Assert.InRange(Heard(theme), 0, maxShareInVoiceChat * music);
        Assert.InRange(Heard(button), 0, maxShareInVoiceChat * effects);
        QZ_GameEventHandler.Instance().TriggerOnVoiceChatLeft();
        AssertLoudness(music);

        void AssertLoudness(float ofMusic)
        {
            // Music that is lowered to 0 must keep running, not stop.
            Assert.True(sounds.GetAudioSorce().IsPlaying);
            Assert.Equal((ofMusic, ofMusic), (Heard(sounds.GetAudioSorce()), Heard(theme)));
            Assert.Equal((effects, effects), (Heard(speaker), Heard(button)));
        }
    }

    [Fact]
    public void The_sound_of_a_shooter_match_fades_in_to_the_players_volume_and_is_never_left_muted()
    {
        TestGame.Boot();
        QZ_SoundManager.Instance.SetSFXVolumeLevel(0.5f);
        QZ_SoundManager.Instance.SetBgMusicVolumeLevel(1);
        var music = Make("music");
        var shots = Make("effects");
        GameManager.GetInstance().GameData.State = new State();
        var hud = Content.Get<Template>("ShooterHud")!.Make();
        App.Advance(0.5f);
        Assert.Equal((0, 0), (Heard(music), Heard(shots)));
        App.Advance(2);
        // In a match, both play at 30 % of the player's volume.
        Assert.Equal((0.3f, 0.15f), (Heard(music), Heard(shots)));
        hud.Destroy();
        App.Advance(0.1f);
        // Only a match changes the volumes of these groups.
        Assert.Equal((1, 1), (Heard(music), Heard(shots)));
    }

    static SoundSource Make(string group)
    {
        var source = new Node(group).Add<SoundSource>();
        source.Group = group;
        return source;
    }

    /// <summary>
    /// Rounding to three decimals removes small float errors, so that the tests can compare for
    /// equality.
    /// </summary>
    static float Heard(SoundSource source) => MathF.Round(source.Loudness(), 3);
}
