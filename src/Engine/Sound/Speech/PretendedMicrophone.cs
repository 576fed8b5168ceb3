using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Feeds a recording to the game as if it came from a microphone. Silent after its end, or without a recording.</summary>
sealed class PretendedMicrophone
{
    const int HeaderSize = 44;

    readonly short[] samples = [];
    readonly int rate = SoundClip.Rate;
    readonly Stopwatch clock = new();
    long read;

    public PretendedMicrophone()
    {
    }

    /// <param name="file">A WAV file with 16 bits and one channel, at any sample rate.</param>
    public PretendedMicrophone(string file)
    {
        byte[] bytes = File.ReadAllBytes(file);
        rate = BitConverter.ToInt32(bytes, 24);
        samples = MemoryMarshal.Cast<byte, short>(bytes.AsSpan(HeaderSize, (bytes.Length - HeaderSize) & ~1)).ToArray();
    }

    /// <summary>Reads the next packet. Returns false while a real microphone would still be recording it.</summary>
    public bool Read(Span<float> packet)
    {
        clock.Start();
        if (read + packet.Length > clock.Elapsed.TotalSeconds * SoundClip.Rate) return false;
        foreach (ref float sample in packet)
        {
            double place = (double)read * rate / SoundClip.Rate;
            read++;
            int index = (int)place;
            sample = index + 1 < samples.Length ? float.Lerp(samples[index], samples[index + 1], (float)(place - index)) / short.MaxValue : 0;
        }
        return true;
    }
}
