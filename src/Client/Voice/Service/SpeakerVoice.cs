using System.Collections.Concurrent;

namespace VelMora.Voice;

/// <summary>
/// The voice of one other player. The line's thread puts packets in, the thread of the sound device plays them: a little late, so that none is missed.
/// </summary>
/// <param name="waiting">So many packets wait before he is heard.</param>
sealed class SpeakerVoice(string playerId, int waiting = SpeakerVoice.kWaiting, TimeProvider? clock = null) : IDisposable
{
    /// <summary>Packets of 20 ms each: how many usually wait, and how many more mean that the line has stalled.</summary>
    public const int kWaiting = 3;
    const int kMostWaiting = 8;
    const int kGuesses = 3;

    /// <summary>After so many milliseconds a word is over: nobody hears it when the sound comes back after a pause.</summary>
    const int kStale = 400;
    const float kEnergyOfLoudness = 5;

    readonly TimeProvider mClock = clock ?? TimeProvider.System;
    readonly int mLeast = Math.Clamp(waiting, 1, kMostWaiting - 1);
    readonly ConcurrentQueue<(byte[] Speech, long At)> mPackets = new();
    readonly SpeechDecoder mDecoder = new();
    readonly float[] mSamples = new float[SpeechEncoder.PacketSamples];
    int mAt = SpeechEncoder.PacketSamples;
    int mGuessed;
    bool mIsPlaying;
    long mPlayedAt;
    float mEnergy;

    public string PlayerId => playerId;
    public volatile bool IsMuted;
    public volatile float Volume = 1;

    long Milliseconds => (long)mClock.GetElapsedTime(0).TotalMilliseconds;

    public void Hear(byte[] packet)
    {
        mPackets.Enqueue((packet, Milliseconds));
        // Nobody plays: without a sound device they would pile up for ever.
        if (mPackets.Count > kMostWaiting * kMostWaiting) mPackets.TryDequeue(out _);
    }

    /// <summary>How loud he was at most since this was last asked.</summary>
    public float TakeEnergy() => Interlocked.Exchange(ref mEnergy, 0);

    public void Mix(Span<float> output, float loudness)
    {
        long now = Milliseconds;
        // What was begun before the sound stood still is neither played to its end nor guessed on.
        if (now - mPlayedAt > kStale) (mAt, mIsPlaying, mGuessed) = (mSamples.Length, false, 0);
        mPlayedAt = now;
        float volume = IsMuted ? 0 : loudness * Volume;
        for (int i = 0; i + 1 < output.Length; i += 2)
        {
            if (mAt == mSamples.Length && !Next()) return;
            float sample = mSamples[mAt++] * volume;
            output[i] += sample;
            output[i + 1] += sample;
        }
    }

    bool Next()
    {
        while (mPackets.TryPeek(out var oldest) && Milliseconds - oldest.At > kStale) mPackets.TryDequeue(out _);
        int waiting = mPackets.Count;
        if (!mIsPlaying && waiting < mLeast) return false;
        mIsPlaying = true;
        // What a stall has piled up is old by now.
        if (waiting > kMostWaiting)
            for (; waiting > mLeast; waiting--) mPackets.TryDequeue(out _);
        if (mPackets.TryDequeue(out var packet)) mGuessed = 0;
        else if (mGuessed++ == kGuesses)
        {
            (mIsPlaying, mGuessed) = (false, 0);
            return false;
        }
        mDecoder.Decode(packet.Speech, mSamples);
        mEnergy = Math.Max(mEnergy, IsMuted ? 0 : EnergyOf(mSamples));
        mAt = 0;
        return true;
    }

    /// <summary>Speech at a usual loudness is about the half.</summary>
    public static float EnergyOf(ReadOnlySpan<float> samples)
    {
        float sum = 0;
        foreach (float sample in samples) sum += sample * sample;
        return Math.Min(1, MathF.Sqrt(sum / samples.Length) * kEnergyOfLoudness);
    }

    public void Dispose() => mDecoder.Dispose();
}
