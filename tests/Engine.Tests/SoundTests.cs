namespace Engine.Tests;

public sealed class SoundTests : IDisposable
{
    const string kTone = """{ "layers": [ { "wave": "sine", "note": "A4", "attack": 0.001, "hold": 0.5, "decay": 0.01 } ] }""";
    const string kSong = """
        { "tempo": 120, "loop": 0, "order": ["A"], "instruments": { "Bell": { "layers": [ { "wave": "sine", "attack": 0.01, "hold": 0.1, "decay": 0.05 } ] } },
          "patterns": { "A": { "parts": { "Bell": "A4 E5 C5 A5" } } } }
        """;
    const string kHum = """{ "loop": 0.5, "layers": [ { "wave": "sine", "note": 57.3, "steady": true, "attack": 0.01 } ] }""";

    readonly TestGame mGame = new();

    public void Dispose() => mGame.Dispose();

    /// <summary>Returns the next samples of the left side.</summary>
    static float[] Hear(SoundVoice voice, int samples)
    {
        var output = new float[samples * 2];
        voice.Mix(output);
        return [.. output.Where((_, i) => i % 2 == 0)];
    }

    /// <summary>Returns how often a sound rises from below to above zero, which it does once in each of its waves.</summary>
    static int Crossings(float[] samples) => samples.Zip(samples.Skip(1)).Count(pair => pair.First < 0 && pair.Second >= 0);

    static float LargestStep(float[] samples) => samples.Zip(samples.Skip(1)).Max(pair => MathF.Abs(pair.Second - pair.First));

    [Fact]
    public void A_tone_has_its_pitch_and_doubles_it_when_asked()
    {
        var clip = SoundRecipe.Read("Tone", kTone).Render(take: 0);
        var plain = new SoundVoice(loop: false) { Volume = 1 };
        var high = new SoundVoice(loop: false) { Volume = 1, Pitch = 2 };
        plain.Begin(clip);
        high.Begin(clip);
        // The tone has 440 waves a second. A tenth of a second has 4800 samples.
        Assert.InRange(Crossings(Hear(plain, 4800)), 43, 45);
        Assert.InRange(Crossings(Hear(high, 4800)), 87, 89);
        Hear(high, SoundClip.Rate);
        Assert.True(high.IsOver);
    }

    [Fact]
    public void A_loop_goes_on_without_a_seam_and_fades_when_stopped()
    {
        var voice = new SoundVoice(loop: true) { Volume = 1 };
        voice.Begin(SoundRecipe.Read("Hum", kHum).Render(take: 0));
        var samples = Hear(voice, SoundClip.Rate * 2);
        // A seam would be a larger step than those of the wave itself. The first samples are left out, since they belong to the attack.
        Assert.InRange(LargestStep(samples[1000..]), 0.01f, 0.04f);
        voice.Stop();
        var end = Hear(voice, SoundClip.Rate);
        Assert.True(voice.IsOver);
        Assert.InRange(LargestStep(end), 0, 0.05f);
    }

    [Fact]
    public void A_sound_that_is_stopped_before_it_was_heard_stays_silent()
    {
        var voice = new SoundVoice(loop: false) { Volume = 1 };
        voice.Begin(SoundRecipe.Read("Tone", kTone).Render(take: 0));
        voice.Stop();
        Assert.All(Hear(voice, 480), sample => Assert.Equal(0f, sample));
        Assert.True(voice.IsOver);
    }

    [Fact]
    public void A_sound_that_ended_while_the_game_was_minimised_is_not_heard_afterwards()
    {
        var tone = new SoundVoice(loop: false) { Volume = 1 };
        var hum = new SoundVoice(loop: true) { Volume = 1 };
        tone.Begin(SoundRecipe.Read("Tone", kTone).Render(take: 0));
        hum.Begin(SoundRecipe.Read("Hum", kHum).Render(take: 0));
        foreach (var voice in new[] { tone, hum })
        {
            Hear(voice, 4800);
            voice.Skip(TimeSpan.FromDays(1).TotalSeconds);
        }
        Assert.All(Hear(tone, 4800), sample => Assert.Equal(0f, sample));
        Assert.True(tone.IsOver);
        Assert.True(Hear(hum, 4800).Max() > 0.1f);
    }

    [Fact]
    public void A_song_sounds_the_same_from_the_disk_and_from_memory()
    {
        float[] onDisk = HearSong();
        // Without this folder, the next song stays in memory.
        Directory.Delete(Files.Cache, recursive: true);
        Assert.Equal(HearSong(), onDisk);
        Assert.InRange(onDisk.Max(), 0.01f, 1);
        Assert.Single(mGame.Logged, line => line.Contains("memory"));

        // Plays the song past its end, so that it begins again. From the disk, the voice has to read it in several parts.
        static float[] HearSong()
        {
            var voice = new SoundVoice(loop: true) { Volume = 1, Pitch = 0.9f };
            using var song = SoundRecipe.Read("Song", kSong).Render(take: 0);
            voice.Begin(song);
            return Hear(voice, SoundClip.Rate * 3);
        }
    }

