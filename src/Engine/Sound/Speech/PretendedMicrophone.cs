using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Speaks a recording into the game as it would come from a microphone. Then, and without one, it is silent.</summary>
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

    /// <param name="file">A WAV file with 16 bits and one side. Its rate is made to fit.</param>
    public PretendedMicrophone(string file)
    {
        byte[] bytes = File.ReadAllBytes(file);
        rate = BitConverter.ToInt32(bytes, 24);
        samples = MemoryMarshal.Cast<byte, short>(bytes.AsSpan(HeaderSize, (bytes.Length - HeaderSize) & ~1)).ToArray();
    }

    /// <summary>False until the time of the packet has passed.</summary>
    public bool Read(Span<float> packet)
    {
        clock.Start();
        if (read + packet.Length > clock.Elapsed.TotalSeconds * SoundClip.Rate) return false;
        foreach (ref float sample in packet)
        {
            double place = (double)read++ * rate / SoundClip.Rate;
            int index = (int)place;
            sample = index + 1 < samples.Length ? float.Lerp(samples[index], samples[index + 1], (float)(place - index)) / short.MaxValue : 0;
        }
        return true;
    }
}
