namespace Engine;

/// <summary>What the loudspeaker played last, both sides as one, handed from the thread that plays to the one that records.</summary>
sealed class SoundMemory
{
    const int Size = SoundClip.Rate / 4;

    readonly short[] samples = new short[Size];
    readonly Lock gate = new();
    int first, count;

    public void Put(ReadOnlySpan<float> output)
    {
        lock (gate)
        {
            for (int i = 0; i + 1 < output.Length; i += 2)
            {
                if (count == Size)
                {
                    first = (first + 1) % Size;
                    count--;
                }
                samples[(first + count++) % Size] = (short)((output[i] + output[i + 1]) / 2 * short.MaxValue);
            }
        }
    }

    /// <summary>The oldest that is left, and silence where there is none.</summary>
    public void Take(Span<short> into)
    {
        lock (gate)
        {
            for (int i = 0; i < into.Length; i++)
            {
                bool isThere = count > 0;
                into[i] = isThere ? samples[first] : (short)0;
                if (!isThere) continue;
                first = (first + 1) % Size;
                count--;
            }
        }
    }
}
