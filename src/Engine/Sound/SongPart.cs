namespace Engine;

/// <summary>Buffer with the part of a song file that a voice is playing.</summary>
sealed class SongPart(SongFile song)
{
    /// <summary>
    /// Number of samples in the buffer, a third of a second in stereo. Some of them lie before the requested one, since a voice may read the last ones again.
    /// </summary>
    const int Size = 1 << 15, SamplesBehind = 8;

    readonly short[] samples = new short[Size];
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
