namespace VelMora.Voice;

/// <summary>Lets the player hear the others of his channel.</summary>
sealed class VoiceMixer : ILiveSound
{
    // Replaced as a whole: the line's thread and that of the sound device look without a lock.
    volatile Dictionary<int, SpeakerVoice> mSpeakers = [];
    volatile float mVolume = 1;
    readonly Lock mPlaying = new();

    public float Volume { set => mVolume = value; }
    public IEnumerable<SpeakerVoice> Speakers => mSpeakers.Values;

    public void Add(int number, SpeakerVoice speaker)
    {
        Remove(speaker.PlayerId);
        mSpeakers = new(mSpeakers) { [number] = speaker };
        LiveSounds.Play(this);
    }

    public void Remove(string playerId) => RemoveAll(speaker => speaker.PlayerId == playerId);
    public void Clear() => RemoveAll(_ => true);
    public SpeakerVoice? Find(string playerId) => mSpeakers.Values.FirstOrDefault(speaker => speaker.PlayerId == playerId);
    public void Hear(int number, byte[] packet) => mSpeakers.GetValueOrDefault(number)?.Hear(packet);

    void ILiveSound.Mix(Span<float> output)
    {
        lock (mPlaying)
            foreach (SpeakerVoice speaker in mSpeakers.Values) speaker.Mix(output, mVolume);
    }

    void RemoveAll(Predicate<SpeakerVoice> isMeant)
    {
        Dictionary<int, SpeakerVoice> before = mSpeakers;
        if (!before.Values.Any(speaker => isMeant(speaker))) return;
        mSpeakers = before.Where(entry => !isMeant(entry.Value)).ToDictionary();
        if (mSpeakers.Count == 0) LiveSounds.Stop(this);
        lock (mPlaying)
            foreach (SpeakerVoice speaker in before.Values.Where(speaker => isMeant(speaker))) speaker.Dispose();
    }
}
