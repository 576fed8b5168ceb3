namespace Engine;

/// <summary>Removes the sound of the loudspeaker from the microphone. Does nothing without the system's library.</summary>
sealed unsafe class EchoCanceller : IDisposable
{
    /// <summary>Longest delay of an echo in samples: the latency of the devices and the reverberation of a living room.</summary>
    const int Tail = SoundClip.Rate * 3 / 10;

    /// <summary>Request to <c>speex_echo_ctl</c> that sets the sample rate.</summary>
    const int SetRate = 24;

    static readonly nint library = SpeechLibraries.Find("libspeexdsp.so.1", "libspeexdsp.dll", "speexdsp.dll");
    static readonly delegate* unmanaged[Cdecl]<int, int, nint> create =
        (delegate* unmanaged[Cdecl]<int, int, nint>)SpeechLibraries.Export(library, "speex_echo_state_init");
    static readonly delegate* unmanaged[Cdecl]<nint, int, int*, int> control =
        (delegate* unmanaged[Cdecl]<nint, int, int*, int>)SpeechLibraries.Export(library, "speex_echo_ctl");
    static readonly delegate* unmanaged[Cdecl]<nint, short*, short*, short*, void> cancel =
        (delegate* unmanaged[Cdecl]<nint, short*, short*, short*, void>)SpeechLibraries.Export(library, "speex_echo_cancellation");
    static readonly delegate* unmanaged[Cdecl]<nint, void> destroy =
        (delegate* unmanaged[Cdecl]<nint, void>)SpeechLibraries.Export(library, "speex_echo_state_destroy");

    readonly short[] recorded = new short[SpeechEncoder.PacketSamples], played = new short[SpeechEncoder.PacketSamples],
        clean = new short[SpeechEncoder.PacketSamples];
    readonly SoundMemory loudspeaker = new();
    nint state;

    public EchoCanceller()
    {
        if (library == 0) return;
        state = create(SpeechEncoder.PacketSamples, Tail);
        int rate = SoundClip.Rate;
        control(state, SetRate, &rate);
        SoundOutput.Played = loudspeaker.Put;
    }

    /// <summary>Removes the echo from a packet in place.</summary>
    public void Clean(Span<float> samples)
    {
        if (state == 0) return;
        loudspeaker.Take(played);
        for (int i = 0; i < samples.Length; i++) recorded[i] = (short)(Math.Clamp(samples[i], -1, 1) * short.MaxValue);
        fixed (short* from = recorded, echo = played, to = clean) cancel(state, from, echo, to);
        RemoveGuess(samples);
    }

    /// <summary>
    /// Removes the echo that the library has guessed, but only as much of it as makes the packet quieter. When two people speak at once, the guess may be
    /// wrong, and others would hear themselves through this microphone.
    /// </summary>
    void RemoveGuess(Span<float> samples)
    {
        double correlation = 0, energy = 0;
        for (int i = 0; i < samples.Length; i++)
        {
            double guess = recorded[i] - clean[i];
            correlation += recorded[i] * guess;
            energy += guess * guess;
        }
        // With this share of the guess removed, the packet is as quiet as it can be.
        float share = energy > 0 ? (float)Math.Clamp(correlation / energy, 0, 1) : 0;
        for (int i = 0; i < samples.Length; i++)
        {
            int guess = recorded[i] - clean[i];
            samples[i] = (recorded[i] - share * guess) / short.MaxValue;
        }
    }

    public void Dispose()
    {
        if (state == 0) return;
        if (SoundOutput.Played == loudspeaker.Put) SoundOutput.Played = null;
        destroy(state);
        state = 0;
    }
}
