namespace Engine;

/// <summary>Buffer with the part of a song file that a voice is playing.</summary>
sealed class SongPart(SongFile song)
{
    /// <summary>Number of samples in the buffer: a third of a second in stereo.</summary>
    const int Size = 1 << 15;

    /// <summary>Number of samples before the requested one that are read with it, since a voice may need them again.</summary>
    const int SamplesBehind = 8;

    readonly short[] samples = new short[Size];

    /// <summary>Index of the first sample in the buffer. At first, it lies so far back that the buffer holds no sample of the song.</summary>
    int start = -Size;

    public short At(int index)
    {
        if (index < start || index >= start + Size)
        {
            start = Math.Max(0, index - SamplesBehind);
            song.Read(start, samples);
        }
        return samples[index - start];
    }
}
