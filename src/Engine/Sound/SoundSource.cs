using System.Numerics;

namespace Engine;

/// <summary>Plays sounds at its node.</summary>
public class SoundSource : Component, IAnimated
{
    const string Master = "master", Effects = "effects";
    /// <summary>Seconds within which the same sound is one: twelve at once would be a bang.</summary>
    const double AtOnce = 0.03;

    /// <summary>A sound that this source has begun, and when it will be over; without a voice where nobody can hear it.</summary>
    sealed record Playing(SoundVoice? Voice, Sound Clip, bool Loop)
    {
        public double Ends { get; set; }
        public bool IsOver => !Loop && Clock.AppNow >= Ends;
    }

    static readonly Dictionary<string, float> groups = [];

    readonly List<Playing> over = [];
    Playing? main;

    public Sound? Clip { get; set; }
    public string Group { get; set; } = Effects;

    /// <summary>A second group whose volume counts too, for what lowers many sources of different groups at once.</summary>
    public string? Mixer { get; set; }
    public bool Loop { get; set; }
    public bool PlayOnShow { get; set; }
    public float Volume { get; set; } = 1;
    public Curve? Reach { get; set; }

    public float Pitch
    {
        get;
        set
        {
            if (main != null && value > 0) main.Ends = Clock.AppNow + (main.Ends - Clock.AppNow) * field / value;
            field = value;
        }
    } = 1;

    public bool IsPlaying => main is { IsOver: false };

    /// <summary>Hears each sound as it begins, and how loud, also where there is no loudspeaker.</summary>
    internal static Action<Sound, float>? Heard { get; set; }

    /// <summary>When it last began something, in app time.</summary>
    public double Began { get; private set; } = double.NegativeInfinity;

    /// <summary>How loud a group of sounds is; "master" stands over all.</summary>
    public static void SetGroup(string group, float volume) => groups[group] = volume;

    public void Play()
    {
        Stop();
        main = Begin(Clip, Loop);
    }

    public void PlayOver(Sound? clip)
    {
        if (over.Count > 0 && over[^1].Clip == clip && Clock.AppNow - Began < AtOnce) return;
        if (Begin(clip, false) is { } playing) over.Add(playing);
    }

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
        over.ForEach(End);
        over.Clear();
    }

    void IAnimated.Advance(float gameSeconds)
    {
        if (main == null && over.Count == 0) return;
        float volume = Loudness();
        if (main != null) Steer(main, volume);
        foreach (var playing in over) Steer(playing, volume);
        if (main is { IsOver: true }) Stop();
        for (int i = over.Count - 1; i >= 0; i--)
        {
            if (!over[i].IsOver) continue;
            End(over[i]);
            over.RemoveAt(i);
        }
    }

    Playing? Begin(Sound? clip, bool loop)
    {
        if (clip == null || !IsLive) return null;
        Began = Clock.AppNow;
        Heard?.Invoke(clip, Loudness());
        var voice = SoundOutput.IsOpen ? new SoundVoice(loop) : null;
        var playing = new Playing(voice, clip, loop) { Ends = Clock.AppNow + clip.Length / MathF.Max(Pitch, 0.01f) };
        if (voice == null) return playing;
        Steer(playing, Loudness());
        SoundOutput.Add(voice);
        Start(voice, clip).Forget();
        return playing;
    }

    static async Task Start(SoundVoice voice, Sound clip) => voice.Begin(await clip.Take().ConfigureAwait(false));

    void End(Playing playing)
    {
        if (playing.Voice == null) return;
        // Its own end is heard out; only one that is cut off fades.
        if (!playing.IsOver) playing.Voice.Stop();
        playing.Clip.GiveBack();
    }

    void Steer(Playing playing, float volume)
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
