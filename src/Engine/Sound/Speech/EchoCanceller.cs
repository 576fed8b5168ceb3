namespace Engine;

/// <summary>Takes out of the microphone what came from the loudspeaker. Without the system's library it changes nothing.</summary>
sealed unsafe class EchoCanceller : IDisposable
{
    /// <summary>How late an echo may come: the way through the devices, and as long as a living room sounds on.</summary>
    const int Tail = SoundClip.Rate * 3 / 10;
    const int SetRate = 24;

    static readonly nint library = SpeechLibraries.Find("libspeexdsp.so.1", "libspeexdsp.dll", "speexdsp.dll");
    static readonly delegate* unmanaged[Cdecl]<int, int,
        nint> create = (delegate* unmanaged[Cdecl]<int, int, nint>)SpeechLibraries.Export(library, "speex_echo_state_init");
    static readonly delegate* unmanaged[Cdecl]<nint, int, int*,
        int> control = (delegate* unmanaged[Cdecl]<nint, int, int*, int>)SpeechLibraries.Export(library, "speex_echo_ctl");
    static readonly delegate* unmanaged[Cdecl]<nint, short*, short*, short*, void> cancel =
        (delegate* unmanaged[Cdecl]<nint, short*, short*, short*, void>)SpeechLibraries.Export(library, "speex_echo_cancellation");
    static readonly delegate* unmanaged[Cdecl]<nint,
        void> destroy = (delegate* unmanaged[Cdecl]<nint, void>)SpeechLibraries.Export(library, "speex_echo_state_destroy");

    readonly short[] recorded = new short[SpeechEncoder.PacketSamples], played = new short[SpeechEncoder.PacketSamples],
        clean = new short[SpeechEncoder.PacketSamples];
    readonly SoundMemory heard = new();
    nint state;

    public EchoCanceller()
    {
        if (library == 0) return;
        state = create(SpeechEncoder.PacketSamples, Tail);
        int rate = SoundClip.Rate;
        control(state, SetRate, &rate);
        SoundOutput.Played = heard.Put;
    }

    /// <summary>Cleans a packet in place.</summary>
    public void Clean(Span<float> samples)
    {
        if (state == 0) return;
        heard.Take(played);
        for (int i = 0; i < samples.Length; i++) recorded[i] = (short)(Math.Clamp(samples[i], -1, 1) * short.MaxValue);
        fixed (short* from = recorded, echo = played, to = clean) cancel(state, from, echo, to);
        TakeOut(samples);
    }

    /// <summary>
    /// The library may take two voices that speak at once for each other's echo. Only as much of its guess goes as makes the packet
    /// quieter, or others would hear themselves through this microphone.
    /// </summary>
    void TakeOut(Span<float> samples)
    {
        double both = 0, guessed = 0;
        for (int i = 0; i < samples.Length; i++)
        {
            double guess = recorded[i] - clean[i];
            both += recorded[i] * guess;
            guessed += guess * guess;
        }
        float share = guessed > 0 ? (float)Math.Clamp(both / guessed, 0, 1) : 0;
        for (int i = 0; i < samples.Length; i++) samples[i] = (recorded[i] - share * (recorded[i] - clean[i])) / short.MaxValue;
    }

    public void Dispose()
    {
        if (state == 0) return;
        if (SoundOutput.Played == heard.Put) SoundOutput.Played = null;
        destroy(state);
        state = 0;
    }
}
