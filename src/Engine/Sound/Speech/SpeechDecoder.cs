using Concentus;

namespace Engine;

/// <summary>Turns packets of speech back into sound.</summary>
public sealed unsafe class SpeechDecoder : IDisposable
{
    readonly IOpusDecoder? managed;
    nint native;

    public SpeechDecoder()
    {
        if (OpusLibrary.IsThere)
        {
            int error;
            native = OpusLibrary.CreateDecoder(SoundClip.Rate, 1, &error);
            return;
        }
        OpusCodecFactory.AttemptToUseNativeLibrary = false;
        managed = OpusCodecFactory.CreateDecoder(SoundClip.Rate, 1);
    }

    /// <summary>Fills in one packet's sound. From no packet it guesses how the last one went on; what is no speech at all gives silence.</summary>
    public void Decode(ReadOnlySpan<byte> packet, Span<float> samples)
    {
        int got = 0;
        if (managed != null) got = DecodeManaged(packet, samples);
        else
            fixed (byte* from = packet)
            fixed (float* to = samples)
                got = OpusLibrary.Decode(native, from, packet.Length, to, SpeechEncoder.PacketSamples, 0);
        if (got < samples.Length) samples[Math.Max(0, got)..].Clear();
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
