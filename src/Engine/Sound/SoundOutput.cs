using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;

namespace Engine;

/// <summary>The sound device, and the mix of all that is heard.</summary>
static unsafe class SoundOutput
{
    const int MostVoices = 64;
    /// <summary>Together the loudest that is ever heard: 1 dB below the most that a speaker takes.</summary>
    const float kBendsFrom = 0.65f, kBend = 0.235f;

    static readonly Lock gate = new();
    static readonly List<SoundVoice> voices = [];
    static float[] mix = [];
    static SDL_AudioStream* stream;
    static SoundRecorder? recorder;
    static double silentSince;

    /// <summary>Hears each mix, on the thread that plays it.</summary>
    public delegate void Listener(ReadOnlySpan<float> output);

    /// <summary>False without a window: then sounds only take their time.</summary>
    public static bool IsOpen => IsDevice || recorder != null;
    public static bool IsDevice => stream != null;
    public static Listener? Played { get; set; }

    public static void Open()
    {
        if (IsDevice) return;
        // Asked for a card where there is none, ALSA fills the terminal with its complaints.
        if (OperatingSystem.IsLinux() && !Directory.Exists("/dev/snd")) SDL3.SDL_SetHint(SDL3.SDL_HINT_AUDIO_DRIVER, "pipewire,pulseaudio");
        if (TryOpen()) return;
        SDL3.SDL_SetHint(SDL3.SDL_HINT_AUDIO_DRIVER, "dummy");
        if (!TryOpen()) Log.Write($"there is no sound: {SDL3.SDL_GetError()}");
    }

    static bool TryOpen()
    {
        if (!SDL3.SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO)) return false;
        var spec = new SDL_AudioSpec { format = SDL3.SDL_AUDIO_F32, channels = 2, freq = SoundClip.Rate };
        stream = SDL3.SDL_OpenAudioDeviceStream(SDL3.SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &spec, &Fill, 0);
        if (IsDevice) SDL3.SDL_ResumeAudioStreamDevice(stream);
        else SDL3.SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        return IsDevice;
    }

    /// <summary>Writes all that is heard from now on to a file, or ends that.</summary>
    public static void Record(string? path)
    {
        recorder?.Dispose();
        recorder = path == null ? null : new SoundRecorder(path, isDevice: !IsDevice);
    }

    public static void Close()
    {
        Record(null);
        if (!IsDevice) return;
        SDL3.SDL_DestroyAudioStream(stream);
        stream = null;
        lock (gate) voices.Clear();
    }

    /// <summary>While the game is minimised or suspended. What would have ended meanwhile is not heard afterwards.</summary>
    public static void Silence(bool silent)
    {
        if (!IsDevice) return;
        if (silent)
        {
            SDL3.SDL_PauseAudioStreamDevice(stream);
            silentSince = Clock.AppNow;
            return;
        }
        lock (gate)
        {
            foreach (var voice in voices) voice.Skip(Clock.AppNow - silentSince);
        }
        SDL3.SDL_ResumeAudioStreamDevice(stream);
    }

    public static void Add(SoundVoice voice)
    {
        lock (gate)
        {
            if (voices.Count >= MostVoices) voices[0].Stop();
            voices.Add(voice);
        }
    }

    /// <summary>Gives a clip's memory back, between two mixes.</summary>
    public static void Free(SoundClip clip)
    {
        lock (gate) clip.Dispose();
    }

    /// <summary>Adds up what is heard now; too much of it is bent down, not cut.</summary>
    internal static void Mix(Span<float> output)
    {
        output.Clear();
        lock (gate)
        {
            foreach (var voice in voices) voice.Mix(output);
            voices.RemoveAll(voice => voice.IsOver);
        }
        LiveSounds.Mix(output);
        foreach (ref float sample in output)
        {
            float size = MathF.Abs(sample);
            if (size > kBendsFrom) sample = MathF.Sign(sample) * (kBendsFrom + kBend * MathF.Tanh((size - kBendsFrom) / kBend));
        }
        Played?.Invoke(output);
        recorder?.Write(output);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Fill(nint user, SDL_AudioStream* stream, int wanted, int total)
    {
        int count = wanted / sizeof(float) / 2 * 2;
        if (count <= 0) return;
        if (mix.Length < count) mix = new float[count];
        Mix(mix.AsSpan(0, count));
        fixed (float* samples = mix) SDL3.SDL_PutAudioStreamData(stream, (nint)samples, count * sizeof(float));
    }
}