    [Fact]
    public void The_echo_is_removed_from_the_microphone_even_after_the_sound_was_late()
    {
        const int kSeconds = 8, kFirstDelaySamples = 3000, kReflections = 400, kFirstLatePacket = 150, kLatePackets = 5, kMeasuredPackets = 50;
        const int kSamplesPerMillisecond = SoundClip.Rate / 1000;
        var random = new Random(1);
        float[] played = [.. Enumerable.Range(0, kSeconds * SoundClip.Rate).Select(PlayedAt)];
        // The room echoes for almost half a second.
        (int Delay, float Volume)[] reflections = [(kFirstDelaySamples, 0.3f), .. Enumerable.Range(1, kReflections).Select(Reflection)];
        float[] echo = [.. Enumerable.Range(0, played.Length).Select(EchoAt)];
        using var canceller = new EchoCanceller();
        float before = 0, after = 0;
        int packets = played.Length / SpeechEncoder.PacketSamples;
        int playedPackets = 0;
        for (int i = 0; i < packets; i++)
        {
            // After three seconds, five packets are late and then come all at once.
            bool isLate = i is >= kFirstLatePacket and < kFirstLatePacket + kLatePackets;
            while (!isLate && playedPackets <= i)
            {
                // This is how the canceller gets what the game plays.
                SoundOutput.Played!(BothSides(PacketOf(played, playedPackets)));
                playedPackets++;
            }
            float[] packet = PacketOf(echo, i);
            bool isMeasured = i >= packets - kMeasuredPackets;
            if (isMeasured) before += packet.Sum(MathF.Abs);
            canceller.Clean(packet);
            if (isMeasured) after += packet.Sum(MathF.Abs);
        }
        Assert.InRange(after / before, 0, 0.1f);

        // Noise that grows louder and softer.
        float PlayedAt(int sample)
        {
            float noise = random.NextSingle() - 0.5f;
            return noise * (0.5f + 0.5f * MathF.Sin(sample / 9000f));
        }

        // On average, later reflections are softer, the last ones by a factor of 1000.
        (int Delay, float Volume) Reflection(int number)
        {
            int delay = kFirstDelaySamples + number * kSamplesPerMillisecond + random.Next(kSamplesPerMillisecond);
            float strength = (random.NextSingle() - 0.5f) * 0.2f;
            return (delay, strength * MathF.Pow(10, -3 * number / (float)kReflections));
        }

        float EchoAt(int sample)
        {
            double sum = 0;
            foreach (var (delay, volume) in reflections)
                if (sample >= delay) sum += played[sample - delay] * volume;
            return (float)sum;
        }
    }

    [Fact]
    public void Other_voices_are_not_heard_through_the_microphone_of_a_speaking_player()
    {
        float[] ann = Tone(700), bob = Tone(1300), speaker = Tone(2100);
        using var canceller = new EchoCanceller();
        for (int i = 0; i < speaker.Length / SpeechEncoder.PacketSamples; i++)
        {
            float[] others = [.. PacketOf(ann, i).Zip(PacketOf(bob, i), (one, other) => one + other)];
            // The microphone picks up no echo. If the canceller removed one nevertheless, the packet would contain the others' voices and be louder.
            float[] said = PacketOf(speaker, i);
            float[] sent = [.. said];
            SoundOutput.Played!(BothSides(others));
            canceller.Clean(sent);
            Assert.InRange(Energy(sent), 0, Energy(said) * 1.001f);
        }

        static float[] Tone(int hertz) =>
            [.. Enumerable.Range(0, 6 * SoundClip.Rate).Select(i => 0.275f * MathF.Sin(2 * MathF.PI * hertz * i / SoundClip.Rate))];

        static float Energy(float[] sound) => sound.Sum(sample => sample * sample);
    }

    static float[] PacketOf(float[] sound, int number) =>
        sound[(number * SpeechEncoder.PacketSamples)..((number + 1) * SpeechEncoder.PacketSamples)];

    static float[] BothSides(float[] sound) => [.. sound.SelectMany(sample => new[] { sample, sample })];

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
    public void A_sound_effect_stays_in_memory_until_it_has_been_unused_for_minutes()
    {
        var sound = new Sound(SoundRecipe.Read("Tone", kTone));
        var made = sound.Take();
        Pass(1000); // the sound is still in use
        // GiveBack awaits a delay. The code after the delay runs in the game's frames only if GiveBack was called in one of them.
        App.Post(sound.GiveBack);
        for (int i = 0; i < 5; i++)
        {
            Pass(100);
            Assert.Same(made, sound.Take());
            App.Post(sound.GiveBack);
        }
        for (int i = 0; i < 5; i++) Pass(100);
        Assert.NotSame(made, sound.Take());

        static void Pass(double seconds)
        {
            Clock.Idle(seconds);
            App.Advance(0.1f);
        }
    }

    [Fact]
    public void Every_sound_recipe_of_the_game_can_be_read()
    {
        var sounds = Content.GetAll<Sound>("Sounds");
        Assert.True(sounds.Length > 100);
        Assert.Contains(sounds, sound => sound.Name == "Music_Menu");
        Assert.Empty(mGame.Logged);
    }
}
