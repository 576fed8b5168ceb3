using SDL;

namespace Engine;

/// <summary>The player's microphone. It records only between <see cref="Open"/> and <see cref="Close"/>.</summary>
public static unsafe class Microphone
{
    /// <summary>Called with each packet of samples, on the microphone's own thread.</summary>
    public delegate void PacketHandler(Span<float> samples);

    const string NoDevice = "dummy";

    /// <summary>Milliseconds between two attempts to read a packet, and between two checks whether the microphone is still there.</summary>
    const int ReadInterval = 5, DeviceCheckInterval = 1000;

    static Recording? current;

    /// <summary>Stands in for the real microphone in drive mode and benchmarks; null for the real one.</summary>
    internal static PretendedMicrophone? Pretended { get; set; }

    public static bool IsOpen => current != null;

    /// <summary>
    /// Opens the microphone in the background. <paramref name="failed"/> is called on the main thread if no microphone works, or later if it disappears.
    /// </summary>
    public static void Open(PacketHandler hearer, bool cancelsEcho, Action failed)
    {
        if (IsOpen) return;
        var recording = new Recording();
        current = recording;
        var thread = new Thread(Record) { IsBackground = true, Name = "microphone", Priority = ThreadPriority.AboveNormal };
        thread.Start();

        void Record()
        {
            bool wasClosed = Listen(recording, hearer, cancelsEcho);
            if (!wasClosed) App.Post(ReportFailure);
        }

        void ReportFailure()
        {
            if (current != recording) return;
            current = null;
            failed();
        }
    }

    public static void Close()
    {
        current?.IsOver = true;
        current = null;
    }

    /// <summary>Records until the microphone is closed. Returns false if it ends earlier because there is no microphone.</summary>
    static bool Listen(Recording recording, PacketHandler hearer, bool cancelsEcho)
    {
        // Null for a pretended microphone, and if there is none at all.
        var device = Pretended == null ? OpenDevice() : null;
        bool hasMicrophone = device != null || Pretended != null;
        if (!hasMicrophone) return false;
        using var echo = cancelsEcho ? new EchoCanceller() : null;
        float[] packet = new float[SpeechEncoder.PacketSamples];
        long lastCheck = Environment.TickCount64;
        bool isThere = true;
        while (!recording.IsOver && isThere)
        {
            // Drive mode may take the pretended microphone away at any time.
            bool hasPacket = device != null ? Read(device, packet) : Pretended?.Read(packet) == true;
            if (hasPacket)
            {
                echo?.Clean(packet);
                hearer(packet);
                continue;
            }
            Thread.Sleep(ReadInterval);
            if (Environment.TickCount64 - lastCheck < DeviceCheckInterval) continue;
            lastCheck = Environment.TickCount64;
            isThere = device != null ? HasDevice() : Pretended != null;
        }
        if (device != null) SDL3.SDL_DestroyAudioStream(device);
        return isThere;
    }

    static SDL_AudioStream* OpenDevice()
    {
        if (!SoundOutput.IsDevice || SDL3.SDL_GetCurrentAudioDriver() == NoDevice) return null;
        var spec = new SDL_AudioSpec { format = SDL3.SDL_AUDIO_F32, channels = 1, freq = SoundClip.Rate };
        var stream = SDL3.SDL_OpenAudioDeviceStream(SDL3.SDL_AUDIO_DEVICE_DEFAULT_RECORDING, &spec, callback: null, userdata: 0);
        if (stream == null) Log.Write($"the microphone does not open: {SDL3.SDL_GetError()}");
        else SDL3.SDL_ResumeAudioStreamDevice(stream);
        return stream;
    }

    static bool Read(SDL_AudioStream* stream, float[] packet)
    {
        int size = packet.Length * sizeof(float);
        if (SDL3.SDL_GetAudioStreamAvailable(stream) < size) return false;
        fixed (float* samples = packet) return SDL3.SDL_GetAudioStreamData(stream, (nint)samples, size) == size;
    }

    static bool HasDevice()
    {
        int count;
        var devices = SDL3.SDL_GetAudioRecordingDevices(&count);
        if (devices != null) SDL3.SDL_free(devices);
        return count > 0;
    }

    sealed class Recording
    {
        public volatile bool IsOver;
    }
}
