namespace Engine;

/// <summary>
/// The last steps to a clip: echo and room, the level, no direct current, and what would be beyond full scale bent down.
/// It takes a sound piece by piece, so that minutes of music need no more memory than their clip.
/// </summary>
/// <param name="length">All that comes; with a song the most that comes at a time.</param>
sealed class Mixdown(int sides, int length, double gain, SoundEcho? echo, SoundRoom? room, SongFile? song = null)
{
    const double Bend = 0.7, Headroom = 0.28;

    readonly SampleMemory<short> samples = new(length * sides);
    readonly SoundEcho.Lines? lines = echo?.Open(sides);
    readonly SoundRoom.Walls[]? walls = room is null ? null : [.. Enumerable.Range(0, sides).Select(room.Open)];
    readonly double[] before = new double[sides], level = new double[sides];
    int at;

    /// <summary>Takes the next samples, as many as <paramref name="left"/> has; with one side <paramref name="right"/> does not count.</summary>
    public void Add(ReadOnlySpan<float> left, ReadOnlySpan<float> right, ReadOnlySpan<float> toEcho, ReadOnlySpan<float> toRoom)
    {
        for (int i = 0; i < left.Length; i++)
        {
            lines?.Put(toEcho[i]);
            for (int side = 0; side < sides; side++)
            {
                double x = ((side == 0 ? left : right)[i] + (lines?.Heard(side) ?? 0) + (walls?[side].Answer(toRoom[i]) ?? 0)) * gain;
                double y = level[side] = x - before[side] + 0.999 * level[side];
                before[side] = x;
                double size = Math.Abs(y);
                double bent = size <= Bend ? y : Math.Sign(y) * (Bend + Headroom * Math.Tanh((size - Bend) / Headroom));
                samples.Span[at++] = (short)Math.Round(bent * short.MaxValue);
            }
        }
        if (song is null) return;
        song.Add(samples.Span[..at]);
        at = 0;
    }

    public SoundClip Finish(int? loopStart)
    {
        if (song is null) return new(samples, sides, loopStart);
        samples.Dispose();
        return new(song, sides, loopStart);
    }
}
