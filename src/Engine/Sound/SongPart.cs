namespace Engine;

/// <summary>The part of a song that a voice has just reached.</summary>
sealed class SongPart(SongFile song)
{
    /// <summary>A third of a second; a voice that plays slowly looks back a little.</summary>
    const int Size = 1 << 15, Behind = 8;

    readonly short[] samples = new short[Size];
    int from = -Size;

    public short At(int index)
    {
        if (index < from || index >= from + Size)
        {
            from = Math.Max(0, index - Behind);
            song.Read(from, samples);
        }
        return samples[index - from];
    }
}
