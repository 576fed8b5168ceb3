using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Feeds a recording to the game as if it came from a microphone. Silent after its end, or without a recording.</summary>
sealed class PretendedMicrophone
{
    /// <summary>Position of the sample rate in a WAV file, and of the first sample, in bytes.</summary>
    const int RateOffset = 24, HeaderSize = 44;

    readonly short[] samples = [];
    readonly int rate = SoundClip.Rate;
    readonly Stopwatch clock = new();

    /// <summary>Number of samples that the game has read, at its own sample rate.</summary>
    long samplesRead;

    public PretendedMicrophone()
    {
    }

    /// <param name="file">A WAV file with 16 bits and one channel, at any sample rate.</param>
    public PretendedMicrophone(string file)
    {
        byte[] bytes = File.ReadAllBytes(file);
        rate = BitConverter.ToInt32(bytes, RateOffset);
        samples = MemoryMarshal.Cast<byte, short>(bytes.AsSpan(HeaderSize)).ToArray();
    }

    /// <summary>Reads the next packet. Returns false while a real microphone would still be recording it.</summary>
    public bool Read(Span<float> packet)
    {
        // The recording begins with the first call. Later calls don't restart the clock.
        clock.Start();
        double samplesRecorded = clock.Elapsed.TotalSeconds * SoundClip.Rate;
        if (samplesRead + packet.Length > samplesRecorded) return false;
        foreach (ref float sample in packet)
        {
            // The recording may have another sample rate, so most places lie between two of its samples.
            double place = (double)samplesRead * rate / SoundClip.Rate;
            sample = ValueAt(place);
            samplesRead++;
        }
        return true;
    }

    /// <summary>Value of the recording at a place between two of its samples, from -1 to 1; 0 after its end.</summary>
    float ValueAt(double place)
    {
        int index = (int)place;
        if (index + 1 >= samples.Length) return 0;
        float share = (float)(place - index);
        return float.Lerp(samples[index], samples[index + 1], share) / short.MaxValue;
    }
}
