namespace VelMora.Voice;

/// <summary>Sends what the player says, and nothing while he is silent.</summary>
sealed class VoiceSender(Action<byte[]> send)
{
    /// <summary>What counts as speech: so much above the room's own noise, but never less than this.</summary>
    const float kLeast = 0.012f, kAboveNoise = 3;
    const float kNoiseRises = 0.0004f;

    /// <summary>Packets that still go out after a word, so that its end is heard.</summary>
    const int kAfterwards = 20;

    /// <summary>Bits a second that each better profile adds to plain speech; the best still leaves room on the line.</summary>
    const int kMoreBits = 8000, kBest = 3;
    public const int kPlain = 1;

    readonly SpeechEncoder mEncoder = new();
    volatile int mProfile = kPlain;
    readonly byte[] mPacket = new byte[Protocol.VoiceCommands.LargestPacket];
    byte[]? mBefore;
    float mNoise = kLeast;
    float mEnergy;
    int mLeft;

    /// <summary>How good his speech sounds, 1 to 3.</summary>
    public int Profile { set => mProfile = Math.Clamp(value, kPlain, kBest); }

    /// <summary>How loud the player was at most since this was last asked.</summary>
    public float TakeEnergy() => Interlocked.Exchange(ref mEnergy, 0);

    /// <summary>On the microphone's thread.</summary>
    public void Hear(Span<float> samples)
    {
        float energy = SpeakerVoice.EnergyOf(samples);
        mNoise = energy < mNoise ? energy : mNoise + (energy - mNoise) * kNoiseRises;
        mEncoder.BitRate = SpeechEncoder.PlainSpeech + (mProfile - kPlain) * kMoreBits;
        byte[] packet = mPacket[..mEncoder.Encode(samples, mPacket)];
        if (energy > Math.Max(kLeast, mNoise * kAboveNoise))
        {
            // A word begins before it is loud.
            if (mLeft == 0 && mBefore != null) send(mBefore);
            mLeft = kAfterwards;
        }
        mBefore = packet;
        if (mLeft == 0) return;
        mLeft--;
        mEnergy = Math.Max(mEnergy, energy);
        send(packet);
    }
}
