namespace Engine;

/// <summary>
/// Turns mixed samples into a clip: adds echo and reverb, sets the level, removes the DC offset and limits what is too loud. It works block by block, so that
/// minutes of music need no more memory than their clip.
/// </summary>
/// <param name="length">Samples per channel in total; with a song file, the most that are added at a time.</param>
sealed class Mixdown(int channels, int length, double gain, SoundEcho? echo, SoundRoom? room, SongFile? song = null)
{
    const double LimiterStart = 0.7, LimiterRange = 0.28;

    readonly SampleMemory<short> samples = new(length * channels);
    readonly SoundEcho.Lines? echoLines = echo?.Open(channels);
    readonly SoundRoom.Reverb[]? reverbs = room is null ? null : [.. Enumerable.Range(0, channels).Select(room.Open)];
    readonly double[] lastInput = new double[channels], lastOutput = new double[channels];
    int at;

    /// <summary>Adds the next samples, as many as <paramref name="left"/> has. In mono, <paramref name="right"/> doesn't count.</summary>
    public void Add(ReadOnlySpan<float> left, ReadOnlySpan<float> right, ReadOnlySpan<float> toEcho, ReadOnlySpan<float> toRoom)
    {
        for (int i = 0; i < left.Length; i++)
        {
            echoLines?.Put(toEcho[i]);
            for (int channel = 0; channel < channels; channel++)
            {
                double dry = channel == 0 ? left[i] : right[i];
                double echoed = echoLines?.Heard(channel) ?? 0;
                double reverb = reverbs?[channel].Next(toRoom[i]) ?? 0;
                double input = (dry + echoed + reverb) * gain;
                // This high-pass filter removes the DC offset, but nothing that can be heard.
                double output = input - lastInput[channel] + 0.999 * lastOutput[channel];
                lastInput[channel] = input;
                lastOutput[channel] = output;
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
        if (song is null) return new(samples, channels, loopStart);
        samples.Dispose();
        return new(song, channels, loopStart);
    }
}
