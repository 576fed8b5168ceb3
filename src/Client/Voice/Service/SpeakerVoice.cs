using System.Collections.Concurrent;

namespace VelMora.Voice;

/// <summary>
/// Plays the voice of another player. The connection's thread adds packets, and the sound
/// device's thread plays them a little later, to bridge delays.
/// </summary>
/// <param name="waiting">Number of packets to collect before playing starts: more for an unstable connection.</param>
sealed class SpeakerVoice(string playerId, int waiting = SpeakerVoice.kDefaultWaiting, TimeProvider? clock = null) : IDisposable
{
    /// <summary>Packets of 20 ms that are collected by default before playing starts.</summary>
    public const int kDefaultWaiting = 3;

    /// <summary>Number of waiting packets above which the connection must have stalled.</summary>
    const int kMaxWaiting = 8;

    /// <summary>Highest number of packets to store while none are played.</summary>
    const int kMaxStored = 64;

    /// <summary>Highest number of missing packets in a row that the decoder fills in.</summary>
    const int kMaxGuesses = 3;

    /// <summary>Milliseconds after which received speech is too old to be played, for example when the sound device has paused.</summary>
    const int kMaxAge = 400;

    /// <summary>Factor from the level of sound to its energy. Even loud speech seldom exceeds a fifth of the highest possible level.</summary>
    const float kEnergyFactor = 5;

    readonly TimeProvider mClock = clock ?? TimeProvider.System;
    readonly int mMinWaiting = Math.Clamp(waiting, 1, kMaxWaiting - 1);
    readonly ConcurrentQueue<(byte[] Speech, long At)> mPackets = new();
    readonly SpeechDecoder mDecoder = new();
    readonly float[] mSamples = new float[SpeechEncoder.PacketSamples];

    /// <summary>Index in <see cref="mSamples"/> of the next sample to play; their number if a new packet has to be decoded first.</summary>
    int mNextSample = SpeechEncoder.PacketSamples;
    int mGuessCount;
    bool mIsPlaying;
    long mPlayedAt;
    float mEnergy;

    public string PlayerId => playerId;
    public volatile bool IsMuted;
    public volatile float Volume = 1;

    long Milliseconds => (long)mClock.GetElapsedTime(startingTimestamp: 0).TotalMilliseconds;

    public void AddPacket(byte[] packet)
    {
        mPackets.Enqueue((packet, Milliseconds));
        // Without a sound device nothing is played, and the packets would pile up.
        if (mPackets.Count > kMaxStored) mPackets.TryDequeue(out _);
    }

    /// <summary>Returns the highest energy of the player's speech since the last call.</summary>
    public float TakeEnergy() => Interlocked.Exchange(ref mEnergy, 0);

    /// <summary>Adds the player's voice to stereo sound.</summary>
    /// <param name="loudness">Volume of all voices, where 1 is the normal one.</param>
    public void Mix(Span<float> output, float loudness)
    {
        long now = Milliseconds;
        // After a pause of the sound device, the rest of the old packet is outdated. Playing starts again once enough new packets are there.
        if (now - mPlayedAt > kMaxAge)
        {
            mNextSample = mSamples.Length;
            mIsPlaying = false;
            mGuessCount = 0;
        }
        mPlayedAt = now;
        float volume = IsMuted ? 0 : loudness * Volume;
        for (int i = 0; i + 1 < output.Length; i += 2)
        {
            if (mNextSample == mSamples.Length && !TryDecodeNext()) return;
            float sample = mSamples[mNextSample] * volume;
            mNextSample++;
            output[i] += sample;
            output[i + 1] += sample;
        }
    }

    /// <summary>Decodes the next packet into <see cref="mSamples"/>, to be played from the beginning. Returns false if there is nothing to play now.</summary>
    bool TryDecodeNext()
    {
        while (mPackets.TryPeek(out var oldest) && Milliseconds - oldest.At > kMaxAge) mPackets.TryDequeue(out _);
        int waitingCount = mPackets.Count;
        if (!mIsPlaying && waitingCount < mMinWaiting) return false;
        mIsPlaying = true;
        // Packets that have piled up during a stall are outdated.
        if (waitingCount > kMaxWaiting)
        {
            int outdated = waitingCount - mMinWaiting;
            for (int i = 0; i < outdated; i++) mPackets.TryDequeue(out _);
        }
        bool isMissing = !mPackets.TryDequeue(out var packet);
        if (isMissing && mGuessCount == kMaxGuesses)
        {
            mIsPlaying = false;
            mGuessCount = 0;
            return false;
        }
        mGuessCount = isMissing ? mGuessCount + 1 : 0;
        // A missing packet is empty, so the decoder fills in the speech.
        mDecoder.Decode(packet.Speech, mSamples);
        if (!IsMuted) mEnergy = Math.Max(mEnergy, EnergyOf(mSamples));
        mNextSample = 0;
        return true;
    }

    /// <summary>Returns the energy of sound, from 0 to 1.</summary>
    public static float EnergyOf(ReadOnlySpan<float> samples)
    {
        float sum = 0;
        foreach (float sample in samples) sum += sample * sample;
        return Math.Min(1, MathF.Sqrt(sum / samples.Length) * kEnergyFactor);
    }

    public void Dispose() => mDecoder.Dispose();
}
