namespace VelMora.Voice;

/// <summary>Mixes the voices of the other players in the channel.</summary>
sealed class VoiceMixer : ILiveSound
{
    // The dictionary is replaced, never changed, since other threads may be reading it.
    volatile Dictionary<int, SpeakerVoice> mSpeakers = [];
    volatile float mVolume = 1;
    readonly Lock mPlayLock = new();

    public float Volume { set => mVolume = value; }
    public IEnumerable<SpeakerVoice> Speakers => mSpeakers.Values;

    public void Add(int number, SpeakerVoice speaker)
    {
        Remove(speaker.PlayerId);
        mSpeakers = new(mSpeakers) { [number] = speaker };
        // Changes nothing if the mixer is playing already.
        LiveSounds.Play(this);
    }

    public void Remove(string playerId) => RemoveAll(speaker => speaker.PlayerId == playerId);
    public void Clear() => RemoveAll(_ => true);
    public SpeakerVoice? Find(string playerId) => mSpeakers.Values.FirstOrDefault(speaker => speaker.PlayerId == playerId);
    public void AddPacket(int number, byte[] packet) => mSpeakers.GetValueOrDefault(number)?.AddPacket(packet);

    void ILiveSound.Mix(Span<float> output)
    {
        lock (mPlayLock)
            foreach (SpeakerVoice speaker in mSpeakers.Values) speaker.Mix(output, mVolume);
    }

    void RemoveAll(Predicate<SpeakerVoice> isRemoved)
    {
        Dictionary<int, SpeakerVoice> before = mSpeakers;
        if (!before.Values.Any(speaker => isRemoved(speaker))) return;
        mSpeakers = before.Where(entry => !isRemoved(entry.Value)).ToDictionary();
        if (mSpeakers.Count == 0) LiveSounds.Stop(this);
        // Another thread may still be mixing the removed voices, so this waits for it.
        lock (mPlayLock)
            foreach (SpeakerVoice speaker in before.Values.Where(speaker => isRemoved(speaker))) speaker.Dispose();
    }
}
