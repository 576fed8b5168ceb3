namespace VelMora.Voice;

/// <summary>Encodes and sends the player's speech. Nothing is sent while the player is silent.</summary>
sealed class VoiceSender(Action<byte[]> send)
{
    /// <summary>Sound counts as speech if its energy exceeds both the minimum and the background noise times the factor.</summary>
    const float kMinEnergy = 0.012f, kNoiseFactor = 3;

    /// <summary>Share by which the assumed background noise approaches a louder sound with each packet.</summary>
    const float kNoiseRiseRate = 0.0004f;

    /// <summary>Packets to send from the last loud one on, so that the end of the speech isn't cut off.</summary>
    const int kTrailingPackets = 20;

    /// <summary>Bits per second that each profile adds to the one before.</summary>
    const int kBitRateStep = 8000;

    /// <summary>Profile with the lowest quality.</summary>
    public const int kPlain = 1;

    /// <summary>Profile with the highest quality.</summary>
    const int kBest = 3;

    readonly SpeechEncoder mEncoder = new();
    volatile int mProfile = kPlain;
    readonly byte[] mPacket = new byte[Protocol.VoiceCommands.LargestPacket];
    byte[]? mPreviousPacket;
    float mNoise = kMinEnergy;
    float mEnergy;
    int mPacketsLeft;

    /// <summary>Quality of the player's speech, from 1 to 3.</summary>
    public int Profile { set => mProfile = Math.Clamp(value, kPlain, kBest); }

    /// <summary>Returns the highest energy of the player's speech since the last call.</summary>
    public float TakeEnergy() => Interlocked.Exchange(ref mEnergy, 0);

    /// <summary>Called with recorded sound on the microphone's thread.</summary>
    public void ProcessRecording(Span<float> samples)
    {
        float energy = SpeakerVoice.EnergyOf(samples);
        mNoise = energy < mNoise ? energy : mNoise + (energy - mNoise) * kNoiseRiseRate;
        mEncoder.BitRate = SpeechEncoder.PlainSpeech + (mProfile - kPlain) * kBitRateStep;
        int length = mEncoder.Encode(samples, mPacket);
        byte[] packet = mPacket[..length];
        bool isSpeech = energy > Math.Max(kMinEnergy, mNoise * kNoiseFactor);
        if (isSpeech)
        {
            bool isAfterPause = mPacketsLeft == 0;
            // A word begins before it is loud enough, so the packet before it is sent, too. If that was the last trailing packet, it is sent twice, which can
            // hardly be heard.
            if (isAfterPause && mPreviousPacket != null) send(mPreviousPacket);
            mPacketsLeft = kTrailingPackets;
        }
        mPreviousPacket = packet;
        if (mPacketsLeft == 0) return;
        mPacketsLeft--;
        mEnergy = Math.Max(mEnergy, energy);
        send(packet);
    }
}
