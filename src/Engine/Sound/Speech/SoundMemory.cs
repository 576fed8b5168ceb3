namespace Engine;

/// <summary>
/// What the loudspeaker played last, both sides as one, handed from the thread that plays to the one that records. Who reads goes on with
/// his own time, so that an echo keeps its delay: what was late is silence, and does not come afterwards.
/// </summary>
sealed class SoundMemory
{
    const int Size = SoundClip.Rate;

    /// <summary>How far behind the newest sound one reads, so that a usual delay matters to nobody.</summary>
    const int Cushion = SoundClip.Rate / 50;

    readonly short[] samples = new short[Size];
    readonly Lock gate = new();
    long written, read;

    /// <summary>How much was left after reading, at least and at most, since it was last looked at.</summary>
    long least, most = -1;
    int untilLook;

    public void Put(ReadOnlySpan<float> output)
    {
        lock (gate)
            for (int i = 0; i + 1 < output.Length; i += 2) samples[written++ % Size] = (short)((output[i] + output[i + 1]) / 2 * short.MaxValue);
    }

    public void Take(Span<short> into)
    {
        lock (gate)
        {
            KeepUp(into.Length);
            for (int i = 0; i < into.Length; i++, read++) into[i] = read >= 0 && read < written && read >= written - Size ? samples[read % Size] : (short)0;
        }
    }

    /// <summary>Begins anew beside the newest sound when for a second all was late, or old.</summary>
    void KeepUp(int count)
    {
        if (untilLook <= 0)
        {
            if (most < 0 || least > 2 * Cushion) read = written - count - Cushion;
            (least, most, untilLook) = (long.MaxValue, long.MinValue, SoundClip.Rate);
        }
        long left = written - read - count;
        (least, most, untilLook) = (Math.Min(least, left), Math.Max(most, left), untilLook - count);
    }
}
