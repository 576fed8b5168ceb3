namespace Engine;

/// <summary>
/// Turns mixed samples into a clip: adds echo and reverb, sets the level, removes the DC offset and limits what is too loud. It works block by block, so that
/// minutes of music need no more memory than their clip.
/// </summary>
/// <param name="length">Samples per channel in total; with a song file, the most that are added at a time.</param>
sealed class Mixdown(int sides, int length, double gain, SoundEcho? echo, SoundRoom? room, SongFile? song = null)
{
    const double LimiterStart = 0.7, LimiterRange = 0.28;

    readonly SampleMemory<short> samples = new(length * sides);
    readonly SoundEcho.Lines? echoLines = echo?.Open(sides);
    readonly SoundRoom.Reverb[]? reverbs = room is null ? null : [.. Enumerable.Range(0, sides).Select(room.Open)];
    readonly double[] lastInput = new double[sides], lastOutput = new double[sides];
    int at;

    /// <summary>Adds the next samples, as many as <paramref name="left"/> has. In mono, <paramref name="right"/> doesn't count.</summary>
    public void Add(ReadOnlySpan<float> left, ReadOnlySpan<float> right, ReadOnlySpan<float> toEcho, ReadOnlySpan<float> toRoom)
    {
        for (int i = 0; i < left.Length; i++)
        {
            echoLines?.Put(toEcho[i]);
            for (int side = 0; side < sides; side++)
            {
                double dry = side == 0 ? left[i] : right[i];
                double echoed = echoLines?.Heard(side) ?? 0;
                double reverb = reverbs?[side].Next(toRoom[i]) ?? 0;
                double input = (dry + echoed + reverb) * gain;
                // This high-pass filter removes the DC offset, but nothing that can be heard.
                double output = input - lastInput[side] + 0.999 * lastOutput[side];
                lastInput[side] = input;
                lastOutput[side] = output;
                samples.Span[at] = (short)Math.Round(Limit(output) * short.MaxValue);
                at++;
            }
        }
        if (song is null) return;
        song.Add(samples.Span[..at]);
        at = 0;
    }

    /// <summary>Compresses a loud sample, so that it never exceeds the sum of <see cref="LimiterStart"/> and <see cref="LimiterRange"/>.</summary>
    static double Limit(double sample)
    {
        double level = Math.Abs(sample);
        if (level <= LimiterStart) return sample;
        return Math.Sign(sample) * (LimiterStart + LimiterRange * Math.Tanh((level - LimiterStart) / LimiterRange));
    }

    public SoundClip Finish(int? loopStart)
    {
        if (song is null) return new(samples, sides, loopStart);
        samples.Dispose();
        return new(song, sides, loopStart);
    }
}
