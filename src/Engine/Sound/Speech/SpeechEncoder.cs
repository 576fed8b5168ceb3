using Concentus;
using Concentus.Enums;

namespace Engine;

/// <summary>Encodes speech in packets of 20 ms.</summary>
public sealed unsafe class SpeechEncoder : IDisposable
{
    const int Channels = 1;

    /// <summary>Samples in a packet, which has one channel.</summary>
    public const int PacketSamples = SoundClip.Rate / 50;

    /// <summary>Bit rate that is enough for speech, in bits per second.</summary>
    public const int PlainSpeech = 24000;
    const int Complexity = 5;

    readonly IOpusEncoder? managed;
    nint native;

    /// <summary>Bits per second. To be set on the thread that encodes.</summary>
    public int BitRate
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            if (managed != null) managed.Bitrate = value;
            else OpusLibrary.Set(native, value, Complexity);
        }
    }

    public SpeechEncoder()
    {
        if (OpusLibrary.IsThere)
        {
            int error;
            native = OpusLibrary.CreateEncoder(SoundClip.Rate, Channels, (int)OpusApplication.OPUS_APPLICATION_VOIP, &error);
            BitRate = PlainSpeech;
            return;
        }
        OpusCodecFactory.AttemptToUseNativeLibrary = false;
        managed = OpusCodecFactory.CreateEncoder(SoundClip.Rate, Channels, OpusApplication.OPUS_APPLICATION_VOIP);
        managed.Complexity = Complexity;
        BitRate = PlainSpeech;
    }

    /// <summary>Encodes one packet and returns its length in bytes; 0 if the native library fails.</summary>
    public int Encode(ReadOnlySpan<float> samples, Span<byte> packet)
    {
        if (managed != null) return managed.Encode(samples, PacketSamples, packet, packet.Length);
        fixed (float* from = samples)
        fixed (byte* to = packet)
        {
            int lengthOrError = OpusLibrary.Encode(native, from, PacketSamples, to, packet.Length);
            return Math.Max(0, lengthOrError);
        }
    }

    public void Dispose()
    {
        if (native != 0) OpusLibrary.DestroyEncoder(native);
        native = 0;
    }
}
