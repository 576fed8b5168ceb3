using System.Numerics;

namespace Engine;

/// <summary>Plays sounds at its node.</summary>
public class SoundSource : Component, IAnimated
{
    const string Master = "master", Effects = "effects";
    /// <summary>Seconds within which <see cref="PlayOver"/> doesn't repeat its last sound, since many at once would be far too loud.</summary>
    const double MinInterval = 0.03;

    /// <summary>A sound that this source plays, and when it will be over. The voice is null if there is no sound output.</summary>
    sealed record Playing(SoundVoice? Voice, Sound Clip, bool Loop)
    {
        public double Ends { get; set; }
        public bool IsOver => !Loop && Clock.AppNow >= Ends;
    }

    static readonly Dictionary<string, float> groups = [];

    readonly List<Playing> overlaid = [];
    Playing? main;

    public Sound? Clip { get; set; }
    public string Group { get; set; } = Effects;

    /// <summary>A second group whose volume counts, too. It can lower sources of different groups together.</summary>
    public string? Mixer { get; set; }
    public bool Loop { get; set; }
    public bool PlayOnShow { get; set; }
    public float Volume { get; set; } = 1;

    /// <summary>Volume by distance from the <see cref="Listener"/>; null if the sound is equally loud everywhere.</summary>
    public Curve? Reach { get; set; }

    public float Pitch
    {
        get;
        set
        {
            if (main != null && value > 0)
            {
                // At a higher pitch, the rest of the sound is over sooner.
                double timeLeft = main.Ends - Clock.AppNow;
                main.Ends = Clock.AppNow + timeLeft * field / value;
            }
            field = value;
        }
    } = 1;

    public bool IsPlaying => main is { IsOver: false };

    /// <summary>Called with each sound that begins and its volume, also without a sound device.</summary>
    internal static Action<Sound, float>? Heard { get; set; }

    /// <summary>App time at which the source has last started a sound.</summary>
    public double LastStartTime { get; private set; } = double.NegativeInfinity;

    /// <summary>Sets the volume of a group of sounds. The group "master" applies to all sounds.</summary>
    public static void SetGroup(string group, float volume) => groups[group] = volume;

    public void Play()
    {
        Stop();
        main = Begin(Clip, Loop);
    }

    public void PlayOver(Sound? clip)
    {
        if (overlaid.Count > 0 && overlaid[^1].Clip == clip && Clock.AppNow - LastStartTime < MinInterval) return;
        if (Begin(clip, loop: false) is { } playing) overlaid.Add(playing);
    }

    /// <summary>Stops the sound that <see cref="Play"/> has started, but not those of <see cref="PlayOver"/>.</summary>
    public void Stop()
    {
        if (main == null) return;
        End(main);
        main = null;
    }

    internal override void SwitchedOn()
    {
        if (PlayOnShow) Play();
    }

    internal override void SwitchedOff()
    {
        Stop();
        overlaid.ForEach(End);
        overlaid.Clear();
    }

    void IAnimated.Advance(float gameSeconds)
    {
        if (main == null && overlaid.Count == 0) return;
        float volume = Loudness();
        if (main != null) UpdateVoice(main, volume);
        foreach (var playing in overlaid) UpdateVoice(playing, volume);
        if (main is { IsOver: true }) Stop();
        for (int i = overlaid.Count - 1; i >= 0; i--)
        {
            if (!overlaid[i].IsOver) continue;
            End(overlaid[i]);
            overlaid.RemoveAt(i);
        }
    }

    Playing? Begin(Sound? clip, bool loop)
    {
        if (clip == null || !IsLive) return null;
        LastStartTime = Clock.AppNow;
        Heard?.Invoke(clip, Loudness());
        var voice = SoundOutput.IsOpen ? new SoundVoice(loop) : null;
        var playing = new Playing(voice, clip, loop) { Ends = Clock.AppNow + clip.Length / MathF.Max(Pitch, 0.01f) };
        if (voice == null) return playing;
        UpdateVoice(playing, Loudness());
        SoundOutput.Add(voice);
        Start(voice, clip).Forget();
        return playing;
    }

    static async Task Start(SoundVoice voice, Sound clip) => voice.Begin(await clip.Take().ConfigureAwait(false));

    void End(Playing playing)
    {
        if (playing.Voice == null) return;
        // A sound that is over has played to its end. Only one that is cut off has to fade.
        if (!playing.IsOver) playing.Voice.Stop();
        playing.Clip.GiveBack();
    }

    void UpdateVoice(Playing playing, float volume)
    {
        playing.Voice?.Volume = volume;
        playing.Voice?.Pitch = Pitch;
    }

    internal float Loudness()
    {
        float volume = Volume * groups.GetValueOrDefault(Group, 1) * groups.GetValueOrDefault(Master, 1);
        if (Mixer != null) volume *= groups.GetValueOrDefault(Mixer, 1);
        if (Reach != null && Listener.Current is { } listener)
            volume *= Reach.At(Vector2.Distance(Node.WorldPosition, listener.Node.WorldPosition));
        return volume;
    }
}
