namespace Engine;

/// <summary>
/// Stores the last second of sound that the loudspeaker has played, mixed to one channel, for the echo canceller. The playback thread writes the samples, and
/// the recording thread reads them. A sample that isn't written yet is read as silence and then skipped, so that the delay of the echo doesn't change.
/// </summary>
sealed class SoundMemory
{
    const int Size = SoundClip.Rate;

    /// <summary>Number of samples that <see cref="KeepUp"/> leaves between the reader and the newest one, so that ordinary delays don't matter.</summary>
    const int ReadDelay = SoundClip.Rate / 50;

    readonly short[] samples = new short[Size];
    readonly Lock gate = new();
    long written, read;

    /// <summary>Fewest and most samples that were still unread after a read, since the last check. Negative if the reader was too early.</summary>
    long leastUnread, mostUnread;

    /// <summary>Samples until the next check whether the reader keeps up.</summary>
    int untilCheck;

    /// <summary>True once the reader has been placed close to the newest sample.</summary>
    bool hasBegun;

    public void Put(ReadOnlySpan<float> output)
    {
        lock (gate)
        {
            for (int i = 0; i + 1 < output.Length; i += 2)
            {
                samples[written % Size] = (short)((output[i] + output[i + 1]) / 2 * short.MaxValue);
                written++;
            }
        }
    }

    public void Take(Span<short> into)
    {
        lock (gate)
        {
            KeepUp(into.Length);
            foreach (ref short sample in into)
            {
                bool isStored = read >= 0 && read < written && read >= written - Size;
                sample = isStored ? samples[read % Size] : (short)0;
                read++;
            }
        }
    }

    /// <summary>Moves the reader close to the newest sample at first, and again if it has been too early or too far behind for a whole second.</summary>
    void KeepUp(int count)
    {
        if (!hasBegun)
        {
            hasBegun = true;
            MoveNearNewest(count);
            BeginSecond();
        }
        else if (untilCheck <= 0)
        {
            bool wasAlwaysTooEarly = mostUnread < 0;
            bool wasAlwaysTooFarBehind = leastUnread > 2 * ReadDelay;
            if (wasAlwaysTooEarly || wasAlwaysTooFarBehind) MoveNearNewest(count);
            BeginSecond();
        }
        long unread = written - read - count;
        leastUnread = Math.Min(leastUnread, unread);
        mostUnread = Math.Max(mostUnread, unread);
        untilCheck -= count;
    }

    /// <summary>Places the reader so that <see cref="ReadDelay"/> samples are left after the coming read.</summary>
    /// <param name="count">Number of samples that are about to be read.</param>
    void MoveNearNewest(int count) => read = written - count - ReadDelay;

    /// <summary>Begins to measure anew how well the reader keeps up.</summary>
    void BeginSecond()
    {
        leastUnread = long.MaxValue;
        mostUnread = long.MinValue;
        untilCheck = SoundClip.Rate;
    }
}
