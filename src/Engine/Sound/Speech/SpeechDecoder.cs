using Concentus;

namespace Engine;

/// <summary>Decodes the packets of a <see cref="SpeechEncoder"/>.</summary>
public sealed unsafe class SpeechDecoder : IDisposable
{
    const int Channels = 1;

    /// <summary>Switches off the library's error correction, for which the packets contain no data.</summary>
    const int NoErrorCorrection = 0;

    readonly IOpusDecoder? managed;
    nint native;

    public SpeechDecoder()
    {
        if (OpusLibrary.IsThere)
        {
            int error; // ignored: the library accepts these settings
            native = OpusLibrary.CreateDecoder(SoundClip.Rate, Channels, &error);
            return;
        }
        OpusCodecFactory.AttemptToUseNativeLibrary = false;
        managed = OpusCodecFactory.CreateDecoder(SoundClip.Rate, Channels);
    }

    /// <summary>Decodes one packet. An empty packet stands for a lost one, whose sound is guessed from the packet before. Invalid data gives silence.</summary>
    public void Decode(ReadOnlySpan<byte> packet, Span<float> samples)
    {
        int decoded = 0;
        if (managed != null) decoded = DecodeManaged(packet, samples);
        else
            fixed (byte* from = packet)
            fixed (float* to = samples)
                decoded = OpusLibrary.Decode(native, from, packet.Length, to, SpeechEncoder.PacketSamples, NoErrorCorrection);
        // The native library reports errors as negative numbers.
        if (decoded < samples.Length) samples[Math.Max(0, decoded)..].Clear();
    }

    int DecodeManaged(ReadOnlySpan<byte> packet, Span<float> samples)
    {
        try
        {
            return managed!.Decode(packet, samples, SpeechEncoder.PacketSamples);
        }
        catch (OpusException)
        {
            return 0;
        }
    }

    public void Dispose()
    {
        if (native != 0) OpusLibrary.DestroyDecoder(native);
        native = 0;
    }
}
