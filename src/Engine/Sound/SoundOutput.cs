using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;

namespace Engine;

/// <summary>Mixes all sounds and plays them on the sound device.</summary>
static unsafe class SoundOutput
{
    const int MaxVoices = 64;
    /// <summary>Level above which the limiter works, and how far the output can rise above that level. Their sum is about 1 dB below the maximum.</summary>
    const float kLimiterStart = 0.65f, kLimiterRange = 0.235f;

    static readonly Lock gate = new();
    static readonly List<SoundVoice> voices = [];
    static float[] mix = [];
    static SDL_AudioStream* stream;
    static SoundRecorder? recorder;
    static double silentSince;

    /// <summary>Called with each block of mixed sound before it is played, on the thread that mixes it.</summary>
    public delegate void Listener(ReadOnlySpan<float> output);

    /// <summary>True if there is a sound device or a recording. Otherwise sounds aren't rendered, but still last as long as they would.</summary>
    public static bool IsOpen => IsDevice || recorder != null;
    public static bool IsDevice => stream != null;
    public static Listener? Played { get; set; }

    public static void Open()
    {
        if (IsDevice) return;
        // Without a sound card, ALSA would print errors to the terminal.
        if (OperatingSystem.IsLinux() && !Directory.Exists("/dev/snd")) SDL3.SDL_SetHint(SDL3.SDL_HINT_AUDIO_DRIVER, "pipewire,pulseaudio");
        if (TryOpen()) return;
        // SDL's dummy device needs no sound card. Sounds are mixed for it as usual, but nobody hears them.
        SDL3.SDL_SetHint(SDL3.SDL_HINT_AUDIO_DRIVER, "dummy");
        if (!TryOpen()) Log.Write($"there is no sound: {SDL3.SDL_GetError()}");
    }

    static bool TryOpen()
    {
        if (!SDL3.SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO)) return false;
        var spec = new SDL_AudioSpec { format = SDL3.SDL_AUDIO_F32, channels = 2, freq = SoundClip.Rate };
        stream = SDL3.SDL_OpenAudioDeviceStream(SDL3.SDL_AUDIO_DEVICE_DEFAULT_PLAYBACK, &spec, &Fill, userdata: 0);
        if (IsDevice) SDL3.SDL_ResumeAudioStreamDevice(stream);
        else SDL3.SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_AUDIO);
        return IsDevice;
    }

    /// <summary>Records everything that is heard from now on to a WAV file, or ends the recording if the path is null.</summary>
    public static void Record(string? path)
    {
        recorder?.Dispose();
        recorder = path == null ? null : new SoundRecorder(path, actsAsDevice: !IsDevice);
    }

    public static void Close()
    {
        Record(path: null);
        if (!IsDevice) return;
        SDL3.SDL_DestroyAudioStream(stream);
        stream = null;
        lock (gate) voices.Clear();
    }

    /// <summary>Pauses all sounds, or resumes them. Those that would have ended during the pause are not heard any more.</summary>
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

    /// <summary>Adds a voice to the mix. If there are too many, the oldest one fades out.</summary>
    public static void Add(SoundVoice voice)
    {
        lock (gate)
        {
            if (voices.Count >= MaxVoices) voices[0].Stop();
            voices.Add(voice);
        }
    }

    /// <summary>Frees the samples of a clip, but not during a mix, which may still read them.</summary>
    public static void Free(SoundClip clip)
    {
        lock (gate) clip.Dispose();
    }

    /// <summary>Mixes the next samples of all sounds. A limiter lowers what is too loud, instead of cutting it off.</summary>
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
            float level = MathF.Abs(sample);
            if (level > kLimiterStart)
            {
                float excess = (level - kLimiterStart) / kLimiterRange;
                sample = MathF.Sign(sample) * (kLimiterStart + kLimiterRange * MathF.Tanh(excess));
            }
        }
        Played?.Invoke(output);
        recorder?.Write(output);
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void Fill(nint user, SDL_AudioStream* stream, int wanted, int total)
    {
        int count = wanted / sizeof(float) / 2 * 2; // whole pairs of left and right
        if (count <= 0) return;
        if (mix.Length < count) mix = new float[count];
        Mix(mix.AsSpan(0, count));
        fixed (float* samples = mix) SDL3.SDL_PutAudioStreamData(stream, (nint)samples, count * sizeof(float));
    }
}
