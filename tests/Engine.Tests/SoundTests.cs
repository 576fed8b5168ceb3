namespace Engine.Tests;

public sealed class SoundTests : IDisposable
{
    const string kTone = """{ "layers": [ { "wave": "sine", "note": "A4", "attack": 0.001, "hold": 0.5, "decay": 0.01 } ] }""";
    const string kHum = """{ "loop": 0.5, "layers": [ { "wave": "sine", "note": 57.3, "steady": true, "attack": 0.01 } ] }""";

    readonly TestGame mGame = new();

    public void Dispose() => mGame.Dispose();

    static float[] Hear(SoundVoice voice, int samples)
    {
        var output = new float[samples * 2];
        voice.Mix(output);
        return [.. output.Where((_, i) => i % 2 == 0)];
    }

    static int Crossings(float[] samples) => samples.Zip(samples.Skip(1)).Count(pair => pair.First < 0 && pair.Second >= 0);

    [Fact]
    public void A_tone_has_its_pitch_and_doubles_it_when_asked()
    {
        var clip = SoundRecipe.Read("Tone", kTone).Render(0);
        var plain = new SoundVoice(false) { Volume = 1 };
        var high = new SoundVoice(false) { Volume = 1, Pitch = 2 };
        plain.Begin(clip);
        high.Begin(clip);
        Assert.InRange(Crossings(Hear(plain, 4800)), 43, 45);
        Assert.InRange(Crossings(Hear(high, 4800)), 87, 89);
        Hear(high, SoundClip.Rate);
        Assert.True(high.IsOver);
    }

    [Fact]
    public void A_loop_goes_on_without_a_seam_and_fades_when_stopped()
    {
        var voice = new SoundVoice(true) { Volume = 1 };
        voice.Begin(SoundRecipe.Read("Hum", kHum).Render(0));
        var samples = Hear(voice, SoundClip.Rate * 2);
        float step = samples.Zip(samples.Skip(1)).Skip(1000).Max(pair => MathF.Abs(pair.Second - pair.First));
        Assert.InRange(step, 0.01f, 0.04f);
        voice.Stop();
        var end = Hear(voice, SoundClip.Rate);
        Assert.True(voice.IsOver);
        Assert.InRange(end.Zip(end.Skip(1)).Max(pair => MathF.Abs(pair.Second - pair.First)), 0, 0.05f);
    }

    [Fact]
    public void A_source_plays_for_the_length_of_its_sound_and_is_silent_when_hidden()
    {
        var source = new Node("Radio").Add<SoundSource>();
        source.Clip = new Sound(SoundRecipe.Read("Tone", kTone));
        source.Play();
        App.Advance(0.3f);
        Assert.True(source.IsPlaying);
        App.Advance(0.4f);
        Assert.False(source.IsPlaying);
        source.Loop = true;
        source.Play();
        App.Advance(2);
        Assert.True(source.IsPlaying);
        source.Node.Active = false;
        Assert.False(source.IsPlaying);
    }

    [Fact]
    public void Every_recipe_of_the_game_can_be_read()
    {
        var sounds = Content.GetAll<Sound>("Sounds");
        Assert.True(sounds.Length > 100);
        Assert.Contains(sounds, sound => sound.Name == "Music_Menu");
        Assert.Empty(mGame.Logged);
    }
}
